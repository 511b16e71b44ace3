#pragma once
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/files/Assets.h"
#include "vekworks/actionlist/ActiveInput.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/SaveLabels.h"
#include "vekworks/sound/AlikeSounds.h"
#include "vekworks/sound/MusicStorage.h"

namespace Engine {
class MixerGroup;
class Template;
class Texture;
}

namespace Vek {

class ActionListAsset;
class Player;

ENUMERATION(PlayerSwitching, Allow, DoNotAllow)
ENUMERATION(MovementMethod, PointAndClick, Direct, FirstPerson, Drag, None, StraightToCursor)
ENUMERATION(InputMethod, MouseAndKeyboard, KeyboardOrController, TouchScreen)
ENUMERATION(Vek_InteractionMethod, ContextSensitive, ChooseInteractionThenHotspot, ChooseHotspotThenInteraction,
            CustomScript)
ENUMERATION(SelectInteractions, ClickingMenu, CyclingMenuAndClickingHotspot, CyclingCursorAndClickingHotspot)
ENUMERATION(SeeInteractions, ClickOnHotspot, CursorOverHotspot, ViaScriptOnly)
ENUMERATION(CancelInteractions, CursorLeavesMenuOrHotspot, CursorLeavesMenu, ClickOffMenu, ViaScriptOnly)
ENUMERATION(InventoryInteractions, Multiple, Single)
ENUMERATION(RightClickInventory, DeselectsItem, ExaminesItem, DoesNothing, ExaminesHotspot)
ENUMERATION(InventoryActiveEffect, None, Simple, Pulse)
ENUMERATION(WhenReselectHotspot, RestoreHotspotIcon, ResetIcon)
ENUMERATION(HotspotDetection, MouseOver, PlayerVicinity, CustomScript)
/// NearestFirst selects the nearest one as the player walks, and cycles through the others from left to right.
ENUMERATION(HotspotsInVicinity, NearestOnly, CycleMultiple, ShowAll, NearestFirst)
ENUMERATION(HotspotIconDisplay, Never, Always, OnlyWhenHighlighting, OnlyWhenFlashing, ViaScriptOnly)
ENUMERATION(HotspotIcon, Texture, UseIcon)
ENUMERATION(ScreenWorld, ScreenSpace, WorldSpace)
ENUMERATION(FirstPersonTouchScreen, TouchControlsTurningOnly, OneTouchToMoveAndTurn,
            OneTouchToTurnAndTwoTouchesToMove, CustomInput)
ENUMERATION(DirectTouchScreen, DragBased, CustomInput)
ENUMERATION(DirectMovementType, RelativeToCamera, TankControls)
ENUMERATION(LimitDirectMovement, NoLimit, FourDirections, EightDirections)
ENUMERATION(DoubleClickMovement, MakesPlayerRun, RequiredToWalk, Disabled)
ENUMERATION(ClickMarkerPosition, ColliderContactPoint, PlayerDestination)
ENUMERATION(NavMeshSearchDirection, StraightDownFromCursor, RadiallyOutwardsFromCursor)
ENUMERATION(AspectRatioEnforcement, NoneEnforced, Fixed, Range)
ENUMERATION(PlayableScreenCenteringMode, ScreenCenter, SafeAreaCenter)
ENUMERATION(FadeFillArea, Full, PlayableArea)
ENUMERATION(VolumeControl, AudioSources, AudioMixerGroups)
ENUMERATION(SaveScreenshots, Never, Always, ExceptWhenAutosaving)
ENUMERATION(SaveTimeDisplay, DateOnly, TimeAndDate, None, CustomFormat)
ENUMERATION(ShowDebugLogs, Always, OnlyWarningsOrErrors, Never)
ENUMERATION(DebugWindowDisplays, Never, EditorOnly, EditorAndBuild)
ENUMERATION(ActionCommentLogging, Never, OnlyIfVisible, Always)

/// Settings for the whole game. The game can change some of them while it runs.
class SettingsManager : public Engine::Asset {
public:
    OBJECT_CLASS(SettingsManager)

    // ---- Saves
    FIELD(std::string, saveFileName);  // see SavePrefix
    FIELD(SaveTimeDisplay, saveTimeDisplay, SaveTimeDisplay::DateOnly);
    FIELD(std::string, customSaveFormat, "MMMM dd, yyyy");            // for CustomFormat
    FIELD(SaveScreenshots, saveScreenshots, SaveScreenshots::Never);  // for a save handler that keeps them
    FIELD(float, screenshotResolutionFactor, 1);                      // of the playable area's size
    FIELD(bool, linearColorTextures);  // pictures captured from the screen have linear colours
    FIELD(bool, useProfiles);          // players of the same device have their own options and saves
    FIELD(int, maxSaves, 5);
    FIELD(bool, orderSavesByUpdateTime);  // newest first
    FIELD(bool, saveWithThreading);       // writes the file in the background
    FIELD(bool, reloadSceneWhenLoading);  // even if the save was made in the present scene
    FIELD(ChooseSceneBy, referenceScenesInSave, ChooseSceneBy::Number);
    FIELD(bool, saveAssetReferencesByAddress);  // instead of by their names
    FIELD(SaveLabels, saveLabels);
    FIELD(std::vector<SavePicture>, savePictures);
    FIELD(int, saveProgressVariable, -1);  // a text such as "2/5", which the labels of new saves contain

    // ---- Start of the game and of each scene
    FIELD(Engine::Ref<ActionListAsset>, actionListOnStart);  // runs once, when the game starts
    FIELD(bool, spawnPersistentEngine, true);                // from its template, if there is one
    FIELD(bool, blackOutWhenInitialising, true);             // hides a new scene's first frames
    FIELD(bool, blackOutWhenSkipping);                       // the same while a skipped cutscene is run to its end

    // ---- Players
    FIELD(PlayerSwitching, playerSwitching, PlayerSwitching::DoNotAllow);
    FIELD(Engine::Ref<Engine::Template>, player);  // for DoNotAllow; the next two are for Allow
    FIELD(std::vector<PlayerPrefab>, players);
    FIELD(bool, shareInventory);

    // ---- Devices and clicks
    FIELD(MovementMethod, movementMethod, MovementMethod::PointAndClick);
    FIELD(InputMethod, inputMethod, InputMethod::MouseAndKeyboard);
    FIELD(bool, defaultMouseClicks, true);          // mouse buttons work with the other input methods, too
    FIELD(bool, uiClicksAlwaysBlock);               // the scene ignores a pointer that is over the game's screens
    FIELD(bool, scaleCursorSpeedWithScreen, true);  // of a pointer moved by pad; otherwise 300 pixels per second
    FIELD(std::vector<ActiveInput>, activeInputs);
    // A locked cursor stays in the middle of the screen, and the mouse turns the view.
    FIELD(bool, lockCursorOnStart);
    FIELD(bool, hideLockedCursor);
    FIELD(bool, onlyInteractWhenCursorUnlocked);    // in first person
    FIELD(bool, disableFreeAimWhenDragging);        // in first person, unlocks it while an object is dragged,
    FIELD(bool, disableFreeAimWhenDraggingPickUp);  // or while one is carried

    // ---- Choosing an interaction
    FIELD(Vek_InteractionMethod, interactionMethod, Vek_InteractionMethod::ContextSensitive);
    // "DefaultInteraction" is an input. It runs the first interaction; only for ChooseInteractionThenHotspot.
    FIELD(bool, allowDefaultinteractions);           // of a hotspot
    FIELD(bool, allowDefaultInventoryInteractions);  // of an item
    FIELD(bool, autoCycleWhenInteract);              // after an interaction, selects the next one, or walking
    FIELD(bool, cycleInventoryCursors, true);        // cycling through interactions includes items
    FIELD(WhenReselectHotspot, whenReselectHotspot, WhenReselectHotspot::RestoreHotspotIcon);  // when cycling

    // ---- Menus with a hotspot's interactions, for ChooseHotspotThenInteraction
    FIELD(SelectInteractions, selectInteractions, SelectInteractions::ClickingMenu);
    FIELD(Vek::SeeInteractions, seeInteractions, Vek::SeeInteractions::ClickOnHotspot);            // how they open
    FIELD(CancelInteractions, cancelInteractions, CancelInteractions::CursorLeavesMenuOrHotspot);  // how they close
    FIELD(bool, stopPlayerOnClickHotspot);  // opening one stops the walk to the previous hotspot
    FIELD(bool, releaseClickInteractions);  // releasing the button that opened it runs the icon under the pointer
    FIELD(bool, closeInteractionMenusIfPlayerLeavesVicinity);  // for HotspotDetection::PlayerVicinity
    // On a touch screen, a tap on another hotspot closes them. Otherwise only a tap on nothing does.
    FIELD(bool, closeInteractionMenuIfTapHotspot, true);
    FIELD(bool, alwaysCloseInteractionMenus);     // after each click on an icon
    FIELD(bool, autoHideInteractionIcons, true);  // also hides fixed icons that the hotspot has no use for

    // ---- Conversations
    FIELD(bool, allowGameplayDuringConversations);  // while options are shown
    FIELD(bool, allowInventoryInteractionsDuringConversations);
    FIELD(bool, runConversationsWithKeys);  // 1 to 9 choose an option

    // ---- The player and hotspots
    FIELD(bool, walkToHotspotMarkers, true);  // by a click on a hotspot that has nothing else to do
    FIELD(bool, playerFacesHotspots);         // the head turns to the hotspot under the pointer,
    FIELD(bool, onlyFaceHotspotOnSelect);     // or, for ChooseHotspotThenInteraction, to the one that was clicked

    // ---- Inventory
    FIELD(Vek::InventoryInteractions, inventoryInteractions, Vek::InventoryInteractions::Single);
    FIELD(bool, inventoryDragDrop);
    FIELD(float, dragDropThreshold);       // in pixels
    FIELD(bool, inventoryDropLook);        // an item that is dragged and dropped on itself is examined
    FIELD(bool, inventoryDropLookNoDrag);  // the same if it was moved less than that threshold
    FIELD(Vek::RightClickInventory, rightClickInventory, Vek::RightClickInventory::DeselectsItem);
    FIELD(bool, inventoryDisableLeft, true);       // a left click on nothing keeps the item, despite the name
    FIELD(bool, inventoryDisableDefined, true);    // an interaction with the selected item deselects it
    FIELD(bool, inventoryDisableUnhandled, true);  // the same if there is no interaction for it
    FIELD(bool, inventoryInteractionsHaltPlayer);  // using an item stops a walking player
    FIELD(bool, reverseInventoryCombinations);     // either item's interaction will do
    // An item without its own interaction for this cursor icon gets selected, to be used or to be given.
    FIELD(bool, selectInvWithUnhandled);
    FIELD(int, selectInvWithIconID);
    FIELD(bool, giveInvWithUnhandled);
    FIELD(int, giveInvWithIconID);
    FIELD(bool, showHoverInteractionInHotspotLabel);  // "Use lamp" instead of "lamp" for the selected item
    FIELD(bool, canReorderItems);                     // items stay in their slots, with empty ones between them
    // How the cursor shows that the selected item can be used on what is under it.
    FIELD(InventoryActiveEffect, inventoryActiveEffect, InventoryActiveEffect::None);
    FIELD(bool, activeWhenUnhandled);      // also without an interaction for that item
    FIELD(float, inventoryPulseSpeed, 1);  // fades per second, in or out

    // ---- Movement
    FIELD(float, destinationAccuracy, 0.8f);  // 1 stops exactly there, 0 up to one unit before
    FIELD(bool, experimentalAccuracy);        // with an accuracy of 1, characters end exactly at their destination
    FIELD(float, pathfindUpdateFrequency);    // seconds between updates of a path; 0 for none
    FIELD(float, verticalReductionFactor, 0.7f);             // of the speed up and down the screen
    FIELD(bool, canMoveWhenActive);                          // also by a click that deselects an item
    FIELD(bool, disableMovementWhenInterationMenusAreOpen);  // not for PointAndClick

    // ---- Movement by pointer
    // A click beside the walkable ground searches for it, up to this fraction of the screen's height away. In
    // 2D scenes it finds any ground, but StraightDownFromCursor finds none if this is 0.
    FIELD(float, walkableClickRange, 0.5f);
    FIELD(NavMeshSearchDirection, navMeshSearchDirection, NavMeshSearchDirection::RadiallyOutwardsFromCursor);
    FIELD(bool, ignoreOffScreenNavMesh, true);
    FIELD(DoubleClickMovement, doubleClickMovement, DoubleClickMovement::MakesPlayerRun);
    FIELD(Engine::Ref<Engine::Template>, clickMarker);  // shown briefly after a click on the ground
    FIELD(ClickMarkerPosition, clickMarkerPosition, ClickMarkerPosition::ColliderContactPoint);
    // For StraightToCursor, which otherwise needs the pointer to be held down:
    FIELD(bool, singleTapStraight);                   // a click moves the player as well,
    FIELD(bool, singleTapStraightPathfind);           // and around obstacles
    FIELD(float, clickHoldSeparationStraight, 0.3f);  // seconds until a press counts as held

    // ---- Movement by keys or stick
    FIELD(DirectMovementType, directMovementType, DirectMovementType::RelativeToCamera);
    FIELD(LimitDirectMovement, limitDirectMovement, LimitDirectMovement::NoLimit);
    FIELD(bool, directMovementPerspective);    // up leads straight away from the camera, not along its view
    FIELD(bool, magnitudeAffectsDirect);       // a stick that is pushed partway moves the player more slowly
    FIELD(bool, stopTurningWhenReleaseInput);  // otherwise the player finishes the turn
    // After a cut, the player keeps going the same way until the stick has turned by more than this many degrees.
    FIELD(float, cameraLockSnapAngleThreshold, 5);

    // ---- First person
    FIELD(bool, firstPersonMovementSmoothing, true);  // of changes of direction
    FIELD(bool, useFPCamDuringConversations, true);
    FIELD(float, freeAimSmoothSpeed, 50);  // of the view; higher follows faster, 0 at once

    // ---- Touch screen and dragging
    FIELD(FirstPersonTouchScreen, firstPersonTouchScreen, FirstPersonTouchScreen::OneTouchToMoveAndTurn);
    FIELD(DirectTouchScreen, directTouchScreen, DirectTouchScreen::DragBased);
    FIELD(bool, offsetTouchCursor);          // see CanDragCursor
    FIELD(bool, touchUpInteractScene);       // with it, a tap counts when the finger is lifted
    FIELD(bool, doubleTapHotspots, true);    // the first tap selects a hotspot, the second one uses it
    FIELD(float, freeAimTouchSpeed, 0.01f);  // how far a dragged pixel turns the view in first person
    FIELD(float, dragWalkThreshold, 5);      // tens of pixels that a drag needs to move the player
    FIELD(float, dragRunThreshold, 20);      // the same for running; with StraightToCursor, a distance in the scene
    FIELD(bool, drawDragLine);
    FIELD(float, dragLineWidth, 3);  // pixels
    FIELD(Engine::Colour, dragLineColor);

    // ---- Finding hotspots
    FIELD(HotspotDetection, hotspotDetection, HotspotDetection::MouseOver);
    FIELD(HotspotsInVicinity, hotspotsInVicinity, HotspotsInVicinity::NearestOnly);  // for PlayerVicinity
    // With ChooseInteractionThenHotspot, ignores hotspots without an interaction for the chosen icon or item.
    FIELD(bool, hideUnhandledHotspots);
    FIELD(bool, autoDisableUnhandledHotspots);  // always ignores those without one for the selected item
    FIELD(bool, placeDistantHotspotsOnSeparateLayer, true);  // distantHotspotLayer, if the player can't detect them

    // ---- Showing hotspots
    FIELD(bool, scaleHighlightWithMouseProximity);  // for MouseOver: the nearer the pointer, the brighter
    FIELD(float, highlightProximityFactor, 4);      // 1: from a whole screen diagonal away, 4: from half of one
    FIELD(HotspotIconDisplay, hotspotIconDisplay, HotspotIconDisplay::Never);
    FIELD(ScreenWorld, hotspotDrawing, ScreenWorld::ScreenSpace);
    FIELD(HotspotIcon, hotspotIcon, HotspotIcon::Texture);
    FIELD(Engine::Ref<Engine::Texture>, hotspotIconTexture);
    FIELD(float, hotspotIconSize, 0.04f);  // fraction of the screen's width
    FIELD(bool, occludeIcons);             // hides those behind another hotspot, in 3D
    FIELD(bool, hideIconUnderInteractionMenu);

    // ---- Layers and rays
    FIELD(std::string, hotspotLayer, "Default");
    FIELD(std::string, distantHotspotLayer, "DistantHotspot");
    FIELD(std::string, deactivatedLayer, "Untouchable");
    FIELD(std::string, navMeshLayer, "NavMesh");
    FIELD(std::string, backgroundImageLayer, "BackgroundImage");
    // How far from the camera things can be clicked, in units of the scene.
    FIELD(float, hotspotRaycastLength, 100);
    FIELD(float, moveableRaycastLength, 30);  // objects that can be dragged
    FIELD(float, navMeshRaycastLength, 100);

    // ---- Camera and screen
    FIELD(CameraPerspective, cameraPerspective, CameraPerspective::ThreeD);
    FIELD(MovingTurning, movingTurning, MovingTurning::Engine2D);
    FIELD(bool, cacheCameraMain);  // otherwise the main camera is looked up each time it is needed
    FIELD(AspectRatioEnforcement, aspectRatioEnforcement, AspectRatioEnforcement::NoneEnforced);
    FIELD(float, wantedAspectRatio, 1.5f);  // for Range, the least one
    FIELD(float, maxAspectRatio, 2.39f);    // for Range
    FIELD(PlayableScreenCenteringMode, playableScreenCenteringMode, PlayableScreenCenteringMode::ScreenCenter);
    FIELD(FadeFillArea, fadeFillArea, FadeFillArea::Full);
    FIELD(bool, renderBorderCamera, true);  // keeps the bars beside the playable area black
    FIELD(bool, relyOnSafeArea, true);      // the playable area avoids a phone's notch

    // ---- Scene loading
    FIELD(bool, useLoadingScreen);  // a scene that is shown while the next one loads
    FIELD(ChooseSceneBy, loadingSceneIs, ChooseSceneBy::Number);
    FIELD(std::string, loadingSceneName);
    FIELD(int, loadingScene);
    FIELD(bool, useAsyncLoading);        // in the background; the next two need it
    FIELD(bool, manualSceneActivation);  // a loaded scene opens when SceneChanger::ActivateLoadedScene is called
    FIELD(float, loadingDelay);          // seconds that a loading screen adds, both before and after loading
    FIELD(bool, loadScenesByAddress);    // those without a number; needs referenceScenesInSave to be Name

    // ---- Default options for new profiles
    FIELD(int, defaultLanguage);
    FIELD(int, defaultVoiceLanguage);
    FIELD(bool, defaultShowSubtitles);
    FIELD(float, defaultSfxVolume, 0.9f);  // volumes are from 0 to 1
    FIELD(float, defaultMusicVolume, 0.6f);
    FIELD(float, defaultSpeechVolume, 1);

    // ---- Sound
    FIELD(VolumeControl, volumeControl, VolumeControl::AudioSources);  // what the player's volumes are applied to
    FIELD(Engine::Ref<Engine::MixerGroup>, musicMixerGroup);
    FIELD(Engine::Ref<Engine::MixerGroup>, sfxMixerGroup);
    FIELD(Engine::Ref<Engine::MixerGroup>, speechMixerGroup);
    FIELD(std::string, musicAttentuationParameter, "musicVolume");  // names of the mixer's volume parameters
    FIELD(std::string, sfxAttentuationParameter, "sfxVolume");
    FIELD(std::string, speechAttentuationParameter, "speechVolume");
    FIELD(std::vector<MusicStorage>, musicStorages);
    FIELD(std::vector<MusicStorage>, ambienceStorages);
    FIELD(std::vector<AlikeSounds>, alikeSounds);
    FIELD(bool, playMusicWhilePaused);
    FIELD(bool, playAmbienceWhilePaused);
    FIELD(bool, autoEndOtherMusicWhenPlayed, true);
    // When a save is loaded:
    FIELD(float, loadMusicFadeTime);  // seconds
    FIELD(float, loadAmbienceFadeTime);
    FIELD(bool, crossfadeMusicWhenLoading);  // needs a fade time; otherwise the old track stops at once
    FIELD(bool, crossfadeAmbienceWhenLoading);
    FIELD(bool, restartMusicTrackWhenLoading);  // otherwise it continues where it was saved
    FIELD(bool, restartAmbienceTrackWhenLoading);

    // ---- Debugging
    FIELD(ShowDebugLogs, showDebugLogs, ShowDebugLogs::Always);
    /// Only EditorAndBuild shows the window.
    FIELD(DebugWindowDisplays, showActiveActionLists, DebugWindowDisplays::Never);
    FIELD(ActionCommentLogging, actionCommentLogging, ActionCommentLogging::OnlyIfVisible);

    /// Restores the authored value, for a new game.
    void ResetMovementMethod() { movementMethod = writtenMovementMethod; }
    void finish() override { writtenMovementMethod = movementMethod; }

    // Of the game's settings; false without any.
    static bool CanSwitchPlayers();
    static bool InventoryIsPerPlayer();

    /// Prefix for the names of the game's files and stored options.
    const std::string& SavePrefix();

    // Without player switching, the only player has the ID 0 and no PlayerPrefab.
    int GetDefaultPlayerID() const;
    int GetEmptyPlayerID() const;  // of an entry without a template; 0 if there is none
    PlayerPrefab* GetPlayerPrefab(int id);
    PlayerPrefab* GetDefaultPlayerPrefab();
    Player* GetDefaultPlayer(bool showError = true) const;

    bool HasScreenshot(int saveID) const {
        return saveScreenshots == SaveScreenshots::Always ||
               (saveScreenshots == SaveScreenshots::ExceptWhenAutosaving && saveID != 0);
    }
    bool IsInLoadingScene() const;
    bool IsInFirstPerson() const;
    bool IsMovedByPointer() const;  // whether the pointer controls the player
    /// The distance at which a destination counts as reached.
    float GetDestinationThreshold(float offset = 0.1f) const;

    // The effective values, given the combination of settings above.
    Vek::InventoryInteractions InventoryInteractions() const;
    SelectInteractions SelectInteractionMethod() const;
    bool InventoryDragDrop() const;
    Vek::RightClickInventory RightClickInventory() const;
    Vek::SeeInteractions SeeInteractions() const;
    bool CanSelectItems(bool showError) const;
    bool CanGiveItems() const;
    bool CanDragCursor() const;
    bool IsFirstPersonDragComplex() const;
    bool IsFirstPersonDragMovement() const;
    bool CanClickOffInteractionMenu() const;
    bool MouseOverForInteractionMenu() const;
    bool ReleaseClickInteractions() const;
    bool AutoDisableUnhandledHotspots() const;

private:
    MovementMethod writtenMovementMethod = MovementMethod::PointAndClick;
};

}
