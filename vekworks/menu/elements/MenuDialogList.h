#pragma once
#include "vekworks/menu/elements/MenuSlots.h"

namespace Vek {

class Conversation;

/// What can be said in a conversation: in the active one, unless it is told to show another.
class MenuDialogList : public MenuSlots {
public:
    OBJECT_CLASS(MenuDialogList)

    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::TextOnly);
    FIELD(bool, showIndexNumbers);   // the keys that choose them
    FIELD(bool, markAlreadyChosen);  // with these colours, by which those on a canvas are multiplied
    FIELD(Engine::Colour, alreadyChosenFontColour, 1, 1, 1, 0.5f);
    FIELD(Engine::Colour, alreadyChosenFontHighlightedColour, 1, 1, 1, 0.75f);

    Engine::Ref<Conversation> overrideConversation;  // until another one begins

    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    void LinkConversation();
    const std::string& LabelOf(int slot, int languageNumber);
    /// With which it is marked as chosen before; none where it isn't.
    const Engine::Colour* MarkOf(int slot, bool isActive) const;

    Engine::Ref<Conversation> linkedConversation;  // the last one stays while its menu fades out

    struct SlotLabel {
        std::string source, text;
        int language = -1;
    };
    std::vector<SlotLabel> labels;  // of the slots in sight
};

}
