/*
 * Keeps numbers and texts in one JSON object in memory and writes the whole of it to a single file
 * on request. load() comes first, since it replaces whatever is in memory. Setters go through
 * change(), which marks the values as unstored only if something differs; save() then hands the
 * complete text to Files::writeLater() and learns the outcome in a later call. While areUnread is
 * set, save() writes nothing.
 */
#include "engine/files/Preferences.h"

#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/frame/Job.h"

namespace Engine {

namespace {

constexpr std::string_view preferencesFile = "preferences.json";
constexpr std::string_view lostKey = "wereLost";
nlohmann::json values = nlohmann::json::object();
bool areStored = true;   // the file has all current values
bool areUnread = false;  // the file may be whole but can't be read, so it isn't overwritten

// The write that save() started last. Its result is looked at by a later save(), once it is done.
Job<bool> lastWrite;

void change(std::string_view key, nlohmann::json value) {
    nlohmann::json& present = values[std::string(key)];
    // JSON counts 1 and 1.0 as equal, but number() accepts only integers, so a switch between the
    // two kinds is a change as well. A new key starts as null, which equals no number or text.
    if (present == value && present.is_number_float() == value.is_number_float()) return;
    present = std::move(value);
    areStored = false;
}

template <class T>
T valueOf(std::string_view key, T otherwise, bool (nlohmann::json::*fits)() const noexcept) {
    const auto found = values.find(key);
    // A value of the wrong kind counts as missing, since get() would throw for a text read as a
    // number. An integer 2 still fits fraction(), but 2.5 doesn't fit number().
    return found != values.end() && ((*found).*fits)() ? found->get<T>() : otherwise;
}

/// Keeps only what can be stored here. A damaged file may contain lists nested so deeply that writing them again
/// would fill the disk.
nlohmann::json valuesIn(const std::string& text) {
    using Event = nlohmann::json::parse_event_t;
    const auto isShallow = [](int depth, Event event, const nlohmann::json&) {
        // Depth 0 is the outermost value. Of {"a": 1, "b": [[2]]} only a is left in the end.
        return depth == 0 || (event != Event::array_start && event != Event::object_start);
    };
    auto read = nlohmann::json::parse(text, isShallow, false);
    // Malformed text doesn't throw but gives a discarded value, which isn't an object either. The
    // null returned here tells load() that the file is damaged, whereas {} is a valid file without
    // entries.
    if (!read.is_object()) return {};
    for (auto entry = read.begin(); entry != read.end();)
        entry = entry->is_number() || entry->is_string() ? std::next(entry) : read.erase(entry);
    return read;
}

}

void Preferences::load() {
    values = nlohmann::json::object();
    areStored = true;
    areUnread = false;
    lastWrite = {};
    if (Files::exists(preferencesFile)) {
        // Asked before reading: a failed read becomes "" below, which would pass for damage and
        // have a possibly whole file set aside.
        areUnread = Files::isUnreadable(preferencesFile);
        if (areUnread) return Log::warning("The preferences can't be read this time, and changes aren't stored");
        if (auto read = valuesIn(Files::read(preferencesFile).value_or("")); read.is_object()) {
            values = std::move(read);
            return;
        }
        const std::string aside = Files::setAside(preferencesFile);
        Log::warning("The preferences cannot be read and start anew" +
                     (aside.empty() ? "" : "; the old ones are in " + Files::folder() + "/" + aside));
    }
    // Reached only if there was no file or a damaged one. set() marks the values as unstored, so
    // the next save() writes this key even if nothing else changes.
    if (Files::exists("preferences-1.damaged"))
        set(lostKey, 1);  // so it is still known if this session ends without saving
}

bool Preferences::wereLost() {
    return areUnread || has(lostKey);
}

bool Preferences::save() {
    // isDone() comes before take(), which would wait. take() also empties the handle, so one
    // failure is reported once.
    const bool hasFailed = lastWrite.isValid() && lastWrite.isDone() && !lastWrite.take();
    if (areUnread || (areStored && !hasFailed)) return !hasFailed;
    // Set before the outcome is known; if the write fails, hasFailed makes a later save() write
    // again without any change. A handle replaced while still pending loses its result, but the
    // newer text has all values anyway.
    areStored = true;
    // Bytes that aren't valid UTF-8 are replaced, as dump() would otherwise throw.
    lastWrite =
        Files::writeLater(preferencesFile, values.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
    return !hasFailed;
}

bool Preferences::has(std::string_view key) {
    return values.contains(key);
}
int Preferences::number(std::string_view key, int otherwise) {
    return valueOf<int>(key, otherwise, &nlohmann::json::is_number_integer);
}
float Preferences::fraction(std::string_view key, float otherwise) {
    return valueOf<float>(key, otherwise, &nlohmann::json::is_number);
}
std::string Preferences::text(std::string_view key, std::string_view otherwise) {
    return valueOf<std::string>(key, std::string(otherwise), &nlohmann::json::is_string);
}
void Preferences::set(std::string_view key, int value) {
    change(key, value);
}
void Preferences::set(std::string_view key, float value) {
    change(key, value);
}
void Preferences::set(std::string_view key, std::string_view value) {
    change(key, value);
}
void Preferences::remove(std::string_view key) {
    // erase() has to stand first: after `areStored &&` it would be skipped whenever other changes
    // are still unstored.
    areStored = values.erase(std::string(key)) == 0 && areStored;
}
void Preferences::removeAll() {
    areStored = areStored && values.empty();
    values = nlohmann::json::object();
}

}
