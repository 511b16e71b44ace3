/*
 * Runs the debug inventory action for one objective and checks that it hands out the items of the
 * quests so far, leaves out the lamp and does not make that objective the current one.
 */
#include "game/HudGame.h"
#include "game/OneAction.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"

using Vek::KickStarter;

TEST(ActionInventoryDebug, GivesItemsOfAllQuestsSoFar) {
    HudGame game;
    runAction<Vek::ActionInventoryDebug>([](auto& action) { action.objectiveID = HudGame::street; });
    const auto count = [](int item) { return KickStarter::runtimeInventory().GetCount(item); };
    for (const int item : {game.ticket, game.rubbing, game.tag, game.stone}) EXPECT_EQ(count(item), 1) << item;
    EXPECT_EQ(count(game.lamp), 0);
    EXPECT_EQ(game.current(), game.room);
    EXPECT_TRUE(IsSet(Variable::HasDocuments) && IsSet(Variable::HasGlasses) && IsSet(Variable::HasDocumentMenu));
}
