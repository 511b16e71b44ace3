#pragma once
#include "engine/core/Field.h"

namespace Vek {

// ---- Menus

/// What a menu consists of: pictures and letters drawn by the menu itself, a canvas made from a template, or one that
/// lies in the scene.
ENUMERATION(MenuSource, Vekworks, CanvasTemplate, CanvasInScene)
ENUMERATION(AppearType, Manual, MouseOver, DuringConversation, OnInputKey, OnInteraction, OnHotspot,
            WhenSpeechPlays, DuringGameplay, OnContainer, WhileLoading, DuringCutscene, WhileInventorySelected,
            ExceptWhenPaused, DuringGameplayAndConversations, OnViewDocument)
ENUMERATION(UITransition, None, CanvasGroupFade, CustomAnimation)
ENUMERATION(UIPositionType, Manual, FollowCursor, AppearAtCursorAndFreeze, OnHotspot, AboveSpeakingCharacter,
            AbovePlayer)
ENUMERATION(SpeechProximityLimit, NoLimit, LimitByDistanceToPlayer, LimitByDistanceToCamera)
ENUMERATION(PanMovement, Linear, Smooth, CustomCurve)  // how a transition passes, whatever it does

// Of menus that draw themselves.
ENUMERATION(MenuTransition, Fade, Pan, FadeAndPan, Zoom, None)
ENUMERATION(PanDirection, Up, Down, Left, Right)
ENUMERATION(Vek_PositionType, Centred, Aligned, Manual, FollowCursor, AppearAtCursorAndFreeze, OnHotspot,
            AboveSpeakingCharacter, AbovePlayer)
ENUMERATION(Vek_SizeType, Automatic, Manual, AbsolutePixels)

// ---- Elements

ENUMERATION(ElementOrientation, Horizontal, Vertical, Grid)
ENUMERATION(Vek_PositionType2, Aligned, AbsolutePixels, RelativeToMenuSize)
ENUMERATION(UIPointerState, PointerClick, PointerDown, PointerEnter)
ENUMERATION(UISelectableHideStyle, DisableObject, DisableInteractability)

}
