/*
 * Plays clips for the characters that the typewriter above reports, with a minimum pause between
 * them.
 */
#include "engine/text/TypewriterSound.h"

#include "engine/frame/Time.h"
#include "engine/text/Typewriter.h"

namespace Engine {

void TypewriterSound::onEnabled() {
    if (auto* typewriter = object().getAbove<Typewriter>())
        hear(typewriter->onCharacter, [this](char16_t character) { sound(character); });
}

void TypewriterSound::sound(char16_t character) {
    if (silent || clips.empty() || (last >= 0 && Time::real() - last < leastPause)) return;
    auto* source = get<AudioSource>();
    size_t next = character % clips.size();
    // With 4 clips, 'a' (97) picks 1, and 2 if it follows itself. A single clip does repeat.
    if (next == present) next = (next + 1) % clips.size();
    present = next;
    if (!source || !clips[next]) return;
    last = Time::real();
    source->playOnce(clips[next]);
}

}
