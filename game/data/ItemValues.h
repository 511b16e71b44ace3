#pragma once
#include <string>

#include "vekworks/inventory/InvItem.h"

bool IsHeld(int itemID);  // whether the player has it

/// Reads the properties of items. They have ids or labels (see ItemProperty); a missing one counts as empty.
namespace ItemValues {

std::string Text(const Vek::InvVar* property);      // in the player's language
std::string Shown(const Vek::InvVar* property);     // the same with the game's tags as colours
std::string Name(const Vek::InvItem& item);         // in the player's language
bool CountsFor(Vek::InvItem& item, int objective);  // whether that isn't complete without it

template <class Property>
int Number(Vek::InvItem& item, const Property& property) {
    const Vek::GVar* value = item.GetProperty(property);
    return value ? value->IntegerValue() : 0;
}
/// The text as authored, untranslated.
template <class Property>
std::string Stored(Vek::InvItem& item, const Property& property) {
    const Vek::GVar* value = item.GetProperty(property);
    return value ? value->TextValue() : "";
}
template <class Property>
std::string Text(Vek::InvItem& item, const Property& property) {
    return Text(item.GetProperty(property));
}
template <class Property>
std::string Shown(Vek::InvItem& item, const Property& property) {
    return Shown(item.GetProperty(property));
}

}
