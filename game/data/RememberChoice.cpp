/*
 * Builds a variable's name from the conversation's object name and the current value of the
 * variable Choice, and sets that local variable to true. If the scene has no variable of this
 * name, nothing happens.
 */
#include "game/data/RememberChoice.h"

#include "engine/core/Split.h"
#include "game/data/Variables.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

void RememberChoice(Vek::Conversation* conversation, int optionID) {
    // Option ids start at 1, so with three options 1 to 3 are accepted and 3 reads index 2.
    if (!conversation || optionID < 1 || optionID > int(conversation->options.size())) return;
    if (conversation->options[size_t(optionID - 1)].label.find("bounce") == std::string::npos) return;
    std::string label = conversation->object().name();
    Engine::replaceAll(label, "Conversation: ", "");
    label += "_" + std::to_string(Vek::GlobalVariables::GetIntegerValue(Variable::Choice, true));
    if (Vek::GVar* variable = Vek::LocalVariables::GetVariable(label)) variable->setBooleanValue(true);
}
