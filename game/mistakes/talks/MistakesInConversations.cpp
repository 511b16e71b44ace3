/*
 * Goes through the conversations of the open scene and checks what doesn't depend on their form:
 * the timer, the labels, IDs and targets of answers, and answers that stay hidden. These checks
 * don't build on each other, so their order only decides the order of what is told. In a room, the
 * lists are read as well, for actions that hide the wrong answer because of a number that is off
 * by one.
 */
#include "game/mistakes/talks/MistakesInConversations.h"

#include <algorithm>
#include <map>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Talks.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;
using Vek::ButtonDialog;
using Vek::Conversation;

namespace {

void readTimer(const Conversation& conversation, const std::string& place) {
    constexpr float usual = 5;
    const int answers = int(conversation.options.size());
    if (conversation.isTimed && conversation.timer <= 0)
        Mistake::Tell(place, "nobody has time to answer, for its \"timer\" is 0");
    // With 3 answers the last one is 2, so a "defaultOption" of 3 is told. Without answers there
    // is nothing to choose, so that is left out.
    if (conversation.isTimed && answers > 0 && conversation.defaultOption >= answers)
        Mistake::Tell(place, "nothing is answered when the time is over, for a \"defaultOption\" counts from 0");
    // A timer that differs from the usual one was meant to count, so 8 without "isTimed" is told,
    // but 5 isn't.
    if (!conversation.isTimed && conversation.timer != usual)
        Mistake::Tell(place, "its \"timer\" counts only with \"isTimed\": true");
}

void readAnswers(const Conversation& talk, const std::string& place) {
    std::map<int, std::string> labels;  // by their IDs
    for (const ButtonDialog& answer : talk.options) {
        if (answer.newConversation && answer.conversationAction != Vek::ConversationAction::RunOtherConversation)
            Mistake::Tell(place, "\"" + answer.label + "\" doesn't lead to " +
                                     answer.newConversation->object().path() +
                                     ", for it lacks \"conversationAction\": \"RunOtherConversation\"");
        if (answer.label.empty())
            Mistake::Tell(
                place, "its answer " + textOfNumber(answer.ID) + " is an empty button, for it lacks its \"label\"");
        // The map keeps the first label for an ID, since emplace changes nothing if the key is
        // there. With the IDs 1, 2 and 2, the third answer is told, along with the label of the
        // second.
        if (const auto [other, isNew] = labels.emplace(answer.ID, answer.label); !isNew)
            Mistake::Tell(place, "\"" + answer.label + "\" has the ID " + textOfNumber(answer.ID) + " of \"" +
                                     other->second + "\", which is taken in its place");
    }
}

/// Finds answers that begin off and stay so, whatever happens in the scene.
void readHidden(const Conversation& talk, const Course& scene, const std::string& place) {
    for (const ButtonDialog& answer : talk.options) {
        const auto mayShow = [&](const Vek::Action* action) { return Shows(*action, answer, talk).has_value(); };
        // An answer that turns itself off and has been chosen is off for that reason, so players
        // have seen it.
        const bool wasSeen = answer.autoTurnOff && (answer.hasBeenChosen || answer.afterChoosen);
        if (!answer.isOn && !wasSeen && !IsResult(answer) && std::ranges::none_of(scene.Actions(), mayShow))
            Mistake::Tell(place, "\"" + answer.label +
                                     "\" is never seen, for it isn't on and no ActionDialogOption shows it");
    }
}

// ---- Answers that a list hides by mistake

/// The answer that runs this action, if the action hides the next one and nothing on the way hides the answer itself.
const Vek::ButtonDialog* answerMeant(const Vek::ActionDialogOption& change, const Vek::Conversation& talk) {
    for (const Vek::ButtonDialog& answer : talk.options) {
        // An answer with the ID 2 is hidden by the "optionNumber" 1. If its own list says 2, that
        // hides the answer with the ID 3 instead.
        if (answer.ID != change.optionNumber) continue;  // that is what somebody writes who forgets to count from 0
        const Course course(ListOf(answer, talk));
        // If something on the way hides the answer properly, hiding the next one as well may be
        // intended, so nothing is told.
        const bool hidesItself = std::ranges::any_of(
            course.Actions(), [&](const Vek::Action* action) { return Shows(*action, answer, talk) == false; });
        // This compares addresses, so it asks whether this very action is run by the answer, not
        // one that looks like it.
        if (std::ranges::count(course.Actions(), &change) && !hidesItself) return &answer;
    }
    return nullptr;
}

void readHiding(const List& list) {
    for (const auto& action : list.All()) {
        const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(action.get());
        const Vek::Conversation* talk = change ? change->linkedConversation.get() : nullptr;
        // The talk is null for other actions too, so change can be used once this test has passed.
        // Actions that switch an answer on can't hide it by mistake.
        if (!talk || change->switchType == Vek::SwitchType::On || change->switchType == Vek::SwitchType::OnForever)
            continue;
        if (const Vek::ButtonDialog* answer = answerMeant(*change, *talk))
            Mistake::Tell(list.Place(),
                          "it doesn't hide \"" + answer->label +
                              "\" but the next answer, for an \"optionNumber\" is the answer's ID - 1");
    }
}

}

void TellMistakesOfConversations(const OpenScene& scene) {
    for (const auto* talk : scene.All<Conversation>()) {
        const std::string place = placeOf(talk->object());
        readTimer(*talk, place);
        readAnswers(*talk, place);
        // The course is that of the whole scene, so an action in a list far from this conversation
        // can also show its answers.
        readHidden(*talk, scene.course, place);
    }
    if (!scene.isRoom) return;
    for (const Vek::ActionList* list : scene.lists) readHiding(*list);
}
