#pragma once
#include <memory>
#include <string>
#include <vector>

namespace Vek {

class Action;

/// An action as text: its class name, and its fields as authors write them. References are stored as numbers that
/// are only valid while this process runs.
class JsonAction {
public:
    std::string className;
    std::string jsonData;
    // One for each ending. Not used here: editors can store in them how pasted endings are connected.
    std::vector<bool> endingReferencesBuffer;
    std::vector<int> endingOverrideIndex;

    JsonAction(std::string className, std::string jsonData, size_t endings);

    static JsonAction Of(const Action& action);

    std::shared_ptr<Action> CreateAction() const;  // null if no action class has this name
    /// The copy has its own endings. Those that referred to another action now use its index only.
    static std::shared_ptr<Action> CreateCopy(const Action& action) { return Of(action).CreateAction(); }
};

}
