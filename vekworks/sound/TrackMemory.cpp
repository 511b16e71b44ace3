/*
 * Remembers where tracks were stopped and which ones can be returned to, and converts both to text
 * for saves. Positions are a list with one entry per track. The tracks to return to are a stack,
 * filled by Keep and emptied by Take, beside the present track and a fallback for when the stack
 * is empty.
 */
#include "vekworks/sound/TrackMemory.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/ConstantID.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

// ---- TrackPositions

int TrackPositions::Of(int trackID) const {
    const auto found = std::ranges::find(samples, trackID, &SoundtrackSample::trackID);
    return found == samples.end() ? 0 : found->timeSample;
}

void TrackPositions::Set(int trackID, int timeSample) {
    // Keeps one entry per track; otherwise Of would find the older position first.
    Forget(trackID);
    samples.push_back({trackID, timeSample});
}

void TrackPositions::Forget(int trackID) {
    std::erase_if(samples, [&](const SoundtrackSample& sample) { return sample.trackID == trackID; });
}

std::string TrackPositions::Text() const {
    return Engine::joined(samples, "|", [](const SoundtrackSample& sample) {
        return textOfNumber(sample.trackID) + ":" + textOfNumber(sample.timeSample);
    });
}

void TrackPositions::Load(std::string_view text) {
    samples.clear();
    for (const std::string_view entry : Engine::split(text, '|')) {
        const auto numbers = Engine::split(entry, ':');
        // Incomplete entries are skipped, and invalid numbers count as 0. If a track occurs twice,
        // the last one wins: "3:10|3:20" gives 20.
        if (numbers.size() >= 2)
            Set(numberOfText<int>(numbers[0]).value_or(0), numberOfText<int>(numbers[1]).value_or(0));
    }
}

// ---- TracksBefore

void TracksBefore::Note(int trackID) {
    lastTrackID = trackID;
    if (resumeTrackID == -1) resumeTrackID = trackID;
}

void TracksBefore::Keep() {
    // The kept track also becomes what Take returns once the stack is empty.
    if (lastTrackID >= 0) resumeTrackStack.push_back(resumeTrackID = lastTrackID);
}

int TracksBefore::Take() {
    if (resumeTrackStack.empty()) return resumeTrackID;
    const int trackID = resumeTrackStack.back();
    resumeTrackStack.pop_back();
    return trackID;
}

std::string TracksBefore::Text() const {
    if (lastTrackID < 0 && resumeTrackStack.empty()) return "";
    // If track 3 was kept and 5 plays now, this gives 5, 3, 3: the present track, the fallback,
    // then the stack with its top last.
    std::vector<int> tracks{lastTrackID, resumeTrackID};
    tracks.insert(tracks.end(), resumeTrackStack.begin(), resumeTrackStack.end());
    return ConstantID::ArrayToString(tracks);
}

void TracksBefore::Load(const std::string& text) {
    const auto tracks = ConstantID::StringToIntArray(text);
    if (!tracks || tracks->size() < 2) return;
    lastTrackID = (*tracks)[0];
    resumeTrackID = (*tracks)[1];
    resumeTrackStack.assign(tracks->begin() + 2, tracks->end());
}

}
