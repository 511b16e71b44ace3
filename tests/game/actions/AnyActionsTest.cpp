#include "TestGame.h"
#include "game/Author.h"
#include "game/Classes.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Engine;

namespace {

/// Whatever authors write, the game must continue, and the player must regain control once all lists are stopped.
/// Use --gtest_shuffle --gtest_random_seed=N for other lists.
TEST(AnyActions, NeverBreakTheGame) {
    expectWarning();
    Vek::registerClasses();
    registerGame();
    const OwnFolder data;
    Loop loop(
        Settings{.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true});
    ASSERT_TRUE(Scenes::open("items"));
    loop.frames(10);
    Author author(unsigned(testing::UnitTest::GetInstance()->random_seed()));
    for (int round = 0; round < 300; ++round) {
        auto& list = SceneObject::make("List").add<Vek::Cutscene>();
        author.fill(list);
        const Ref<Vek::Cutscene> kept = &list;
        if (author.below(4))
            list.Interact();
        else
            list.Skip();
        loop.frames(author.below(12));
        if (Vek::ActionListManager* manager = Vek::KickStarter::actionListManager()) {
            if (author.below(8) == 0) manager->EndCutscene();
            if (author.below(8) == 0) manager->LoadData(manager->GetSaveData(nullptr));
            if (author.below(8) == 0 && kept) kept->Pause();
            loop.frames(2);
        }
        if (round % 10 == 9) {
            // A scene may be changing or begin a list a little later, some lists continue only after the conversation has
            // ended, and a menu may still fade or lead back to another.
            const auto isFree = [] {
                return !Vek::KickStarter::sceneChanger().IsLoading() &&
                       Vek::KickStarter::stateHandler().gameState() == Vek::GameState::Normal;
            };
            for (int tries = 0; tries < 2 || (tries < 20 && !isFree()); ++tries) {
                if (Vek::PlayerInput* input = Vek::KickStarter::playerInput()) input->EndConversation();
                if (Vek::ActionListManager* manager = Vek::KickStarter::actionListManager())
                    manager->KillAllLists();
                for (Vek::Menu* menu : Vek::PlayerMenus::GetMenus())
                    if (menu->IsBlocking()) menu->TurnOff(false);
                loop.frames(tries == 0 ? 40 : 5);
            }
            ASSERT_TRUE(Vek::KickStarter::hasStateHandler());
            EXPECT_EQ(Vek::KickStarter::stateHandler().gameState(), Vek::GameState::Normal) << round;
        }
        if (kept) destroy(&kept->object());
    }
}

}
