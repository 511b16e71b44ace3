#pragma once
#include "vekworks/menu/elements/MenuSlots.h"

namespace Vek {

class ActionListAsset;

/// The list of player profiles. A click switches to that profile's saves and options.
class MenuProfilesList : public MenuSlots {
public:
    OBJECT_CLASS(MenuProfilesList)
    FIELD(bool, showActive, true);  // also lists the active profile
    FIELD(bool, fixedOption);       // only shows one profile,
    FIELD(int, optionToShow);       // with this id
    FIELD(Engine::Ref<ActionListAsset>, actionListOnClick);

    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    std::vector<std::string> names;  // cached, because they are read from files
};

}
