#pragma once
#include "engine/ui/Button.h"
#include "game/conversation/ConversationForm.h"

class ConversationChoiceScroller;

/// A wheel of things to talk about.
class ConversationWheel : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Normal);
    FIELD(Engine::Ref<ConversationChoiceScroller>, scroller);
    FIELD(Engine::Ref<Engine::RectTransform>, scrollerPanel);
    FIELD(Engine::Ref<Engine::Button>, arrow_up);
    FIELD(Engine::Ref<Engine::Button>, arrow_down);

    Engine::SceneObject* Panel() const override { return panel_Normal; }
    void Wire() override;
    /// After the last new option, nothing is left to ask. If there was none from the start, the player can ask again.
    bool Fill(Vek::Conversation& conversation, TalkStage before) override;
    void SetDisplay() override;

private:
    bool autoCloseOnEmpty = false;  // there was a new option when it was last filled
};
