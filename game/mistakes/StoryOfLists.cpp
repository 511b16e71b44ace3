/*
 * Turns action lists into moments of the story and links these with leads. Begin makes the moments
 * of a list when its key first turns up and queues it. Read works off that queue, notes what the
 * actions need, change and run, and may queue further lists through Begin while it does so. A
 * derived class takes part through the virtual Begin, ReadHere and MomentOf.
 */
#include "game/mistakes/StoryOfLists.h"

#include "game/mistakes/StoryOfActions.h"
#include "game/mistakes/StoryOfDoors.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/speech/Conversation.h"

using StoryOfActions::NeedOf;

StoryOfLists::StoryOfLists(Story& story, bool canEnd, Moment here)
    : story(story),
      here(here),
      any(here == Story::anywhere ? story.Spot("any list") : story.Add()),
      canEnd(canEnd) {
    // This goes one way: an action outside the scenes that may run any list reaches the lists of
    // this scene, but what may run any list here doesn't reach those of other scenes.
    if (here != Story::anywhere) story.Lead(story.Spot("any list"), any);
}

void StoryOfLists::Begin(const List& list, Moment after, const Story::Terms& terms, int first) {
    if (!list) return;
    const auto [known, isNew] = lists.try_emplace(list.Key());
    Moments& moments = known->second;
    if (isNew) {
        moments.begin = story.Add();
        for (size_t i = 0; i < list.All().size(); ++i) moments.actions.push_back(story.Add(list.PlaceOf(int(i))));
        // The pointer stays good, because inserting into a std::map never moves the elements it
        // already has.
        open.emplace_back(list, &moments);
        if (list.File()) files.insert(list.File()->address());
    }
    // With five actions, a `first` of 2 leads to the third one; 0, a negative number, or 5 and
    // above lead to the beginning.
    const bool isJump = first > 0 && first < int(moments.actions.size());
    story.Lead(after, isJump ? moments.actions[size_t(first)] : moments.begin, terms);
}

bool StoryOfLists::HasBegun(const Vek::ActionListAsset& file) const {
    return files.contains(file.address());
}

void StoryOfLists::Read() {
    // Reading can append to `open`. A deque keeps references to its elements valid then, so the
    // front is removed only after it has been read.
    for (; !open.empty(); open.pop_front()) Read(open.front().first, *open.front().second);
}

void StoryOfLists::Read(const List& list, const Moments& moments) {
    const std::vector<bool> areReached = AreReached(list);
    const Moment over = story.Add();
    if (list.TalkAfter()) story.Lead(over, MomentOf(*list.TalkAfter()), {.kind = Kind::Asked});
    if (!moments.actions.empty()) story.Lead(moments.begin, moments.actions[0], {.kind = Kind::Next});
    for (int i = 0; i < int(moments.actions.size()); ++i) {
        const Vek::Action* action = list.At(i);
        const Moment at = moments.actions[size_t(i)];
        if (!areReached[size_t(i)]) {  // that it never runs is told already, so here it does
            story.Lead(moments.begin, at);
            if (i > 0) story.Lead(moments.actions[size_t(i) - 1], at, {.kind = Kind::Next});
        }
        if (!action) continue;
        ReadWaysOn(list, i, moments, over);
        // A disabled action still passes on to its followers, noted above, but none of its effects
        // count.
        if (!action->isEnabled) continue;
        StoryOfActions::Read(story, *action, at);
        ReadRuns(*action, at);
        ReadDoor(story, list, i, at, here, canEnd);
        ReadHere(*action, at);
    }
}

/// To the actions that can follow in the same list.
void StoryOfLists::ReadWaysOn(const List& list, int i, const Moments& moments, Moment over) {
    const Vek::Action& action = *list.At(i);
    const Moment at = moments.actions[size_t(i)];
    for (const NextAction& next : ActionsAfter(list, i)) {
        // An index without an action counts as the end of the list. If the action leaves the
        // scene, nothing leads from it to `over`, so the talk that Read hangs there isn't asked
        // either.
        const bool isOver = !list.At(next.index);
        if (RunBy(action).Behind(next.ending) || (isOver && LeavesScene(action))) continue;
        story.Lead(at, isOver ? over : moments.actions[size_t(next.index)],
                   {NeedOf(story, action, next.ending), story[at].name, Kind::Next});
    }
}

namespace {

/// The other list whose next run gets a value from the action, with that value.
List preparedBy(const Vek::ActionParamSet& set) {
    const bool isInScene = set.actionListSource == Vek::ActionListSource::InScene;
    if (set.changeOwn || (isInScene ? !set.actionList : !set.actionListAsset)) return {};
    const List list = isInScene ? List(*set.actionList) : List(*set.actionListAsset);
    const bool isEntered =
        set.setParamMethod == Vek::ActionParamSet::SetParamMethod::EnteredHere && set.ownParamID < 0;
    std::vector<Vek::ActionParameter> values = list.Parameters();
    // Only the parameter that is set stays, and none if its value isn't entered in the action
    // itself. With parameterID 3, a list with the parameters 1, 3 and 5 keeps 3 alone.
    std::erase_if(values, [&](const auto& value) { return !isEntered || value.ID != set.parameterID; });
    for (Vek::ActionParameter& value : values) {
        value.intValue = set.intValue;
        value.floatValue = set.floatValue;
        value.stringValue = set.stringValue;
    }
    return list.With(std::move(values));
}

}

/// Lists, conversations and menus.
void StoryOfLists::ReadRuns(const Vek::Action& action, Moment at) {
    if (const auto* set = dynamic_cast<const Vek::ActionParamSet*>(&action))
        Begin(preparedBy(*set), at, {.kind = Kind::Called});
    const Runs runs = RunBy(action);
    // A list bound to an ending needs what that ending needs. An ending below 0 stands for a plain
    // call, which needs nothing and may start at `first`.
    for (const auto& [list, ending, first] : runs.lists)
        if (ending >= 0)
            Begin(list, at, {NeedOf(story, action, ending), story[at].name, Kind::Next});
        else
            Begin(list, at, {.kind = Kind::Called}, first);
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (runs.talk)
        story.Lead(at, MomentOf(*runs.talk), {.kind = Kind::Asked});
    else if (talk && talk->conversation)
        story.Lead(at, MomentOf(*talk->conversation));
    if (dynamic_cast<const Vek::ActionDialogueEndConversation*>(&action)) story.SetThen(at, Story::Then::EndOfTalk);
    const auto* menu = dynamic_cast<const Vek::ActionMenuState*>(&action);
    if (menu && menu->changeType == Vek::ActionMenuState::MenuChangeType::TurnOnMenu)
        story.Lead(at, story.Spot("menu " + menu->menuToChange));
    // Otherwise the leads above stay, and `any` is added to them.
    if (runs.isKnown) return;
    story.Lead(at, any);
    story.SetThen(at, Story::Then::Unknown);
}
