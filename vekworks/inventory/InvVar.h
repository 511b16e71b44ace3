#pragma once
#include "vekworks/variables/GVar.h"

namespace Vek {

/// A property of items. The inventory manager defines each one, every item has its own value for it, and every
/// stack of the item a copy of that.
class InvVar : public GVar {
public:
    // Where an author is asked for it.
    FIELD(bool, limitToCategories);
    FIELD(std::vector<int>, categoryIDs);

    InvVar() = default;
    explicit InvVar(const std::vector<int>& idArray);
    InvVar(int _id, VariableType _type);

    /// Takes the other's value; numbers can be added instead.
    void TransferValues(const InvVar& invVar, bool addValues);
    /// As players see it. Numbers count once for each item.
    std::string GetDisplayValue(int languageNumber, int itemCount);

    // As it stands in saved inventories. Texts are not saved: they come from the item.
    std::string GetSaveData() const;
    void LoadData(std::string_view dataValue);

    std::string GetTranslatableString(int /*index*/) const override { return GetPopUpsString(); }
    int GetTranslationID(int /*index*/) const override { return popUpsLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::InventoryItemProperty; }
};

}
