/*
 * Builds a game with two players and two scenes as JSON content on top of SaveGame. Each room has
 * a default start at a place of its own and a second start that is alike in both, so a test can
 * tell from a position which start was used.
 */
#pragma once
#include "SaveGame.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/PlayerStart.h"

namespace Vek {

/// Two player characters: Mara starts in the room and Jun in the hall, each with a letter.
class TwoPlayers : public SaveGame {
public:
    // Jun is the second entry of the list but has ID 4, so an index taken for an ID shows up.
    static constexpr int mara = 0, jun = 4;  // their IDs
    /// The constant ID of a second start in both scenes, and where it is.
    static constexpr int otherStart = 32;
    static constexpr float otherX = 9;

    TwoPlayers()
        : SaveGame(
              R"("playerSwitching": "Allow", "players": [
            {"playerOb": "Mara", "ID": 0, "isDefault": true},
            {"playerOb": "Jun", "ID": 4, "startingSceneName": "Hall", "chooseSceneBy": "Name"}])",
              {{"game.json", R"({"layers": ["Default", "Untouchable", "Hotspot"]})"},
               {"Jun.json",
                R"({"class": "Template", "object": {"name": "Jun", "components": [{"class": "Player", "lineID": 9}]}})"},
               {"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                    {"id": 1, "label": "Coin", "canCarryMultiple": true, "maxCount": 10}],
                    "documents": [{"ID": 3, "title": "Letter", "carryOnStart": true}]})"},
               {"scenes/Room.json", room("1")},
               {"scenes/Hall.json", room("5")}}) {}

    static Player* instance(int id) {
        return KickStarter::settingsManager().GetPlayerPrefab(id)->GetSceneInstance();
    }
    void switchTo(int id, const char* scene) {
        // Saved first, while the current player is still the one to be left.
        saves().SaveCurrentPlayerData();
        saves().SwitchToPlayerInDifferentScene(id, scene, false);
        frames(8);
    }

private:
    static std::string start(const char* name, int id, const char* x) {
        return filled(R"({"name": "$1", "position": [$2, 0, 0], "components": [
            {"class": "ConstantID", "constantID": $3}, {"class": "PlayerStart"}]})",
                      name, x, id);
    }
    static std::string room(const char* defaultX) {
        // 32 and 9 repeat otherStart and otherX and have to change with them.
        std::string text = scene(listed({start("Default", 31, defaultX), start("Other", 32, "9")}));
        // 15 is the length of "SceneSettings" with its quotation marks. If the text is not found,
        // replace throws std::out_of_range.
        return text.replace(text.find(R"("SceneSettings")"), 15,
                            R"("SceneSettings", "defaultPlayerStart": "Default")");
    }
};

}
