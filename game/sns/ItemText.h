#pragma once
#include "game/data/ItemProperty.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/options/Options.h"

// What posts, words and hints say: properties of their items.

/// In the player's language; nothing for a property that is missing.
template <class Property>
std::string TextOf(Vek::InvItem& item, const Property& property) {
    Vek::InvVar* text = item.GetProperty(property);
    return text ? text->GetDisplayValue(Vek::Options::GetLanguage(), 1) : "";
}

template <class Property>
int NumberOf(Vek::InvItem& item, const Property& property) {
    return Vek::GVar::ValueOf(static_cast<const Vek::GVar*>(item.GetProperty(property)), &Vek::GVar::IntegerValue);
}
