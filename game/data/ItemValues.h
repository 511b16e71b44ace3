#pragma once
#include <string>

#include "vekworks/inventory/InvItem.h"

bool IsHeld(int itemID);  // by the player

/// What an item says of itself. Its properties go by number or label (ItemProperty); one that it lacks says nothing.
namespace ItemValues {

std::string Text(const Vek::InvVar* property);   // in the player's language
std::string Shown(const Vek::InvVar* property);  // the same as it is displayed, with colours for the game's tags
std::string Name(const Vek::InvItem& item);      // in the player's language

template <class Property>
int Number(Vek::InvItem& item, const Property& property) {
    const Vek::GVar* value = item.GetProperty(property);
    return value ? value->IntegerValue() : 0;
}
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
