#include "game/Classes.h"

#include "game/effects/MireloreEffect.h"
#include "game/effects/SpeechNextIconMotion.h"

void registerGame() {
    Engine::Classes& classes = Engine::Classes::all();
    classes.add<MireloreEffect>().operation("ViewName", &MireloreEffect::ViewName);
    classes.add<SpeechNextIconMotion>();
}
