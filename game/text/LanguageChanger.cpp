#include "game/text/LanguageChanger.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/options/Options.h"

void LanguageChanger::follow() {
    if (!isFollowing) Vek::EventManager::OnChangeLanguage.add(this, &LanguageChanger::OnChangeLanguage);
    isFollowing = true;
    apply(Vek::Options::GetLanguage());
}
