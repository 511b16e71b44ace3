#pragma once
#include <functional>
#include <string>

namespace Vek {

/// A debug window that shows the state of the game, including the running action lists. It is enabled in the
/// settings with "showActiveActionLists": "EditorAndBuild".
class StatusBox {
public:
    static void DrawDebugWindow();

    /// Returns the names of the active input maps. Set by the game, if it has any.
    inline static std::function<std::string()> enabledMapName;
};

}
