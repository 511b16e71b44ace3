#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/conversation/ConversationForm.h"

class ConversationNumberScroller;

/// A lock that opens once its wheels show its number, which is the first option's label. That option's list then runs, and
/// the second one's for who gives up.
class ConversationLock : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    static constexpr const char* picture = "ConversationNumlockFlag";  // the variable that chooses it

    FIELD(Engine::Ref<Engine::SceneObject>, panel_NumberLock);
    FIELD(std::vector<Engine::Ref<ConversationNumberScroller>>, numberScroller);  // the wheels
    // Pictures of locks: the first is for ConversationNumlockFlag 1, the second for higher numbers.
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock1);
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock2);
    FIELD(Engine::Ref<Engine::RectTransform>, shackle);   // of the lock in use
    FIELD(Engine::Ref<Engine::Button>, btnCloseNumlock);  // gives the lock up

    Engine::SceneObject* Panel() const override { return panel_NumberLock; }
    void Wire() override;
    /// For who is back from another screen, the wheels stay as they were.
    bool Fill(Vek::Conversation& conversation, TalkStage before) override;

    void Try();  // opens it, if the number is right and no wheel turns
    /// Turns this wheel, and returns the next one to type on. As many digits in a row as there are wheels are the whole
    /// number, wherever they began, unless it is right as it stands.
    int Type(int digit, int wheel);
    int NextTyped() const;  // the wheel where the row goes on

private:
    std::string Number() const;  // as the wheels show it
    void ShowClosed() const;
    void GiveUp();
    void TugShackle() const;

    std::string numberLockAnswer;
    int rowStart = 0, rowLength = 0;  // of the digits typed last
};
