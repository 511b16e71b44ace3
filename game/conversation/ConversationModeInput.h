#pragma once
#include "engine/ui/Button.h"

namespace Vek {
class Menu;
}
class ConversationManager_Modify;

/// What keys and pads do beside answering, in one of the ways a conversation is shown: they open other screens.
/// What was selected before is selected again once the documents are closed.
class ConversationModeInput : public Engine::Component {
public:
    COMPONENT(ConversationModeInput)
    FIELD(Engine::Ref<ConversationManager_Modify>, manager);
    FIELD(Engine::Ref<Engine::Button>, _docButton);
    FIELD(Engine::Ref<Engine::Button>, _logButton);

    virtual void OpenDoc() { Open(_docButton); }
    virtual void OpenLog() { Open(_logButton); }

    void onEnabled() override;  // who has one of its own calls this too

protected:
    virtual bool isShown() const = 0;  // the conversation is shown in its way
    /// Clicks the button, even one that is hidden.
    void Open(Engine::Button* button);

    Engine::Ref<Engine::Button> _cacheButton;  // selected at that moment

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
};
