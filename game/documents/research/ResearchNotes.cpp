#include "game/documents/research/ResearchNotes.h"

#include <algorithm>

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using Vek::InvItem;

namespace {

bool isOfEpisode(InvItem& item) {
    return ItemValues::Number(item, ItemProperty::Episode) == HeldDocuments::Episode();
}

std::string upToColon(const std::string& text) {
    return text.substr(0, text.find(':'));
}

}

std::vector<InvItem*> ResearchNotes::Held() {
    std::vector<InvItem*> notes = HeldDocuments::OfKind(DocumentKind::ResearchNote);
    std::erase_if(notes, [](InvItem* item) { return !isOfEpisode(*item); });
    return notes;
}

std::vector<InvItem*> ResearchNotes::Held(int slot) {
    std::vector<InvItem*> notes = Held();
    std::erase_if(notes, [&](InvItem* item) { return ItemValues::Number(*item, ItemProperty::Slot) != slot; });
    return notes;
}

/// The notes of the tenth photo have the slot of the first one's heading, which needn't begin with "ti:".
InvItem* ResearchNotes::HeadingOf(int slot) {
    InvItem* first = nullptr;
    for (InvItem& item : Vek::KickStarter::inventoryManager().items) {
        if (ItemValues::Number(item, ItemProperty::Slot) != SlotOfHeading(slot) ||
            ItemValues::Number(item, ItemProperty::Kind) != DocumentKind::ResearchNote || !isOfEpisode(item))
            continue;
        if (KindOf(ItemValues::Stored(item, ItemProperty::Body)) == "ti") return &item;
        if (!first) first = &item;
    }
    return first;
}

bool ResearchNotes::IsUnread(const InvItem& item) {
    const Vek::InvInstance* stack = Vek::KickStarter::runtimeInventory().GetInstance(item.id);
    return stack && !stack->AlreadyRead();
}

std::string ResearchNotes::Shown(InvItem& note) {
    const std::string body = ItemValues::Shown(note, ItemProperty::Body);
    return body.empty() ? "txt:" + ItemValues::Shown(note, ItemProperty::Details) : body;
}

std::string ResearchNotes::KindOf(const std::string& text) {
    return upToColon(text);
}

std::string ResearchNotes::Behind(const std::string& text, int colons) {
    size_t at = 0;
    for (int passed = 0; passed < colons; ++passed) {
        const size_t colon = text.find(':', at);
        if (colon == text.npos) return passed ? "" : text;
        at = colon + 1;
    }
    return text.substr(at);
}

std::string ResearchNotes::Field(const std::string& text, int number) {
    return upToColon(Behind(text, number));
}
