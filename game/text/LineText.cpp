#include "game/text/LineText.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

std::string LineText::Of(int lineID) {
    const Vek::SpeechLine* line = Vek::KickStarter::speechManager().GetLine(lineID);
    if (!line) return "";
    const size_t language = size_t(std::max(Vek::Options::GetLanguage(), 0));
    const bool isTranslated =
        language > 0 && language <= line->translationText.size() && !line->translationText[language - 1].empty();
    return isTranslated ? line->translationText[language - 1] : line->text;
}
