#include "game/conversation/ConversationForm.h"

#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/ScreenShotWorkUtil.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

std::vector<ConversationOption> ConversationForm::ShownOptions(Vek::Conversation& conversation) {
    std::vector<ConversationOption> shown;
    for (const Vek::ButtonDialog& option : conversation.options)
        if (option.CanShow()) shown.emplace_back(conversation, option);
    return shown;
}

std::string ConversationForm::TextOf(const char* variable) {
    const Vek::GVar* found = Vek::GlobalVariables::GetVariable(variable);
    return found ? Qarn::ScreenShotWorks::ScreenShotWorkUtil::GetTranslationText(*found) : "";
}
