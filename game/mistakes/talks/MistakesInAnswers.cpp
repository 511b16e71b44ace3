/*
 * Checks the answers of one conversation in the form in which it appears, since that decides what
 * an answer has to look like and how many of them have room. Read looks at the answers themselves:
 * their texts, their number and their size. ReadNext looks at what the answers run, and tells of
 * those that leave the conversation standing there. MeantOtherwise serves both, so that an answer
 * made for another form is told once by Read and passed over by ReadNext.
 */
#include "game/mistakes/talks/MistakesInAnswers.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/SystemWindowUI.h"
#include "game/data/Variables.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Course.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/talks/MistakesInSentences.h"
#include "game/mistakes/texts/OwnTexts.h"
#include "game/mistakes/texts/PartOfMenu.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;
using Vek::ButtonDialog;
using Vek::Conversation;
namespace Scenes = Engine::Scenes;

namespace {

/// Whether a list sets the variable back after this question, or sets it too late.
bool isSetAfter(int variableID, const Conversation& talk) {
    // Only the last question of a list counts: asking this talk and then setting the variable
    // gives true, but if another question follows, the set belongs to that one and isSet starts
    // again. The value that is set doesn't matter.
    return std::ranges::any_of(Scenes::findAll<Vek::ActionList>(true), [&](const Vek::ActionList* list) {
        bool wasAsked = false, isSet = false;
        for (const auto& action : list->GetActions()) {
            const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get());
            isSet |= wasAsked && set && set->variableID == variableID;
            if (const auto* ask = dynamic_cast<const Vek::ActionConversation*>(action.get())) {
                wasAsked = ask->conversation == &talk;
                isSet = false;  // that was for this one
            }
        }
        return isSet;
    });
}

// ---- Their number

/// Whether a list can take the answer away, so that there is room for another one.
bool canBeHidden(const ButtonDialog& option, const Conversation& conversation) {
    // Shows may give no value, and that isn't equal to false, so only an action that really hides
    // this answer counts.
    const auto hides = [&](const Vek::Action* action) { return Shows(*action, option, conversation) == false; };
    return option.linkToInventory || option.autoTurnOff ||
           std::ranges::any_of(ActionsOf<Vek::ActionDialogOption>(Scenes::findAll<Vek::ActionList>(true)), hides);
}

/// Of those that are always there, only as many are seen as there is room for.
void readRoom(const Conversation& conversation, size_t room, const std::string& place) {
    size_t count = 0;
    for (const ButtonDialog& option : conversation.options) {
        // The order matters: count grows only for an answer that is on, is no result and can't be
        // hidden. With room for 3, the fourth of these is the first to be told.
        if (!option.isOn || IsResult(option) || canBeHidden(option, conversation) || ++count <= room) continue;
        Mistake::Tell(place, "only " + textOfNumber(int(room)) + " of its options have room there, so \"" +
                                 option.label + "\" is never seen");
    }
}

void readLock(const Conversation& lock, const std::string& place) {
    // Without options the number is an empty text, for front() must not be called on an empty
    // list.
    const std::string number = lock.options.empty() ? "" : lock.options.front().label;
    if (!IsNumberOfLock(number)) Mistake::Tell(place, "a lock opens by four digits, not by \"" + number + "\"");
    if (lock.options.size() < 2) Mistake::Tell(place, "a lock needs a second option, for the player who gives up");
}

// ---- What follows them

/// Whether the conversation goes on after the answer.
bool staysAfter(const ButtonDialog& answer, const Conversation& talk) {
    // Both have to hold: the answer leads back to the same conversation, and nothing in its list
    // ends that.
    return TalkAfter(answer, talk) == &talk && !Course(ListOf(answer, talk)).EndsConversation();
}

void readRight(const ButtonDialog* right, const Conversation& talk, const std::string& place, const char* mistake) {
    // A null answer means that there is nothing to check. One without a dialogueOption is passed
    // over, since the message names the path of that list.
    if (right && right->dialogueOption && staysAfter(*right, talk))
        Mistake::Tell(place, std::string(mistake) + ", for " + right->dialogueOption->object().path() +
                                 " lacks an ActionDialogueEndConversation");
}

void readEmpty(const Conversation& talk) {
    if (talk.interactionSource == Vek::InteractionSource::CustomScript) return;
    // An answer that returns to the conversation needs a list, either from the scene or from an
    // asset; one that does something else can do without.
    for (const ButtonDialog& answer : talk.options)
        if (!answer.dialogueOption && !answer.assetFile &&
            answer.conversationAction == Vek::ConversationAction::ReturnToConversation)
            Mistake::TellOfLack(placeOf(talk.object()),
                                "nothing follows \"" + answer.label + "\", for it lacks a \"dialogueOption\"");
}

}

// Boxes and texts are kept as references, so both have to outlive this object.
MistakesInAnswers::MistakesInAnswers(const TextBoxes& boxes, OwnTexts& texts)
    : boxes(boxes), texts(texts), menu(partOf<ConversationManager_Modify>("Conversation")) {}

const ButtonDialog* MistakesInAnswers::MeantOtherwise(const Conversation& talk) {
    // Two or more such numbers are a choice between numbers, while a single one may be the code of
    // a lock.
    const bool areNumbers =  // years, or times of day
        std::ranges::count_if(talk.options, IsNumberOfLock, &ButtonDialog::label) > 1;
    const auto option = std::ranges::find_if(talk.options, [&](const ButtonDialog& one) {
        // The texts are compared by their characters, which gives the order of the numbers as long
        // as they have four digits; for other labels the result has no effect, since it is used
        // only together with IsNumberOfLock. So a lone "1985" passes as a year unless a list sets
        // the lock's variable after the question, while a lone "4711" is taken for a lock.
        const bool canBeYear =
            one.label >= "1000" && one.label < "2100" && !isSetAfter(Variable::ConversationNumlockFlag, talk);
        return (one.label.ends_with(']') && one.label.find('|') != one.label.npos) ||
               (IsNumberOfLock(one.label) && !areNumbers && !canBeYear);
    });
    // This points into the talk's own options, so it holds only as long as they stay unchanged.
    return option == talk.options.end() ? nullptr : &*option;
}

void MistakesInAnswers::Read(const Conversation& conversation, int form) const {
    const std::string place = placeOf(conversation.object());
    // The digits of a lock and the results aren't read as texts.
    for (const ButtonDialog& option : conversation.options)
        if (form != Variable::ConversationNumlockFlag && !IsResult(option))
            texts.Read(option.label, option.lineID, place + ": " + option.label);
    if (conversation.options.empty())
        return Mistake::Tell(place, "nobody can say anything, for it has no \"options\"");
    const auto measure = [&](const TextBox& box) {
        for (const ButtonDialog& option : conversation.options)
            box.Measure(option.label, option.lineID, place, "this answer");
    };
    // Without a menu the number of places isn't known, so the checks for room are left out, while
    // the others still run.
    switch (form) {
        case Variable::ConversationNumlockFlag:
            return readLock(conversation, place);
        case Variable::ConversationSentenceFlag:
            TellMistakesOfSentences(conversation, menu, boxes, place);
            if (menu) readRoom(conversation, menu->sentences.blanks.sentenceLines.size(), place);
            return;
        case Variable::ConversationSystemWindowFlag:
            if (menu && menu->message._systemWindowUI)
                readRoom(conversation, menu->message._systemWindowUI->_buttons.size(), place);
            return;
        case Variable::ConversationQuestionFlag:
            if (menu) readRoom(conversation, menu->question.questionBtns.size(), place);
            return measure(boxes.answer);
        default:
            // An answer meant for another form ends the check here, for its size on the wheel says
            // nothing about the form it belongs in.
            if (const ButtonDialog* option = MeantOtherwise(conversation))
                return Mistake::Tell(
                    place, "\"" + option->label + "\" is shown as it is, for no list sets variable " +
                               textOfNumber(IsNumberOfLock(option->label) ? Variable::ConversationNumlockFlag
                                                                          : Variable::ConversationSentenceFlag) +
                               " before it asks");
            return measure(boxes.choice);
    }
}

void MistakesInAnswers::ReadNext(const Conversation& talk, int form, const std::string& place) {
    // Sentences and locks have one answer that counts as right, so only that one is checked, and
    // both return before the checks for ordinary answers.
    if (form == Variable::ConversationSentenceFlag)
        return readRight(ResultOf(talk, "OK"), talk, place, "the sentences stay there when they are right");
    if (form == Variable::ConversationNumlockFlag) {
        const bool canOpen =
            !talk.options.empty() && IsNumberOfLock(talk.options.front().label);  // else that is told
        // The first option holds the number that opens the lock. If it is no such number, null
        // makes readRight do nothing, because readLock has told of it.
        return readRight(canOpen ? &talk.options.front() : nullptr, talk, place,
                         "the lock stays there when it opens");
    }
    if (form == wheel && MeantOtherwise(talk)) return;  // that is told already
    readEmpty(talk);
    const auto stays = [&](const ButtonDialog& answer) { return staysAfter(answer, talk); };
    // For a question, one answer that ends it is enough to keep this quiet. For a message below,
    // each answer with a list is checked by itself, and one without a list is left to readEmpty.
    if (form == Variable::ConversationQuestionFlag && std::ranges::all_of(talk.options, stays))
        Mistake::Tell(place,
                      "the question stays there, for none of its answers has an ActionDialogueEndConversation");
    if (form != Variable::ConversationSystemWindowFlag) return;
    for (const ButtonDialog& answer : talk.options)
        if (answer.dialogueOption && stays(answer))
            Mistake::Tell(place, "the message stays there after \"" + answer.label +
                                     "\", for its list lacks an ActionDialogueEndConversation");
}
