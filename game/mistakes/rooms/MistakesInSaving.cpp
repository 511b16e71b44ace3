/*
 * Follows the lists of a scene to find where progress would be lost or a loaded game would stand
 * still. TellMistakesOfSaving checks the start of scenes with settings, then goes on with rooms
 * only: first the arrival, then every list for its end and its losses. A Course gathers what a
 * list leads to on all ways together, whereas the Walk in canEndUnsaved keeps the ways apart. That
 * is how "never saved" differs from "not always saved".
 */
#include "game/mistakes/rooms/MistakesInSaving.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/reading/Walk.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/scene/SceneSettings.h"

namespace {

// ---- When players come in

/// Whether there is a way through the list on which the game isn't saved.
bool canEndUnsaved(const List& first) {
    Walk<bool> isSaved([](const List& list, int i, bool now) -> std::optional<bool> {
        const bool saves = dynamic_cast<const Vek::ActionSaveHandle*>(list.At(i)) || LeavesScene(*list.At(i));
        // Once true, the state stays true for the rest of the way. Leaving the scene counts like
        // saving, so a way that leads elsewhere isn't told.
        return now || saves || list.IsSavedAfter();
    });
    // One end with false is enough. If a check leads to an ActionSaveHandle on one side and to
    // nothing on the other, the ends are true and false, and the list is told.
    return std::ranges::any_of(isSaved.From(first, first.IsSavedAfter()),
                               [](const auto& end) { return !end.state; });
}

void readArrival(const Vek::SceneSettings& settings) {
    // Both lists go into one Course, for it is enough if either of them saves.
    Course course;
    if (settings.cutsceneOnStart) course.Follow(*settings.cutsceneOnStart);
    if (settings.actionListAssetOnStart) course.Follow(*settings.actionListAssetOnStart);
    if (!course.IsSaved())
        Mistake::Tell(
            settings,
            "the game isn't saved when the player comes here, for no \"cutsceneOnStart\" runs an \"Arrive\"");
    else if (settings.cutsceneOnStart && !settings.actionListAssetOnStart &&
             canEndUnsaved(*settings.cutsceneOnStart))
        Mistake::Tell(
            *settings.cutsceneOnStart,
            "the game isn't always saved when the player comes here, for this can end without running \"Arrive\"");
}

/// After loading a game, the list that sets a scene without anything to touch going doesn't run. Before the title, on
/// it and among the chapters nothing is saved.
void readStart(const Vek::SceneSettings& settings, const OpenScene& scene) {
    if (IsTitle(scene.name)) return;
    const auto canBeTouched = [](Engine::Component* one) {
        if (!one->isActive()) return false;
        if (dynamic_cast<const Vek::Hotspot*>(one)) return true;
        // Buttons in the player's menus don't count, for they don't belong to what goes on in the
        // scene. Any other active Selectable or Hotspot lets the player go on by hand.
        const auto* canvas = one->object().root().get<Engine::Canvas>();
        return dynamic_cast<const Engine::Selectable*>(one) &&
               !Vek::KickStarter::playerMenus().GetMenuWithCanvas(canvas);
    };
    if (settings.cutsceneOnStart && !settings.cutsceneOnLoad &&
        std::ranges::none_of(scene.components, canBeTouched) &&
        Course(*settings.cutsceneOnStart).Has<Vek::ActionScene, Vek::ActionEndGame, Vek::ActionEvent>())
        Mistake::Tell(settings, "after \"Continue\" nothing goes on here, for it lacks a cutsceneOnLoad");
}

// ---- What lists change

/// After the end there should be nothing left to continue.
void readEnd(const List& list, const Course& course) {
    const auto isEnd = [](const auto& action) {
        const auto* end = dynamic_cast<const Vek::ActionEndGame*>(action.get());
        return end && end->endGameType == Vek::Vek_EndGameType::RestartGame;
    };
    // The restart must be in the list itself, so that lists which merely lead to it aren't told
    // too. The saves may be deleted anywhere along its course.
    if (std::ranges::any_of(list.All(), isEnd) && !course.Has<Vek::ActionManageSaves>())
        Mistake::Tell(list.Place(),
                      "after the end, \"Continue\" on the title leads back to just before it, for no "
                      "ActionManageSaves deletes the autosave");
}

void readLosses(const List& list, const Course& course) {
    // Lists of other kinds may be run by one that saves for them, so just interactions are judged
    // here.
    const bool isUse = dynamic_cast<const Vek::Interaction*>(list.Own());
    const bool changes = course.Has<Vek::ActionInventorySet, Vek::ActionInventoryCheckAdd, Vek::ActionInstantiate,
                                    Vek::ActionVisible, Vek::ActionHotspotEnable>();
    if (isUse && changes && !course.IsSaved())
        Mistake::Tell(list.Place(),
                      "what it changes is lost after \"Continue\", for it lacks \"autosaveAfter\": true");
}

}

void TellMistakesOfSaving(const OpenScene& scene) {
    // Comes before the test for rooms, for scenes that aren't rooms can stand still after loading
    // as well.
    if (scene.settings) readStart(*scene.settings, scene);
    if (!scene.isRoom) return;
    if (scene.settings && scene.isWholeCase) readArrival(*scene.settings);  // a new room may have no lists yet
    for (const Vek::ActionList* list : scene.lists) {
        // Followed once for each list and shared by both checks.
        const Course course(*list);
        readEnd(*list, course);
        readLosses(*list, course);
    }
}
