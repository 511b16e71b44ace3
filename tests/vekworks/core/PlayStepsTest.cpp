/*
 * Checks how expectations given as words are judged against a game with one menu, one item and one
 * objective. One that names real things but doesn't hold yet gets a description of what is there
 * instead, while a wrong one throws, so a typing mistake can't pass for something that has yet to
 * happen.
 */
#include "vekworks/play/PlaySteps.h"

#include "engine/play/Play.h"
#include "vekworks/MenusGame.h"

using namespace Vek;

TEST(PlaySteps, MisspeltExpectationsAreReported) {
    MenusGame game(
        R"({"class": "Menu", "title": "Pause"})", "",
        {{"managers/inventory.json", R"({"class": "InventoryManager", "items": [{"id": 1, "label": "Lamp"}],
                         "objectives": [{"ID": 1, "title": "Find the stop"}]})"}});
    addPlaySteps();
    // The fifth pair misspells nothing: it leaves out the objective's state, which must throw too.
    const std::pair<Engine::Play::Words, Engine::Play::Words> cases[] = {
        {{"state", "Paused"}, {"state", "Pause"}},
        {{"menu", "Pause", "on"}, {"menu", "Puase", "on"}},
        {{"menu", "Pause", "locked"}, {"menu", "Pause", "lokced"}},
        {{"held", "Lamp"}, {"held", "Lmap"}},
        {{"objective", "Find the stop", "Started"}, {"objective", "Find the stop"}},
        {{"objective", "Find the stop", "Completed"}, {"objective", "Find the stop", "Complete"}}};
    for (const auto& [right, misspelt] : cases) {
        EXPECT_NE(Engine::Play::seenInsteadOf(right), "") << testing::PrintToString(right);
        EXPECT_THROW(Engine::Play::seenInsteadOf(misspelt), std::invalid_argument)
            << testing::PrintToString(misspelt);
    }
}
