#pragma once
#include "vekworks/menu/elements/MenuSlots.h"

namespace Vek {

class Conversation;

/// The options of a conversation: the active one, unless another one is set.
class MenuDialogList : public MenuSlots {
public:
    OBJECT_CLASS(MenuDialogList)

    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::TextOnly);
    FIELD(bool, showIndexNumbers);   // the number keys that select the options
    FIELD(bool, markAlreadyChosen);  // using these colours; on a canvas, they are multiplied with the text's
    FIELD(Engine::Colour, alreadyChosenFontColour, 1, 1, 1, 0.5f);
    FIELD(Engine::Colour, alreadyChosenFontHighlightedColour, 1, 1, 1, 0.75f);

    Engine::Ref<Conversation> overrideConversation;  // until another conversation starts

    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    void LinkConversation();
    const std::string& LabelOf(int slot, int languageNumber);
    /// The colour for an option that was already chosen; null if it isn't marked.
    const Engine::Colour* MarkOf(int slot, bool isActive) const;

    Engine::Ref<Conversation> linkedConversation;  // kept while its menu fades out

    struct SlotLabel {
        std::string source, text;
        int language = -1;
    };
    std::vector<SlotLabel> labels;  // of the visible slots
};

}
