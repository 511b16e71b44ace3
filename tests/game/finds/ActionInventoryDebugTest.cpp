#include "game/HudGame.h"
#include "game/OneAction.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"

using Vek::KickStarter;

TEST(ActionInventoryDebug, GivesItemsOfAllQuestsSoFar) {
    HudGame game;
    runAction<Vek::ActionInventoryDebug>([](auto& action) { action.objectiveID = 1; });
    const auto count = [](int item) { return KickStarter::runtimeInventory().GetCount(item); };
    EXPECT_EQ(count(10) + count(11) + count(12) + count(13), 4);
    EXPECT_EQ(count(20), 0);
    EXPECT_EQ(game.current(), 2);
    EXPECT_TRUE(IsSet(Variable::HasDocuments) && IsSet(Variable::HasGlasses) && IsSet(Variable::HasDocumentMenu));
}
