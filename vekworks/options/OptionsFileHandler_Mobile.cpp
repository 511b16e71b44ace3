/*
 * Keeps profile 0 in a local file and mirrors it to the cloud, along with a history line that
 * tells which version has taken in which; other profiles go straight to the base class. Writes
 * reach the cloud once sync has read from it or forceComplete was called. While sync runs, a Pull
 * catches what is saved, and its destructor passes that on to the usual way of saving. The flag
 * isUnread holds back saving while the file has options that the game hasn't loaded.
 */
#include "vekworks/options/OptionsFileHandler_Mobile.h"

#include <stdexcept>

#include "engine/files/Files.h"
#include "vekworks/cloud/CloudHistory.h"
#include "vekworks/cloud/CloudMirror.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/FileFormatHandler.h"

namespace Vek {

namespace {

constexpr const char* textKey = "option_0";
using Line = CloudHistory::Line;
const CloudHistory history(OptionsFileHandler_Mobile::timestampKey, "option_line");

// The text has to be the first entry, because addOthers reads it back from the front of the group.
CloudMirror::Group groupOf(const std::string& text, const Line& line) {
    CloudMirror::Group group{{textKey, text}};
    for (CloudMirror::Entry& entry : history.EntriesOf(line)) group.push_back(std::move(entry));
    return group;
}

/// Whether the text is valid. If it was damaged in transfer, the existing options are kept.
bool isRecord(std::string_view text) {
    // The name of the save method in front is optional, so texts with and without it are checked
    // alike.
    const std::string name = FileFormatHandler_Binary().GetSaveMethod();
    if (text.starts_with(name)) text.remove_prefix(name.size());
    return RecordText::isSound(text);
}

/// Another device may have stored newer options in the meantime. Adds its changes to the text before that is
/// written.
Engine::Routine addOthers(CloudMirror::Group& group, Line line, OptionsFileHandler_Mobile::Join join) {
    // line and join are passed by value and so last across both waits, but group is a reference
    // and has to outlive this routine.
    try {
        const Line theirs = co_await history.InCloud();
        if (CloudHistory::Contains(line, theirs)) co_return;
        const std::string other = co_await CloudStore::current->loadString(textKey);
        if (!isRecord(other)) co_return;
        const std::string own = std::get<std::string>(group.front().value);
        group = groupOf(join(own, other), CloudHistory::Joined(line, theirs));
    } catch (const std::exception&) {
        // There is no network. Both versions will be merged at the next start with network access.
    }
}

void mirror(const std::string& text, const Line& line, const OptionsFileHandler_Mobile::Join& join) {
    CloudMirror::First first;
    // Without a join, first stays empty and the group is written as it is.
    if (join) first = [line, join](CloudMirror::Group& group) { return addOthers(group, line, join); };
    CloudMirror::Write(groupOf(text, line), std::move(first));
}

}

SavedText OptionsFileHandler_Mobile::LoadOptions(int profileID, bool showLog) {
    if (profileID != 0) return OptionsFileHandler_PC::LoadOptions(profileID, showLog);
    return running && running->saved ? SavedText(*running->saved) : Read(showLog);
}

SavedText OptionsFileHandler_Mobile::Read(bool showLog) {
    OptionsFileHandler_PC file;
    const SavedText text = file.LoadOptions(0, showLog);
    // A file that exists but gives no text couldn't be read. SaveOptions then refuses to write
    // profile 0, as that would destroy options nobody has seen.
    isUnread = text.isMissing() && file.DoesProfileExist(0);
    if (text.isMissing()) {
        if (!isUnread && !isSync) history.Forget();
        return {};
    }
    if (isRecord(text)) return text;
    // isUnread is false by now, so the options that replace the damaged ones can be saved at once.
    SetAside();
    return {};
}

void OptionsFileHandler_Mobile::SetAside() {
    const std::string aside = Engine::Files::setAside(fileName(0));
    VekDebug::LogWarning("The options are damaged and have been reset" +
                         (aside.empty() ? "" : "; the old ones are in " + SaveSystem::PathOf(aside)));
    history.Forget();
}

void OptionsFileHandler_Mobile::SaveOptions(int profileID, const std::string& dataString, bool showLog) {
    if (profileID != 0)
        OptionsFileHandler_PC::SaveOptions(profileID, dataString, showLog);
    else if (running)
        running->saved = dataString;
    else if (!isUnread || !DoesProfileExist(0))
        Write(dataString, showLog);
}

void OptionsFileHandler_Mobile::Write(const std::string& dataString, bool showLog) {
    // Calls a plain file handler, so this doesn't come back to SaveOptions of this class. The file
    // is written even if the cloud hasn't been read yet.
    OptionsFileHandler_PC().SaveOptions(0, dataString, showLog);
    if (!isSync) return;
    const Line line = history.Store(dataString);
    if (!line.empty()) mirror(dataString, line, lastJoin);
}

// ---- Reading from the cloud

OptionsFileHandler_Mobile::Pull::~Pull() {
    // This has to come first: with running still set, SaveOptions would put the text back into
    // this Pull instead of writing it. As a destructor, it also runs if sync ends with an
    // exception.
    running = nullptr;
    if (saved) OptionsFileHandler_Mobile().SaveOptions(0, *saved, false);
}

namespace {

struct Version {
    std::string text;  // "" if there is none
    Line line;
};

/// The cloud's options, or "" if they can't be read.
Engine::Task<std::string> loadFromCloud() {
    const std::string text = co_await CloudStore::current->loadString(textKey);
    if (isRecord(text)) co_return text;
    VekDebug::LogWarning("The cloud's options can't be read; those of this device are kept");
    co_return "";
}

/// Adds the older version's changes to the newer one, if that isn't based on them.
Version merged(const Version& newer, const Version& older, const OptionsFileHandler_Mobile::Join& join) {
    if (!join || newer.text.empty() || older.text.empty()) return newer;
    // An older version with an empty line can't be shown to be contained, so it is joined.
    if (!older.line.empty() && CloudHistory::Contains(newer.line, older.line)) return newer;
    return {join(newer.text, older.text), CloudHistory::Joined(newer.line, older.line)};
}

/// Options that were merged just now, and have no history yet, or were saved without access to the cloud.
Engine::Task<> upload(Version version, const Line& theirs, const OptionsFileHandler_Mobile::Join& join) {
    if (version.line.empty()) version.line = history.Store(version.text);
    if (!CloudHistory::IsNewer(version.line, theirs)) co_return;
    mirror(version.text, version.line, join);
    co_await Engine::until([] { return !CloudMirror::isWriting(); });  // until then, other devices can't read them
}

}

Engine::Task<bool> OptionsFileHandler_Mobile::sync(Join join) {
    // Created before the first wait, so that options saved during any of the waits below are
    // caught.
    Pull pull;
    lastJoin = join;
    Version ours, theirs;
    theirs.line = co_await history.InCloud();
    // Set only after the history has arrived. If that fails, the exception leaves this false and
    // Write keeps to the file.
    isSync = true;
    const std::string stored = Read(false);
    if (!stored.empty()) ours.line = history.present(stored, fileName(0));
    if (!CloudHistory::Contains(ours.line, theirs.line)) theirs.text = co_await loadFromCloud();
    // What was saved during the waits goes before the stored text, though the line still describes
    // the stored one.
    ours.text = pull.saved.value_or(stored);

    const bool areTheirsNewer = !theirs.text.empty() && CloudHistory::IsNewer(theirs.line, ours.line);
    Version next = areTheirsNewer ? merged(theirs, ours, join) : merged(ours, theirs, join);
    const bool isNews = next.text != ours.text;
    if (isNews) {
        // If the cloud's version is newer, the stored text is kept in another file. If ours is
        // newer, the join only adds to it, so no copy is passed on.
        Replace(areTheirsNewer ? stored : "", next.text);
        // The new text was built with what was saved until now. If this stayed set, the upload
        // below would be skipped.
        pull.saved.reset();
    }
    history.Settle(isNews ? next.text : stored, next.line);
    // An empty line makes upload store the merged text in the history and get a new line for it.
    if (isNews) next.line.clear();
    // What was saved in the meantime is written, and uploaded, when this ends.
    const bool isInCloud = next.text == theirs.text || next.text.empty();
    if (!isInCloud && !pull.saved) co_await upload(next, theirs.line, join);
    co_return isNews;
}

void OptionsFileHandler_Mobile::Replace(const std::string& previous, const std::string& text) {
    std::string aside;
    if (isUnread) {
        aside = Engine::Files::setAside(fileName(0));
    } else if (!previous.empty()) {
        aside = fileName(0) + ".previous";
        // Throwing here leaves the options file untouched, so this device's version isn't lost
        // without a copy.
        if (!Engine::Files::write(aside, previous)) throw std::runtime_error(aside + " can't be written");
    }
    if (!Engine::Files::write(fileName(0), text)) throw std::runtime_error(GetFilePath(0) + " can't be written");
    // The game still has the old options in memory. Until Read loads the new file, SaveOptions
    // must not write them over it.
    isUnread = true;
    if (!aside.empty())
        VekDebug::LogWarning("The cloud's options are now in " + GetFilePath(0) + ", those of this device in " +
                             SaveSystem::PathOf(aside));
}

}
