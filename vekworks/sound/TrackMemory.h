#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Vek {

/// Where tracks were stopped, in samples.
class TrackPositions {
public:
    int Of(int trackID) const;  // 0 if it has none
    void Set(int trackID, int timeSample);
    void Forget(int trackID);
    void ForgetAll() { samples.clear(); }

    // As in saves, such as "3:44100|4:0"
    std::string Text() const;
    void Load(std::string_view text);

private:
    struct SoundtrackSample {
        int trackID = 0, timeSample = 0;
    };
    std::vector<SoundtrackSample> samples;
};

/// The tracks that a soundtrack can return to.
class TracksBefore {
public:
    void Note(int trackID);  // it plays from now on
    void Keep();             // the present one, before another one replaces it
    /// Returns the one that was kept last, and forgets it. Without any, the first one that played; -1 if there was none.
    int Take();

    // As in saves; "" if nothing has played
    std::string Text() const;
    void Load(const std::string& text);

private:
    int lastTrackID = -1, resumeTrackID = -1;
    std::vector<int> resumeTrackStack;
};

}
