#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "engine/sound/AudioClip.h"

/// What is heard as letters come. The first entry whose names include the speaker's label is used. A speaker in one of the
/// general lists gets that list's sound instead.
class SpeakerSounds {
public:
    using Sounds = std::vector<Engine::Ref<Engine::AudioClip>>;
    using Labels = std::vector<std::string>;
    FIELD(Sounds, audioMerel);
    FIELD(Sounds, audioOlwen);
    FIELD(Sounds, audioDarsk);
    FIELD(Sounds, audioHesper);
    FIELD(Sounds, audioTalvi);
    FIELD(Sounds, audioBexley);
    FIELD(Sounds, audioQuill);
    FIELD(Sounds, audioFenwick);
    FIELD(Sounds, audioDoppel);
    FIELD(Sounds, audioAshgrove);
    FIELD(Labels, audioMerelLabel);
    FIELD(Labels, audioOlwenLabel);
    FIELD(Labels, audioDarskLabel);
    FIELD(Labels, audioHesperLabel);
    FIELD(Labels, audioTalviLabel);
    FIELD(Labels, audioBexleyLabel);
    FIELD(Labels, audioQuillLabel);
    FIELD(Labels, audioFenwickLabel);
    FIELD(Labels, audioDoppelLabel);
    FIELD(Labels, audioAshgroveLabel);
    FIELD(Sounds, audioMan);
    FIELD(Sounds, audioMan2);
    FIELD(Sounds, audioWoman);
    FIELD(Sounds, audioWoman2);
    FIELD(Labels, audioManLabel);
    FIELD(Labels, audioManLabel2);
    FIELD(Labels, audioWomanLabel);
    FIELD(Labels, audioWomanLabel2);

    /// For a speaker with that label; null keeps those of the typewriter.
    const Sounds* SoundsOf(const std::string& speechLabel) const;
};
