#include "vekworks/actionlist/CutsceneSkip.h"

#include "engine/sound/AudioSource.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

void CutsceneSkip::NotePlayer() {
    const Player* player = KickStarter::player();
    playerID = player ? player->ID : -1;
}

void CutsceneSkip::LeaveGoingOn(Ongoing work) {
    constexpr size_t most = 10'000;  // more than this means an endless loop, which leaves the same again and again
    if (goingOn.size() >= most || !work.isOn()) return;
    if (goingOn.size() == goingOn.capacity())  // which doubles, so they are seldom looked through
        std::erase_if(goingOn, [](const Ongoing& earlier) { return !earlier.isOn(); });
    goingOn.push_back(std::move(work));
}

namespace {

void stopSounds() {
    for (Sound* sound : KickStarter::stateHandler().sounds) {
        const auto* source = sound->get<Engine::AudioSource>();
        if (source && source->isPlaying() && sound->soundType != SoundType::Music && !source->loops) sound->Stop();
    }
}

void returnToPlayer(int playerID) {
    SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    if (settings.playerSwitching != PlayerSwitching::Allow || playerID < 0) return;
    if (player && player->ID == playerID) return;
    const PlayerPrefab* entry = settings.GetPlayerPrefab(playerID);
    if (!entry) return;
    if (player) player->Halt(true);
    KickStarter::setPlayer(entry->GetSceneInstance(true));
}

}

void CutsceneSkip::Finish() {
    stopSounds();
    returnToPlayer(playerID);
    for (const Ongoing& work : std::exchange(goingOn, {})) work.End();
}

}
