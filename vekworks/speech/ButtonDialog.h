#pragma once
#include <string>
#include <vector>

#include "vekworks/interaction/CursorIcon.h"

namespace Engine {
class SceneObject;
}

namespace Vek {

class ActionListAsset;
class Conversation;
class DialogueOption;

/// What happens after an option's list.
ENUMERATION(ConversationAction, ReturnToConversation, Stop, RunOtherConversation)

/// An option in a conversation.
class ButtonDialog {
public:
    FIELD(std::string, label);
    FIELD(int, lineID, -1);                     // for translating the label
    FIELD(Engine::Ref<Engine::Texture>, icon);  // older data; Upgrade() moves it to cursorIcon
    FIELD(CursorIcon, cursorIcon);
    FIELD(bool, isOn, true);
    FIELD(bool, isLocked);  // can't be turned on or off
    FIELD(ConversationAction, conversationAction, ConversationAction::ReturnToConversation);
    FIELD(Engine::Ref<Conversation>, newConversation);  // for RunOtherConversation
    FIELD(int, ID);
    FIELD(bool, hasBeenChosen);
    FIELD(bool, autoTurnOff);      // can only be chosen once
    FIELD(bool, linkToInventory);  // only available while the player carries the item
    FIELD(int, linkedInventoryID);
    FIELD(bool, afterChoosen);  // marked as chosen by its list, not when it is picked

    // What runs when the option is chosen. The conversation's interactionSource determines which one is used.
    FIELD(Engine::Ref<DialogueOption>, dialogueOption);
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(Engine::Ref<Engine::SceneObject>, customScriptObject);
    FIELD(std::string, customScriptFunction);

    ButtonDialog() = default;
    /// Takes the lowest ID, from 1, that isn't in the array. The array must be sorted.
    explicit ButtonDialog(const std::vector<int>& idArray);
    ButtonDialog(int ID, const std::string& label, bool isOn);  // ends the conversation
    ButtonDialog(int ID, const std::string& label, bool startEnabled, DialogueOption* dialogueOption,
                 ConversationAction endsConversation);
    ButtonDialog(int ID, const std::string& label, bool startEnabled, ActionListAsset* actionListAsset,
                 ConversationAction endsConversation);

    bool CanShow() const;
    bool CallFunction() const;  // false if it has none
    /// True if anything was changed.
    bool Upgrade();
};

}
