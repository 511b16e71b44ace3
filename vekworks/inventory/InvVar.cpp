/*
 * Copies or adds up the values of an item's property, formats them for players, and turns them to
 * and from save text. The type decides which field is used, and GetSaveData and LoadData have to
 * agree on that choice.
 */
#include "vekworks/inventory/InvVar.h"

#include "engine/core/Numbers.h"
#include "vekworks/savetext/VectorText.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

InvVar::InvVar(const std::vector<int>& idArray) {
    label = "Property " + std::to_string(AssignUniqueID(idArray) + 1);
}

InvVar::InvVar(int _id, VariableType _type) {
    id = _id;
    type = _type;
}

void InvVar::TransferValues(const InvVar& other, bool addValues) {
    // Only the two numbers can add up: 3 here and 5 in other give 8 with addValues, else 5. The
    // rest is replaced either way.
    val = other.val + (addValues ? val : 0);
    floatVal = other.floatVal + (addValues ? floatVal : 0);
    textVal = other.textVal;
    textValLineID = other.textValLineID;
    vector3Val = other.vector3Val;
    popUpsLineID = other.popUpsLineID;
    popUpID = other.popUpID;
    sceneObjectVal = other.sceneObjectVal;
}

std::string InvVar::GetDisplayValue(int languageNumber, int itemCount) {
    switch (type) {
        case VariableType::Integer:
            // Widened before multiplying, as 2000000000 times 3 would overflow an int.
            return textOfNumber(int64_t(val) * itemCount);
        case VariableType::Float:
            return textOfNumber(floatVal * float(itemCount));
        case VariableType::String:
            return RuntimeLanguages::Translated(textVal, textValLineID, languageNumber,
                                                Vek_TextType::InventoryItemProperty);
        default:
            return GetValue(languageNumber);
    }
}

// ---- Saving

std::string InvVar::GetSaveData() const {
    switch (type) {
        case VariableType::String:
            return "";
        case VariableType::Float:
            return textOfNumber(floatVal);
        case VariableType::Vector3:
            return textOfVector(vector3Val);
        default:
            return textOfNumber(val);
    }
}

void InvVar::LoadData(std::string_view dataValue) {
    // Data that can't be read as the type's value leaves the present value as it was, and a String
    // ignores the data altogether.
    if (type == VariableType::Vector3) {
        vector3Val = vectorOfText(dataValue).value_or(vector3Val);
    } else if (type == VariableType::Float) {
        floatVal = Engine::loneNumberOfText<float>(dataValue).value_or(floatVal);
    } else if (type != VariableType::String) {
        val = numberOfText<int>(dataValue).value_or(val);
    }
}

}
