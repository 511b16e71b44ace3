/*
 * Plays a queue of tracks on the AudioSource it has as a Sound; the first entry is the current
 * track. Play either appends to the queue or, through Replace, makes a new one and calls Start.
 * Start plays the track at once, or leaves it in next while the previous one fades out or the clip
 * loads. _Update counts down next before UpdateQueue may move on, so the two don't compete for the
 * source. Crossfades run on copies of the source. Stopping keeps the queue and its position for
 * ResumeLastQueue.
 */
#include "vekworks/sound/Soundtrack.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

// ---- Tracks

const MusicStorage* Soundtrack::GetSoundtrack(int ID) const {
    const auto* tracks = Storages();
    if (!tracks) return nullptr;
    return firstWith(*tracks, ID, &MusicStorage::ID);
}

const MusicStorage* Soundtrack::PlayableTrack(int trackID) const {
    const MusicStorage* track = GetSoundtrack(trackID);
    return track && track->audioClip ? track : nullptr;
}

// A clip that has arrived but isn't yet in the track still counts as awaited; a load that is done
// without a clip doesn't, so a failure ends the waiting. Without a load, as after a plain
// fade-out, it is false.
bool Soundtrack::IsAwaiting(const Engine::AssetLoad& clip, int trackID) const {
    return clip.isValid() && !PlayableTrack(trackID) && (!clip.isDone() || clip.result<Engine::AudioClip>());
}

void Soundtrack::SetupAudioSourceForSoundtrack(const MusicStorage& track) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (Engine::AudioSource* source = audioSource()) {
        source->group = track.overrideMixerGroup;
        if (!source->group) source->group = IsMusic() ? settings.musicMixerGroup : settings.sfxMixerGroup;
    }
    SetRelativeVolume(track.relativeVolume);
}

/// The track before may still be dying away.
void Soundtrack::SetRelativeVolume(float newRelativeVolume) {
    ChangeRelativeVolume(newRelativeVolume);
}

// ---- Stored positions

void Soundtrack::SyncTrackWithCurrent(int trackID, int sampleOffset) {
    SetSoundtrackSample(trackID, std::max((audioSource() ? audioSource()->position() : 0) + sampleOffset, 0));
}

/// The first track in the queue, if it is the one that is playing.
const MusicStorage* Soundtrack::HeardTrack() {
    const MusicStorage* track = PlayableTrack(GetCurrentTrackID());
    // After Replace the old clip may still fade out while the queue names the new track. Comparing
    // the clips keeps the old position from being stored under the new ID.
    return track && audioSource() && audioSource()->clip == track->audioClip && IsPlaying() ? track : nullptr;
}

int Soundtrack::GetTimeSamplesToSave() {
    return HeardTrack() ? audioSource()->position() : 0;
}

void Soundtrack::StoreSoundtrackSample() {
    if (const MusicStorage* track = HeardTrack()) SetSoundtrackSample(track->ID, audioSource()->position());
}

int Soundtrack::StartOf(const QueuedSoundtrack& track) const {
    return track.doResume ? positions.Of(track.trackID) : track.newTimeSamples;
}

// ---- Starting a track

float Soundtrack::Play(int trackID, bool loop, bool isQueued, float time, bool resumeIfPlayedBefore,
                       int newTrackTimeSamples, float loopingOverlapTime, bool resumeLastTrack) {
    return Play({trackID, loop, time, false, loopingOverlapTime, resumeIfPlayedBefore, newTrackTimeSamples},
                isQueued, resumeLastTrack);
}

float Soundtrack::Crossfade(int trackID, bool loop, bool isQueued, float time, bool resumeIfPlayedBefore,
                            int newTrackTimeSamples, float loopingOverlapTime, bool resumeLastTrack) {
    return Play({trackID, loop, time, true, loopingOverlapTime, resumeIfPlayedBefore, newTrackTimeSamples},
                isQueued, resumeLastTrack);
}

float Soundtrack::PlayLastTrack() {
    return Play({.trackID = before.Take(), .trackLoop = true, .doResume = true});
}

// Returns the length of the change of tracks in seconds, 0 if the track starts at once, joins the
// queue, already plays or still has to load.
float Soundtrack::Play(QueuedSoundtrack track, bool isQueued, bool resumeLastTrack) {
    if (!PlayableTrack(track.trackID) && !LoadClip(track.trackID).isValid()) {
        VekDebug::LogWarning("Cannot play " + object().name() + " - no AudioClip assigned to track " +
                                 std::to_string(track.trackID) + "!",
                             this);
        return 0;
    }
    const bool isPlaying = !queuedSoundtrack.empty() && GetCurrentTrackID() == track.trackID;
    // What is already playing would only return to itself.
    if (resumeLastTrack && (isQueued || !isPlaying)) before.Keep();
    // With an empty queue there is nothing to wait for, so even a queued track starts now.
    if (isQueued && !queuedSoundtrack.empty()) {
        track.isCrossfade = track.isCrossfade && track.fadeTime > 0;
        queuedSoundtrack.push_back(track);
        return 0;
    }
    if (isPlaying) {
        // The current track goes on without a restart, and takes the new loop setting only if
        // asked to resume.
        if (track.doResume) {
            if (audioSource()) audioSource()->loops = track.trackLoop;
            queuedSoundtrack[0].trackLoop = track.trackLoop;
        }
        return 0;
    }
    if (IsMusic()) before.Note(track.trackID);
    return Replace(track);
}

/// Replaces the whole queue.
float Soundtrack::Replace(QueuedSoundtrack track) {
    EndOthers();
    // Before the queue changes, because HeardTrack looks at its first entry.
    StoreSoundtrackSample();
    const bool isFirst = queuedSoundtrack.empty();
    const bool overlaps = track.trackLoop && track.loopingOverlapTime > 0;
    // fadeTime and loopingOverlapTime stay in the queue only for a loop that overlaps itself;
    // Start gets the full track.
    queuedSoundtrack = {{.trackID = track.trackID,
                         .trackLoop = track.trackLoop,
                         .fadeTime = overlaps ? track.fadeTime : 0,
                         .loopingOverlapTime = overlaps ? track.loopingOverlapTime : 0}};
    EventManager::Call_OnPlaySoundtrack(track.trackID, IsMusic(), track.trackLoop, track.fadeTime, StartOf(track));
    // A stopped track may still fade out. On purpose, the first one always starts with a very short fade.
    if (isFirst) track.isCrossfade = true;
    if (isFirst && track.fadeTime <= 0 && !gameIsPaused) track.fadeTime = 0.001f;
    return Start(track);
}

/// What is playing now gives way to the first track in the queue, as soon as its clip is loaded.
float Soundtrack::Start(const QueuedSoundtrack& track) {
    next.reset();
    const MusicStorage* storage = PlayableTrack(track.trackID);
    if (!storage) {
        const Engine::AssetLoad clip = LoadClip(track.trackID);
        if (clip.isValid())
            next = {track, 0, clip};
        else
            Stop();  // so that the next one in the queue can follow
        return 0;
    }
    const float time = track.fadeTime;
    if (IsPlaying()) {
        if (time > 0 && !track.isCrossfade) {
            FadeOut(time);
            next = {track, time};
            // One fade out and one in: a time of 1.5 takes 3 seconds.
            return 2 * time;
        }
        // Must come before the new clip, group and volume are set, as the copy takes the old ones
        // from the source.
        time > 0 ? CreateNewCrossfade(time) : Stop();
    }
    SetupAudioSourceForSoundtrack(*storage);
    if (time <= 0) {
        Sound::Play(storage->audioClip, track.trackLoop, StartOf(track));
        return 0;
    }
    // FadeIn does nothing without a clip.
    if (audioSource()) audioSource()->clip = storage->audioClip;
    FadeIn(time, track.trackLoop, StartOf(track));
    return time;
}

void Soundtrack::UpdateNext(float seconds) {
    next->seconds -= seconds;
    if (next->seconds > 0 || IsAwaiting(next->clip, next->track.trackID)) return;
    // Taken out of next first, because Start empties next and may fill it again.
    const Next due = *std::exchange(next, std::nullopt);
    const bool wasLoaded = due.clip.isValid();
    if (!wasLoaded) Stop();  // the previous one has faded out
    // After a failed load Start would only ask for the clip again. After a successful one the old
    // track may still play, and Start fades it.
    if (!wasLoaded || PlayableTrack(due.track.trackID)) Start(due.track);
}

void Soundtrack::EndOthers() {
    if (!EndsOthers()) return;
    for (Sound* sound : Engine::Scenes::findAll<Sound>()) sound->EndOld(soundType, this);
}

// ---- Crossfades

void Soundtrack::CreateNewCrossfade(float time) {
    const Engine::AudioSource* from = audioSource();
    if (!from || !from->clip || time <= 0) return;
    Engine::SceneObject& copy = Engine::SceneObject::make(IsMusic() ? "Music crossfade" : "SFX crossfade");
    copy.setParent(&object(), false);
    auto& source = copy.add<Engine::AudioSource>();
    source.playsOnCreation = false;
    source.ignoresPause = from->ignoresPause;
    source.clip = from->clip;
    source.group = from->group;
    source.volume = from->volume;
    source.loops = from->loops;
    source.setPosition(from->position());
    source.play();
    auto& fade = copy.add<MusicCrossfade>();
    fade.audioSource = &source;
    fade.fadeTime = fade.originalFadeTime = time;
    fade.originalVolume = source.volume;
    crossfades.emplace_back(&fade);
}

void MusicCrossfade::_Update(float seconds) {
    // Linear: from 0.8, with 1 of 2 seconds left, the volume is 0.4. originalFadeTime isn't 0,
    // since CreateNewCrossfade rejects such times.
    if (audioSource) audioSource->volume = originalVolume * fadeTime / originalFadeTime;
    // A frame without length still counts a step, so that the fade also ends while time stands
    // still.
    fadeTime -= seconds < 1e-6f ? Engine::Time::physicsStep : seconds;
    if (fadeTime <= 0) Engine::destroy(&object());
}

void Soundtrack::EndCrossfades() {
    for (const auto& crossfade : std::exchange(crossfades, {}))
        if (crossfade) Engine::destroy(&crossfade->object());
}

bool Soundtrack::IsCrossfading() const {
    return std::ranges::any_of(crossfades,
                               [](const auto& crossfade) { return crossfade && crossfade->fadeTime > 0; });
}

// ---- Frame updates

void Soundtrack::_Update() {
    if (gameIsPaused && !playWhilePaused) return;
    const float seconds = gameIsPaused ? Engine::Time::physicsStep : Engine::Time::delta();
    // Also drops empty references, so the loop below needs no check.
    std::erase_if(crossfades, [](const auto& crossfade) { return !crossfade || crossfade->fadeTime <= 0; });
    for (const auto& crossfade : crossfades) crossfade->_Update(seconds);
    if (next) UpdateNext(seconds);
    // Waits for next, or the silence before it starts would pass for the end of the current track.
    if (!next && !queuedSoundtrack.empty()) UpdateQueue();
    UpdateGivingWay(seconds);
    Sound::_Update();
    const bool isPlaying = IsPlaying();
    // Sent once when the sound ends. ForceStopAll clears wasPlayingLastFrame, as it sends its own
    // event.
    if (std::exchange(wasPlayingLastFrame, isPlaying) && !isPlaying)
        EventManager::Call_OnStopSoundtrack(IsMusic(), 0);
}

void Soundtrack::UpdateGivingWay(float seconds) {
    if (givesWay <= 0) return;
    givesWay = std::max(givesWay - seconds, 0.0f);
    // Starts from a fresh maxVolume, or the factor would pile up frame after frame. It is 0.3
    // while a second or more is left, 0.65 at half a second and 1 at the end.
    SetMaxVolume();
    constexpr float softer = 0.7f;
    maxVolume *= 1 - softer * std::min(givesWay, 1.0f);
}

/// Also true if the whole clip is shorter than this.
bool Soundtrack::IsPast(float secondsBeforeEnd) {
    const Engine::AudioClip* clip = audioSource()->clip;
    const float length = clip ? clip->seconds() : 0;
    if (length <= 0) return false;
    // A 10-second clip of 441000 samples is past its last 2 seconds after about sample 352800.
    // Callers must have checked the source.
    return audioSource()->position() > int((length - secondsBeforeEnd) / length * float(clip->samples()));
}

void Soundtrack::UpdateQueue() {
    if (!audioSource()) return;
    const bool isPlaying = IsPlaying();
    if (isPlaying && queuedSoundtrack.size() == 1) return OverlapLoop();
    // Here the queue has a second entry. It starts when the current track ends, or, with a fade,
    // that many seconds before.
    if (isPlaying && (queuedSoundtrack[1].fadeTime <= 0 || !IsPast(queuedSoundtrack[1].fadeTime))) return;
    positions.Forget(GetCurrentTrackID());
    queuedSoundtrack.erase(queuedSoundtrack.begin());
    if (queuedSoundtrack.empty()) return;
    QueuedSoundtrack track = queuedSoundtrack[0];
    if (!isPlaying) track.fadeTime = 0;
    Start(track);
}

void Soundtrack::OverlapLoop() {
    const float time = queuedSoundtrack[0].loopingOverlapTime;
    const Engine::Ref<Engine::AudioClip> clip = audioSource()->clip;
    // An overlap as long as the clip would restart it every frame.
    if (!queuedSoundtrack[0].trackLoop || time <= 0 || !clip || time >= clip->seconds() || !IsPast(time)) return;
    // The copy plays the end while the source starts again: a 60-second clip with an overlap of 4
    // restarts at second 56.
    CreateNewCrossfade(time);
    FadeIn(time, true, 0);
}

// ---- Stopping and resuming

/// What was stopped before, and may still fade out, can be resumed until another queue is stopped.
void Soundtrack::ClearSoundtrackQueue() {
    if (queuedSoundtrack.empty()) return;
    // Read first, since it depends on the queue that is emptied next.
    lastTimeSamples = GetTimeSamplesToSave();
    lastQueuedSoundtrack = std::exchange(queuedSoundtrack, {});
    for (QueuedSoundtrack& track : lastQueuedSoundtrack) {
        // The rest of the queue starts from the beginning when resumed; the first track gets
        // lastTimeSamples instead.
        track.doResume = false;
        track.newTimeSamples = 0;
    }
}

float Soundtrack::StopAll(float time, bool storeCurrentIndex) {
    if (queuedSoundtrack.empty() && audioSource() && !IsPlaying() && !IsCrossfading()) return 0;
    return ForceStopAll(time, storeCurrentIndex);
}

float Soundtrack::ForceStopAll(float time, bool storeCurrentIndex) {
    if (time <= 0) EndCrossfades();
    if (storeCurrentIndex) StoreSoundtrackSample();
    next.reset();
    ClearSoundtrackQueue();
    wasPlayingLastFrame = false;
    const float fadeTime = IsPlaying() ? std::max(time, 0.0f) : 0;
    FadeOut(fadeTime);
    EventManager::Call_OnStopSoundtrack(IsMusic(), time);  // last, because a listener may play another one
    return fadeTime;
}

float Soundtrack::ResumeLastQueue(float time, bool playFromStart) {
    if (lastQueuedSoundtrack.empty() || !queuedSoundtrack.empty()) {
        VekDebug::LogWarning(lastQueuedSoundtrack.empty()
                                 ? "Can't resume track - nothing in the queue!"
                                 : "Can't resume last stopped track, as a track is already playing.",
                             this);
        return 0;
    }
    queuedSoundtrack = lastQueuedSoundtrack;
    return Resume(playFromStart ? 0 : lastTimeSamples, time);
}

float Soundtrack::Resume(int timeSamples, float time) {
    // As a crossfade, it starts at once even while the stopped track still fades out.
    return Start({.trackID = queuedSoundtrack[0].trackID,
                  .trackLoop = queuedSoundtrack[0].trackLoop,
                  .fadeTime = time,
                  .isCrossfade = true,
                  .newTimeSamples = timeSamples});
}

// ---- Setup

void Soundtrack::SetUp(SoundType type, bool playsWhilePaused) {
    soundType = type;
    playWhilePaused = playsWhilePaused;
    surviveSceneChange = true;
    OnInitialiseScene();
    Forget();
}

/// For a new game. The current track continues until another one is started.
void Soundtrack::Forget() {
    EndCrossfades();
    next.reset();
    // Keeps only a track that is really heard; one that still waits or loads is dropped along with
    // next.
    queuedSoundtrack.resize(HeardTrack() ? 1 : 0);
    lastQueuedSoundtrack.clear();
    positions.ForgetAll();
    before = {};
    if (IsMusic() && !queuedSoundtrack.empty()) before.Note(GetCurrentTrackID());
}

void Soundtrack::onEnabled() {
    Sound::onEnabled();
    hear(EventManager::OnRestartGame, &Soundtrack::OnRestartGame);
}

}
