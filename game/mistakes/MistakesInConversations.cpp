/*
 * Looks through conversations for answers that can't be seen, questions that can't be answered and
 * lists that leave a conversation standing, and tells what it finds through Mistake. Read picks
 * its checks by the form in which a conversation appears, and ReadAnswers looks at what comes
 * after an answer in that form, while ReadOptions and ReadHidden need no form. Shows is the shared
 * test of what one action does to one answer. Several checks search the lists that Scenes::findAll
 * gives, so their result depends on which lists it finds at that time.
 */
#include "game/mistakes/MistakesInConversations.h"

#include <algorithm>
#include <map>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/SystemWindowUI.h"
#include "game/data/Variables.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInSentences.h"
#include "game/mistakes/OwnTexts.h"
#include "game/mistakes/PartOfMenu.h"
#include "game/mistakes/Runs.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Vek::ButtonDialog;
using Vek::Conversation;

std::optional<bool> Shows(const Vek::Action& action, const ButtonDialog& answer, const Conversation& talk) {
    const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action);
    // optionNumber counts from 0 and IDs from 1, so an optionNumber of 2 means the answer with the
    // ID 3, wherever it stands among the options.
    if (!change || change->optionNumber + 1 != answer.ID ||
        (change->linkedConversation && change->linkedConversation != &talk))
        return {};
    // A switchType that is neither On nor OnForever counts as hiding, so a new type that shows an
    // answer has to be added here.
    return change->switchType == Vek::SwitchType::On || change->switchType == Vek::SwitchType::OnForever;
}

// Compares the whole label and minds upper and lower case. Such options stand for results and not
// for buttons, which is why the checks of room, of hidden answers and of texts pass over them.
bool IsResult(const ButtonDialog& answer) {
    return answer.label == "OK" || answer.label == "NG";
}

// Both actions have to be in the same list, but in any order, and the value that is set isn't
// looked at. Where the order matters, isSetAfter is the one to ask.
bool IsAskedWith(int variableID, const Conversation& talk) {
    return std::ranges::any_of(Scenes::findAll<Vek::ActionList>(true), [&](const Vek::ActionList* list) {
        bool isSet = false, asks = false;
        for (const auto& action : list->GetActions()) {
            const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get());
            const auto* ask = dynamic_cast<const Vek::ActionConversation*>(action.get());
            isSet |= set && set->variableID == variableID;
            asks |= ask && ask->conversation == &talk;
        }
        return isSet && asks;
    });
}

namespace {

void readTimer(const Conversation& conversation, const std::string& place) {
    // Another number than this is taken as entered on purpose, so it is told if isTimed is off.
    constexpr float usual = 5;
    const int answers = int(conversation.options.size());
    if (conversation.isTimed && conversation.timer <= 0)
        Mistake::Tell(place, "nobody has time to answer, for its \"timer\" is 0");
    // With three answers 0 to 2 are valid and 3 is told. Without answers this keeps silent, since
    // Read tells of the missing options.
    if (conversation.isTimed && answers > 0 && conversation.defaultOption >= answers)
        Mistake::Tell(place, "nothing is answered when the time is over, for a \"defaultOption\" counts from 0");
    if (!conversation.isTimed && conversation.timer != usual)
        Mistake::Tell(place, "its \"timer\" counts only with \"isTimed\": true");
}

/// Whether a list can take the answer away, so that there is room for another one.
bool canBeHidden(const ButtonDialog& option, const Conversation& conversation) {
    // An empty optional differs from false, so an action about another answer doesn't count as
    // hiding this one. Writing ! instead would only ask whether the optional is empty.
    const auto hides = [&](const Vek::Action* action) { return Shows(*action, option, conversation) == false; };
    return option.linkToInventory || option.autoTurnOff ||
           std::ranges::any_of(ActionsOf<Vek::ActionDialogOption>(Scenes::findAll<Vek::ActionList>(true)), hides);
}

/// Of those that are always there, only as many are seen as there is room for.
void readRoom(const Conversation& conversation, size_t room, const std::string& place) {
    size_t count = 0;
    for (const ButtonDialog& option : conversation.options) {
        // The count rises only for an option that passes the three tests before it, so ++count has
        // to stay last. With room for 3 and five such options, the fourth and the fifth are told.
        if (!option.isOn || IsResult(option) || canBeHidden(option, conversation) || ++count <= room) continue;
        Mistake::Tell(place, "only " + textOfNumber(int(room)) + " of its options have room there, so \"" +
                                 option.label + "\" is never seen");
    }
}

// The position decides: the first option carries the code in its label, and ReadAnswers relies on
// that too. Another order of the options would change the code.
void readLock(const Conversation& lock, const std::string& place) {
    const std::string number = lock.options.empty() ? "" : lock.options.front().label;
    if (!MistakesInLocks::IsNumber(number))
        Mistake::Tell(place, "a lock opens by four digits, not by \"" + number + "\"");
    if (lock.options.size() < 2) Mistake::Tell(place, "a lock needs a second option, for the player who gives up");
}

}

// Keeps references to both, so the boxes and the texts have to outlive this object. The menu is
// looked up once, and where it is null, Read leaves out the checks of room.
MistakesInConversations::MistakesInConversations(const TextBoxes& boxes, OwnTexts& texts)
    : boxes(boxes), texts(texts), menu(partOf<ConversationManager_Modify>("Conversation")) {}

void MistakesInConversations::ReadOptions(const Conversation& conversation) {
    readTimer(conversation, placeOf(conversation.object()));
    for (const ButtonDialog& option : conversation.options)
        if (option.newConversation && option.conversationAction != Vek::ConversationAction::RunOtherConversation)
            Mistake::Tell(placeOf(conversation.object()),
                          "\"" + option.label + "\" doesn't lead to " + option.newConversation->object().path() +
                              ", for it lacks \"conversationAction\": \"RunOtherConversation\"");
    // Holds the first label found for each ID. As emplace leaves an existing entry alone, three
    // answers with the ID 4 give two mistakes, and both name the label of the first.
    std::map<int, std::string> labels;
    for (const ButtonDialog& option : conversation.options)
        if (option.label.empty())
            Mistake::Tell(placeOf(conversation.object()), "its answer " + textOfNumber(option.ID) +
                                                              " is an empty button, for it lacks its \"label\"");
    for (const ButtonDialog& option : conversation.options)
        if (const auto [other, isNew] = labels.emplace(option.ID, option.label); !isNew)
            Mistake::Tell(placeOf(conversation.object()), "\"" + option.label + "\" has the ID " +
                                                              textOfNumber(option.ID) + " of \"" + other->second +
                                                              "\", which is taken in its place");
}

// Asks only the actions of the course it is given, unlike canBeHidden, which searches the lists of
// Scenes::findAll.
void MistakesInConversations::ReadHidden(const Conversation& conversation, const Course& scene) {
    for (const ButtonDialog& option : conversation.options) {
        const auto mayShow = [&](const Vek::Action* action) {
            return Shows(*action, option, conversation).has_value();
        };
        // An answer that turns itself off may be off because the player has chosen it before, and
        // then it isn't one that was never seen.
        const bool wasSeen = option.autoTurnOff && (option.hasBeenChosen || option.afterChoosen);
        if (!option.isOn && !wasSeen && !IsResult(option) && std::ranges::none_of(scene.Actions(), mayShow))
            Mistake::Tell(
                placeOf(conversation.object()),
                "\"" + option.label + "\" is never seen, for it isn't on and no ActionDialogOption shows it");
    }
}

namespace {

/// Whether a list sets the variable back after this question, or sets it too late.
bool isSetAfter(int variableID, const Conversation& talk) {
    return std::ranges::any_of(Scenes::findAll<Vek::ActionList>(true), [&](const Vek::ActionList* list) {
        // wasAsked holds while this talk is the last one asked, and isSet once the variable is set
        // in that stretch. "Ask, set" gives true and "set, ask" gives false. "Ask, set, ask
        // another" gives false too, for there the variable is set for the next question.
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

}

const ButtonDialog* MistakesInConversations::MeantOtherwise(const Conversation& talk) {
    // A lock has one number, so two or more of them are plain answers, and none is taken for a
    // code.
    const bool areNumbers =  // years, or times of day
        std::ranges::count_if(talk.options, MistakesInLocks::IsNumber, &ButtonDialog::label) > 1;
    const auto option = std::ranges::find_if(talk.options, [&](const ButtonDialog& one) {
        // Texts are compared character by character, which for four digits is the same as by
        // value: "1984" can be a year, "0815" and "2100" can't. Even "1984" counts as a code if a
        // list sets the variable of the lock after the question, for then a lock was meant.
        const bool canBeYear =
            one.label >= "1000" && one.label < "2100" && !isSetAfter(Variable::ConversationNumlockFlag, talk);
        // A sentence is known by a '|' somewhere and a ']' at its very end.
        return (one.label.ends_with(']') && one.label.find('|') != one.label.npos) ||
               (MistakesInLocks::IsNumber(one.label) && !areNumbers && !canBeYear);
    });
    // Points into the options of the talk, so it is valid only until they change.
    return option == talk.options.end() ? nullptr : &*option;
}

void MistakesInConversations::Read(const Conversation& conversation, int form) const {
    const std::string place = placeOf(conversation.object());
    for (const ButtonDialog& option : conversation.options)
        if (form != Variable::ConversationNumlockFlag && !IsResult(option))
            texts.Read(option.label, option.lineID, place + ": " + option.label);
    // Ends here without options, so the forms below have at least one to work with.
    if (conversation.options.empty())
        return Mistake::Tell(place, "nobody can say anything, for it has no \"options\"");
    // Shared by the question and the wheel, which differ only in the box that the labels have to
    // fit.
    const auto measure = [&](const TextBox& box) {
        for (const ButtonDialog& option : conversation.options)
            box.Measure(option.label, option.lineID, place, "this answer");
    };
    switch (form) {
        case Variable::ConversationNumlockFlag:
            return readLock(conversation, place);
        case Variable::ConversationSentenceFlag:
            TellMistakesOfSentences(conversation, menu, boxes, place);
            if (menu) readRoom(conversation, menu->sentences.blanks.sentenceLines.size(), place);
            return;
        case Variable::ConversationSystemWindowFlag:
            // The window can be missing though the menu is there, so both are tested before its
            // buttons are counted.
            if (menu && menu->message._systemWindowUI)
                readRoom(conversation, menu->message._systemWindowUI->_buttons.size(), place);
            return;
        case Variable::ConversationQuestionFlag:
            if (menu) readRoom(conversation, menu->question.questionBtns.size(), place);
            return measure(boxes.answer);
        // Takes the wheel and any form not named above. An answer meant for another form is told
        // alone, for measuring it as a choice would only add mistakes that follow from the first.
        default:
            if (const ButtonDialog* option = MeantOtherwise(conversation))
                return Mistake::Tell(place, "\"" + option->label +
                                                "\" is shown as it is, for no list sets variable " +
                                                textOfNumber(MistakesInLocks::IsNumber(option->label)
                                                                 ? Variable::ConversationNumlockFlag
                                                                 : Variable::ConversationSentenceFlag) +
                                                " before it asks");
            return measure(boxes.choice);
    }
}

// Sentences and locks return early, for there only the right result matters. The loops further
// down are for the other forms, where the player picks among the answers.
void MistakesInConversations::ReadAnswers(const Conversation& conversation, int form, const std::string& place) {
    if (form == wheel && MeantOtherwise(conversation)) return;  // that is told already
    const std::vector<ButtonDialog>& options = conversation.options;
    // The player is back where he was if the talk that follows is this very object and the list of
    // the answer doesn't end it.
    const auto staysAfter = [&](const ButtonDialog& option) {
        return TalkAfter(option, conversation) == &conversation &&
               !Course(ListOf(option, conversation)).EndsConversation();
    };
    // Accepts null, so callers needn't check whether there is a right answer. One without a
    // dialogueOption is passed over too, as the message has to name a list.
    const auto readRight = [&](const ButtonDialog* right, const std::string& mistake) {
        if (right && right->dialogueOption && staysAfter(*right))
            Mistake::Tell(place, mistake + ", for " + right->dialogueOption->object().path() +
                                     " lacks an ActionDialogueEndConversation");
    };
    if (form == Variable::ConversationSentenceFlag)
        return readRight(ResultOf(conversation, "OK"), "the sentences stay there when they are right");
    if (form == Variable::ConversationNumlockFlag) {
        // The test for empty has to stand first, since front() of an empty vector is undefined.
        const bool canOpen =
            !options.empty() && MistakesInLocks::IsNumber(options.front().label);  // else that is told
        return readRight(canOpen ? &options.front() : nullptr, "the lock stays there when it opens");
    }
    // All four conditions have to hold: neither a list nor an asset file, a return to the
    // conversation, and no script of its own that may react to the choice.
    for (const ButtonDialog& option : options)
        if (!option.dialogueOption && !option.assetFile &&
            option.conversationAction == Vek::ConversationAction::ReturnToConversation &&
            conversation.interactionSource != Vek::InteractionSource::CustomScript)
            Mistake::TellOfLack(placeOf(conversation.object()),
                                "nothing follows \"" + option.label + "\", for it lacks a \"dialogueOption\"");
    // One answer that leads out is enough for a question, so it is told only if all of them stay.
    // A message is judged by each answer alone, in the loop below.
    if (form == Variable::ConversationQuestionFlag && std::ranges::all_of(options, staysAfter))
        Mistake::Tell(place,
                      "the question stays there, for none of its answers has an ActionDialogueEndConversation");
    for (const ButtonDialog& option : options)
        if (form == Variable::ConversationSystemWindowFlag && option.dialogueOption && staysAfter(option))
            Mistake::Tell(place, "the message stays there after \"" + option.label +
                                     "\", for its list lacks an ActionDialogueEndConversation");
}
