#pragma once
#include "vekworks/variables/GVar.h"

namespace Vek {

/// A property of items. The inventory manager defines the properties, each item has its own values, and each stack
/// has a copy of its item's values.
class InvVar : public GVar {
public:
    // The categories of items that have this property, for authoring tools.
    FIELD(bool, limitToCategories);
    FIELD(std::vector<int>, categoryIDs);

    InvVar() = default;
    explicit InvVar(const std::vector<int>& idArray);
    InvVar(int _id, VariableType _type);

    /// Copies the other value, or adds it if it is a number and `addValues` is set.
    void TransferValues(const InvVar& invVar, bool addValues);
    /// The text shown to players. Numbers are multiplied by the item count.
    std::string GetDisplayValue(int languageNumber, int itemCount);

    // For saved inventories. Texts aren't saved; they come from the item.
    std::string GetSaveData() const;
    void LoadData(std::string_view dataValue);

    std::string GetTranslatableString(int /*index*/) const override { return GetPopUpsString(); }
    int GetTranslationID(int /*index*/) const override { return popUpsLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::InventoryItemProperty; }
};

}
