/*
 * Turns the raw properties of an item into the values that the game works with. A text is
 * translated first, then its tokens are replaced, and Shown adds the game's own tags last. A
 * missing property gives an empty text or 0 and needs no check by the caller.
 */
#include "game/data/ItemValues.h"

#include "game/data/ItemProperty.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

bool IsHeld(int itemID) {
    return Vek::KickStarter::runtimeInventory().GetCount(itemID) > 0;
}

std::string ItemValues::Text(const Vek::InvVar* property) {
    if (!property) return "";
    const std::string& text = property->textVal;
    const int line = property->textValLineID;
    // A negative line id means that there is nothing to look up, so the stored text is used.
    // Tokens are replaced in both cases.
    return Vek::AdvGame::ConvertTokens(
        line < 0 ? text
                 : Vek::RuntimeLanguages::Translated(text, line, Vek::Options::GetLanguage(),
                                                     Vek::Vek_TextType::InventoryItemProperty));
}

std::string ItemValues::Shown(const Vek::InvVar* property) {
    return ZevCommonFunc::CustomTagReplace(Text(property));
}

bool ItemValues::CountsFor(Vek::InvItem& item, int objective) {
    // Without Counts the item counts for nothing. With Counts but without Quest it counts for
    // objective 0.
    return Number(item, ItemProperty::Counts) && Number(item, ItemProperty::Quest) == objective;
}

std::string ItemValues::Name(const Vek::InvItem& item) {
    return item.GetLabel(Vek::Options::GetLanguage());
}
