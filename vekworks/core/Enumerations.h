/*
 * Names the fixed sets of choices that the parts of the framework pass to each other, and adds one
 * helper that groups two mouse states. In the event hub some of them select the event to raise, as
 * FileAccessState does for a stage of saving, and others, such as HighlightType, are handed on to
 * the listeners. Because the values are also stored, renaming, reordering or removing an
 * enumerator can change what existing data means.
 */
#pragma once

// Enumerations that several parts of the framework share. Their values are stored in saves and authored data.
#include "engine/core/Field.h"

namespace Vek {

// Call_OnChangeGameState takes two of these, the state that is left and the one that is entered,
// and reports each with its own event.
ENUMERATION(GameState, Normal, Cutscene, DialogOptions, Paused)

/// How a scene was entered.
ENUMERATION(LoadingGame, No, InSameScene, InNewScene, JustSwitchingPlayer)
ENUMERATION(FileAccessState, Before, After, Fail)
ENUMERATION(ActionListSource, InScene, AssetFile)
ENUMERATION(ChangeType, Enable, Disable)
ENUMERATION(InventoryEventType, Add, Remove, Select, Deselect)
ENUMERATION(DebugLogType, Info, Warning, Error)
ENUMERATION(SoundType, SFX, Music, Other, Speech)

ENUMERATION(ChooseSceneBy, Number, Name)
ENUMERATION(CameraPerspective, TwoD, TwoPointFiveD, ThreeD)
ENUMERATION(MovingTurning, WorldSpace, ScreenSpace, TopDown, Engine2D)
ENUMERATION(CharDirection, Up, Down, Left, Right, UpLeft, DownLeft, UpRight, DownRight)
ENUMERATION(Hand, Left, Right)
ENUMERATION(AnimLayer, Base, UpperBody, LeftArm, RightArm, Neck, Head, Face, Mouth)
ENUMERATION(MoveMethod, Linear, Smooth, Curved, EaseIn, EaseOut, CustomCurve)
ENUMERATION(FadeType, fadeIn, fadeOut)
ENUMERATION(TransformType, Translate, Rotate, Scale, CopyMarker)

ENUMERATION(MouseState, Normal, SingleClick, RightClick, DoubleClick, HeldDown, LetGo)
/// A double click counts as a click, since players may do it by accident.
constexpr bool IsClick(MouseState state) {
    // RightClick, HeldDown and LetGo give false just as Normal does, so code that reacts to those
    // has to compare the state itself. Code that must tell a double click from a single one can't
    // use this helper either.
    return state == MouseState::SingleClick || state == MouseState::DoubleClick;
}
ENUMERATION(DragState, None, Player, Inventory, PreInventory, Menu, ScreenArrows, Moveable, _Camera)
ENUMERATION(SimulateInputType, Button, Axis)
ENUMERATION(QTEType, SingleKeypress, HoldKey, ButtonMash, SingleAxis, ThumbstickRotation)

ENUMERATION(ConversationDisplayType, TextOnly, IconOnly, IconAndText)
ENUMERATION(HighlightState, None, Normal, Flash, Pulse, On)
ENUMERATION(HighlightType, Enable, Disable, PulseOnce, PulseContinually)
ENUMERATION(MenuOrientation, Horizontal, Vertical)
ENUMERATION(SelectItemMode, Use, Give)
ENUMERATION(Vek_ShiftInventory, ShiftPrevious, ShiftNext)
ENUMERATION(SpeechMenuLimit, All, BlockingOnly, BackgroundOnly)
ENUMERATION(SpeechMenuType, All, CharactersOnly, NarrationOnly, SpecificCharactersOnly, AllExceptSpecificCharacters)
ENUMERATION(TextEffects, None, Outline, Shadow, OutlineAndShadow)
ENUMERATION(Vek_TextType, Speech, Hotspot, DialogueOption, InventoryItem, CursorIcon, MenuElement, HotspotPrefix,
            JournalEntry, InventoryItemProperty, Variable, Character, Document, Custom, Objective, Container)

}
