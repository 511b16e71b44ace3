// The options of a conversation: finding, naming and switching them.
#include <algorithm>

#include "engine/core/Split.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

int Conversation::ConvertSlotToOption(int slot, bool force) const {
    for (size_t i = 0; i < options.size(); ++i)
        if ((force || options[i].CanShow()) && slot-- == 0) return int(i);
    return -1;
}

int Conversation::IndexOf(const ButtonDialog& option) const {
    const auto place = std::ranges::find(options, &option, [](const ButtonDialog& one) { return &one; });
    return place == options.end() ? -1 : int(place - options.begin());
}

int Conversation::GetCount() const {
    return int(std::ranges::count_if(options, &ButtonDialog::CanShow));
}
int Conversation::GetNumEnabledOptions() const {
    return int(std::ranges::count_if(options, &ButtonDialog::isOn));
}

ButtonDialog* Conversation::GetOptionWithID(int ID) {
    const auto found = std::ranges::find(options, ID, &ButtonDialog::ID);
    return found != options.end() ? &*found : nullptr;
}
ButtonDialog* Conversation::GetOption(int slot) {
    return options.empty() ? nullptr : &options[size_t(std::max(ConvertSlotToOption(slot), 0))];
}

namespace {

std::string nameOf(const ButtonDialog* option) {
    if (!option) return "";
    std::string name =
        RuntimeLanguages::Told(option->label, option->lineID, Options::GetLanguage(), Vek_TextType::DialogueOption);
    Engine::replaceAll(name, "\\n", "\n");
    return name;
}

CursorIcon* iconOf(ButtonDialog* option) {
    return option ? &option->cursorIcon : nullptr;
}

}

std::string Conversation::GetOptionName(int slot) {
    return nameOf(GetOption(slot));
}
std::string Conversation::GetOptionNameWithID(int ID) {
    return nameOf(GetOptionWithID(ID));
}
CursorIcon* Conversation::GetOptionIcon(int slot) {
    return iconOf(GetOption(slot));
}
CursorIcon* Conversation::GetOptionIconWithID(int ID) {
    return iconOf(GetOptionWithID(ID));
}
int Conversation::GetOptionID(int slot) const {
    const int index = ConvertSlotToOption(slot);
    return index < 0 ? -1 : options[size_t(index)].ID;
}

std::vector<int> Conversation::GetIDArray() const {
    std::vector<int> IDs;
    for (const ButtonDialog& option : options) IDs.push_back(option.ID);
    std::ranges::sort(IDs);
    return IDs;
}

bool Conversation::OptionHasBeenChosen(int slot) {
    const ButtonDialog* option = GetOption(slot);
    return option && option->hasBeenChosen;
}
bool Conversation::OptionWithIDHasBeenChosen(int ID) {
    const ButtonDialog* option = GetOptionWithID(ID);
    return option && option->hasBeenChosen;
}
bool Conversation::OptionWithIDIsActive(int ID) {
    const ButtonDialog* option = GetOptionWithID(ID);
    return option && option->CanShow();
}
bool Conversation::AllOptionsBeenChosen(bool onlyEnabled) const {
    return std::ranges::all_of(
        options, [&](const ButtonDialog& option) { return option.hasBeenChosen || (onlyEnabled && !option.isOn); });
}

void Conversation::SwitchOption(int ID, bool on) {
    ButtonDialog* option = GetOptionWithID(ID);
    if (!option) return;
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

void Conversation::SetOptionState(int ID, bool flag, bool isLocked) {
    if (ButtonDialog* option = GetOptionWithID(ID); option && !option->isLocked) {
        option->isLocked = isLocked;
        option->isOn = flag;
    }
    PlayerMenus::RefreshDialogueOptions();
}

void Conversation::TurnAllOptionsOn(bool includingLocked) {
    for (ButtonDialog& option : options) {
        if (option.isLocked && !includingLocked) continue;
        option.isLocked = false;
        option.isOn = true;
    }
}

void Conversation::RenameOption(int ID, const std::string& newLabel, int newLineID) {
    ButtonDialog* option = GetOptionWithID(ID);
    if (!option) return;
    option->label = newLabel;
    option->lineID = newLineID;
}

MenuDialogList* Conversation::LinkedDialogList() const {
    return linkedDialogList;
}
void Conversation::setLinkedDialogList(MenuDialogList* list) {
    linkedDialogList = list;
}

}
