#include "engine/text/TypewriterSound.h"

#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "engine/text/Typewriter.h"

namespace Engine {

void TypewriterSound::onEnabled() {
    if (auto* typewriter = object().getAbove<Typewriter>())
        hear(typewriter->onCharacter, [this](char16_t) { sound(); });
}

void TypewriterSound::sound() {
    if (silent || clips.empty() || (last >= 0 && Time::real() - last < leastPause)) return;
    auto* source = get<AudioSource>();
    clip = Random::other(clip, int(clips.size()));
    if (!source || !clips[clip]) return;
    last = Time::real();
    source->playOnce(clips[clip]);
}

}
