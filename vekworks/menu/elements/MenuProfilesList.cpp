#include "vekworks/menu/elements/MenuProfilesList.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"

namespace Vek {

int MenuProfilesList::MaxSlotsForOffset() const {
    return int(names.size());
}

void MenuProfilesList::RecalculateSize(MenuSource source) {
    names.clear();
    if (fixedOption) {
        if (Options::DoesProfileIDExist(optionToShow)) names.push_back(Options::GetProfileIDName(optionToShow));
    } else {
        const int count = Options::GetNumProfiles() - (showActive ? 0 : 1);
        for (int i = 0; i < count; ++i) names.push_back(Options::GetProfileName(i, showActive));
    }
    MenuSlots::RecalculateSize(source);
}

std::string MenuProfilesList::GetLabel(int slot, int /*languageNumber*/) {
    const auto index = size_t(slot + offset);
    return index < names.size() ? names[index] : "";
}

void MenuProfilesList::PreDisplay(int slot, int /*languageNumber*/, bool /*isActive*/) {
    const Engine::SceneObject* object = ShowSlot(slot);
    const auto index = size_t(slot + offset);
    if (object && index < names.size()) ShowLabel(*object, names[index]);
}

bool MenuProfilesList::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable() || mouseState != MouseState::SingleClick ||
        size_t(slot + offset) >= names.size())
        return false;
    const bool hasSwitched =
        fixedOption ? Options::SwitchProfileID(optionToShow) : Options::SwitchProfile(slot + offset, showActive);
    if (hasSwitched) AdvGame::RunActionListAsset(actionListOnClick, -1, 0);
    return MenuSlots::ProcessClick(menu, slot, mouseState);
}

}
