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
ENUMERATION(HotspotsInVicinity, NearestOnly, CycleMultiple, ShowAll)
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
    FIELD(std::string, customSaveFormat, "MMMM dd, yyyy");  // for CustomFormat
    FIELD(SaveScreenshots, saveScreenshots, SaveScreenshots::Never);
    FIELD(float, screenshotResolutionFactor, 1);  // of the playable area's size
    FIELD(bool, linearColorTextures);             // pictures captured from the screen have linear colours
    FIELD(bool, useProfiles);
    FIELD(int, maxSaves, 5);
    FIELD(bool, orderSavesByUpdateTime);
    FIELD(bool, saveWithThreading);
    FIELD(bool, reloadSceneWhenLoading);  // even if the save was made in the present scene
    FIELD(ChooseSceneBy, referenceScenesInSave, ChooseSceneBy::Number);
    FIELD(bool, saveAssetReferencesByAddress);
    FIELD(SaveLabels, saveLabels);

    // ---- Start of the game and of each scene
    FIELD(Engine::Ref<ActionListAsset>, actionListOnStart);
    FIELD(bool, spawnPersistentEngine, true);
    FIELD(bool, blackOutWhenInitialising, true);
    FIELD(bool, blackOutWhenSkipping);

    // ---- Players
    FIELD(PlayerSwitching, playerSwitching, PlayerSwitching::DoNotAllow);
    FIELD(Engine::Ref<Engine::Template>, player);  // for DoNotAllow; the next two are for Allow
    FIELD(std::vector<PlayerPrefab>, players);
    FIELD(bool, shareInventory);

    // ---- Interface
    FIELD(MovementMethod, movementMethod, MovementMethod::PointAndClick);
    FIELD(InputMethod, inputMethod, InputMethod::MouseAndKeyboard);
    FIELD(Vek_InteractionMethod, interactionMethod, Vek_InteractionMethod::ContextSensitive);
    FIELD(SelectInteractions, selectInteractions, SelectInteractions::ClickingMenu);
    FIELD(Vek::SeeInteractions, seeInteractions, Vek::SeeInteractions::ClickOnHotspot);
    FIELD(bool, stopPlayerOnClickHotspot);
    FIELD(bool, releaseClickInteractions);
    FIELD(CancelInteractions, cancelInteractions, CancelInteractions::CursorLeavesMenuOrHotspot);
    FIELD(bool, closeInteractionMenusIfPlayerLeavesVicinity);
    FIELD(bool, closeInteractionMenuIfTapHotspot, true);
    FIELD(bool, alwaysCloseInteractionMenus);  // after each click on an icon
    FIELD(bool, autoHideInteractionIcons, true);
    FIELD(bool, autoCycleWhenInteract);        // after an interaction, selects the next one, or walking
    FIELD(bool, cycleInventoryCursors, true);  // cycling through interactions includes items
    FIELD(WhenReselectHotspot, whenReselectHotspot, WhenReselectHotspot::RestoreHotspotIcon);
    FIELD(bool, allowDefaultinteractions);
    FIELD(bool, allowDefaultInventoryInteractions);
    FIELD(bool, allowGameplayDuringConversations);
    FIELD(bool, allowInventoryInteractionsDuringConversations);
    FIELD(bool, runConversationsWithKeys);
    FIELD(bool, walkToHotspotMarkers, true);
    FIELD(bool, playerFacesHotspots);
    FIELD(bool, onlyFaceHotspotOnSelect);
    FIELD(bool, lockCursorOnStart);
    FIELD(bool, hideLockedCursor);
    FIELD(bool, onlyInteractWhenCursorUnlocked);
    FIELD(bool, disableFreeAimWhenDragging);
    FIELD(bool, disableFreeAimWhenDraggingPickUp);
    FIELD(bool, defaultMouseClicks, true);
    FIELD(bool, scaleCursorSpeedWithScreen, true);
    FIELD(bool, uiClicksAlwaysBlock);
    FIELD(std::vector<ActiveInput>, activeInputs);

    // ---- Inventory
    FIELD(Vek::InventoryInteractions, inventoryInteractions, Vek::InventoryInteractions::Single);
    FIELD(bool, inventoryDragDrop);
    FIELD(float, dragDropThreshold);       // in pixels
    FIELD(bool, inventoryDropLook);        // an item that is dragged and dropped on itself is examined
    FIELD(bool, inventoryDropLookNoDrag);  // the same if it was moved less than that threshold
    FIELD(Vek::RightClickInventory, rightClickInventory, Vek::RightClickInventory::DeselectsItem);
    FIELD(bool, inventoryDisableLeft, true);     // a left click elsewhere keeps the item selected, despite the name
    FIELD(bool, inventoryDisableDefined, true);  // an interaction with the selected item deselects it
    FIELD(bool, inventoryDisableUnhandled, true);  // the same if there is no interaction for it
    FIELD(bool, inventoryInteractionsHaltPlayer);
    FIELD(bool, reverseInventoryCombinations);  // either item's interaction will do
    FIELD(bool, selectInvWithUnhandled);        // an item without its own interaction for this icon gets selected
    FIELD(int, selectInvWithIconID);
    FIELD(bool, giveInvWithUnhandled);
    FIELD(int, giveInvWithIconID);
    FIELD(bool, showHoverInteractionInHotspotLabel);
    FIELD(bool, canReorderItems);
    // How the cursor shows that the selected item can be used on what is under it.
    FIELD(InventoryActiveEffect, inventoryActiveEffect, InventoryActiveEffect::None);
    FIELD(bool, activeWhenUnhandled);
    FIELD(float, inventoryPulseSpeed, 1);

    // ---- Movement
    FIELD(float, destinationAccuracy, 0.8f);  // 1 stops exactly there, 0 up to one unit before
    FIELD(bool, experimentalAccuracy);        // with an accuracy of 1, characters end exactly at their destination
    FIELD(float, pathfindUpdateFrequency);    // seconds between updates of a path; 0 for none
    FIELD(float, verticalReductionFactor, 0.7f);  // of the speed up and down the screen
    FIELD(float, walkableClickRange, 0.5f);       // fraction of the screen's height
    FIELD(NavMeshSearchDirection, navMeshSearchDirection, NavMeshSearchDirection::RadiallyOutwardsFromCursor);
    FIELD(bool, ignoreOffScreenNavMesh, true);
    FIELD(DoubleClickMovement, doubleClickMovement, DoubleClickMovement::MakesPlayerRun);
    FIELD(ClickMarkerPosition, clickMarkerPosition, ClickMarkerPosition::ColliderContactPoint);
    FIELD(Engine::Ref<Engine::Template>, clickMarker);
    FIELD(bool, canMoveWhenActive);  // while an item is selected
    FIELD(bool, disableMovementWhenInterationMenusAreOpen);
    FIELD(bool, singleTapStraight);
    FIELD(bool, singleTapStraightPathfind);
    FIELD(float, clickHoldSeparationStraight, 0.3f);  // seconds until a press counts as held
    FIELD(DirectMovementType, directMovementType, DirectMovementType::RelativeToCamera);
    FIELD(LimitDirectMovement, limitDirectMovement, LimitDirectMovement::NoLimit);
    FIELD(bool, directMovementPerspective);
    FIELD(bool, magnitudeAffectsDirect);
    FIELD(bool, stopTurningWhenReleaseInput);
    FIELD(float, cameraLockSnapAngleThreshold, 5);  // degrees
    FIELD(bool, firstPersonMovementSmoothing, true);
    FIELD(bool, useFPCamDuringConversations, true);
    FIELD(float, freeAimSmoothSpeed, 50);

    // ---- Touch screen and dragging
    FIELD(FirstPersonTouchScreen, firstPersonTouchScreen, FirstPersonTouchScreen::OneTouchToMoveAndTurn);
    FIELD(DirectTouchScreen, directTouchScreen, DirectTouchScreen::DragBased);
    FIELD(bool, offsetTouchCursor);
    FIELD(bool, touchUpInteractScene);
    FIELD(bool, doubleTapHotspots, true);
    FIELD(float, freeAimTouchSpeed, 0.01f);
    FIELD(float, dragWalkThreshold, 5);  // tens of pixels that a drag needs to move the player
    FIELD(float, dragRunThreshold, 20);  // the same for running; with StraightToCursor, a distance in the scene
    FIELD(bool, drawDragLine);
    FIELD(float, dragLineWidth, 3);
    FIELD(Engine::Colour, dragLineColor);

    // ---- Hotspots
    FIELD(HotspotDetection, hotspotDetection, HotspotDetection::MouseOver);
    FIELD(HotspotsInVicinity, hotspotsInVicinity, HotspotsInVicinity::NearestOnly);
    FIELD(bool, hideUnhandledHotspots);
    FIELD(bool, autoDisableUnhandledHotspots);
    FIELD(bool, placeDistantHotspotsOnSeparateLayer, true);
    FIELD(bool, scaleHighlightWithMouseProximity);
    FIELD(float, highlightProximityFactor, 4);
    FIELD(HotspotIconDisplay, hotspotIconDisplay, HotspotIconDisplay::Never);
    FIELD(ScreenWorld, hotspotDrawing, ScreenWorld::ScreenSpace);
    FIELD(HotspotIcon, hotspotIcon, HotspotIcon::Texture);
    FIELD(Engine::Ref<Engine::Texture>, hotspotIconTexture);
    FIELD(float, hotspotIconSize, 0.04f);  // fraction of the screen's width
    FIELD(bool, occludeIcons);
    FIELD(bool, hideIconUnderInteractionMenu);

    // ---- Layers and rays
    FIELD(std::string, hotspotLayer, "Default");
    FIELD(std::string, distantHotspotLayer, "DistantHotspot");
    FIELD(std::string, deactivatedLayer, "Ignore Raycast");
    FIELD(std::string, navMeshLayer, "NavMesh");
    FIELD(std::string, backgroundImageLayer, "BackgroundImage");
    FIELD(float, hotspotRaycastLength, 100);
    FIELD(float, moveableRaycastLength, 30);
    FIELD(float, navMeshRaycastLength, 100);

    // ---- Camera and screen
    FIELD(CameraPerspective, cameraPerspective, CameraPerspective::ThreeD);
    FIELD(MovingTurning, movingTurning, MovingTurning::Engine2D);
    FIELD(bool, cacheCameraMain);
    FIELD(AspectRatioEnforcement, aspectRatioEnforcement, AspectRatioEnforcement::NoneEnforced);
    FIELD(float, wantedAspectRatio, 1.5f);  // for Range, the least one
    FIELD(float, maxAspectRatio, 2.39f);    // for Range
    FIELD(PlayableScreenCenteringMode, playableScreenCenteringMode, PlayableScreenCenteringMode::ScreenCenter);
    FIELD(FadeFillArea, fadeFillArea, FadeFillArea::Full);
    FIELD(bool, renderBorderCamera, true);
    FIELD(bool, relyOnSafeArea, true);

    // ---- Scene loading
    FIELD(bool, useLoadingScreen);
    FIELD(ChooseSceneBy, loadingSceneIs, ChooseSceneBy::Number);
    FIELD(std::string, loadingSceneName);
    FIELD(int, loadingScene);
    FIELD(bool, useAsyncLoading);
    FIELD(bool, manualSceneActivation);
    FIELD(float, loadingDelay);  // seconds
    FIELD(bool, loadScenesByAddress);

    // ---- Default options for new profiles
    FIELD(int, defaultLanguage);
    FIELD(int, defaultVoiceLanguage);
    FIELD(bool, defaultShowSubtitles);
    FIELD(float, defaultSfxVolume, 0.9f);
    FIELD(float, defaultMusicVolume, 0.6f);
    FIELD(float, defaultSpeechVolume, 1);

    // ---- Sound
    FIELD(VolumeControl, volumeControl, VolumeControl::AudioSources);
    FIELD(Engine::Ref<Engine::MixerGroup>, musicMixerGroup);
    FIELD(Engine::Ref<Engine::MixerGroup>, sfxMixerGroup);
    FIELD(Engine::Ref<Engine::MixerGroup>, speechMixerGroup);
    FIELD(std::string, musicAttentuationParameter, "musicVolume");
    FIELD(std::string, sfxAttentuationParameter, "sfxVolume");
    FIELD(std::string, speechAttentuationParameter, "speechVolume");
    FIELD(std::vector<MusicStorage>, musicStorages);
    FIELD(std::vector<MusicStorage>, ambienceStorages);
    FIELD(std::vector<AlikeSounds>, alikeSounds);
    FIELD(bool, playMusicWhilePaused);
    FIELD(bool, playAmbienceWhilePaused);
    FIELD(bool, autoEndOtherMusicWhenPlayed, true);
    FIELD(float, loadMusicFadeTime);
    FIELD(float, loadAmbienceFadeTime);
    FIELD(bool, crossfadeMusicWhenLoading);
    FIELD(bool, crossfadeAmbienceWhenLoading);
    FIELD(bool, restartMusicTrackWhenLoading);
    FIELD(bool, restartAmbienceTrackWhenLoading);

    // ---- Debugging
    FIELD(ShowDebugLogs, showDebugLogs, ShowDebugLogs::Always);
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
