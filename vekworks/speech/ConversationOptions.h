#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/speech/ButtonDialog.h"

namespace Vek {

class MenuDialogList;

/// The options of a conversation. A slot is an index into those that are currently available.
class ConversationOptions : public Engine::Component, public ITranslatable {
public:
    FIELD(InteractionSource, interactionSource, InteractionSource::InScene);  // which of an option's lists runs
    FIELD(std::vector<ButtonDialog>, options);

    // ---- Finding

    int GetCount() const;  // available options
    int GetNumEnabledOptions() const;
    bool SlotIsAvailable(int slot) const { return ConvertSlotToOption(slot) >= 0; }
    ButtonDialog* GetOptionWithID(int ID);
    /// If the slot doesn't exist, the first option; null if there are no options. This also applies to GetOptionName,
    /// GetOptionIcon and OptionHasBeenChosen.
    ButtonDialog* GetOption(int slot);
    std::string GetOptionName(int slot);
    std::string GetOptionNameWithID(int ID);
    CursorIcon* GetOptionIcon(int slot);
    CursorIcon* GetOptionIconWithID(int ID);
    int GetOptionID(int slot) const;                // -1 if the slot doesn't exist
    int IndexOf(const ButtonDialog& option) const;  // -1 for that of another conversation
    std::vector<int> GetIDArray() const;            // in ascending order

    bool OptionHasBeenChosen(int slot);
    bool OptionWithIDHasBeenChosen(int ID);
    bool OptionWithIDIsActive(int ID);  // whether it is available
    bool AllOptionsBeenChosen(bool onlyEnabled) const;
    bool IsAnswering(const ButtonDialog& option) const;  // whether its list is running
    bool IsAnswering() const;                            // or that of any option

    // ---- Changing

    void TurnOptionOn(int ID) { SwitchOption(ID, true); }
    void TurnOptionOff(int ID) { SwitchOption(ID, false); }
    void SetOptionState(int ID, bool flag, bool isLocked);
    void TurnAllOptionsOn(bool includingLocked);
    void RenameOption(int ID, const std::string& newLabel, int newLineID);

    /// The menu element that displays the options.
    MenuDialogList* LinkedDialogList() const;
    void setLinkedDialogList(MenuDialogList* list);

    std::string GetTranslatableString(int index) const override { return options.at(size_t(index)).label; }
    int GetTranslationID(int index) const override { return options.at(size_t(index)).lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::DialogueOption; }

    void onStart() override;

protected:
    int ConvertSlotToOption(int slot, bool force = false) const;  // -1 if there is none

private:
    void SwitchOption(int ID, bool on);

    Engine::Ref<MenuDialogList> linkedDialogList;
};

}
