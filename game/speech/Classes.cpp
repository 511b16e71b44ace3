#include "engine/core/ClassOf.h"
#include "game/Classes.h"
#include "game/speech/SpeechDialogSupport.h"

void registerGameSpeech(Engine::Classes& classes) {
    classes.add<SpeechDialogSupport>();
}
