#pragma once
#include <functional>
#include <string>

namespace Vek {

/// A window over the game that says what it is doing, for whoever writes its lists. The settings turn it on:
/// "showActiveActionLists": "EditorAndBuild".
class StatusBox {
public:
    static void DrawDebugWindow();

    /// Gives the names of the input maps that are on. Filled by the game, if it has any.
    inline static std::function<std::string()> enabledMapName;
};

}
