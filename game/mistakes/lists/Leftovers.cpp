/*
 * Follows the lists of a scene action by action and tells what is still in force when they are
 * over. Faces, darkness and views each hand Walk a step function that turns the state before an
 * action into the state after it; the walk gives back the states at its ends, and one that isn't
 * empty may be told as a mistake. Menus are compared over the whole scene instead, so they are
 * read first and in every scene, while the rest needs a room and the lists that BegunAlone gives.
 */
#include "game/mistakes/lists/Leftovers.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Walk.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/character/Player.h"
#include "vekworks/scene/PlayerStart.h"

namespace {

// ---- Faces

/// The faces of a talk, while they are shown.
struct Faces {
    const Vek::ActionSpeechStart* start = nullptr;  // null if there are none
    std::string place;                              // of that
    bool areChanged = false;                        // somebody else may have come
    // States are equal only if start, place and flag all agree, so a way with a swap on it stays
    // apart from one without.
    auto operator<=>(const Faces&) const = default;
};

/// Which player is meant may not be known, so any will do.
bool mayShow(const Faces& faces, const Vek::SpeakingAction& line) {
    // A parameter from 0 on, or a number without a face, leaves open who is shown, so both count
    // as a match. A side that names another character, with the parameter at -1, doesn't.
    const auto isMeant = [&](bool isPlayer, const Vek::Char* face, int number, int parameter) {
        const bool isSpeaker =
            line.isPlayer ? isPlayer || dynamic_cast<const Vek::Player*>(face) : face == line.speaker.get();
        return isSpeaker || parameter >= 0 || (!face && number);
    };
    // Needs a start that isn't null; facesAfter returns before it comes here without one.
    const Vek::ActionSpeechStart& start = *faces.start;
    // Once areChanged is set, every line passes, since a face may have been put in that the start
    // doesn't name.
    return faces.areChanged ||
           isMeant(start.L_isPlayer, start.L_speaker, start.L_constantID, start.L_parameterID) ||
           isMeant(start.R_isPlayer, start.R_speaker, start.R_constantID, start.R_parameterID);
}

// A line with neither player nor speaker is passed over, which also keeps the text below from
// reading the name of a null speaker. The mistake is told at the place of the start, where the
// faces are chosen, not at the line.
void readLine(const Vek::SpeakingAction& line, const Faces& now) {
    if ((line.isPlayer || line.speaker) && !mayShow(now, line))
        Mistake::Tell(now.place, "players don't see who speaks, for " +
                                     (line.isPlayer ? "it lacks \"L_isPlayer\": true"
                                                    : line.speaker->object().name() +
                                                          " is neither its \"L_speaker\" nor its \"R_speaker\""));
}

std::optional<Faces> facesAfter(const List& list, int i, Faces now) {
    const Vek::Action* action = list.At(i);
    // A new start replaces the faces shown so far and clears areChanged, so two starts in a row
    // need no end between them.
    if (const auto* start = dynamic_cast<const Vek::ActionSpeechStart*>(action))
        return Faces{start, list.PlaceOf(i)};
    if (!now.start || dynamic_cast<const Vek::ActionSpeechEnd*>(action) || LeavesScene(*action)) return Faces();
    // The flag stays set through all later actions until a new start, an end or a way out of the
    // scene.
    now.areChanged |= dynamic_cast<const Vek::ActionSpeechSwap*>(action) ||
                      dynamic_cast<const Vek::ActionSpeechAdd*>(action) ||
                      dynamic_cast<const Vek::ActionSpeechCenterImage*>(action);
    if (const auto* line = dynamic_cast<const Vek::ActionSpeechZEV*>(action)) readLine(*line, now);
    return now;
}

void readFaces(const List& list) {
    // The ways through a list can end differently, and each end that still has faces is told. One
    // branch without an ActionSpeechEnd is enough.
    for (const auto& end : Walk<Faces>(facesAfter).From(list, {}))
        if (end.state.start)
            Mistake::Tell(end.list.Place(), "its faces stay when it is over, for it lacks an ActionSpeechEnd");
}

// ---- Darkness

std::optional<bool> isDarkAfter(const List& list, int i, bool isDark) {
    const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(list.At(i));
    // The line is judged by the darkness before it, so this stands ahead of the fade and of
    // leaving the scene. Lines in the background are exempt.
    if (isDark && speech && !speech->isBackground)
        Mistake::Tell(list.PlaceOf(i), "nobody sees this line, for the screen has faded to black before it");
    // A fade settles the state whatever it was before: fadeOut makes it dark, any other type light
    // again.
    if (const auto* fade = dynamic_cast<const Vek::ActionFade*>(list.At(i)))
        return fade->fadeType == Vek::FadeType::fadeOut;
    // Leaving the scene counts as light, so a list that fades out and then changes the scene isn't
    // told.
    return isDark && !LeavesScene(*list.At(i));
}

void readFades(const List& list) {
    for (const auto& end : Walk<bool>(isDarkAfter).From(list, false))
        if (end.state) Mistake::Tell(end.list.Place(), "the screen stays black when it is over");
}

// ---- Views

/// Whether the player can go on in this view: it follows them, or they have come into the room in it.
bool isForPlaying(const Vek::_Camera& view) {
    const auto* rig = view.get<Vek::CameraRig>();
    // Still means exactly the class _Camera, not one derived from it, and no rig or a rig without
    // targets. Any other view is taken to let the player go on.
    const bool isStill = &view.type() == &Engine::classOf<Vek::_Camera>() && (!rig || rig->targets.empty());
    return !isStill || std::ranges::any_of(Engine::Scenes::findAll<Vek::PlayerStart>(true),
                                           [&](const auto* start) { return start->cameraOnStart == &view; });
}

/// Finds views that the lists stay at, so that nobody can go on. None of them runs another one.
void readViews(const std::vector<List>& lists) {
    bool hasWayBack = false;  // from where another list has led
    // Besides giving the next view, this step writes hasWayBack while it walks. So nothing may be
    // told until all lists have been walked.
    Walk<const Vek::_Camera*> view([&](const List& one, int i, const Vek::_Camera* now) {
        const Vek::Action& action = *one.At(i);
        if (const auto* change = dynamic_cast<const Vek::ActionCamera*>(&action)) {
            // Going back while no view of its own is known means that the list leads out of a view
            // set elsewhere. If one list ends in a view and another begins with "returnToLast",
            // the first isn't told.
            hasWayBack |= change->returnToLast && !now;
            now = change->returnToLast ? nullptr : change->linkedCamera.get();
        } else if (dynamic_cast<const Vek::ActionCameraCrossfade*>(&action) || LeavesScene(action)) {
            // After these the view set before no longer holds, so the list isn't blamed for it.
            now = nullptr;
        }
        return std::optional(now);
    });
    // Keeps the first list for each view, so a view that several lists stay at is told once.
    std::map<const Vek::_Camera*, List> left;
    for (const List& list : lists)
        for (const auto& end : view.From(list, nullptr))
            if (end.state) left.emplace(end.state, list);
    // One view that can be played in is enough to hold back the warnings for all the others, hence
    // a loop of its own before any is told.
    for (const auto& [one, list] : left) hasWayBack |= isForPlaying(*one);
    for (const auto& [one, list] : left)
        if (!hasWayBack)
            Mistake::Tell(list.Place(),
                          "the view stays at " + one->object().path() +
                              " when it is over, for it lacks an ActionCamera with \"returnToLast\": true");
}

// ---- Menus

/// Finds menus that are still locked when the player leaves the scene.
void readLockedMenus(const std::vector<Vek::ActionList*>& lists) {
    using Change = Vek::ActionMenuState::MenuChangeType;
    // Keeps the first list that locks each menu; that one is named in the message.
    std::map<std::string, List> locked;
    std::set<std::string> unlocked;
    Course course;
    for (Vek::ActionList* list : lists) {
        course.Follow(*list);
        for (const auto* change : ActionsOf<Vek::ActionMenuState>({list}))
            if (change->changeType == Change::LockMenu) locked.emplace(change->menuToChange, *list);
    }
    // Unlocking counts wherever the course finds it, whatever its order to the locking. It has to
    // wait until the course has followed all lists.
    for (const Vek::Action* action : course.Actions())
        if (const auto* change = dynamic_cast<const Vek::ActionMenuState*>(action);
            change && change->changeType == Change::UnlockMenu)
            unlocked.insert(change->menuToChange);
    // Without a way out of the scene a lock isn't told.
    const bool isLeft = course.Has<Vek::ActionScene, Vek::ActionSceneObject,
                                   Vek::ActionSceneSwitchPrevious>();  // the title unlocks all
    for (const auto& [menu, list] : locked)
        if (isLeft && !unlocked.contains(menu))
            Mistake::Tell(list.Place(),
                          "it locks the menu \"" + menu + "\", and no list of the scene unlocks it again");
}

}

void TellOfLeftovers(const OpenScene& scene) {
    readLockedMenus(scene.lists);
    if (!scene.isRoom) return;
    const std::vector<List> alone = BegunAlone(scene.lists);  // who runs the others may go on
    // Faces and darkness are judged for each list by itself. Views need all lists together, since
    // one may lead back from where another stays.
    for (const List& list : alone) {
        readFaces(list);
        readFades(list);
    }
    readViews(alone);
}
