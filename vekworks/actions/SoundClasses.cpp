/*
 * Makes the sound and playback actions known to the ActionsManager through the given class
 * registry; a new action of either kind has to be added to these lists.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/PlaybackActions.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerSoundActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionMusic, ActionAmbience, ActionSound, ActionSoundShot, ActionVolume,
                             ActionFootstepSounds, ActionMixerSnapshot>(classes);
    ActionsManager::Register<ActionMovie, ActionTimescale, ActionSequencePlayback>(classes);
}

}
