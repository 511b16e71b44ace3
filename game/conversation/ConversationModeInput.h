#pragma once
#include "engine/ui/Button.h"

namespace Vek {
class Menu;
}
class ConversationManager_Modify;

/// Lets keys and pads open other screens while a conversation is shown in a certain mode. After the documents are
/// closed, the previous selection is restored.
class ConversationModeInput : public Engine::Component {
public:
    COMPONENT(ConversationModeInput)
    FIELD(Engine::Ref<ConversationManager_Modify>, manager);
    FIELD(Engine::Ref<Engine::Button>, _docButton);
    FIELD(Engine::Ref<Engine::Button>, _logButton);

    virtual void OpenDoc() { Open(_docButton); }
    virtual void OpenLog() { Open(_logButton); }

    void onEnabled() override;  // subclasses that override this must call it

protected:
    virtual bool isShown() const = 0;  // whether the conversation is shown in this mode
    virtual void SelectAgain();        // after the documents
    /// Clicks the button, even if it is hidden.
    void Open(Engine::Button* button);

    Engine::Ref<Engine::Button> _cacheButton;  // the one that was selected before

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
};
