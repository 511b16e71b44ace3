/*
 * Subscribes a component to language changes at most once, but applies the current language on
 * each call.
 */
#include "game/text/LanguageChanger.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/options/Options.h"

void LanguageChanger::Follow() {
    if (!isFollowing) Vek::EventManager::OnChangeLanguage.add(this, &LanguageChanger::OnChangeLanguage);
    isFollowing = true;
    Apply(Vek::Options::GetLanguage());
}
