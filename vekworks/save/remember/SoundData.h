#pragma once
#include "vekworks/save/remember/RememberData.h"

namespace Vek {

/// The state of a Sound. The names and their order are part of the file format.
class SoundData : public RememberData {
public:
    FIELD(bool, isPlaying);
    FIELD(bool, isLooping);
    FIELD(int, samplePoint);
    FIELD(SavedText, clipID);
    FIELD(float, relativeVolume);
    FIELD(float, maxVolume);
    FIELD(float, smoothVolume);
    FIELD(float, fadeTime);
    FIELD(float, originalFadeTime);
    FIELD(int, fadeType);
    FIELD(float, otherVolume);
    FIELD(float, targetRelativeVolume);
    FIELD(float, originalRelativeVolume);
    FIELD(float, relativeChangeTime);
    FIELD(float, originalRelativeChangeTime);
};

}
