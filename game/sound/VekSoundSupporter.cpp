/*
 * Plays action lists as named cues, passes ambience requests on to the framework's player, and
 * plays one-shot sounds on its own source. A click only sets isTouched, and a cue that is found
 * sets isCueHeard. At the end of the frame onAfterFrame() compares the two, plays "ButtonOnClick"
 * for a click that had no cue, and clears both for the next frame.
 */
#include "game/sound/VekSoundSupporter.h"

#include <algorithm>

#include "engine/scene/SceneReader.h"
#include "engine/sound/Audio.h"
#include "engine/ui/Button.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/sound/Soundtrack.h"

using namespace Vek;

namespace {

Ambience* player() {
    return KickStarter::ambience();
}

}

void VekSoundSupporter::OnAfterSceneLoadRuntimeMethod() {
    // Without this template no instance is made here.
    if (!Engine::Assets::contains("VekSoundSupporter")) return;
    if (const auto* original = Engine::Assets::load<Engine::Template>("VekSoundSupporter")) original->make();
}

void VekSoundSupporter::onEnabled() {
    // Whether the button has its own cue can't be known yet, as its other listeners may run later
    // in the frame.
    hear(Engine::Button::onAnyClick, [this] { isTouched = true; });
}

void VekSoundSupporter::onAfterFrame() {
    if (std::exchange(isTouched, false) && !isCueHeard) InteractActionList("ButtonOnClick");
    // This has to come last: the default cue sets the flag too, and if it stayed set, a click in
    // the next frame would be silent.
    isCueHeard = false;
}

void VekSoundSupporter::setup() {
    if (musicAssetManager) musicAssetManager->setup();
    if (source) source->group = KickStarter::settingsManager().sfxMixerGroup;
}

ActionListAsset* VekSoundSupporter::Find(const std::string& assetName) const {
    // Empty slots are skipped, and of two lists with the same name the first is used.
    for (const auto& list : soundActionLists)
        if (list && list->name() == assetName) return list.get();
    return nullptr;
}

void VekSoundSupporter::InteractActionList(const std::string& assetName) {
    ActionListAsset* list = Find(assetName);
    // An unknown name returns before the flag is set, so a button with a misspelt cue still gets
    // the default sound.
    if (!list) return;
    isCueHeard = true;
    list->Interact();
}

void VekSoundSupporter::PlayCue(const std::string& assetName) {
    if (VekSoundSupporter* sounds = s_Instance()) sounds->InteractActionList(assetName);
}

bool VekSoundSupporter::IsActionListExist(const std::string& assetName) const {
    return Find(assetName) != nullptr;
}

void VekSoundSupporter::AmbiencePlay(int trackID, bool loop, bool isQueued, float fadeTime) {
    if (Ambience* ambience = player()) ambience->Play(trackID, loop, isQueued, fadeTime, false, 0, 0, false);
}

void VekSoundSupporter::AmbiencePlay(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime) {
    // The enumeration's numbers are track ids: SE_sentaku plays track 33. Renumbering it would
    // change the sound.
    AmbiencePlay(int(ambience), loop, isQueued, fadeTime);
}

void VekSoundSupporter::AmbienceCrossfade(int trackID, bool loop, bool isQueued, float fadeTime) {
    if (Ambience* ambience = player()) ambience->Crossfade(trackID, loop, isQueued, fadeTime, false, 0, 0, false);
}

void VekSoundSupporter::AmbienceCrossfade(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime) {
    AmbienceCrossfade(int(ambience), loop, isQueued, fadeTime);
}

void VekSoundSupporter::AmbienceStop(float fadeTime) {
    if (Ambience* ambience = player()) ambience->StopAll(fadeTime, true);
}

void VekSoundSupporter::AmbienceResumeLastQueue(float _time, bool resumeFromStart) {
    if (Ambience* ambience = player()) ambience->ResumeLastQueue(_time, resumeFromStart);
}

void VekSoundSupporter::AmbiencePlayAsOneShot(AmbienceSounds ambience) {
    AmbiencePlayAsOneShot(int(ambience), false);
}

void VekSoundSupporter::AmbiencePlayAsOneShot(int trackID, bool isSchedule) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!source) return;
    // Tracks are found by their ID here, not by their position in the list. An unknown ID plays
    // nothing.
    const auto track = std::ranges::find(settings.ambienceStorages, trackID, &MusicStorage::ID);
    if (track == settings.ambienceStorages.end()) return;
    source->ignoresPause = true;
    if (isSchedule) {
        source->clip = track->audioClip;
        // The start lies 10 ms ahead on the audio clock: at 12.50 s the sound is set for 12.51 s.
        source->playAt(Engine::Audio::time() + 0.01);
    } else {
        source->playOnce(track->audioClip.get(), track->relativeVolume);
    }
}
