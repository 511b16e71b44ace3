#include "vekworks/cloud/CloudHistory.h"

#include <algorithm>
#include <random>
#include <stdexcept>

#include "engine/core/Hash.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Time.h"
#include "vekworks/cloud/CloudStore.h"

namespace Vek {

namespace Preferences = Engine::Preferences;

namespace {

constexpr int64_t branches = 1'000'000;  // 0.1 seconds in ticks
constexpr int64_t minute = 600 * branches;
constexpr const char* latestKey = "cloud_latestTime";
constexpr const char* behindKey = "cloud_clockBehind";  // how far this device's clock was behind another's
constexpr size_t longest = 40;                          // timestamps in a history

int64_t branchOf(int64_t time) {
    return time % branches;
}
int64_t withoutBranch(int64_t time) {
    return time - branchOf(time);
}

/// 0 if it isn't a valid timestamp, or so late that no later one is possible.
int64_t timeOf(std::string_view text) {
    const int64_t time = Engine::numberOfText<int64_t>(text).value_or(0);
    return time > 0 && time < INT64_MAX / 2 ? time : 0;
}

std::string sumOf(std::string_view text) {
    return std::to_string(Engine::hash64(text));
}

// ---- The time that all devices share, whatever their clocks say

/// The latest timestamp that this device has seen.
int64_t latestTime() {
    return timeOf(Preferences::text(latestKey));
}

/// While this device's clock is behind, by the other one. Otherwise hours of play could pass for a moment.
int64_t sharedNow() {
    const int64_t now = Engine::Time::utcTicks();
    return now < withoutBranch(latestTime()) ? now + timeOf(Preferences::text(behindKey)) : now;
}

void remember(int64_t time) {
    const int64_t ahead = withoutBranch(time) - Engine::Time::utcTicks();
    if (withoutBranch(time) > sharedNow()) Preferences::set(behindKey, std::to_string(ahead));
    if (time > latestTime()) Preferences::set(latestKey, std::to_string(time));
}

/// For a version that was made at this time and follows the previous one, even if a clock was wrong.
int64_t timestampOf(int64_t time, int64_t previous, int64_t branch) {
    return withoutBranch(std::max(time, previous + branches)) + branch;
}

void addVersion(CloudHistory::Line& line, int64_t time) {
    std::erase_if(line, [&](int64_t other) { return branchOf(other) == branchOf(time); });
    line.insert(line.begin(), time);
    if (line.size() > longest) line.pop_back();
    remember(time);
}

}

std::string CloudHistory::TextOf(const Line& line) {
    return Engine::joined(line, " ", Engine::textOfNumber<int64_t>);
}

CloudHistory::Line CloudHistory::LineOf(std::string_view text) {
    Line line;
    for (const std::string_view part : Engine::split(text, ' '))
        if (const int64_t time = timeOf(part)) line.push_back(time);
    return line;
}

bool CloudHistory::IsNewer(const Line& one, const Line& than) {
    return !one.empty() && (than.empty() || one.front() > than.front());
}

bool CloudHistory::Contains(const Line& line, const Line& other) {
    return other.empty() || std::ranges::any_of(line, [&](int64_t time) {
               return branchOf(time) == branchOf(other.front()) && time >= other.front();
           });
}

CloudHistory::Line CloudHistory::Joined(Line line, const Line& other) {
    for (const int64_t time : other)
        if (!Contains(line, {time})) line.push_back(time);
    return line;
}

// ---- Local data

/// What is known of the text that was recorded last.
struct CloudHistory::Note {
    std::string sum;     // its hash; "" if an older version of the game has written it, or nothing is known
    int64_t branch = 0;  // for the next version
    Line line;           // its history
    Line own;            // the latest versions that this device has made or replaced
};

/// Stored behind the timestamp that belongs to it. An older version of the game stores only a new timestamp.
CloudHistory::Note CloudHistory::LoadNote() const {
    const std::string timestamp = Preferences::text(timestampKey), text = Preferences::text(lineKey);
    const auto fields = Engine::split(text, '|');
    if (fields.size() >= 4 && fields[0] == timestamp)
        return {std::string(fields[1]), Engine::numberOfText<int64_t>(fields[2]).value_or(0), LineOf(fields[3]),
                fields.size() > 4 ? LineOf(fields[4]) : Line()};
    return {.branch = int64_t(std::random_device()() % branches), .line = LineOf(timestamp)};
}

void CloudHistory::SaveNote(const Note& note) const {
    Preferences::set(lineKey, Preferences::text(timestampKey) + "|" + note.sum + "|" + std::to_string(note.branch) +
                                  "|" + TextOf(note.line) + "|" + TextOf(note.own));
    Preferences::save();
}

bool CloudHistory::HasLooked() const {
    if (Preferences::has(lineKey)) return !Preferences::text(lineKey).empty();
    return Preferences::has(timestampKey) || Preferences::wereLost();
}

CloudHistory::Line CloudHistory::present(const std::string& text, const std::string& fileName) const {
    const bool isForgotten = !Preferences::has(timestampKey) && !Preferences::has(lineKey);
    if (isForgotten && Preferences::wereLost()) return {Engine::Files::lastWriteTicks(fileName)};
    Note known = LoadNote();
    if (known.sum.empty() || known.sum == sumOf(text)) return known.line;
    // The game ended before this version was recorded. Another device may have gone on since.
    const int64_t previous = known.line.empty() ? 0 : known.line.front();
    addVersion(known.line, timestampOf(Engine::Files::lastWriteTicks(fileName), previous, known.branch));
    return known.line;
}

CloudHistory::Line CloudHistory::Recorded() const {
    return LoadNote().line;
}

bool CloudHistory::HasReplaced(const Line& other, const Line& present) const {
    return Contains(present, other) || (!present.empty() && Contains(LoadNote().own, other));
}

bool CloudHistory::IsContinuedBy(const Line& other, const Line& present) const {
    if (present.empty()) return false;
    Line known = LoadNote().own;
    known.insert(known.end(), present.begin(), present.end());  // also what it has taken over from other devices
    return std::ranges::any_of(
        known, [&](int64_t time) { return present.front() - time < minute && Contains(other, {time}); });
}

CloudHistory::Line CloudHistory::Store(const std::string& text, bool isKept) const {
    if (!HasLooked()) return {};
    Note next = LoadNote();
    addVersion(next.line, timestampOf(sharedNow(), latestTime(), next.branch));
    next.own.insert(next.own.begin(), next.line.front());
    if (next.own.size() > longest) next.own.pop_back();
    if (isKept) {
        next.sum = sumOf(text);
        Preferences::set(timestampKey, std::to_string(next.line.front()));
        SaveNote(next);
    }
    return next.line;
}

/// It gets a branch of its own, or it would seem to be based on all that this device has made before.
bool CloudHistory::GoBackTo(const Line& line) const {
    Note next = LoadNote();
    if (!HasLooked() || line == next.line) return false;
    next.own.insert(next.own.begin(), next.line.begin(), next.line.end());
    if (next.own.size() > longest) next.own.resize(longest);
    next.line = line;
    next.branch = int64_t(std::random_device()() % branches);
    SaveNote(next);
    return true;
}

void CloudHistory::Settle(const std::string& text, const Line& line) const {
    Note next = LoadNote();
    if (!Contains(line, next.line)) next.branch = int64_t(std::random_device()() % branches);
    next.sum = sumOf(text);
    next.line = line;
    if (!line.empty()) remember(line.front());
    SaveNote(next);
}

void CloudHistory::Keep(const std::string& text) const {
    if (HasLooked()) Settle(text, Recorded());
}

bool CloudHistory::HasEnded() const {
    const Note last = LoadNote();
    return last.sum == sumOf("") && !last.line.empty();
}

void CloudHistory::Forget() const {
    Preferences::set(lineKey, "");
    Preferences::remove(timestampKey);
    Preferences::save();
}

// ---- Data in the cloud. The history must begin with the text's timestamp. Otherwise an older version of the game
// has written the text.

Engine::Task<CloudHistory::Line> CloudHistory::InCloud() const {
    CloudStore* cloud = CloudStore::current;
    if (!cloud) throw std::runtime_error("There is no cloud");
    const int64_t time = timeOf(co_await cloud->loadString(timestampKey));
    if (!time) co_return Line{};
    remember(time);
    Line line = LineOf(co_await cloud->loadString(lineKey));
    if (line.empty() || line.front() != time) line = {time};
    co_return line;
}

CloudMirror::Group CloudHistory::EntriesOf(const Line& line) const {
    CloudMirror::Group entries{{timestampKey, std::to_string(line.front())}};
    if (line.size() > 1) entries.push_back({lineKey, TextOf(line)});
    return entries;
}

}
