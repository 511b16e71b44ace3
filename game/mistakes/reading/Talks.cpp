/*
 * Reads from the data of a conversation how it appears and what its options stand for. The form
 * isn't stored in the talk itself: IsAskedWith infers it from lists that both set a variable and
 * ask the talk, and IsLock builds on that.
 */
#include "game/mistakes/reading/Talks.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/speech/Conversation.h"

using Vek::ButtonDialog;
using Vek::Conversation;

std::optional<bool> Shows(const Vek::Action& action, const ButtonDialog& answer, const Conversation& talk) {
    const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action);
    // Option numbers start at 0 and the answers' IDs at 1, so optionNumber 2 means the answer with
    // ID 3.
    if (!change || change->optionNumber + 1 != answer.ID ||
        (change->linkedConversation && change->linkedConversation != &talk))
        return {};
    return change->switchType == Vek::SwitchType::On || change->switchType == Vek::SwitchType::OnForever;
}

bool IsForm(int variableID) {
    return std::ranges::count(forms, variableID) > 0;
}

bool IsTextOfForm(int variableID) {
    return variableID == textOfQuestion || variableID == textOfMessage;
}

int TextOfForm(int form) {
    // A message has its own text variable, questions and sentences share one, and a lock or the
    // wheel has none.
    if (form == Variable::ConversationSystemWindowFlag) return textOfMessage;
    const bool isAsked = form == Variable::ConversationQuestionFlag || form == Variable::ConversationSentenceFlag;
    return isAsked ? textOfQuestion : 0;
}

// Both actions must be in the same list, but their order and the value that is set don't matter.
bool IsAskedWith(int variableID, const Conversation& talk) {
    const auto asksWith = [&](const Vek::ActionList* list) {
        bool isSet = false, asks = false;
        for (const auto& action : list->GetActions()) {
            const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get());
            const auto* ask = dynamic_cast<const Vek::ActionConversation*>(action.get());
            isSet |= set && set->variableID == variableID;
            asks |= ask && ask->conversation == &talk;
        }
        return isSet && asks;
    };
    return std::ranges::any_of(Engine::Scenes::findAll<Vek::ActionList>(true), asksWith);
}

const ButtonDialog* ResultOf(const Conversation& talk, std::string_view result) {
    const auto option = std::ranges::find(talk.options, result, &ButtonDialog::label);
    return option == talk.options.end() ? nullptr : &*option;
}

bool IsResult(const ButtonDialog& answer) {
    return answer.label == "OK" || answer.label == "NG";
}

bool IsNumberOfLock(const std::string& label) {
    return label.size() == 4 && label.find_first_not_of("0123456789") == label.npos;
}

bool IsLock(const Conversation& talk) {
    // The first option stands for all. Its four digits, as in "0451", could also be a year, so the
    // lock's variable has to confirm it.
    return !talk.options.empty() && IsNumberOfLock(talk.options.front().label) &&
           IsAskedWith(Variable::ConversationNumlockFlag, talk);
}
