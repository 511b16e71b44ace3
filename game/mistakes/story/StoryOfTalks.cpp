/*
 * Turns a conversation into moments that lead from being asked, over choosing an answer, to having
 * given it, where the answer's list begins. ReadTalk notes the way out, if there is one, and
 * passes each answer on to readAnswer. Choosing and giving are two moments because each way has
 * one need: the first needs the answer to be on offer, the second an item or a number.
 */
#include "game/mistakes/story/StoryOfTalks.h"

#include "engine/scene/Place.h"
#include "game/data/Variables.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/story/MistakesInLocks.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/speech/Conversation.h"

using Moment = Story::Moment;
using Kind = Story::Kind;

namespace {

/// What players must have or know to give the answer.
std::optional<Need> needOf(const Vek::ButtonDialog& answer, const Vek::Conversation& talk) {
    // The first answer of a lock is the one that needs its number, which is taken from the label;
    // there must be at least one in it. As the answer is one of the options, these can't be empty.
    if (&answer == &talk.options.front() && IsLock(talk))
        return Need{MistakesInLocks::NumbersIn(answer.label).front()};
    return answer.linkToInventory ? std::optional(Need::Held(answer.linkedInventoryID)) : std::nullopt;
}

/// What comes next once it is given: another conversation, or the end of this one.
void readNext(const Vek::ButtonDialog& answer, const Vek::Conversation& talk, Moment said, StoryOfLists& lists) {
    const Vek::Conversation* next = TalkAfter(answer, talk);
    // The same conversation goes on, so this is no end of it and no new way is noted.
    if (next == &talk) return;
    lists.story.SetThen(said, Story::Then::EndOfTalk);
    if (next) lists.Ask(*next, said, Kind::Asked);
}

void readAnswer(const Vek::ButtonDialog& answer, const Vek::Conversation& talk, Moment asked, StoryOfLists& lists) {
    Story& story = lists.story;
    const List list = ListOf(answer, talk);
    if (answer.newConversation) lists.Ask(*answer.newConversation, asked);
    // What a script does with the answer isn't known. The list may begin as soon as the
    // conversation is asked, and neither a choice nor a need nor an end is noted.
    if (talk.interactionSource == Vek::InteractionSource::CustomScript) return lists.Begin(list, asked);
    const std::string place = placeOf(talk.object());
    const Thing choice = lists.choices.answers.at({&talk, &answer});
    const Moment chosen = story.Add(), said = story.Add();
    story.Lead(asked, chosen, {Need{choice}, place + ": \"" + answer.label + '"', Kind::Chosen});
    // Noted at `chosen` and not at `said`, so the answer is gone even if players then lack what it
    // needs.
    if (answer.autoTurnOff) story.Change(chosen, {choice, 0});
    if (!talk.get<Vek::RememberConversation>())
        story.Change(lists.here, {choice, story.FirstValue(choice)});  // she has forgotten when she comes back
    if (answer.linkToInventory) story.Ask({Thing::Item, answer.linkedInventoryID}, place);
    // Without an item or a number to have, this way has no need, and `said` simply follows.
    story.Lead(chosen, said, {needOf(answer, talk), place, Kind::Chosen});
    readNext(answer, talk, said, lists);
    lists.Begin(list, said, {.kind = Kind::Called});  // what is noted last runs first
}

}

void ReadTalk(const Vek::Conversation& talk, StoryOfLists& lists) {
    const Moment asked = lists.choices.talks.at(&talk);
    // Conversations asked with either of these variables can be left only through their answers.
    const bool hasWayOut = !IsAskedWith(Variable::ConversationQuestionFlag, talk) &&
                           !IsAskedWith(Variable::ConversationSystemWindowFlag, talk);
    if (hasWayOut) {  // beside its answers
        const Moment left = lists.story.Add();
        lists.story.Lead(asked, left, {.kind = Kind::Chosen});
        lists.story.SetThen(left, Story::Then::EndOfTalk);
    }
    for (const Vek::ButtonDialog& answer : talk.options) readAnswer(answer, talk, asked, lists);
}
