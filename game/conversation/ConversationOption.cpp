#include "game/conversation/ConversationOption.h"

#include "engine/frame/Routine.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

ConversationOption::ConversationOption(Conversation& conversation, const ButtonDialog& option)
    : conversation(&conversation), ID(option.ID) {}

ButtonDialog* ConversationOption::get() const {
    return conversation ? conversation->GetOptionWithID(ID) : nullptr;
}

std::string ConversationOption::Label() const {
    const ButtonDialog* option = get();
    if (!option) return "";
    const LogContext here(*conversation);
    return ZevCommonFunc::CustomTagReplace(conversation->GetOptionNameWithID(ID));
}

bool ConversationOption::IsAsked() const {
    const PlayerInput* input = KickStarter::playerInput();
    return get() && input && input->activeConversation == conversation;
}

bool ConversationOption::IsOffered() const {
    return IsAsked() && !KickStarter::stateHandler().IsInCutscene();
}

void ConversationOption::WhenOffered(Engine::Object& owner, std::function<void()> call) const {
    constexpr auto wait = [](ConversationOption option, std::function<void()> call) -> Engine::Routine {
        co_await Engine::until(
            [&option] { return !option.IsAsked() || option.IsOffered() || option.conversation->IsAnswering(); });
        if (option.IsOffered()) call();
    };
    Engine::Tasks::start(wait(*this, std::move(call)), &owner);
}

bool ConversationOption::IsDefault() const {
    const ButtonDialog* option = get();
    return option && option - conversation->options.data() == conversation->defaultOption;
}

bool ConversationOption::HasBeenChosen() const {
    const ButtonDialog* option = get();
    return option && option->hasBeenChosen;
}

void ConversationOption::MarkAsChosen() const {
    if (ButtonDialog* option = get()) option->hasBeenChosen = true;
}

void ConversationOption::Hold() const {
    if (conversation) conversation->StopTimer();
}

void ConversationOption::Decide() const {
    if (ButtonDialog* option = get()) conversation->Decide(*option);
}

void ConversationOption::Say() const {
    const ButtonDialog* option = get();
    if (!option) return;
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    variables.AddToSpeechLog({.fullText = option->label, .speakerName = "Player", .lineID = option->lineID});
    variables.CropSpeechLog();
}

void ConversationOption::Run() const {
    if (ButtonDialog* option = get()) conversation->RunListOf(*option);
}

bool ConversationOption::IsRunning() const {
    const ButtonDialog* option = get();
    return option && conversation->IsAnswering(*option);
}
