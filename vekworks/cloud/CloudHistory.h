#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "vekworks/cloud/CloudMirror.h"

namespace Vek {

/// Tells for a text that the player's devices share which version came last, whatever their clocks say, and which
/// others went into it.
class CloudHistory {
public:
    /// When a version was stored, then the last time of each other branch that it has come from. None: it has no
    /// time, and any other is newer. The last digits of a time name its branch: a device goes on with its own until
    /// it takes a version that hasn't come from there.
    using Line = std::vector<int64_t>;
    static bool IsNewer(const Line& one, const Line& than);
    static bool Contains(const Line& line, const Line& other);
    static Line Joined(Line line, const Line& other);

    /// Both keys are the same here and in the cloud.
    CloudHistory(std::string timestampKey, std::string lineKey)
        : timestampKey(std::move(timestampKey)), lineKey(std::move(lineKey)) {}

    /// Until then nothing that this device stores gets a time: it would count as newer than all that the player has
    /// on others.
    bool HasLooked() const;
    /// Of what this device has stored in that file.
    Line present(const std::string& text, const std::string& fileName) const;
    /// It goes on from what was there. With `isKept` false only the cloud gets it.
    Line Store(const std::string& text, bool isKept = true) const;
    /// The device has looked at the cloud and goes on with this, its own or one that it has taken.
    void Settle(const std::string& text, const Line& line) const;
    /// What this device had is gone. What comes in its place must not count as newer than what the cloud has.
    void Forget() const;

    Engine::Task<Line> InCloud() const;  // throws where that fails
    CloudMirror::Group EntriesOf(const Line& line) const;

private:
    struct Note;
    Note TakeDown() const;
    void TakeDown(const Note& note) const;

    std::string timestampKey, lineKey;
};

}
