/*
 * Finds, describes and changes the options of a conversation. Callers name an option either by its
 * ID or by its slot, which is its place among the options that can be shown right now, so a slot
 * can mean another option as soon as one is switched. Slots go through ConvertSlotToOption and IDs
 * through GetOptionWithID, and the getters build on these two. Both lead to elements of `options`
 * itself, so changes reach the conversation directly, and a pointer lasts only until the vector is
 * resized.
 */
#include "vekworks/speech/ConversationOptions.h"

#include <algorithm>

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

void ConversationOptions::onStart() {
    for (ButtonDialog& option : options) {
        option.Upgrade();
        // An icon that already has a texture wins over that of the linked item.
        if (!option.linkToInventory || option.cursorIcon.texture) continue;
        if (const InvItem* item = KickStarter::inventoryManager().GetItem(option.linkedInventoryID))
            option.cursorIcon.ReplaceTexture(item->tex);
    }
}

// ---- Finding

int ConversationOptions::ConvertSlotToOption(int slot, bool force) const {
    // The slot counts down only at options that qualify, as `&&` skips the decrement for the
    // others. If the middle one of three is hidden, slot 1 gives index 2, or index 1 with `force`.
    // A negative slot never matches.
    for (size_t i = 0; i < options.size(); ++i)
        if ((force || options[i].CanShow()) && slot-- == 0) return int(i);
    return -1;
}

int ConversationOptions::IndexOf(const ButtonDialog& option) const {
    // Compares addresses, not contents, so a copy of an option gives -1.
    const auto place = std::ranges::find(options, &option, [](const ButtonDialog& one) { return &one; });
    return place == options.end() ? -1 : int(place - options.begin());
}

int ConversationOptions::GetCount() const {
    // Counts with the same test as the slots, so valid ones run from 0 to one less than this.
    return int(std::ranges::count_if(options, &ButtonDialog::CanShow));
}
int ConversationOptions::GetNumEnabledOptions() const {
    return int(std::ranges::count_if(options, &ButtonDialog::isOn));
}

ButtonDialog* ConversationOptions::GetOptionWithID(int ID) {
    // If an ID occurs twice, the first option with it is found.
    const auto found = std::ranges::find(options, ID, &ButtonDialog::ID);
    return found != options.end() ? &*found : nullptr;
}
ButtonDialog* ConversationOptions::GetOption(int slot) {
    // A slot that matches nothing falls back to the first option, even a hidden one. Null only
    // comes from an empty list.
    return options.empty() ? nullptr : &options[size_t(std::max(ConvertSlotToOption(slot), 0))];
}

namespace {

std::string nameOf(const ButtonDialog* option) {
    if (!option) return "";
    return RuntimeLanguages::WithNewLines(RuntimeLanguages::Told(
        option->label, option->lineID, Options::GetLanguage(), Vek_TextType::DialogueOption));
}

CursorIcon* iconOf(ButtonDialog* option) {
    return option ? &option->cursorIcon : nullptr;
}

}

std::string ConversationOptions::GetOptionName(int slot) {
    return nameOf(GetOption(slot));
}
std::string ConversationOptions::GetOptionNameWithID(int ID) {
    return nameOf(GetOptionWithID(ID));
}
CursorIcon* ConversationOptions::GetOptionIcon(int slot) {
    return iconOf(GetOption(slot));
}
CursorIcon* ConversationOptions::GetOptionIconWithID(int ID) {
    return iconOf(GetOptionWithID(ID));
}
int ConversationOptions::GetOptionID(int slot) const {
    const int index = ConvertSlotToOption(slot);
    // Has no fallback to the first option, unlike GetOption: an unmatched slot gives -1.
    return index < 0 ? -1 : options[size_t(index)].ID;
}

std::vector<int> ConversationOptions::GetIDArray() const {
    std::vector<int> IDs;
    for (const ButtonDialog& option : options) IDs.push_back(option.ID);
    // Sorted by value, so positions here say nothing about slots or indices.
    std::ranges::sort(IDs);
    return IDs;
}

bool ConversationOptions::OptionHasBeenChosen(int slot) {
    const ButtonDialog* option = GetOption(slot);
    return option && option->hasBeenChosen;
}
bool ConversationOptions::OptionWithIDHasBeenChosen(int ID) {
    const ButtonDialog* option = GetOptionWithID(ID);
    return option && option->hasBeenChosen;
}
bool ConversationOptions::OptionWithIDIsActive(int ID) {
    const ButtonDialog* option = GetOptionWithID(ID);
    return option && option->CanShow();
}
bool ConversationOptions::AllOptionsBeenChosen(bool onlyEnabled) const {
    // Also true if there are no options, or if `onlyEnabled` is set and all of them are off.
    return std::ranges::all_of(
        options, [&](const ButtonDialog& option) { return option.hasBeenChosen || (onlyEnabled && !option.isOn); });
}

bool ConversationOptions::IsAnswering(const ButtonDialog& option) const {
    const ActionListManager* lists = KickStarter::actionListManager();
    // The source decides which list counts; one assigned for the other source is ignored.
    if (interactionSource == InteractionSource::InScene)
        return option.dialogueOption && lists && lists->IsListRunning(option.dialogueOption);
    return interactionSource == InteractionSource::AssetFile && option.assetFile &&
           KickStarter::actionListAssetManager().IsListRunning(option.assetFile);
}
bool ConversationOptions::IsAnswering() const {
    return std::ranges::any_of(options, [this](const ButtonDialog& option) { return IsAnswering(option); });
}

// ---- Changing

void ConversationOptions::SwitchOption(int ID, bool on) {
    ButtonDialog* option = GetOptionWithID(ID);
    if (!option) return;
    // A lock holds in both directions: the state stays as it is, and the attempt is only logged.
    if (!option->isLocked) {
        option->isOn = on;
        return;
    }
    const std::string refusal = object().name() + "'s option '" + option->label + "' cannot be turned ";
    if (on)
        VekDebug::Log(refusal + "on as it is locked.", this);
    else
        VekDebug::LogWarning(refusal + "off as it is locked.", this);
}

void ConversationOptions::SetOptionState(int ID, bool flag, bool isLocked) {
    // A locked option can't be unlocked here, as even `isLocked` is left alone. TurnAllOptionsOn
    // can do that.
    if (ButtonDialog* option = GetOptionWithID(ID); option && !option->isLocked) {
        option->isLocked = isLocked;
        option->isOn = flag;
    }
    // Menus are refreshed even if nothing has changed.
    PlayerMenus::RefreshDialogueOptions();
}

void ConversationOptions::TurnAllOptionsOn(bool includingLocked) {
    for (ButtonDialog& option : options) {
        if (option.isLocked && !includingLocked) continue;
        // Only matters when locked options are included: they lose their lock as well.
        option.isLocked = false;
        option.isOn = true;
    }
}

void ConversationOptions::RenameOption(int ID, const std::string& newLabel, int newLineID) {
    ButtonDialog* option = GetOptionWithID(ID);
    if (!option) return;
    option->label = newLabel;
    option->lineID = newLineID;
}

MenuDialogList* ConversationOptions::LinkedDialogList() const {
    return linkedDialogList;
}
void ConversationOptions::setLinkedDialogList(MenuDialogList* list) {
    linkedDialogList = list;
}

}
