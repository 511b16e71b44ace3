/*
 * Finds the clips for a speaker's label by searching two tables built from the authored fields,
 * the general lists first and then the named speakers.
 */
#include "game/speech/SpeakerSounds.h"

#include <algorithm>

const SpeakerSounds::Sounds* SpeakerSounds::SoundsOf(const std::string& speechLabel) const {
    // Holds references, not copies, so the result points into this object's own fields and must
    // not outlive it.
    struct Voice {
        const Labels& labels;
        const Sounds& sounds;
    };
    const Voice named[] = {{audioMerelLabel, audioMerel},       {audioOlwenLabel, audioOlwen},
                           {audioDarskLabel, audioDarsk},       {audioHesperLabel, audioHesper},
                           {audioTalviLabel, audioTalvi},       {audioBexleyLabel, audioBexley},
                           {audioQuillLabel, audioQuill},       {audioFenwickLabel, audioFenwick},
                           {audioAshgroveLabel, audioAshgrove}, {audioDoppelLabel, audioDoppel}};
    const Voice general[] = {{audioManLabel, audioMan},
                             {audioWomanLabel, audioWoman},
                             {audioManLabel2, audioMan2},
                             {audioWomanLabel2, audioWoman2}};
    const auto isMeant = [&](const Voice& voice) { return std::ranges::count(voice.labels, speechLabel) > 0; };
    // Searched first, so that a label in both tables gets the general sound. A match without clips
    // still returns its empty list, not null.
    if (const auto* voice = std::ranges::find_if(general, isMeant); voice != std::end(general))
        return &voice->sounds;
    if (const auto* voice = std::ranges::find_if(named, isMeant); voice != std::end(named)) return &voice->sounds;
    return nullptr;
}
