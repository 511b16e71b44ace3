/*
 * Builds a small game world out of JSON text for tests that need quests and an inventory. The
 * constructor puts the player first in the scene, joins a fixed set of content files with what the
 * caller adds, and hands it all to ScreenInputsGame. It then makes sure the quest system exists
 * and lets two frames pass. The static helpers reach the running game through its singletons, so
 * they need a constructed game.
 */
#pragma once
#include "ScreenInputsGame.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "game/quests/QuestSystem.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/variables/GlobalVariables.h"

/// Mara in a room, with the variables of the sample case but a simple case of its own: the street with three
/// clues and a stone that doesn't count, and the room with one clue.
class HudGame : public ScreenInputsGame {
public:
    // These numbers are repeated as literals in the JSON of with(), both as objective IDs and as
    // the items' "quest" values, so a change here must be made there too.
    static constexpr int street = 1, room = 2, aside = 3, nothingToFind = 4;  // quests
    static constexpr int ticket = 10, rubbing = 11, tag = 12, stone = 13;     // items of the street,
    static constexpr int lamp = 20;                                           // and of the room

    // A fragment without outer braces, because with() puts it inside the inventory object at $1.
    // The items' "vars" refer to these labels, not to the ids.
    static constexpr const char* properties = R"("invVars": [
        {"id": 2, "type": "Integer", "label": "quest"}, {"id": 3, "type": "Integer", "label": "kind"},
        {"id": 11, "type": "Boolean", "label": "counts"}, {"id": 30, "type": "Integer", "label": "ObjectiveID"},
        {"id": 31, "type": "String", "label": "hint"}, {"id": 32, "type": "Boolean", "label": "viewBadge"}])";

    explicit HudGame(const std::string& objects = "", const std::string& items = "", const std::string& menus = "",
                     Content more = {})
        : ScreenInputsGame(
              menus,
              listed(
                  {R"({"name": "Mara", "components": [{"class": "Player", "turn2DCharactersIn3DSpace": false}]})",
                   objects}),
              with(std::move(more), items)) {
        // An instance that already exists is kept. quests() dereferences this pointer without a
        // check and relies on this step.
        if (!Vek::QuestSystem::instance_g) Vek::QuestSystem::OnAfterSceneLoadRuntimeMethod();
        IntractIconManager::Instance();
        frames(2);
    }

    static Vek::QuestSystem& quests() { return *Vek::QuestSystem::instance_g; }
    static void begin(int quest) { Vek::KickStarter::runtimeObjectives().SetObjectiveState(quest, 0); }
    static void take(int item) { Vek::KickStarter::runtimeInventory().Add(item); }
    // A quest without a state gives null here and counts as not complete.
    static bool isComplete(int quest) {
        const Vek::ObjectiveState* state = Vek::KickStarter::runtimeObjectives().GetObjectiveState(quest);
        return state && state->stateType == Vek::ObjectiveStateType::Complete;
    }
    static int current() { return Vek::GlobalVariables::GetIntegerValue(Variable::QuestID); }
    static Vek::Player& mara() { return *Vek::KickStarter::player(); }

private:
    static Content with(Content more, const std::string& items) {
        Content content{
            {"managers/variables.json", fileOfTheCase("managers/variables.json")},
            {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
            {"game.json",
             R"({"layers": ["Default", "Untouchable", "Hotspot", "DistantHotspot", "VirtualGeometry"]})"},
            {"managers/inventory.json", filled(R"({"class": "InventoryManager", $1, "items": [
                {"id": 10, "label": "ticket", "vars": {"quest": 1, "counts": true, "ObjectiveID": 1}},
                {"id": 11, "label": "rubbing", "vars": {"quest": 1, "counts": true, "ObjectiveID": 1}},
                {"id": 12, "label": "tag", "vars": {"quest": 1, "counts": true, "ObjectiveID": 1}},
                {"id": 13, "label": "stone", "vars": {"quest": 1}},
                {"id": 20, "label": "lamp", "vars": {"quest": 2, "counts": true}}, $2], "objectives": [
                {"ID": 1, "title": "Street"}, {"ID": 2, "title": "Room"}, {"ID": 3, "title": "Street/aside"},
                {"ID": 4, "title": "Nothing to find"}]})",
                                               properties, items)}};
        // The caller's files go behind the fixed ones, in their own order.
        content.insert(content.end(), more.begin(), more.end());
        return content;
    }
};
