#pragma once
#include "engine/core/Field.h"

namespace Vek {

// ---- Menus

/// How a menu is displayed: drawn in immediate mode, on a canvas created from a template, or on a canvas in the
/// scene.
ENUMERATION(MenuSource, Vekworks, CanvasTemplate, CanvasInScene)
ENUMERATION(AppearType, Manual, MouseOver, DuringConversation, OnInputKey, OnInteraction, OnHotspot,
            WhenSpeechPlays, DuringGameplay, OnContainer, WhileLoading, DuringCutscene, WhileInventorySelected,
            ExceptWhenPaused, DuringGameplayAndConversations, OnViewDocument)
ENUMERATION(UITransition, None, CanvasGroupFade, CustomAnimation)
ENUMERATION(UIPositionType, Manual, FollowCursor, AppearAtCursorAndFreeze, OnHotspot, AboveSpeakingCharacter,
            AbovePlayer)
ENUMERATION(SpeechProximityLimit, NoLimit, LimitByDistanceToPlayer, LimitByDistanceToCamera)
ENUMERATION(PanMovement, Linear, Smooth, CustomCurve)  // the curve of a transition of any type

// For immediate-mode menus.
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
