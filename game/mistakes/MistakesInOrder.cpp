/*
 * Finds mistakes that show only when actions are followed in the order they run: faces or a black
 * screen that stay, views without a way back, checks with a fixed answer, menus left locked and
 * changes that are lost. Most checks carry a small state along a Walk, which calls a function for
 * the actions it comes to, and then look at the states in which the list can end. Others ask a
 * Course which actions a list leads to at all. TellMistakesOfOrder runs them for the lists of a
 * scene; CanEndUnsaved answers the question of saving for one list.
 */
#include "game/mistakes/MistakesInOrder.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/AuthoredValues.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/Walk.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;

namespace {

/// The faces of a talk, while they are shown.
struct Faces {
    const Vek::ActionSpeechStart* start = nullptr;  // null if there are none
    std::string place;                              // of that
    bool areChanged = false;                        // somebody else may have come
    // Compares member by member, which gives both an order and equality, so that states met before
    // can be recognized.
    auto operator<=>(const Faces&) const = default;
};

/// Which player is meant may not be known, so any will do.
bool mayShow(const Faces& faces, const Vek::SpeakingAction& line) {
    // One side fits if it is the speaker, if its face comes from a parameter, or if it has a
    // number but no object could be found for it. In the last two cases it isn't known who is
    // shown, so no mistake is claimed.
    const auto isMeant = [&](bool isPlayer, const Vek::Char* face, int number, int parameter) {
        const bool isSpeaker =
            line.isPlayer ? isPlayer || dynamic_cast<const Vek::Player*>(face) : face == line.speaker.get();
        return isSpeaker || parameter >= 0 || (!face && number);
    };
    const Vek::ActionSpeechStart& start = *faces.start;
    return faces.areChanged ||
           isMeant(start.L_isPlayer, start.L_speaker, start.L_constantID, start.L_parameterID) ||
           isMeant(start.R_isPlayer, start.R_speaker, start.R_constantID, start.R_parameterID);
}

void readFaces(const List& list) {
    // The state is the talk that is open, if any. A start replaces it, an end or a change of scene
    // clears it, and swapping or adding faces just marks it as changed.
    Walk<Faces> shown([](const List& one, int i, Faces now) -> std::optional<Faces> {
        const Vek::Action* action = one.At(i);
        if (const auto* start = dynamic_cast<const Vek::ActionSpeechStart*>(action))
            return Faces{start, one.PlaceOf(i)};
        if (dynamic_cast<const Vek::ActionSpeechEnd*>(action) || LeavesScene(*action)) return Faces();
        // Must come before the line is judged. Once faces have been changed, mayShow agrees to
        // each speaker until the next start.
        now.areChanged |= now.start && (dynamic_cast<const Vek::ActionSpeechSwap*>(action) ||
                                        dynamic_cast<const Vek::ActionSpeechAdd*>(action) ||
                                        dynamic_cast<const Vek::ActionSpeechCenterImage*>(action));
        const auto* line = dynamic_cast<const Vek::ActionSpeechZEV*>(action);
        // A line that names no speaker is left out here, as its lack is another mistake.
        if (now.start && line && (line->isPlayer || line->speaker) && !mayShow(now, *line))
            Mistake::Tell(now.place,
                          "players don't see who speaks, for " +
                              (line->isPlayer ? "it lacks \"L_isPlayer\": true"
                                              : line->speaker->object().name() +
                                                    " is neither its \"L_speaker\" nor its \"R_speaker\""));
        return now;
    });
    // What is left at an end of the list is told at the place of the list that ended, which may be
    // another one than the walk began with.
    for (const auto& end : shown.From(list, {}))
        if (end.state.start)
            Mistake::Tell(end.list.Place(), "its faces stay when it is over, for it lacks an ActionSpeechEnd");
}

void readFades(const List& list) {
    Walk<bool> isDark([](const List& one, int i, bool now) -> std::optional<bool> {
        // The line is judged by the state before it. A fade is handled after that, so a fade in
        // makes the screen visible from the next action on. Background lines don't stop the list
        // and aren't told.
        const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(one.At(i));
        if (now && speech && !speech->isBackground)
            Mistake::Tell(one.PlaceOf(i), "nobody sees this line, for the screen has faded to black before it");
        if (const auto* fade = dynamic_cast<const Vek::ActionFade*>(one.At(i)))
            return fade->fadeType == Vek::FadeType::fadeOut;
        // Leaving the scene counts as an end of the darkness, as the next room shows itself anew.
        return now && !LeavesScene(*one.At(i));
    });
    for (const auto& end : isDark.From(list, false))
        if (end.state) Mistake::Tell(end.list.Place(), "the screen stays black when it is over");
}

/// Whether the player can go on in this view: it follows them, or they have come into the room in it.
bool isForPlaying(const Vek::_Camera& view) {
    const auto* rig = view.get<Vek::CameraRig>();
    // Only the plain camera class stands still; a derived one is taken to move with the player. A
    // plain one follows as well if its CameraRig has targets.
    const bool isStill = &view.type() == &Engine::classOf<Vek::_Camera>() && (!rig || rig->targets.empty());
    return !isStill || std::ranges::any_of(Engine::Scenes::findAll<Vek::PlayerStart>(true),
                                           [&](const auto* start) { return start->cameraOnStart == &view; });
}

/// The actions that have set the variable last when the list comes to this one; -1 if something else may have changed it.
std::set<int> settersBefore(int action, int variable, const List& list) {
    using Set = Vek::ActionVarSet;
    // Works through pairs of an action and the setter known on the way to it. A pair is handled
    // once, so loops come to an end, yet an action is visited again if another setter leads to it.
    // It begins at action 0 with -1, for nothing is known of what happened before the list.
    std::set<std::pair<int, int>> open{{0, -1}}, seen;
    std::set<int> setters;
    while (!open.empty()) {
        auto [i, setter] = open.extract(open.begin()).value();
        if (!list.At(i) || !seen.emplace(i, setter).second) continue;
        // Noted before the action itself changes the setter, since what counts is the state on
        // arrival.
        if (i == action) setters.insert(setter);
        const auto* set = dynamic_cast<const Set*>(list.At(i));
        const bool isOfOther = set && set->variableID != variable;
        // Counts as a setter only if the value is fixed in the action: a global variable, no
        // parameter, set and not added to, entered right here.
        if (set && !isOfOther && set->location == Vek::VariableLocation::Global && set->setParameterID < 0 &&
            set->setVarMethod == Set::SetVarMethod::SetValue &&
            set->setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere)
            setter = i;
        else if (!isOfOther && !dynamic_cast<const Vek::SpeakingAction*>(list.At(i)))
            setter = -1;
        for (const NextAction& next : ActionsAfter(list, i)) open.emplace(next.index, setter);
    }
    return setters;
}

void readChecks(const List& list) {
    for (int i = 0; i < int(list.All().size()); ++i) {
        const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(list.At(i));
        if (!check || check->location != Vek::VariableLocation::Global) continue;
        const std::set<int> setters = settersBefore(i, check->variableID, list);
        // The answer is fixed if all ways to the check come from the same setter. Two setters, or
        // a setter and -1, may give different answers. An empty set means that no way leads to the
        // check.
        if (setters.size() == 1 && *setters.begin() >= 0)
            Mistake::Tell(list.PlaceOf(i), "its answer is always the same, for action " +
                                               textOfNumber(*setters.begin()) + " has just set variable " +
                                               textOfNumber(check->variableID));
    }
}

/// The answer that runs this action, if the action hides the next one and nothing on the way hides the answer itself.
const Vek::ButtonDialog* answerMeant(const Vek::ActionDialogOption& change, const Vek::Conversation& talk) {
    for (const Vek::ButtonDialog& answer : talk.options) {
        // An "optionNumber" is the ID less 1, so 2 changes the answer with the ID 3. If this
        // action runs from the answer with the ID 2, the author has most likely meant that one and
        // not the next.
        if (answer.ID != change.optionNumber) continue;  // that is what somebody writes who forgets to count from 0
        const Course course(ListOf(answer, talk));
        const bool hidesItself = std::ranges::any_of(
            course.Actions(), [&](const Vek::Action* action) { return Shows(*action, answer, talk) == false; });
        // If the way from this answer hides the answer as well, hiding the next one is taken as
        // intended.
        if (std::ranges::count(course.Actions(), &change) && !hidesItself) return &answer;
    }
    return nullptr;
}

void readOptions(const List& list) {
    for (const auto& action : list.All()) {
        const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(action.get());
        const Vek::Conversation* talk = change ? change->linkedConversation.get() : nullptr;
        // Switching an answer on is no sign of this mix-up, for an answer that runs is shown
        // already.
        if (!talk || change->switchType == Vek::SwitchType::On || change->switchType == Vek::SwitchType::OnForever)
            continue;
        if (const Vek::ButtonDialog* answer = answerMeant(*change, *talk))
            Mistake::Tell(list.Place(),
                          "it doesn't hide \"" + answer->label +
                              "\" but the next answer, for an \"optionNumber\" is the answer's ID - 1");
    }
}

/// Seconds are easily taken for thousandths.
void readPauses(const List& list) {
    // In seconds, so five minutes. Somebody who writes 1500 for one and a half seconds gets a wait
    // of 25 minutes, which is what the message then says.
    constexpr float longest = 300;
    for (int i = 0; i < int(list.All().size()); ++i)
        if (const auto* pause = dynamic_cast<const Vek::ActionPause*>(list.At(i));
            pause && pause->timeToPause >= longest &&
            list.Own()->actionListType == Vek::ActionListType::PauseGameplay)
            Mistake::Tell(list.PlaceOf(i), "players wait for " + textOfNumber(int(pause->timeToPause / 60)) +
                                               " minutes here, for a \"timeToPause\" counts in seconds");
}

/// After the end there should be nothing left to continue.
void readEnd(const List& list, const Course& course) {
    const auto isEnd = [](const auto& action) {
        const auto* end = dynamic_cast<const Vek::ActionEndGame*>(action.get());
        return end && end->endGameType == Vek::Vek_EndGameType::RestartGame;
    };
    // The end is sought in the list itself, while the ActionManageSaves may stand anywhere on its
    // course. So an end is told at the list that has it and not at those that run that list.
    if (std::ranges::any_of(list.All(), isEnd) && !course.Has<Vek::ActionManageSaves>())
        Mistake::Tell(list.Place(),
                      "after the end, \"Continue\" on the title leads back to just before it, for no "
                      "ActionManageSaves deletes the autosave");
}

void readLosses(const List& list, const Course& course) {
    // Checks interactions alone, and of what they lead to, the changes to items, objects and
    // hotspots. Saving at any point of the course is enough.
    const bool isUse = dynamic_cast<const Vek::Interaction*>(list.Own());
    const bool changes = course.Has<Vek::ActionInventorySet, Vek::ActionInventoryCheckAdd, Vek::ActionInstantiate,
                                    Vek::ActionVisible, Vek::ActionHotspotEnable>();
    if (isUse && changes && !course.IsSaved())
        Mistake::Tell(list.Place(),
                      "what it changes is lost after \"Continue\", for it lacks \"autosaveAfter\": true");
}

void tellOfSpeaker(const Engine::SceneObject& person, const Engine::SceneObject& other) {
    // Two objects with the same path can't be told apart by name, so the advice is to rename;
    // otherwise the "speaker" is the wrong one.
    const std::string name = person.path();
    Mistake::Tell(placeOf(person),
                  name == other.path()
                      ? "its lines are said by the other \"" + name + "\", so it needs a \"name\" of its own"
                      : "its lines are said by " + other.path() + ", for their \"speaker\" isn't \"" + name + '"');
}

/// Whoever has a face for talks is meant to speak in them; the lists of somebody copied still name the other one.
void readCopiedSpeakers(const std::vector<Vek::ActionList*>& lists) {
    for (const auto* face : Engine::Scenes::findAll<CharDialogAnimationItem>(true)) {
        const auto* person = face->get<Vek::NPC>();
        const auto* number = face->get<Vek::ConstantID>();
        // Somebody with a number can be referred to by it, even where no field holds a direct
        // reference, so such a person is left out. So is the player, whose lines name no speaker.
        if (!person || dynamic_cast<const Vek::Player*>(person) || (number && number->constantID)) continue;
        const Vek::Char* other = nullptr;
        bool isNamed = false;
        // All lists must be gone through before anything is told: a reference to the person in one
        // of them is enough to clear it, wherever that list stands. The other speaker is taken
        // just from lists on the person or its parts, as these are what gets copied along.
        for (Vek::ActionList* list : lists)
            for (const auto* action : ActionsOf<Vek::Action>({list})) {
                eachReference(*action, [&](const Engine::Object* one) {
                    isNamed |= one == person || one == &person->object();
                });
                const auto* line = dynamic_cast<const Vek::SpeakingAction*>(action);
                if (line && !line->isPlayer && line->speaker && list->object().isPartOf(person->object()))
                    other = line->speaker;
            }
        if (other && !isNamed) tellOfSpeaker(person->object(), other->object());
    }
}

/// Finds views that the lists stay at, so that nobody can go on. None of them runs another one.
void readViews(const std::vector<List>& lists) {
    bool hasWayBack = false;  // from where another list has led
    // The state is the view this list has set, or null while it has set none. Returning to the
    // last view, a crossfade and leaving the scene all make it null again.
    Walk<const Vek::_Camera*> view([&](const List& one, int i, const Vek::_Camera* now) {
        const auto* change = dynamic_cast<const Vek::ActionCamera*>(one.At(i));
        // Returning without having set a view must be meant for one that another list has set.
        // From then on no view of the scene is told, since that list may be the way back. It is
        // set during the walks, so it is complete only after the loop below.
        hasWayBack |= change && change->returnToLast && !now;
        const bool isElsewhere =
            change || dynamic_cast<const Vek::ActionCameraCrossfade*>(one.At(i)) || LeavesScene(*one.At(i));
        return std::optional(change && !change->returnToLast ? change->linkedCamera.get()
                             : isElsewhere                   ? nullptr
                                                             : now);
    });
    // Keeps the first list that ends in a view, so a view is told once, however many lists stay at
    // it.
    std::map<const Vek::_Camera*, List> left;
    for (const List& list : lists)
        for (const auto& end : view.From(list, nullptr))
            if (end.state) left.emplace(end.state, list);
    // A single view that players can go on in is enough to silence the rest, since they may get
    // there from the others. This needs a loop of its own before anything is told.
    for (const auto& [one, list] : left) hasWayBack |= isForPlaying(*one);
    for (const auto& [one, list] : left)
        if (!hasWayBack)
            Mistake::Tell(list.Place(),
                          "the view stays at " + one->object().path() +
                              " when it is over, for it lacks an ActionCamera with \"returnToLast\": true");
}

/// Finds menus that are still locked when the player leaves the scene.
void readLockedMenus(const std::vector<Vek::ActionList*>& lists) {
    using Change = Vek::ActionMenuState::MenuChangeType;
    std::map<std::string, List> locked;
    std::set<std::string> unlocked;
    Course course;
    for (Vek::ActionList* list : lists) {
        // One course for all lists: an unlock counts wherever it is reached from them, also in
        // lists they run. Locks are taken from each list directly, so that the message names the
        // list that has the lock.
        course.Follow(*list);
        for (const auto* change : ActionsOf<Vek::ActionMenuState>({list}))
            if (change->changeType == Change::LockMenu) locked.emplace(change->menuToChange, *list);
    }
    for (const Vek::Action* action : course.Actions())
        if (const auto* change = dynamic_cast<const Vek::ActionMenuState*>(action);
            change && change->changeType == Change::UnlockMenu)
            unlocked.insert(change->menuToChange);
    const bool isLeft = course.Has<Vek::ActionScene, Vek::ActionSceneObject,
                                   Vek::ActionSceneSwitchPrevious>();  // the title unlocks all
    // Without a way out of the scene by one of these actions, a lock can't be carried into the
    // next one, and nothing is told.
    for (const auto& [menu, list] : locked)
        if (isLeft && !unlocked.contains(menu))
            Mistake::Tell(list.Place(),
                          "it locks the menu \"" + menu + "\", and no list of the scene unlocks it again");
}

}

// Locked menus matter in each scene. The rest is about playing in a room and is skipped for
// others.
void TellMistakesOfOrder(const std::vector<Vek::ActionList*>& lists, bool isRoom) {
    readLockedMenus(lists);
    if (!isRoom) return;
    readCopiedSpeakers(lists);
    // The lists that are begun by themselves and not run by another one. Only for them is the end
    // of the list also the end of what happens, so that faces, darkness and views can be judged
    // there.
    const std::vector<List> alone = BegunAlone(lists);
    for (const Vek::ActionList* one : lists) {
        const List list(*one);
        const Course course(list);
        if (std::ranges::count(alone, list)) {  // else who runs it may go on
            readFaces(list);
            readFades(list);
        }
        readPauses(list);
        readEnd(list, course);
        readOptions(list);
        readChecks(list);
        readLosses(list, course);
    }
    readViews(alone);
}

// The state starts as true if the list saves after itself and never returns to false. On the way,
// a saving action, leaving the scene, or coming into a list that is saved after makes it true. One
// end that is still unsaved is enough for the answer yes, even if other ways save.
bool CanEndUnsaved(const List& first) {
    Walk<bool> isSaved([](const List& list, int i, bool now) -> std::optional<bool> {
        const bool saves = dynamic_cast<const Vek::ActionSaveHandle*>(list.At(i)) || LeavesScene(*list.At(i));
        return now || saves || list.IsSavedAfter();
    });
    return std::ranges::any_of(isSaved.From(first, first.IsSavedAfter()),
                               [](const auto& end) { return !end.state; });
}
