#pragma once
#include "vekworks/save/remember/RememberRecord.h"
#include "vekworks/save/remember/SoundData.h"

namespace Vek {

/// Sounds that survive scene changes keep playing when a scene is reopened, so their data is only restored when
/// loading a game.
class RememberSound : public RememberRecord<SoundData> {
public:
    COMPONENT(RememberSound)

private:
    void Save(SoundData& data) override;
    void Load(const SoundData& data) override;
};

class FootstepSoundData : public RememberData {
public:
    FIELD(SavedText, walkSounds);
    FIELD(SavedText, runSounds);
};

/// The clips of the object's FootstepSounds.
class RememberFootstepSounds : public RememberRecord<FootstepSoundData> {
public:
    COMPONENT(RememberFootstepSounds)

private:
    void Save(FootstepSoundData& data) override;
    void Load(const FootstepSoundData& data) override;
};

}
