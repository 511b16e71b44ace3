#pragma once
#include "game/conversation/ConversationForm.h"

class SystemWindowUI;

/// A message from the game itself, and buttons for what to do about it. Their lists run while it stays open.
class ConversationMessage : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    FIELD(Engine::Ref<Engine::SceneObject>, panel_SystemWindow);
    FIELD(Engine::Ref<SystemWindowUI>, _systemWindowUI);

    Engine::SceneObject* Panel() const override { return panel_SystemWindow; }
    void Wire() override;
    bool Fill(Vek::Conversation& conversation, TalkStage before) override;
    void SetDisplay() override;
};
