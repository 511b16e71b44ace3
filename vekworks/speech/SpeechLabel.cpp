#include "vekworks/speech/SpeechLabel.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

void SpeechLabel::onAfterFrame() {
    auto* label = get<Engine::Label>();
    if (!label) return;
    const Dialog* dialog = KickStarter::dialog();
    const Speech* speech = dialog ? dialog->GetLatestSpeech() : nullptr;
    label->text = speech ? speech->FullText() : "";
    label->shown = speech && speech->IsScrolling() ? speech->CurrentCharIndex() : -1;
}

}
