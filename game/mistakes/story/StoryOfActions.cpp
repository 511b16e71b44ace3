/*
 * Turns one action of a list into effects, questions and ways at its moment. ReadAction hands the
 * action to one reader after another, and each picks out the types that concern it. Lists and
 * talks go through StoryOfLists, which also brings the story itself and the choices, the answers
 * and hotspots whose state an action can change. Effects and ways add up, but each SetThen
 * replaces the one before, so the order of the readers counts.
 */
#include "game/mistakes/story/StoryOfActions.h"

#include "engine/scene/SceneObject.h"
#include "game/mistakes/reading/AddedObjects.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/reading/Course.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/story/MistakesInLocks.h"
#include "game/mistakes/story/StoryOfDoors.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/speech/Conversation.h"

using Engine::SceneObject;
using Moment = Story::Moment;
using Kind = Story::Kind;

namespace {

/// Players read numbers of locks there, and the values of variables.
void readTexts(Story& story, const Vek::Action& action, Moment at) {
    const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(&action);
    const auto* comment = dynamic_cast<const Vek::ActionComment*>(&action);
    const std::string said = speech ? speech->messageText : comment ? comment->commentText : "";
    // The value 1 stands for a number that players know, so from this moment on a way that needs
    // it can open.
    for (const Thing& number : MistakesInLocks::NumbersIn(said)) story.Change(at, {number, 1});
    eachValue(action, [&](const AuthoredValue& text) {
        // An empty place marks the variable as asked for without naming where, and a place found
        // later replaces it.
        if (text.type.kind == Engine::FieldType::Kind::Text)
            for (const Thing& shown : VariablesShownBy(text.As<std::string>()))
                story.Ask(shown, IsNote(text.field) ? "" : story[at].name);
    });
}

// ---- Lists, conversations and menus

/// The other list whose next run gets a value from the action, with that value.
List preparedBy(const Vek::ActionParamSet& set) {
    const bool isInScene = set.actionListSource == Vek::ActionListSource::InScene;
    // An action that changes its own list, or that has no list to change, prepares nothing and
    // gives an empty List.
    if (set.changeOwn || (isInScene ? !set.actionList : !set.actionListAsset)) return {};
    const List list = isInScene ? List(*set.actionList) : List(*set.actionListAsset);
    const bool isEntered =
        set.setParamMethod == Vek::ActionParamSet::SetParamMethod::EnteredHere && set.ownParamID < 0;
    std::vector<Vek::ActionParameter> values = list.Parameters();
    // Of parameters 0, 1 and 2, a parameterID of 1 leaves just 1, and that only if its value is
    // entered in the action itself. Otherwise all are dropped, since the value can't be told here.
    std::erase_if(values, [&](const auto& value) { return !isEntered || value.ID != set.parameterID; });
    for (Vek::ActionParameter& value : values) {
        value.intValue = set.intValue;
        value.floatValue = set.floatValue;
        value.stringValue = set.stringValue;
    }
    return list.With(std::move(values));
}

void readLists(StoryOfLists& lists, const Vek::Action& action, Moment at) {
    Story& story = lists.story;
    if (const auto* set = dynamic_cast<const Vek::ActionParamSet*>(&action))
        lists.Begin(preparedBy(*set), at, {.kind = Kind::Called});
    const Runs runs = RunBy(action);
    // An ending of 0 or more runs its list only if the action ends that way, so the way gets a
    // need and the place that asks. A negative ending has no such condition.
    for (const auto& [list, ending, first] : runs.lists)
        if (ending >= 0)
            lists.Begin(list, at, {NeedOf(story, action, ending), story[at].name, Kind::Next});
        else
            lists.Begin(list, at, {.kind = Kind::Called}, first);
    if (runs.talk) lists.Ask(*runs.talk, at, Kind::Asked);
    // What the action runs can't be told, so the moment leads to lists.any, and what follows it is
    // Unknown.
    if (runs.isKnown) return;
    story.Lead(at, lists.any);
    story.SetThen(at, Story::Then::Unknown);
}

void readTalks(StoryOfLists& lists, const Vek::Action& action, Moment at) {
    if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
        talk && talk->conversation && talk->overrideOptions)  // its answers only lead on in this list
        lists.Ask(*talk->conversation, at);
    if (dynamic_cast<const Vek::ActionDialogueEndConversation*>(&action))
        lists.story.SetThen(at, Story::Then::EndOfTalk);
    // Without a linked conversation the effect isn't sure, so an answer may also stay as it was.
    if (const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action))
        for (const auto& [answer, choice] : lists.choices.answers)
            if (const auto isShown = Shows(action, *answer.second, *answer.first))
                lists.story.Change(at, {choice, *isShown, change->linkedConversation != nullptr});
}

void readMenus(Story& story, const Vek::Action& action, Moment at) {
    const auto* menu = dynamic_cast<const Vek::ActionMenuState*>(&action);
    // Spot makes the moment of the menu if it isn't there yet, so it doesn't matter which side is
    // read first. Both must build the same name, or they end up at different moments.
    if (menu && menu->changeType == Vek::ActionMenuState::MenuChangeType::TurnOnMenu)
        story.Lead(at, story.Spot("menu " + menu->menuToChange));
}

// ---- Things to touch

/// The value once it is there or gone; nothing if that is forgotten when players leave.
std::optional<int> presenceOf(const SceneObject& object, bool isThere) {
    const auto* memory = object.get<Vek::RememberTransform>();
    return memory && memory->saveScenePresence ? std::optional<int>(isThere) : std::nullopt;
}

/// Whether players can touch it afterwards.
void readTouch(Story& story, const Vek::Action& action, Moment at, const Vek::Hotspot& hotspot, Thing choice) {
    // The first case that fits decides. If a parameter gives the hotspot or the object to remove,
    // it isn't known here, so the action falls through to the checks below; the last one notes an
    // effect that may leave the hotspot as it is.
    if (const auto* enable = dynamic_cast<const Vek::ActionHotspotEnable*>(&action);
        enable && enable->hotspot == &hotspot && enable->parameterID < 0) {
        if (enable->changeType == Vek::ChangeType::Enable) return story.Change(at, {choice, 1});
        // Without a memory, it is on again when players come back.
        return story.Change(at, {choice, StaysOff(hotspot) ? std::optional(0) : std::nullopt});
    }
    // Removing an object takes its parts along, so a hotspot on one of them gets 0 if the object
    // remembers that it is gone, and an unknown value otherwise.
    if (const auto* removal = dynamic_cast<const Vek::ActionInstantiate*>(&action);
        removal && removal->invAction == Vek::ActionInstantiate::InvAction::Remove && removal->sceneObject &&
        removal->parameterID < 0 && hotspot.object().isPartOf(*removal->sceneObject))
        return story.Change(at, {choice, presenceOf(*removal->sceneObject, false)});
    if (const SceneObject* added = AddedBy(action); added && hotspot.object().isPartOf(*added))
        return story.Change(at, {choice, presenceOf(*added, true)});
    if (Course::Enables(action, hotspot) || Course::Moves(action, hotspot.object()))
        story.Change(at, Story::Effect::MayChange(choice));
}

}

void ReadAction(StoryOfLists& lists, const List& list, int i, Moment at) {
    const Vek::Action& action = *list.At(i);
    ReadValues(lists.story, action, at);
    readTexts(lists.story, action, at);
    readLists(lists, action, at);
    readTalks(lists, action, at);
    readMenus(lists.story, action, at);
    // This comes after readLists and readTalks, so if both set what follows the moment, the door
    // has the last word.
    ReadDoor(lists, list, i, at);
    // The hotspots must be in choices before any action is read, since changes are noted just for
    // those.
    for (const auto& [hotspot, choice] : lists.choices.hotspots)
        readTouch(lists.story, action, at, *hotspot, choice);
}
