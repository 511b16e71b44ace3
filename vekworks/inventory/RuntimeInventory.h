#pragma once
#include "engine/scene/Component.h"
#include "vekworks/inventory/InvCollection.h"

namespace Vek {

class InvInstance;

/// What the player carries, and what of it is selected.
class RuntimeInventory : public Engine::Component {
public:
    COMPONENT(RuntimeInventory)

    void OnInitPersistentEngine() {}
    void SetNull() {}
    void RemoveRecipes() {}
    void AssignPlayerInventory(std::shared_ptr<InvCollection> /*invCollection*/) {}
    InvInstance* SelectedInstance() const { return nullptr; }
    void DrawSelectedInventoryCount() {}
};

}
