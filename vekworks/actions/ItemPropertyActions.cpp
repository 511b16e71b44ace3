// The action that reads the properties of items (InventoryActions.h).
#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

// A negative itemID, such as -1, makes the action read whichever item is selected when it runs.
// The other two factories start from this one, so the same rule holds for them and they only
// change where the variable is kept.
std::shared_ptr<ActionInvProperty> ActionInvProperty::CreateNew_ToGlobalVariable(int variableID, int propertyID,
                                                                                 int itemID) {
    auto made = std::make_shared<ActionInvProperty>();
    made->variableID = variableID;
    made->propertyID = propertyID;
    made->invID = itemID;
    if (itemID < 0) made->setVarAsPropertyMethod = SetVarAsPropertyMethod::SelectedItem;
    return made;
}

std::shared_ptr<ActionInvProperty> ActionInvProperty::CreateNew_ToLocalVariable(int variableID, int propertyID,
                                                                                int itemID) {
    auto made = CreateNew_ToGlobalVariable(variableID, propertyID, itemID);
    made->varLocation = VariableLocation::Local;
    return made;
}

std::shared_ptr<ActionInvProperty> ActionInvProperty::CreateNew_ToComponentVariable(Variables* variables,
                                                                                    int variableID, int propertyID,
                                                                                    int itemID) {
    auto made = CreateNew_ToGlobalVariable(variableID, propertyID, itemID);
    made->varLocation = VariableLocation::Component;
    made->variables = variables;
    return made;
}

namespace {

// Switches on the type of the variable, not of the property. Run lets a String variable take a
// property of any type, and for the rest it has already made sure that both types match.
void copyTo(GVar& variable, InvVar& property, int count) {
    switch (variable.type) {
        case VariableType::String:
            // Only a text property has a line ID to pass on. Text made from another type gets -1.
            variable.SetStringValue(property.GetDisplayValue(Options::GetLanguage(), count),
                                    property.type == VariableType::String ? property.textValLineID : -1);
            break;
        case VariableType::Integer:
            // The product is formed as a double, so that 1,500,000,000 times 2 doesn't overflow an
            // int while it is multiplied.
            variable.setIntegerValue(Engine::wholePartOf(double(property.IntegerValue()) * count));
            break;
        case VariableType::Float:
            variable.setFloatValue(property.FloatValue() * float(count));
            break;
        case VariableType::Vector3:
            variable.setVector3Value(property.Vector3Value());
            break;
        case VariableType::SceneObject:
            variable.setSceneObjectValue(property.SceneObjectValue());
            break;
        case VariableType::AssetObject:
            variable.setAssetObjectValue(property.AssetObjectValue());
            break;
        // Both are stored as integers but stand for a state or a choice, so the count is left out:
        // with three items, a value of 1 must not become 3.
        case VariableType::Boolean:
        case VariableType::PopUp:
            variable.setIntegerValue(property.IntegerValue());
            break;
    }
}

}

float ActionInvProperty::Run() {
    const RuntimeInventory& inventory = KickStarter::runtimeInventory();
    int itemID = invID;
    // With nothing selected the ID becomes -1, which ends in the warning below, and
    // SelectedInstance is not dereferenced.
    if (setVarAsPropertyMethod == SetVarAsPropertyMethod::SelectedItem)
        itemID = inventory.SelectedItem() ? inventory.SelectedInstance()->ItemID() : -1;
    const std::string id = std::to_string(itemID);
    const std::string noProperty =
        "Cannot find property with ID " + std::to_string(propertyID) + " on Inventory item ID " + id;
    if (itemID < 0) {
        LogWarning(noProperty);
        return 0;
    }

    // A stack of one, made from the item ID alone, so that a property can be read without the
    // player carrying the item. It must live until the copy at the end, because stack may point to
    // it.
    const InvInstance authored(itemID, 1);
    const InvInstance* stack = useLiveValues ? inventory.GetInstance(itemID) : &authored;
    if (!InvInstance::IsValid(stack)) {
        LogWarning("Cannot find Inventory item with ID " + id +
                   (useLiveValues ? " in the Player's inventory" : ""));
        return 0;
    }
    InvVar* property = stack->GetProperty(propertyID);
    if (!property) {
        LogWarning(noProperty);
        return 0;
    }
    GVar* variable = runtimeVariable;
    if (!variable) return 0;
    // The count is 1 unless both options are set. An integer property of 5 on an item held three
    // times then gives 15.
    const int count = useLiveValues && multiplyByItemCount ? inventory.GetCount(itemID) : 1;
    // A String variable is exempt because copyTo can turn any property into its display text.
    if (variable->type != VariableType::String && variable->type != property->type) {
        LogWarning("Cannot assign " + Engine::labelOf(varLocation) + " Variable " + variable->label +
                   "'s value from '" + property->label + "' property because their types do not match.");
        return 0;
    }
    copyTo(*variable, *property, count);
    return 0;
}

}
