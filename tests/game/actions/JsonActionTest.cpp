#include "vekworks/actionlist/JsonAction.h"

#include "game/Author.h"
#include "game/ScreenInputsGame.h"

/// With random values in their fields.
TEST(JsonAction, CopiesEveryKindOfAction) {
    ScreenInputsGame game("");
    Author author(7);
    author.isThorough = true;
    for (const Vek::ActionType& kind : Vek::KickStarter::actionsManager().AllActions) {
        const auto original = author.any(kind.fileName);
        const auto copy = Vek::JsonAction::CreateCopy(*original);
        ASSERT_TRUE(copy) << kind.fileName;
        EXPECT_EQ(&copy->type(), &original->type());
        EXPECT_EQ(Vek::JsonAction::Of(*copy).jsonData, Vek::JsonAction::Of(*original).jsonData) << kind.fileName;
        EXPECT_EQ(copy->endings.size(), original->endings.size());
    }
    EXPECT_FALSE(Vek::JsonAction("Hotspot", "{}", 0).CreateAction());
    EXPECT_TRUE(Vek::JsonAction("ActionPause", "broken", 1).CreateAction());
}
