#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/sound/Soundtrack.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerSound(Engine::Classes& classes) {
    classes.add<Sound>();
    classes.add<Music>();
    classes.add<Ambience>();
    classes.add<FootstepSounds>().operation("PlaySound", &FootstepSounds::PlaySound);
}

}
