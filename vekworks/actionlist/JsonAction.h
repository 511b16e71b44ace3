#pragma once
#include <memory>
#include <string>
#include <vector>

namespace Vek {

class Action;

/// An action as text: its class, and its fields as authors write them. What it refers to goes by numbers that hold for
/// this run of the game alone.
class JsonAction {
public:
    std::string className;
    std::string jsonData;
    std::vector<bool> endingReferencesBuffer;  // one for each ending
    std::vector<int> endingOverrideIndex;

    JsonAction(std::string className, std::string jsonData, size_t endings);

    static JsonAction Of(const Action& action);

    std::shared_ptr<Action> CreateAction() const;  // none for a class that is no action's
    /// With endings of its own. Those that led to another action by reference lead there by number alone.
    static std::shared_ptr<Action> CreateCopy(const Action& action) { return Of(action).CreateAction(); }
};

}
