/*
 * Adds the sound components to the engine's classes and binds operation names to methods of Sound
 * and FootstepSounds. The names are strings, so renaming a method doesn't rename its operation.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

void registerSound(Engine::Classes& classes) {
    classes.add<Sound>()
        .operation("Interact", &Sound::Interact)
        .operation("TurnOn", &Sound::TurnOn)
        .operation("TurnOff", &Sound::TurnOff)
        .operation("Stop", &Sound::Stop)
        .operation("Kill", &Sound::Kill);
    classes.add<MusicCrossfade>();
    classes.add<Music>();
    classes.add<Ambience>();
    classes.add<FootstepSounds>().operation("PlaySound", &FootstepSounds::PlaySound);
}

}
