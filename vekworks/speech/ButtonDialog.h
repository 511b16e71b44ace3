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

/// What follows the list of an option.
ENUMERATION(ConversationAction, ReturnToConversation, Stop, RunOtherConversation)

/// Something that can be said in a conversation.
class ButtonDialog {
public:
    FIELD(std::string, label);
    FIELD(int, lineID, -1);                     // of its translations
    FIELD(Engine::Ref<Engine::Texture>, icon);  // of older data; Upgrade() gives it to the icon below
    FIELD(CursorIcon, cursorIcon);
    FIELD(bool, isOn, true);
    FIELD(bool, isLocked);  // it stays as it is, on or off
    FIELD(ConversationAction, conversationAction, ConversationAction::ReturnToConversation);
    FIELD(Engine::Ref<Conversation>, newConversation);
    FIELD(int, ID);
    FIELD(bool, hasBeenChosen);
    FIELD(bool, autoTurnOff);      // it can be said once
    FIELD(bool, linkToInventory);  // there only while the player carries the item
    FIELD(int, linkedInventoryID);
    FIELD(bool, afterChoosen);  // its list, not the choice, marks it as chosen

    // What runs when it is said. The conversation's interactionSource tells which of them counts.
    FIELD(Engine::Ref<DialogueOption>, dialogueOption);
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(Engine::Ref<Engine::SceneObject>, customScriptObject);
    FIELD(std::string, customScriptFunction);

    ButtonDialog() = default;
    /// With a number that the list lacks, going through it once in order.
    explicit ButtonDialog(const std::vector<int>& idArray);
    ButtonDialog(int ID, const std::string& label, bool isOn);  // the conversation ends with it
    ButtonDialog(int ID, const std::string& label, bool startEnabled, DialogueOption* dialogueOption,
                 ConversationAction endsConversation);
    ButtonDialog(int ID, const std::string& label, bool startEnabled, ActionListAsset* actionListAsset,
                 ConversationAction endsConversation);

    bool CanShow() const;
    /// Whether it has changed.
    bool Upgrade();
};

}
