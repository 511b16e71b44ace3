/*
 * Registers the component classes for speech with the engine's class list, some of them with
 * operations that are bound to a name. The names are plain text, so renaming a function in C++
 * doesn't change them.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/speech/AutoLipSync.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/CustomTranslatableExample.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/SpeechProgress.h"
#include "vekworks/speech/SpeechTrack.h"
#include "vekworks/speech/SubtitlesUIButton.h"

namespace Vek {

void registerSpeech(Engine::Classes& classes) {
    classes.add<AutoLipSync>();
    classes.add<Conversation>()
        .operation("Interact", static_cast<void (Conversation::*)()>(&Conversation::Interact))
        .operation("TurnOn", &Conversation::TurnOn)
        .operation("TurnOff", &Conversation::TurnOff);
    classes.add<CustomTranslatableExample>();
    classes.add<Dialog>().operation("SwitchSkip", &Dialog::SwitchSkip);
    classes.add<RuntimeLanguages>();
    classes.add<SpeechProgress>();
    classes.add<SpeechPlayableClip>();
    classes.add<SpeechTrack>();
    classes.add<SubtitlesUIButton>();
}

}
