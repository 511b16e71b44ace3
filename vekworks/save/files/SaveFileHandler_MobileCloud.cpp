// How SaveFileHandler_Mobile keeps the cloud up to date, and takes over what other devices have stored there.
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "vekworks/cloud/CloudMirror.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/BackupSaveData.h"
#include "vekworks/save/files/LocalAutosave.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;
using Line = CloudHistory::Line;
using LocalAutosave::history;

// ---- Writing

namespace {

void mirrorAutosave(const std::string& text, const Line& line) {
    CloudMirror::Group group{{LocalAutosave::keyOf(0), text}};
    for (CloudMirror::Entry& entry : history.EntriesOf(line)) group.push_back(std::move(entry));
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot)
        if (Preferences::number(LocalAutosave::keyOf(slot))) group.push_back({LocalAutosave::keyOf(slot), true});
    CloudMirror::Write(std::move(group), [](CloudMirror::Group&) { return SaveFileHandler_Mobile::KeepOthers(); });
}

}

void SaveFileHandler_Mobile::Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) {
    const std::string path = SaveSystem::PathOf(GetSaveFilename(saveFile.saveID, saveFile.profileID));
    if (wasSuccessful)
        VekDebug::Log("File written: " + path);
    else
        VekDebug::LogWarning("Could not save data to file '" + path + "'. Exception: it can't be written");
    const int id = saveFile.saveID;
    iSaveFileHandler::Finish(saveFile, dataToSave, wasSuccessful);
    if (!isSync_g_) return;

    if (id != 0) {
        if (!wasSuccessful) return;
        LocalAutosave::claim(id);
        CloudMirror::Write({{LocalAutosave::keyOf(id), true}});
        return;
    }
    // Other profiles aren't stored in the cloud.
    if (GetSaveFilename(0, saveFile.profileID) != LocalAutosave::fileOf(0)) return;
    // If saving locally has failed, the cloud can still store it.
    const Line line = history.Store(dataToSave, wasSuccessful);
    if (!line.empty()) mirrorAutosave(dataToSave, line);
}

Engine::Routine SaveFileHandler_Mobile::KeepOthers() {
    try {
        const Line theirs = co_await history.InCloud();
        const std::string own = Files::read(LocalAutosave::fileOf(0)).value_or("");
        if (CloudHistory::Contains(history.present(own, LocalAutosave::fileOf(0)), theirs)) co_return;
        const std::string text = co_await CloudStore::current->loadString(LocalAutosave::keyOf(0));
        if (text != own && SaveSystem::FaultOf(text).empty()) LocalAutosave::moveAside(text, theirs);
    } catch (const std::exception&) {
        // There is no network, so nothing will be written to the cloud either.
    }
}

// ---- Reading at the start

namespace {

/// Fills slots that are used on another device but missing here.
Engine::Routine fillRescueSlots() {
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot) {
        const bool isSaved = co_await CloudStore::current->loadBool(LocalAutosave::keyOf(slot));
        if (!isSaved || Files::exists(LocalAutosave::fileOf(slot))) continue;
        const Engine::AssetLoad load = Engine::Assets::loadAsync("backupSaveData");
        co_await Engine::finished(load);
        const auto* backup = load.result<BackupSaveData>();
        const std::string rescue = backup ? backup->getData(slot) : "";
        if (rescue.empty()) continue;
        LocalAutosave::write(slot, rescue);
        LocalAutosave::claim(slot);
    }
}

/// Called if the cloud's autosave can't be loaded. True if it must stay there, because a newer version of the game
/// has written it.
bool mustStay(const std::string& text, const std::string& fault, const std::string& own, const Line& ours) {
    VekDebug::LogWarning("The cloud's autosave can't be loaded: " + fault);
    if (!LocalAutosave::isDamaged(text)) {
        history.Forget();  // prevents it from being overwritten
        return true;
    }
    if (!text.empty()) history.Settle(own, ours);
    return false;
}

/// The history of this device's autosave; empty if there is none or it can't be read.
Line lineOf(const std::string& own) {
    return own.empty() ? Line() : history.present(own, LocalAutosave::fileOf(0));
}

Engine::Routine chooseAutosave() {
    const Line theirs = co_await history.InCloud();
    SaveFileHandler_Mobile::isSync_g_ = true;
    std::string own = LocalAutosave::read();
    Line ours = lineOf(own);
    std::string text;  // only loaded if this device doesn't have it
    if (!CloudHistory::Contains(ours, theirs) || CloudHistory::IsNewer(theirs, ours)) {
        text = co_await CloudStore::current->loadString(LocalAutosave::keyOf(0));
        own = LocalAutosave::read();  // the game may have been saved in the meantime
        ours = lineOf(own);
        if (const std::string fault = SaveSystem::FaultOf(text); !fault.empty()) {
            if (mustStay(text, fault, own, ours) || CloudHistory::IsNewer(theirs, ours)) co_return;
            text.clear();
        }
    }

    if (CloudHistory::IsNewer(theirs, ours)) {
        if (text != own) {
            if (!own.empty()) LocalAutosave::moveAside(own, ours, theirs);
            LocalAutosave::makeRoom();
            LocalAutosave::write(0, text);
        }
        history.Settle(text, theirs);
        co_await fillRescueSlots();
        co_return;
    }
    if (!text.empty() && text != own) LocalAutosave::moveAside(text, theirs);
    if (own.empty() && Files::exists(LocalAutosave::fileOf(0))) co_return;  // it stays, with its history
    history.Settle(own, ours);
    if (own.empty()) co_return;
    if (ours.empty()) ours = history.Store(own);
    if (!CloudHistory::IsNewer(ours, theirs)) co_return;
    mirrorAutosave(own, ours);                                         // it was saved without access to the cloud
    co_await Engine::until([] { return !CloudMirror::isWriting(); });  // until then, other devices can't read it
}

}

Engine::Routine SaveFileHandler_Mobile::sync() {
    LocalAutosave::takeBack();
    co_await chooseAutosave();
    LocalAutosave::replaceMissing();
}

void SaveFileHandler_Mobile::forceComplete() {
    isSync_g_ = true;
    LocalAutosave::takeBack();
    LocalAutosave::read();
    LocalAutosave::replaceMissing();
}

}
