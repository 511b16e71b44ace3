// How SaveFileHandler_Mobile keeps the cloud up to date, and takes over what other devices have stored there.
#include <stdexcept>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Time.h"
#include "vekworks/cloud/CloudMirror.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/BackupSaveData.h"
#include "vekworks/save/files/LocalAutosave.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;
using Line = CloudHistory::Line;
using LocalAutosave::history;
using SaveSlots::Game;

// ---- Writing

namespace {

constexpr const char* noteKey = "save_note";   // the autosave's timestamp, and after a blank its note
constexpr const char* endOfGame = "The end.";  // in place of the autosave, once it was deleted

void mirrorAutosave(const Game& game) {
    CloudMirror::Group group{{SaveSlots::keyOf(0), game.text.empty() ? endOfGame : game.text}};
    for (CloudMirror::Entry& entry : history.EntriesOf(game.line)) group.push_back(std::move(entry));
    group.push_back({noteKey, std::to_string(game.line.front()) + " " + SaveNotes::textOf(game.note)});
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot)
        if (Preferences::number(SaveSlots::keyOf(slot))) group.push_back({SaveSlots::keyOf(slot), true});
    CloudMirror::Write(std::move(group), [](CloudMirror::Group&) { return SaveFileHandler_Mobile::KeepOthers(); });
}

/// Records what was saved, and tells the cloud.
void share(const SaveFile& saveFile, const std::string& text, bool wasSuccessful) {
    if (!saveFile.IsAutoSave()) {
        if (!wasSuccessful) return;
        SaveSlots::claim(saveFile.saveID, LocalAutosave::line());
        CloudMirror::Write({{SaveSlots::keyOf(saveFile.saveID), true}});
        return;
    }
    const bool hasNews = LocalAutosave::beginsAnother() || saveFile.hasNews;
    // Otherwise other devices don't need it: if the game goes on there, it is still the same one.
    if (wasSuccessful && !hasNews) return history.Keep(text);
    // If saving locally has failed, the cloud can still store it.
    const Line line = history.Store(text, wasSuccessful);
    if (!line.empty()) mirrorAutosave({text, line, saveFile.note.value_or(SaveNote{.time = line.front()})});
}

/// Adds the text and the note. An older version of the game stores none, and leaves that of an earlier autosave.
Engine::Routine load(Game& theirs) {
    theirs.text = co_await CloudStore::current->loadString(SaveSlots::keyOf(0));
    const std::string time = std::to_string(theirs.line.front()) + " ";
    const std::string note = co_await CloudStore::current->loadString(noteKey);
    const auto own = note.starts_with(time) ? SaveNotes::noteOf(note.substr(time.size())) : std::nullopt;
    theirs.note = own.value_or(SaveNote{.time = theirs.line.front()});
}

/// What the cloud has for an autosave.
enum class Stored { Game, End, Damaged, ByNewerVersion };

Stored storedAs(const std::string& text) {
    if (text == endOfGame) return Stored::End;
    const std::string fault = SaveSystem::FaultOf(text);
    if (fault.empty()) return Stored::Game;
    VekDebug::LogWarning("The cloud's autosave can't be loaded: " + fault);
    return LocalAutosave::isDamaged(text) ? Stored::Damaged : Stored::ByNewerVersion;
}

}

void SaveFileHandler_Mobile::Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) {
    const std::string path = SaveSystem::PathOf(GetSaveFilename(saveFile.saveID, saveFile.profileID));
    if (wasSuccessful)
        VekDebug::Log("File written: " + path);
    else
        VekDebug::LogWarning("Could not save data to file '" + path + "'. Exception: it can't be written");
    if (isSync_g_ && LocalAutosave::isStandard(saveFile.profileID)) share(saveFile, dataToSave, wasSuccessful);
    iSaveFileHandler::Finish(saveFile, dataToSave, wasSuccessful);  // last, because listeners may save again
}

/// Otherwise a game that has ended here could be continued on another device.
void SaveFileHandler_Mobile::EndAutosave() {
    const Line line = history.Store("");
    if (isSync_g_ && !line.empty()) mirrorAutosave({.line = line});
}

Engine::Routine SaveFileHandler_Mobile::KeepOthers() {
    Game theirs;
    std::string own;
    try {
        theirs.line = co_await history.InCloud();
        own = Files::read(SaveSlots::fileOf(0)).value_or("");
        if (history.HasReplaced(theirs.line, history.present(own, SaveSlots::fileOf(0)))) co_return;
        co_await load(theirs);
    } catch (const std::exception&) {
        co_return;  // there is no network, so nothing will be written to the cloud yet
    }
    if (theirs.text == own) co_return;
    const Stored stored = storedAs(theirs.text);
    if (stored == Stored::ByNewerVersion)
        throw std::runtime_error("Only a newer version can load the cloud's autosave");
    if (stored != Stored::Game) co_return;
    SaveSlots::moveAside(theirs);
    KickStarter::saveSystem().GatherSaveFiles();
}

// ---- Reading at the start

namespace {

/// Fills slots that are used on another device but missing here.
Engine::Routine fillRescueSlots() {
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot) {
        const bool isSaved = co_await CloudStore::current->loadBool(SaveSlots::keyOf(slot));
        if (!isSaved || Files::exists(SaveSlots::fileOf(slot))) continue;
        const Engine::AssetLoad load = Engine::Assets::loadAsync("backupSaveData");
        co_await Engine::finished(load);
        const auto* backup = load.result<BackupSaveData>();
        const std::string rescue = backup ? backup->getData(slot) : "";
        if (!rescue.empty() && SaveSlots::write(slot, {rescue, {}, {.time = Engine::Time::utcTicks()}}))
            SaveSlots::claim(slot, {});
    }
}

/// Goes on with the game that another device has saved.
Engine::Routine take(const Game& theirs, const Game& ours) {
    if (theirs.text != ours.text) {
        // What theirs doesn't contain isn't lost, but a moment of play without a find makes no second game to tell of.
        const bool isPast = !ours.line.empty() && CloudHistory::Contains(theirs.line, ours.line);
        if (!ours.text.empty() && !isPast)
            SaveSlots::moveAside(ours, !history.IsContinuedBy(theirs.line, ours.line) ||
                                           SaveSystem::HoldsMore(ours.text, theirs.text));
        LocalAutosave::makeRoom();
        if (!SaveSlots::write(0, theirs)) throw std::runtime_error("The cloud's autosave can't be written");
        if (Options::optionsData) Options::optionsData->lastSaveID = 0;
        Options::SavePrefs(false);
    }
    history.Settle(theirs.text, theirs.line);
    const auto lost = Engine::numberOfText<int64_t>(Preferences::text(LocalAutosave::lostGameKey)).value_or(0);
    if (lost && CloudHistory::Contains(theirs.line, {lost})) SaveFileHandler_Mobile::ForgetLostGame();
    co_await fillRescueSlots();
}

/// Another device has ended its game, which this one hasn't gone on with since.
void endHere(const Line& theirs) {
    Files::remove(SaveSlots::fileOf(0));
    SaveSystem::DeleteSave(0);  // from the list and the options
    history.Settle("", theirs);
}

/// Goes on with this device's game, and tells the cloud if that was saved without access to it.
Engine::Routine goOnWith(Game ours, Line theirs) {
    if (ours.text.empty() && Files::exists(SaveSlots::fileOf(0))) co_return;  // it stays, with its history
    history.Settle(ours.text, ours.line);
    if (ours.text.empty() && ours.line.empty()) co_return;
    if (ours.line.empty()) ours.line = history.Store(ours.text);
    if (!CloudHistory::IsNewer(ours.line, theirs)) co_return;
    mirrorAutosave(ours);
    co_await Engine::until([] { return !CloudMirror::isWriting(); });  // until then, other devices can't read it
}

Engine::Routine chooseAutosave() {
    Game theirs;
    theirs.line = co_await history.InCloud();
    SaveFileHandler_Mobile::isSync_g_ = true;
    Game ours = LocalAutosave::present();
    const auto isNewer = [&] { return CloudHistory::IsNewer(theirs.line, ours.line); };
    const bool isKnown = history.HasReplaced(theirs.line, ours.line) && !isNewer();
    if (isKnown) co_return co_await goOnWith(ours, theirs.line);

    co_await load(theirs);
    ours = LocalAutosave::present();  // the game may have been saved in the meantime
    switch (storedAs(theirs.text)) {
        case Stored::Game:
            if (ours.text.empty() || isNewer()) co_return co_await take(theirs, ours);
            if (theirs.text != ours.text) SaveSlots::moveAside(theirs);
            break;
        case Stored::End:
            if (isNewer() && history.IsContinuedBy(theirs.line, ours.line)) co_return endHere(theirs.line);
            break;
        case Stored::Damaged:
            if (!isNewer()) break;
            if (!theirs.text.empty()) history.Settle(ours.text, ours.line);  // the next save replaces it
            co_return;
        case Stored::ByNewerVersion:
            co_return history.Forget();  // so that it stays there
    }
    co_await goOnWith(ours, theirs.line);
}

}

Engine::Routine SaveFileHandler_Mobile::sync() {
    LocalAutosave::mend();
    co_await chooseAutosave();
}

void SaveFileHandler_Mobile::forceComplete() {
    isSync_g_ = true;
    LocalAutosave::mend();
}

}
