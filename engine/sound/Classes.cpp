/*
 * Registers the sound components and mixer assets, some with operations under a name, and ties
 * three file endings to AudioClip.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/sound/AudioSource.h"

namespace Engine {

void registerSound(Classes& classes) {
    classes.add<AudioSource>()
        .operation("play", &AudioSource::play)
        .operation("pause", &AudioSource::pause)
        .operation("stop", &AudioSource::stop);
    classes.add<AudioListener>();
    classes.add<AudioMixer>();
    classes.add<MixerGroup>();
    classes.add<MixerSnapshot>().operation("changeTo", &MixerSnapshot::changeTo);
    Assets::addKind<AudioClip>({".ogg", ".wav", ".flac"});
}

}
