#pragma once
#include <string>

#include "engine/core/Math.h"

namespace Engine {
class RichText;
}
namespace Vek {
class GVar;
}

namespace Qarn::ScreenShotWorks {

/// Switches of the developer options that help to take pictures of the game in every language.
class ScreenShotWorkUtil {
public:
    inline static bool useLanguageChangePatch = false;  // what is shown changes with the language at once
    inline static bool useTextSkipTapArea = false;  // speech is skipped in the lowest quarter of the screen alone

    static bool IsOverTextSkipArea(Engine::Vector2 position);
    /// The variable's text in the present language.
    static std::string GetTranslationText(const Vek::GVar& variable);
    /// Screens name their texts here while the patch is on. Nothing needs to know them so far.
    static void DebugAddTranslatableTextIfNeeded(Engine::RichText* /*text*/, Engine::RichText* /*textRTL*/,
                                                 const std::string& /*targetText*/, int /*lineID*/) {}
};

}
