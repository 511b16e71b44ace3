/*
 * Looks up a speech line and picks its translation by language number, falling back to the
 * original text.
 */
#include "game/text/LineText.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

std::string LineText::Of(int lineID) {
    const Vek::SpeechLine* line = Vek::KickStarter::speechManager().GetLine(lineID);
    return line ? In(Vek::Options::GetLanguage(), *line) : "";
}

std::string LineText::In(int language, const Vek::SpeechLine& line) {
    // Language 1 reads translationText[0]. For 0 the unsigned subtraction wraps to the largest
    // size_t, which fails the range test below.
    const auto translation = size_t(language) - 1;  // a number beyond all for the original
    const bool isTranslated =
        translation < line.translationText.size() && !line.translationText[translation].empty();
    return isTranslated ? line.translationText[translation] : line.text;
}
