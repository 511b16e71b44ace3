/*
 * Shows the options of a conversation in slots and runs the one that is clicked. RecalculateSize
 * chooses the conversation and empties the label cache; labels, icons, marks and clicks then all
 * look up the option at slot plus offset. The conversation stays linked when none is active any
 * more, so the list can still be drawn, but a click needs it to be the active one.
 */
#include "vekworks/menu/elements/MenuDialogList.h"

#include "engine/core/Numbers.h"
#include "engine/ui/Label.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

// ---- Conversation

void MenuDialogList::LinkConversation() {
    const PlayerInput* input = KickStarter::playerInput();
    Conversation* active = input ? input->activeConversation.get() : nullptr;
    // The override gives way as soon as a different conversation is active. While none is, it
    // stays.
    if (active && active != overrideConversation) overrideConversation = nullptr;
    Conversation* shown = overrideConversation ? overrideConversation.get() : active;
    // Keeps the previous link, so that the options don't vanish while the menu fades out.
    if (!shown) return;
    linkedConversation = shown;
    shown->setLinkedDialogList(this);
}

int MenuDialogList::MaxSlotsForOffset() const {
    return linkedConversation ? linkedConversation->GetCount() : 0;
}

void MenuDialogList::RecalculateSize(MenuSource source) {
    const Conversation* before = linkedConversation;
    LinkConversation();
    // A scroll position from another conversation could lie beyond the options of this one.
    if (linkedConversation != before) offset = 0;
    labels.clear();
    MenuSlots::RecalculateSize(source);
}

// ---- Slots

/// Only looks up the label again if it may have changed.
const std::string& MenuDialogList::LabelOf(int slot, int languageNumber) {
    if (labels.size() <= size_t(slot)) labels.resize(size_t(slot) + 1);
    SlotLabel& label = labels[size_t(slot)];
    const ButtonDialog* option = linkedConversation ? linkedConversation->GetOption(slot + offset) : nullptr;
    if (!option) return label.text = "";
    // A label with a bracket is looked up on each call, since it may hold a token whose text
    // changes while the label stays the same.
    if (label.source == option->label && label.language == languageNumber &&
        option->label.find('[') == std::string::npos)
        return label.text;
    label.source = option->label;
    label.language = languageNumber;
    label.text = linkedConversation->GetOptionName(slot + offset);
    // Numbers the visible slot, not the option: with an offset of 3, slot 0 shows option 3 as "1.
    // ".
    if (showIndexNumbers) label.text = Engine::textOfNumber(slot + 1) + ". " + label.text;
    return label.text;
}

std::string MenuDialogList::GetLabel(int slot, int languageNumber) {
    return displayType == ConversationDisplayType::IconOnly ? "" : LabelOf(slot, languageNumber);
}

const Engine::Colour* MenuDialogList::MarkOf(int slot, bool isActive) const {
    const ButtonDialog* option =
        markAlreadyChosen && linkedConversation ? linkedConversation->GetOption(slot + offset) : nullptr;
    // Null lets both ways of drawing keep their normal colour.
    if (!option || !option->hasBeenChosen) return nullptr;
    return isActive ? &alreadyChosenFontHighlightedColour : &alreadyChosenFontColour;
}

void MenuDialogList::PreDisplay(int slot, int languageNumber, bool isActive) {
    const Engine::SceneObject* object = ShowSlot(slot);
    if (!object) return;
    ButtonDialog* option = linkedConversation ? linkedConversation->GetOption(slot + offset) : nullptr;
    const bool hasIcon = option && displayType != ConversationDisplayType::TextOnly;
    ShowIcon(*object, hasIcon ? option->cursorIcon.GetAnimatedSprite(isActive) : nullptr);
    auto* label = object->getBelow<Engine::Label>(true);
    if (!label) return;
    const Engine::Colour* mark = MarkOf(slot, isActive);
    // Set even without a mark, because the same label object may have shown a chosen option
    // before.
    label->shade = mark ? *mark : Engine::Colour();
    label->object().setActive(displayType != ConversationDisplayType::IconOnly);
    ShowLabel(*object, LabelOf(slot, languageNumber));
}

void MenuDialogList::Display(const TextStyle& style, int slot, float zoom, bool isActive) {
    TextStyle marked = style;
    if (const Engine::Colour* mark = MarkOf(slot, isActive))
        marked.colour = Engine::withAlpha(*mark, mark->a * style.colour.a);
    MenuSlots::Display(marked, slot, zoom, isActive);
}

// ---- Choosing

bool MenuDialogList::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    const PlayerInput* input = KickStarter::playerInput();
    // Refuses clicks on a list that is only fading out, or on an override that isn't the running
    // conversation.
    if (!menu || !menu->IsClickable() || mouseState != MouseState::SingleClick || !linkedConversation || !input ||
        input->activeConversation != linkedConversation)
        return false;
    linkedConversation->RunOption(slot + offset, false);
    return MenuSlots::ProcessClick(menu, slot, mouseState);
}

}
