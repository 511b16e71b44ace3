/*
 * Lets a test change some state, save it, load it and read the outcome as text. Listeners on the
 * saving and loading events write each result into `ended`, while `save` and `load` start the
 * operation, run frames and hand over what was collected. The state to compare is one global
 * variable and a count of coins. `restart` begins the game anew between two such steps.
 */
#pragma once
#include "VekGame.h"
#include "engine/files/Files.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

/// A game with two rooms and some state: variable 1 and a coin. It records the results of saving and loading.
class SaveGame : public VekGame {
public:
    // Passed as the `settings` of the constructor to repeat a test with this field on.
    static constexpr const char* threads = R"("saveWithThreading": true)";

    explicit SaveGame(const std::string& settings = "", const Content& more = {})
        : VekGame(with(more), listed({R"("saveFileName": "Case",
        "maxSaves": 20, "referenceScenesInSave": "Name", "player": "Mara")",
                                      settings})) {
        start();
    }
    ~SaveGame() {
        // The listeners hold `this`, so one left behind would write into a destroyed object at the
        // next event.
        EventManager::OnFinishSaving.remove(finish);
        EventManager::OnFailSaving.remove(fail);
        EventManager::OnFinishLoading.remove(finishLoad);
        EventManager::OnFailLoading.remove(failLoad);
    }

    void start(const char* scene = "Room") {
        open(scene);
        frames(3);
        // Clearing comes last, so that only what happens after the room has started is recorded.
        messages.clear();
        complaints.clear();
        ended.clear();
    }
    /// Simulates ending the process and starting another.
    void restart(const char* scene = "Room") {
        begin();
        start(scene);
    }

    static SaveSystem& saves() { return KickStarter::saveSystem(); }
    static GVar& variable() { return *GlobalVariables::GetVariable(1); }
    static int coins() { return KickStarter::runtimeInventory().GetCount(1); }
    /// Returns what happened, such as "saved 3 ".
    std::string save(int id) {
        SaveSystem::SaveGame(id);
        // Events of these five frames are collected and `ended` is then emptied, so the next
        // result starts afresh.
        frames(5);
        return std::exchange(ended, "");
    }
    std::string load(int id) {
        // A refusal is noted at once, but the frames still run, so events that come later follow
        // it in the same text.
        if (!SaveSystem::LoadGame(id)) ended += "refused ";
        frames(8);
        return std::exchange(ended, "");
    }
    // Gives the ids in the order of the list, each followed by a blank: files 1 and 4 give "1 4 ".
    static std::string found() {
        std::string ids;
        for (const SaveFile& file : saves().foundSaveFiles) ids += std::to_string(file.saveID) + " ";
        return ids;
    }

    std::string ended;

private:
    static Content with(const Content& more) {
        Content content{
            {"managers/variables.json",
             R"({"class": "VariablesManager", "vars": [{"label": "Hour", "id": 1, "type": "Integer"}]})"},
            {"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                {"id": 1, "label": "Coin", "canCarryMultiple": true, "maxCount": 10}]})"},
            {"Mara.json",
             R"({"class": "Template", "object": {"name": "Mara", "components": [{"class": "Player"}]}})"},
            {"scenes/Hall.json", scene()}};
        content.insert(content.end(), more.begin(), more.end());  // replaces files of the same name
        return content;
    }

    // These are registered before the body of the constructor runs, so they already listen during
    // `start`. Members are set up in the order of their declaration, so `ended`, which they write
    // to, has to stay above them.
    int finish = EventManager::OnFinishSaving.add(
        [this](SaveFile* file) { ended += "saved " + std::to_string(file->saveID) + " "; });
    int fail = EventManager::OnFailSaving.add([this](int id) { ended += "unsaved " + std::to_string(id) + " "; });
    int finishLoad = EventManager::OnFinishLoading.add([this] { ended += "loaded "; });
    int failLoad =
        EventManager::OnFailLoading.add([this](int id) { ended += "unloaded " + std::to_string(id) + " "; });
};

}
