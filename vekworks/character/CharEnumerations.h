#pragma once

// The states of a character and the ways to animate one. Their values are stored in saves and authored data.
#include "engine/core/Field.h"

namespace Vek {

ENUMERATION(CharState, Idle, Custom, Move, Decelerate)
ENUMERATION(AnimationEngine, Legacy, SpritesAtlas, SpritesStandard, StateMachineAnimator, SpritesStandardComplex,
            Custom)
ENUMERATION(AnimPlayMode, PlayOnce, PlayOnceAndClamp, Loop)
ENUMERATION(AnimPlayModeBase, PlayOnceAndClamp, Loop)
ENUMERATION(MotionControl, Automatic, JustTurning, Manual)
ENUMERATION(TalkingAnimation, Standard, CustomFace)
ENUMERATION(HeadFacing, None, Hotspot, Manual)
ENUMERATION(RootMotionType, None, TwoD, ThreeD)
ENUMERATION(AngleSnapping, None, NinetyDegrees, FortyFiveDegrees)
ENUMERATION(Vek_2DFrameFlipping, None, LeftMirrorsRight, RightMirrorsLeft)
ENUMERATION(RotateSprite3D, CameraFacingDirection, RelativePositionToCamera, FullCameraRotation)

}
