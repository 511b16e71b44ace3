#pragma once
#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

class ConversationManager_Modify;
class ConversationNumberScroller;

/// The lock in the menu "Conversation". It opens once its wheels show its number.
class ConversationLock {
public:
    FIELD(std::vector<Engine::Ref<ConversationNumberScroller>>, numberScroller);  // the wheels
    // Pictures of locks: the first is for ConversationNumlockFlag 1, the second for higher numbers.
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock1);
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock2);
    FIELD(Engine::Ref<Engine::RectTransform>, shackle);  // of the lock in use

    bool isClear = false;  // it is open

protected:
    static constexpr const char* lockPicture = "ConversationNumlockFlag";
    void ShowLock();  // closed, in its picture
    /// If the player is back from another screen, the wheels stay as they were.
    void SetNumber(const std::string& number, ConversationManager_Modify& menu, bool isBack);
    bool TryLock();  // true if this opens it
    void TugShackle() const;

private:
    std::string numberLockAnswer;
};
