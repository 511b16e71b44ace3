/*
 * Turns action lists into moments joined by ways, in two steps: Begin and Ask note that something
 * starts and queue each list met for the first time, and Read then works off that queue. Reading
 * an action can begin further lists, so the queue may grow while it is being read. A reader for a
 * scene passes lists that are files on to the reader it was given, which has a queue of its own
 * and needs its own call of Read.
 */
#include "game/mistakes/story/StoryOfLists.h"

#include "game/mistakes/story/StoryOfActions.h"
#include "game/mistakes/story/StoryOfValues.h"

StoryOfLists::StoryOfLists(Story& story, bool canEnd)
    : story(story), canEnd(canEnd), here(Story::anywhere), any(story.Spot("any list")), files(nullptr) {}

StoryOfLists::StoryOfLists(Story& story, bool canEnd, Moment here, const Choices& choices, StoryOfLists& files)
    : story(story), canEnd(canEnd), here(here), any(story.Add()), choices(choices), files(&files) {
    // An action in a file that may run any list may also run those of this scene.
    story.Lead(files.any, any);
}

void StoryOfLists::Begin(const List& list, Moment after, const Story::Terms& terms, int first) {
    if (!list) return;
    // A way from `any` doesn't count for HasBegun, as it names nothing that surely runs the list.
    // The id is noted before the list is passed on, so a scene's reader also knows which files it
    // has begun.
    if (after != any) begun.insert(list.Id());
    if (files && list.File()) return files->Begin(list, after, terms, first);
    // A list with a known key only gets one more way. The map never moves its elements, so `open`
    // can keep pointers to them.
    const auto [known, isNew] = lists.try_emplace(list.Key());
    Moments& moments = known->second;
    if (isNew) {
        moments.begin = story.Add();
        for (size_t i = 0; i < list.All().size(); ++i) moments.actions.push_back(story.Add(list.PlaceOf(int(i))));
        open.emplace_back(list, &moments);
    }
    // In a list of 4 actions, a `first` of 2 leads straight to the third one; 0, -1 and 4 all lead
    // to `begin`.
    const bool isJump = first > 0 && first < int(moments.actions.size());
    story.Lead(after, isJump ? moments.actions[size_t(first)] : moments.begin, terms);
}

void StoryOfLists::Ask(const Vek::Conversation& talk, Moment after, Kind kind) {
    asked.insert(&talk);
    const auto known = choices.talks.find(&talk);
    story.Lead(after, known == choices.talks.end() ? any : known->second, {.kind = kind});
}

void StoryOfLists::Read() {
    // Popped only after reading, which holds references to the front. Lists added at the back
    // meanwhile leave these valid.
    for (; !open.empty(); open.pop_front()) Read(open.front().first, *open.front().second);
}

void StoryOfLists::Read(const List& list, const Moments& moments) {
    const std::vector<bool> areReached = AreReached(list);
    const Moment over = story.Add();
    if (list.TalkAfter()) Ask(*list.TalkAfter(), over, Kind::Asked);
    if (!moments.actions.empty()) story.Lead(moments.begin, moments.actions[0], {.kind = Kind::Next});
    for (int i = 0; i < int(moments.actions.size()); ++i) {
        const Moment at = moments.actions[size_t(i)];
        if (!areReached[size_t(i)]) {  // that it never runs is told already, so here it does
            story.Lead(moments.begin, at);
            if (i > 0) story.Lead(moments.actions[size_t(i) - 1], at, {.kind = Kind::Next});
        }
        if (!list.At(i)) continue;  // its class is misspelt
        ReadWaysOn(list, i, moments, over);
        if (list.At(i)->isEnabled) ReadAction(*this, list, i, at);
    }
}

/// To the actions that can follow in the same list.
void StoryOfLists::ReadWaysOn(const List& list, int i, const Moments& moments, Moment over) {
    const Vek::Action& action = *list.At(i);
    const Moment at = moments.actions[size_t(i)];
    for (const NextAction& next : ActionsAfter(list, i)) {
        const bool isOver = !list.At(next.index);
        // An action that leaves the scene gets no way to `over`, so the conversation after the
        // list isn't asked from there.
        if (RunBy(action).Behind(next.ending) || (isOver && LeavesScene(action))) continue;
        story.Lead(at, isOver ? over : moments.actions[size_t(next.index)],
                   {NeedOf(story, action, next.ending), story[at].name, Kind::Next});
    }
}
