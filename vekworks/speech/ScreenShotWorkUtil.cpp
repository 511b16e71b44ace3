/*
 * Decides which screen positions may skip speech, and reads a variable's text in the current
 * language.
 */
#include "vekworks/speech/ScreenShotWorkUtil.h"

#include "vekworks/options/Options.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/variables/GVar.h"

namespace Qarn::ScreenShotWorks {

bool ScreenShotWorkUtil::IsOverTextSkipArea(Engine::Vector2 position) {
    const Engine::Rect area = Vek::VekScreen::safeArea();
    // With area.y 40 and height 1000, positions below 290 pass.
    return !useTextSkipTapArea || position.y < area.y + area.height / 4;
}

std::string ScreenShotWorkUtil::GetTranslationText(const Vek::GVar& variable) {
    return Vek::GVar(variable).GetValue(Vek::Options::GetLanguage());
}

}
