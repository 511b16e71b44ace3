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

/// Developer options that help with taking screenshots in all languages.
class ScreenShotWorkUtil {
public:
    inline static bool useLanguageChangePatch = false;  // without effect: texts always change with the language
    inline static bool useTextSkipTapArea = false;      // only the lowest quarter of the screen skips speech

    static bool IsOverTextSkipArea(Engine::Vector2 position);
    /// The variable's text in the current language, as shown to players.
    static std::string GetTranslationText(const Vek::GVar& variable);
    /// For listing the texts on the screen. Does nothing in this build, and nothing calls it.
    static void DebugAddTranslatableTextIfNeeded(Engine::RichText* /*text*/, Engine::RichText* /*textRTL*/,
                                                 const std::string& /*targetText*/, int /*lineID*/) {}
};

}
