#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

bool ButtonDialog::CanShow() const {
    if (!isOn || !linkToInventory) return isOn;
    const RuntimeInventory* inventory = KickStarter::runtimeInventory();
    const InvCollection* carried = inventory ? inventory->PlayerInvCollection() : nullptr;
    return carried && carried->Contains(linkedInventoryID);
}

int Conversation::GetCount() const {
    return int(std::ranges::count_if(options, &ButtonDialog::CanShow));
}

int Conversation::ConvertSlotToOption(int slot, bool force) const {
    for (size_t i = 0; i < options.size(); ++i)
        if ((force || options[i].CanShow()) && slot-- == 0) return int(i);
    return -1;
}

ButtonDialog* Conversation::GetOption(int slot) {
    return options.empty() ? nullptr : &options[size_t(std::max(ConvertSlotToOption(slot), 0))];
}

std::string Conversation::GetOptionName(int slot) {
    const ButtonDialog* option = GetOption(slot);
    if (!option) return "";
    const int language = Options::GetLanguage();
    std::string name = AdvGame::ConvertTokens(
        RuntimeLanguages::Translated(option->label, option->lineID, language, Vek_TextType::DialogueOption), language);
    for (size_t at = 0; (at = name.find("\\n", at)) != name.npos; ++at) name.replace(at, 2, 1, '\n');
    return name;
}

void Conversation::RunOption(int slot, bool force) {
    const int index = ConvertSlotToOption(slot, force);
    if (index < 0) return;
    options[size_t(index)].hasBeenChosen = true;
    if (PlayerInput* input = KickStarter::playerInput()) input->activeConversation = nullptr;
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnClickConversation(this, options[size_t(index)].ID);
}

MenuDialogList* Conversation::LinkedDialogList() const {
    return linkedDialogList;
}

void Conversation::setLinkedDialogList(MenuDialogList* list) {
    linkedDialogList = list;
}

}
