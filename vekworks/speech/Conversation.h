#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/speech/ButtonDialog.h"

namespace Vek {

class MenuDialogList;

/// What the player can say to somebody. A slot is a place among the options that can be shown at the moment.
class Conversation : public Engine::Component {
public:
    COMPONENT(Conversation)

    FIELD(std::vector<ButtonDialog>, options);
    FIELD(bool, isTimed);
    int lastOption = -1;  // the place of what was picked, until the list that asked for it goes on

    void Interact() {}
    void RunOption(int slot, bool force = false);
    bool HasActionListOverride() const { return false; }
    float GetTimeRemaining() const { return 0; }  // the part of its time, from 1 to 0

    int GetCount() const;
    bool SlotIsAvailable(int slot) const { return ConvertSlotToOption(slot) >= 0; }
    /// That of the slot, else the first of all; none if there are none.
    ButtonDialog* GetOption(int slot);
    std::string GetOptionName(int slot);

    /// The menu element that shows it.
    MenuDialogList* LinkedDialogList() const;
    void setLinkedDialogList(MenuDialogList* list);

private:
    int ConvertSlotToOption(int slot, bool force = false) const;  // -1 for none

    Engine::Ref<MenuDialogList> linkedDialogList;
};

}
