/*
 * Creates the options of a conversation and decides whether one can be shown. It also runs an
 * option's custom function and moves the icon of older data to the cursor icon.
 */
#include "vekworks/speech/ButtonDialog.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

ButtonDialog::ButtonDialog(const std::vector<int>& idArray) : ID(1) {
    // Each used ID that equals the candidate pushes it up by one: 1, 2, 4 gives 3. Unsorted, 2, 1
    // would give 2, which is taken.
    for (const int used : idArray) ID += used == ID;
}

ButtonDialog::ButtonDialog(int ID, const std::string& label, bool isOn)
    : label(label), isOn(isOn), conversationAction(ConversationAction::Stop), ID(ID) {}

ButtonDialog::ButtonDialog(int ID, const std::string& label, bool startEnabled, DialogueOption* dialogueOption,
                           ConversationAction endsConversation)
    : label(label),
      isOn(startEnabled),
      conversationAction(endsConversation),
      ID(ID),
      dialogueOption(dialogueOption) {}

ButtonDialog::ButtonDialog(int ID, const std::string& label, bool startEnabled, ActionListAsset* actionListAsset,
                           ConversationAction endsConversation)
    : label(label), isOn(startEnabled), conversationAction(endsConversation), ID(ID), assetFile(actionListAsset) {}

bool ButtonDialog::CanShow() const {
    // An option that is off stays hidden whatever the player carries; one without a link needs
    // only to be on.
    if (!isOn || !linkToInventory) return isOn;
    const InvCollection* carried = KickStarter::runtimeInventory().PlayerInvCollection();
    // Without an inventory collection, the item counts as not carried.
    return carried && carried->Contains(linkedInventoryID);
}

bool ButtonDialog::CallFunction() const {
    Engine::SceneObject* object = customScriptObject;
    // False also if the object doesn't accept the call, so RunListOf knows that nothing has run.
    return object && !customScriptFunction.empty() && object->send(customScriptFunction);
}

bool ButtonDialog::Upgrade() {
    if (!icon) return false;
    // A texture that the cursor icon already has takes precedence, and the older icon is dropped.
    if (cursorIcon.texture) {
        icon = nullptr;
        return false;
    }
    cursorIcon.ReplaceTexture(icon);
    return true;
}

}
