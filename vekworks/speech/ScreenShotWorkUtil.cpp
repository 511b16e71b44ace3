#include "vekworks/speech/ScreenShotWorkUtil.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GVar.h"

namespace Qarn::ScreenShotWorks {

bool ScreenShotWorkUtil::IsOverTextSkipArea(Engine::Vector2 position) {
    const Engine::Rect area = Vek::VekScreen::safeArea();
    return !useTextSkipTapArea || position.y < area.y + area.height / 4;
}

std::string ScreenShotWorkUtil::GetTranslationText(const Vek::GVar& variable) {
    const Vek::SpeechLine* line = Vek::KickStarter::speechManager().GetLine(variable.textValLineID);
    if (!line) return variable.TextValue();
    return Vek::KickStarter::runtimeLanguages().GetTranslation(line->text, line->lineID,
                                                               Vek::Options::GetLanguage());
}

}
