/*
 * Turns the state of a soundtrack into saved text and numbers, and back. The shared functions
 * reach their fields in MainData through the member pointers from Fields(), so music and ambience
 * run the same code on different data; without such pointers they do nothing. Loading replaces the
 * queue and the remembered tracks and positions, then lets Resume begin the loaded queue. Music
 * also saves the tracks to return to, which loading merely clears for ambience. The remaining
 * functions pass on the settings of each kind.
 */
#include <array>
#include <limits>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/Ids.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

namespace {

using Engine::textOfNumber;

/// The tracks to return to are saved beside what persistent objects remember. No object has this number.
constexpr int numberOfReturn = std::numeric_limits<int>::min();

/// Example: "3:1:0:0:0|4:0:1.5:1:0".
std::string textOf(const std::vector<QueuedSoundtrack>& queue) {
    // The order of these five numbers is the format of saves and has to match the one that queueOf
    // unpacks.
    return Engine::joined(queue, "|", [](const QueuedSoundtrack& track) {
        return textOfNumber(track.trackID) + (track.trackLoop ? ":1:" : ":0:") + textOfNumber(track.fadeTime) +
               (track.isCrossfade ? ":1:" : ":0:") + textOfNumber(track.loopingOverlapTime);
    });
}

/// The numbers of each entry. Missing or invalid ones are 0.
std::vector<std::array<double, 5>> entriesOf(std::string_view text) {
    std::vector<std::array<double, 5>> entries;
    // An empty text is an empty queue, not an entry for track 0.
    if (text.empty()) return entries;
    for (const std::string_view entry : Engine::split(text, '|')) {
        // The new array begins with zeros, so "7:1" gives 7, 1, 0, 0, 0. Numbers after the fifth
        // are ignored.
        auto& numbers = entries.emplace_back();
        size_t count = 0;
        for (const std::string_view number : Engine::split(entry, ':'))
            if (count < numbers.size()) numbers[count++] = Engine::numberOfText<double>(number).value_or(0);
    }
    return entries;
}

std::vector<QueuedSoundtrack> queueOf(std::string_view text) {
    std::vector<QueuedSoundtrack> queue;
    // "4:0:1.5:1:0" becomes track 4 without a loop, with a crossfade of 1.5 seconds. A crossfade
    // without a positive fade time counts as none. The start position keeps its defaults, as the
    // text doesn't contain it.
    for (const auto& [trackID, loop, fadeTime, isCrossfade, overlap] : entriesOf(text))
        queue.push_back({Engine::wholePartOf(trackID), loop == 1, float(fadeTime), isCrossfade == 1 && fadeTime > 0,
                         float(overlap)});
    return queue;
}

}

std::string Soundtrack::CreateTimesampleString() const {
    return textOf(queuedSoundtrack);
}
std::string Soundtrack::CreateLastSoundtrackString() const {
    return textOf(lastQueuedSoundtrack);
}

void Soundtrack::SaveMainData(MainData& mainData) {
    const SavedFields* fields = Fields();
    if (!fields) return;
    // A position noted by PrepareSaveBeforeThreading counts for one save only, so it is reset to
    // -1 here. Without one, the position is determined during the save.
    const int noted = std::exchange(timeSamplesBackup, -1);
    mainData.*fields->queue = CreateTimesampleString();
    mainData.*fields->lastQueue = CreateLastSoundtrackString();
    mainData.*fields->timeSamples = noted >= 0 ? noted : GetTimeSamplesToSave();
    mainData.*fields->lastTimeSamples = lastTimeSamples;
    mainData.*fields->oldSamples = positions.Text();
}

void Soundtrack::LoadMainData(const MainData& mainData) {
    const SavedFields* fields = Fields();
    if (!fields) return;
    const std::vector<QueuedSoundtrack> queue = queueOf((mainData.*fields->queue).text());
    const bool crossfades = CrossfadeWhenLoading() && LoadFadeTime() > 0;
    if (!crossfades || queue.empty()) {
        // Without a crossfade the old tracks end at once; with one, but no queue to fade to, they
        // end within the fade time. Their positions aren't stored, as those from the save replace
        // them below.
        ForceStopAll(crossfades ? LoadFadeTime() : 0, false);
    } else {
        // Only the queue and the waiting track are dropped here. What is heard isn't stopped, so
        // Resume still finds it.
        queuedSoundtrack.clear();
        next.reset();
    }
    // Clears everything from the previous game, even if the save has no data.
    before = {};
    // This and the following values are set after the stop above, so that they overwrite whatever
    // it has noted.
    positions.Load((mainData.*fields->oldSamples).text());
    lastTimeSamples = mainData.*fields->lastTimeSamples;
    lastQueuedSoundtrack = queueOf((mainData.*fields->lastQueue).text());
    // Written anew from the parsed queue, because HasChangedSinceLoading compares it with text of
    // that form: a saved "3:1" is "3:1:0:0:0" here. An empty queue needs this too, so it comes
    // before the return.
    loadedQueue = textOf(queue);
    if (queue.empty()) return;
    queuedSoundtrack = queue;
    Resume(RestartTrackWhenLoading() ? 0 : mainData.*fields->timeSamples, LoadFadeTime());
}

// ---- Music and ambience

void Music::onCreated() {
    SetUp(SoundType::Music, KickStarter::settingsManager().playMusicWhilePaused);
}
bool Music::EndsOthers() const {
    return KickStarter::settingsManager().autoEndOtherMusicWhenPlayed;
}
const std::vector<MusicStorage>* Music::Storages() const {
    return &KickStarter::settingsManager().musicStorages;
}
float Music::LoadFadeTime() const {
    return KickStarter::settingsManager().loadMusicFadeTime;
}
bool Music::CrossfadeWhenLoading() const {
    return KickStarter::settingsManager().crossfadeMusicWhenLoading;
}
bool Music::RestartTrackWhenLoading() const {
    return KickStarter::settingsManager().restartMusicTrackWhenLoading;
}
const Soundtrack::SavedFields* Music::Fields() const {
    // Static, because the caller gets a pointer to it. The order has to be that of SavedFields.
    static constexpr SavedFields fields{&MainData::musicQueueData, &MainData::lastMusicQueueData,
                                        &MainData::musicTimeSamples, &MainData::lastMusicTimeSamples,
                                        &MainData::oldMusicTimeSamples};
    return &fields;
}
void Music::SaveMainData(MainData& mainData) {
    Soundtrack::SaveMainData(mainData);
    // Without any track there is no entry, and LoadMainData then leaves the memory empty.
    if (const std::string tracks = before.Text(); !tracks.empty())
        mainData.persistentScriptData.push_back({numberOfReturn, tracks});
}
void Music::LoadMainData(const MainData& mainData) {
    // Has to come first, because it clears the tracks to return to and would otherwise wipe out
    // those loaded below.
    Soundtrack::LoadMainData(mainData);
    if (const ScriptData* saved = firstWith(mainData.persistentScriptData, numberOfReturn, &ScriptData::objectID))
        before.Load(saved->data.text());
}

void Ambience::onCreated() {
    SetUp(SoundType::SFX, KickStarter::settingsManager().playAmbienceWhilePaused);
}
const std::vector<MusicStorage>* Ambience::Storages() const {
    return &KickStarter::settingsManager().ambienceStorages;
}
float Ambience::LoadFadeTime() const {
    return KickStarter::settingsManager().loadAmbienceFadeTime;
}
bool Ambience::CrossfadeWhenLoading() const {
    return KickStarter::settingsManager().crossfadeAmbienceWhenLoading;
}
bool Ambience::RestartTrackWhenLoading() const {
    return KickStarter::settingsManager().restartAmbienceTrackWhenLoading;
}
const Soundtrack::SavedFields* Ambience::Fields() const {
    static constexpr SavedFields fields{&MainData::ambienceQueueData, &MainData::lastAmbienceQueueData,
                                        &MainData::ambienceTimeSamples, &MainData::lastAmbienceTimeSamples,
                                        &MainData::oldAmbienceTimeSamples};
    return &fields;
}

}
