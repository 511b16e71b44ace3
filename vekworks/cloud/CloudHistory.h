#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "vekworks/cloud/CloudMirror.h"

namespace Vek {

/// Version history for a text that the player's devices share. Tells which version is newer and which versions it
/// is based on, even if the devices' clocks are wrong.
class CloudHistory {
public:
    /// A version's timestamp, followed by the latest timestamp of every other branch it is based on. Empty if
    /// unknown, which counts as older than anything. The last six digits of a timestamp identify its branch. A
    /// device keeps its branch until it adopts a version that isn't based on it.
    using Line = std::vector<int64_t>;
    static bool IsNewer(const Line& one, const Line& than);
    /// True if the first version is based on the other one, or is the same.
    static bool Contains(const Line& line, const Line& other);
    /// The history of the first version after it has taken over the other one's changes.
    static Line Joined(Line line, const Line& other);
    static std::string TextOf(const Line& line);
    static Line LineOf(std::string_view text);

    /// Both keys are used locally and in the cloud.
    CloudHistory(std::string timestampKey, std::string lineKey)
        : timestampKey(std::move(timestampKey)), lineKey(std::move(lineKey)) {}

    /// True once this device has looked at the cloud. Until then its versions get no timestamp, or they would count
    /// as newer than everything on the player's other devices.
    bool HasLooked() const;
    /// The history of the text that this device has stored in the file.
    Line present(const std::string& text, const std::string& fileName) const;
    /// That of the last text that was recorded, even if the file is damaged by now.
    Line Recorded() const;
    /// True if this device's present version takes the place of the other one, whether it is based on that or the player
    /// has replaced it on purpose.
    bool HasReplaced(const Line& other, const Line& present) const;
    /// True if a version goes on from this device's present one, or from less than a minute before that. Perhaps this
    /// device was turned off before the last ones had reached the cloud.
    bool IsContinuedBy(const Line& other, const Line& present) const;
    /// Adds a new version based on the previous one. With `isKept` false it is only recorded in the cloud. "" is for a text
    /// that was deleted on purpose, or the cloud's would return.
    Line Store(const std::string& text, bool isKept = true) const;
    /// Call it before storing a text that isn't based on the previous version, but on this one; empty if on none. False if
    /// that is the same.
    bool GoBackTo(const Line& line) const;
    /// Call it after comparing with the cloud, with the version that the device continues with, its own or the
    /// cloud's.
    void Settle(const std::string& text, const Line& line) const;
    /// Call it when the text has changed, but is still the same version: other devices need not know.
    void Keep(const std::string& text) const;
    bool HasEnded() const;  // it was deleted
    /// Call it when this device's data is lost, so that whatever replaces it doesn't count as newer than the cloud.
    void Forget() const;

    Engine::Task<Line> InCloud() const;                    // throws on failure
    CloudMirror::Group EntriesOf(const Line& line) const;  // of a version that has a timestamp

private:
    struct Note;
    Note LoadNote() const;
    void SaveNote(const Note& note) const;

    std::string timestampKey, lineKey;
};

}
