#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace Vek {

class Action;
class ActionParameter;

/// Passes on what a list would do now, as its checks tell, without running any of it. Lists that it runs are included.
/// Begins with the action `first`. Ends as soon as `goesOn` returns false, and then returns false, too.
bool lookAhead(const std::vector<std::shared_ptr<Action>>& actions,
               const std::function<bool(const Action&)>& goesOn, size_t first = 0,
               std::vector<ActionParameter>* parameters = nullptr);

}
