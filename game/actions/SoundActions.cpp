/*
 * Plays an ambience track once, and loads or unloads music. An ambience track is found by its ID
 * in the settings and plays on the source given to the action, or else through VekSoundSupporter.
 * Music goes through the asset manager that VekSoundSupporter gives out, and with willWaitComplete
 * the action is called again until the track is no longer loading.
 */
#include "game/actions/SoundActions.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

namespace {

// The result points into the settings' own list, so it holds good only while that list stays
// unchanged. Null means that no track has this ID.
const MusicStorage* ambienceOf(int trackID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const auto found = std::ranges::find(settings.ambienceStorages, trackID, &MusicStorage::ID);
    return found == settings.ambienceStorages.end() ? nullptr : &*found;
}

}

std::shared_ptr<ActionAmbienceAsOneShot> ActionAmbienceAsOneShot::CreateNew(int trackID, Engine::Transform* origin,
                                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionAmbienceAsOneShot>();
    made->trackID = trackID;
    made->origin = origin;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionAmbienceAsOneShot::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    conversationSentenceFlag = IsSet("ConversationSentenceFlag");
}

float ActionAmbienceAsOneShot::Run() {
    constexpr int silentBesideBlanks = 129;  // the track that is silent while a sentence with blanks is asked
    if (isRunning || (trackID == silentBesideBlanks && conversationSentenceFlag && !isForse)) return Done();
    const MusicStorage* track = ambienceOf(trackID);
    if (!track || !track->audioClip) return 0;
    if (runtimeAudioSource)
        runtimeAudioSource->playOnce(track->audioClip, track->relativeVolume);
    else if (VekSoundSupporter* sounds = VekSoundSupporter::s_Instance())
        sounds->AmbiencePlayAsOneShot(trackID, isSchedule);
    // The wait is the clip's length, so a clip of 2.5 seconds holds the list for 2.5. Without
    // willWait the sound plays on beside the actions that follow.
    return willWait ? Again(track->audioClip->seconds()) : 0;
}

void ActionAmbienceAsOneShot::Skip() {
    isRunning = false;
    const MusicStorage* track = ambienceOf(trackID);
    // A source that was given to the action isn't stopped, so its sound plays to the end even when
    // the list is skipped.
    if (!track || runtimeAudioSource) return;
    // Stops the first playing source that has the track's clip. One with a Sound component is left
    // alone, though it may hold the same clip.
    for (Engine::AudioSource* source : Engine::Scenes::findAll<Engine::AudioSource>())
        if (source->clip == track->audioClip && source->isPlaying() && !source->get<Sound>()) return source->stop();
}

float ActionLoadMusic::Run() {
    const VekSoundSupporter* sounds = VekSoundSupporter::s_Instance();
    MusicAssetManager* tracks = sounds ? sounds->MusicAssetManager() : nullptr;
    if (!tracks) return Done();
    if (isRunning) {
        if (tracks->IsLoading(trackID)) return Again();
        // IsLoading being false says only that the attempt is over; IsLoaded tells success from
        // failure. The list goes on in both cases.
        if (!tracks->IsLoaded(trackID)) LogWarning("Music track " + std::to_string(trackID) + " can't be loaded.");
        return Done();
    }
    switch (loadAction) {
        case MusicLoadAction::Load:
            tracks->Load(trackID);
            return willWaitComplete ? Again() : 0;
        case MusicLoadAction::Unload:
            tracks->Unload(trackID);
            break;
        case MusicLoadAction::UnloadAll:
            tracks->UnloadAll();
            break;
        case MusicLoadAction::Preload:
            tracks->Preload();
            break;
    }
    return 0;
}

}
