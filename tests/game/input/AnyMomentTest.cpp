/*
 * Plays for varying lengths of time and then loads a save or starts a new game, to check that the
 * state afterwards doesn't depend on what came before. Both tests first record reference states,
 * then repeat playing, interrupting and comparing. Stroll drives the game and reports its state as
 * lines, so a failure shows what differs.
 */
#include <gtest/gtest.h>

#include "engine/play/Look.h"
#include "engine/scene/Scenes.h"
#include "game/Stroll.h"
#include "game/input/GameReset.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Vek;

namespace {

/// The number of attempts: a few in normal test runs, or the value of MOMENTS in the environment.
int moments(int usual) {
    const char* wanted = std::getenv("MOMENTS");
    // Text that is no number gives 0, and the loops then make no attempt.
    return wanted ? std::atoi(wanted) : usual;
}

std::string here() {
    return SceneChanger::CurrentSceneName() + ", state " +
           std::to_string(int(KickStarter::stateHandler().gameState()));
}

/// False on the title, where a session may end and saving is impossible.
bool isAbout() {
    const Player* player = KickStarter::player();
    return player && Engine::Look::placeOnScreen(player->transform().position());
}

/// While the scene is changing, a load is refused; it must work afterwards.
void load(Stroll& game, int id) {
    if (KickStarter::sceneChanger().IsLoading()) {
        const std::string left = SceneChanger::CurrentSceneName();
        // The result is ignored, as a refusal is expected here. The scene change under way must
        // still finish, which the different name proves.
        SaveSystem::LoadGame(id);
        for (int i = 0; i < 300 && KickStarter::sceneChanger().IsLoading(); ++i) game.frames(1);
        EXPECT_NE(SceneChanger::CurrentSceneName(), left);
        game.frames(game.below(30));
    }
    EXPECT_TRUE(SaveSystem::LoadGame(id));
    game.settle();
}

}

TEST(AnyMoment, LoadingRestoresTheSavedState) {
    constexpr int saves = 3;
    for (const bool reloads : {true, false}) {
        SCOPED_TRACE(reloads ? "reloads" : "stays");
        Stroll game(SOURCE_DIR "/content");
        const auto begin = [&] {
            game.begin();
            KickStarter::settingsManager().reloadSceneWhenLoading = reloads;
        };
        for (int id = 1; id <= saves; ++id) {
            int tries = 0;
            // Save number id is made in scene id - 1. If she isn't free or not on the screen after
            // playing, the scene starts over, with at most 20 tries.
            do {
                KickStarter::sceneChanger().ChangeScene(Engine::Scenes::nameOf(id - 1), true);
                game.settle();
                game.play(5);
            } while (!(Stroll::isFree() && isAbout()) && ++tries < 20);
            game.save(id);
        }
        // Index 0 stays empty, since saves count from 1. The expected states come from loading
        // into a fresh game, so later loads are compared with another load and not with the moment
        // of saving.
        Stroll::Lines expected[saves + 1];
        for (int id = 1; id <= saves; ++id) {
            begin();
            load(game, id);
            expected[id] = game.state(reloads);
        }
        for (int i = 0, count = moments(4); i < count; ++i) {
            game.play(1 + game.below(8));
            const int id = 1 + game.below(saves);
            SCOPED_TRACE("moment " + std::to_string(i) + ": save " + std::to_string(id) + " from " + here());
            load(game, id);
            const std::string difference = Stroll::difference(expected[id], game.state(reloads));
            EXPECT_EQ(difference, "");
            // A fresh start keeps one failure from spoiling the following attempts.
            if (!difference.empty()) begin();
        }
    }
}

/// With Mara alone, and with two player characters who have separate inventories.
TEST(AnyMoment, NewGamesStartFromTheInitialState) {
    const OwnFolder sisters;
    const auto over = std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing;
    std::filesystem::copy(SOURCE_DIR "/content", sisters.path, over);
    // The second copy overwrites files of the same name, so this content is the usual one with the
    // sisters' files on top.
    std::filesystem::copy(SOURCE_DIR "/tests/data/sisters", sisters.path, over);
    for (const std::string& content : {std::string(SOURCE_DIR "/content"), sisters.path}) {
        SCOPED_TRACE(content);
        Stroll game(content);
        const Stroll::Lines first = game.state();
        // The usual 4 moments give 2 rounds, the first through ResetGame() and the second through
        // RestartGame().
        for (int i = 0, count = moments(4) / 2; i < count; ++i) {
            if (i == 0)  // once while another character is active
                KickStarter::sceneChanger().ChangeScene(Engine::Scenes::nameOf(1), true);
            game.play(1 + game.below(12));
            SCOPED_TRACE("moment " + std::to_string(i) + " from " + here());
            if (i % 2)
                KickStarter::RestartGame(true, Engine::Scenes::nameOf(0), true);
            else
                GameReset::ResetGame(Engine::Scenes::nameOf(0));
            game.settle();
            EXPECT_EQ(Stroll::difference(first, game.state()), "");
        }
    }
}
