#pragma once
#include "vekworks/sound/Sound.h"

namespace Vek {

class MainData;

/// Plays numbered tracks one after another, across scenes.
class Soundtrack : public Sound {
public:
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
