#pragma once
#include "vekworks/sound/Sound.h"

namespace Vek {

class MainData;

/// Plays numbered tracks one after another, across scenes.
class Soundtrack : public Sound {
public:
    using Sound::Play;
    /// Each gives how long its fade takes.
    virtual float Play(int /*trackID*/, bool /*loop*/, bool /*isQueued*/, float /*fadeTime*/,
                       bool /*resumeIfPlayedBefore*/, int /*newTrackTimeSamples*/, float /*loopingOverlapTime*/,
                       bool /*resumeLastTrack*/) {
        return 0;
    }
    virtual float Crossfade(int /*trackID*/, bool /*loop*/, bool /*isQueued*/, float /*fadeTime*/,
                            bool /*resumeIfPlayedBefore*/, int /*newTrackTimeSamples*/,
                            float /*loopingOverlapTime*/, bool /*resumeLastTrack*/) {
        return 0;
    }
    virtual float StopAll(float /*fadeTime*/, bool /*storeCurrentIndex*/) { return 0; }
    virtual float ResumeLastQueue(float /*fadeTime*/, bool /*playFromStart*/) { return 0; }
    virtual int GetCurrentTrackID() const { return -1; }

    virtual void SaveMainData(MainData& /*mainData*/) {}
    virtual void LoadMainData(const MainData& /*mainData*/) {}
};

class Music : public Soundtrack {
public:
    COMPONENT(Music)
};

class Ambience : public Soundtrack {
public:
    COMPONENT(Ambience)
};

}
