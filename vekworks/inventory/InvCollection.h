#pragma once
#include <memory>
#include <string>

namespace Vek {

/// Stacks in their order: the player's inventory, or what lies in a container.
class InvCollection {
public:
    bool IsPlayerInventory() const { return false; }
    static std::shared_ptr<InvCollection> LoadData(const std::string& /*dataString*/) {
        return std::make_shared<InvCollection>();
    }
};

}
