/*
 * Looks up the text for the stored line ID again whenever the language changes, overwriting the
 * shown text while the ID stays the same.
 */
#include "vekworks/speech/CustomTranslatableExample.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

void CustomTranslatableExample::onEnabled() {
    hear(EventManager::OnChangeLanguage, &CustomTranslatableExample::OnChangeLanguage);
}
void CustomTranslatableExample::OnChangeLanguage(int /*language*/) {
    myCustomText = KickStarter::runtimeLanguages().GetTranslation(myCustomLineID);
}

}
