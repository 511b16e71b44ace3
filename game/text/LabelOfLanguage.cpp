/*
 * Tells whether a language is read from the right, by default the one in the player's options, and
 * switches between two labels, of which one is for such a language.
 */
#include "game/text/LabelOfLanguage.h"

#include "engine/ui/Label.h"
#include "game/common/Show.h"
#include "game/text/GameLanguage.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

bool IsReadFromRight() {
    return IsReadFromRight(Vek::Options::GetLanguage());
}
/// On purpose, Arabic is, even if the case's list of languages doesn't say so.
bool IsReadFromRight(int language) {
    return GameLanguage::Of(language) == LocalizeLanguage::Arabic ||
           Vek::KickStarter::runtimeLanguages().LanguageReadsRightToLeft(language);
}

Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR) {
    Engine::Label* used = OfLanguage(label, labelAR);
    // Both are compared with the chosen one, so the other label is hidden in the same call and the
    // caller only has to fill the one returned.
    Show(label, used == label);
    Show(labelAR, used == labelAR);
    return used;
}
