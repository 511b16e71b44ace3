/*
 * Plays the sample case by random taps and checks that a saved game loads to the same state
 * whatever was going on before. Stroll owns the data folder and the loop, and its begin() replaces
 * the loop while the saves stay. The test first makes four saves and loads each into a fresh loop
 * to learn its expected state. Then it loads them again from random moments of play and compares
 * the lines that state() gives.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>
#include <random>

#include "OwnFolder.h"
#include "RecordLines.h"
#include "engine/files/Files.h"
#include "engine/frame/Loop.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/Device.h"
#include "engine/picture/Renderer.h"
#include "engine/platform/Screen.h"
#include "engine/play/Look.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/Classes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;
using Lines = std::vector<std::string>;

namespace {

/// How much of it is tried: a little with all other tests, much with MOMENTS=200 in the environment.
int moments(int usual) {
    // Text that isn't a number counts as 0, and then no moments are tried after the saves are
    // made.
    const char* wanted = std::getenv("MOMENTS");
    return wanted ? std::atoi(wanted) : usual;
}

/// The sample case in the hands of somebody who taps whatever there is.
class Stroll {
public:
    Stroll() {
        registerClasses();
        registerGame();
        begin();
    }
    // The flag is static and begin() turns it off, so it is turned on again for whatever test
    // comes next.
    ~Stroll() { Engine::Device::fillsPixels = true; }

    /// In a new process.
    void begin() {
        // The old loop must be gone before the new one is built. The assignment alone would build
        // the new one first, with both alive for a while.
        loop.reset();
        loop = std::make_unique<Engine::Loop>(Engine::Settings{
            .content = SOURCE_DIR "/content", .data = data.path, .width = 640, .height = 360, .headless = true});
        Engine::Device::fillsPixels = false;
        // A new process would know no options yet, but this static value outlives the loop.
        Options::optionsData.reset();
        Qarn::Bootup::Bootup::passBy();
        Engine::Scenes::open(Engine::Scenes::nameOf(0));
        frames(30);
    }
    void frames(int count) { loop->frames(count); }

    void tap(Engine::Vector2 place) {
        // The finger stays down for three frames, so that the game sees the press before the
        // release.
        Engine::Input::feedTouch(0, Engine::Touch::Phase::Began, place);
        frames(3);
        Engine::Input::feedTouch(0, Engine::Touch::Phase::Ended, place);
        frames(2);
    }
    int below(int count) { return int(random() % unsigned(count)); }
    void tapSomething() {
        // Begins with a random point of the 640 by 360 screen. There is thus always something to
        // tap, and bare ground gets its share.
        std::vector<Engine::Vector2> places{{below(640), below(360)}};
        // The weight is the number of copies in the list. With one hotspot and one Close button
        // there are 1 + 2 + 9 = 12 entries, and Close is tapped in 9 of 12 cases. Objects without
        // a place on the screen are left out.
        const auto add = [&](const Engine::SceneObject& object, int weight) {
            if (const auto place = Engine::Look::placeOnScreen(object)) places.insert(places.end(), size_t(weight), *place);
        };
        for (const Hotspot* hotspot : Engine::Scenes::findAll<Hotspot>()) add(hotspot->object(), 2);
        for (const Engine::Button* button : Engine::Scenes::findAll<Engine::Button>()) {
            const std::string& name = button->object().name();
            if (name == "Options" || name == "SaveButton" || name == "Load") continue;  // more than the game
            // A button below Tools weighs 1 whatever its name. Elsewhere the buttons that close or
            // go on weigh 9, so the stroll doesn't linger in one box.
            const bool isTool = button->object().root().name() == "Tools";
            add(button->object(), isTool ? 1 : name == "Close" || name == "Go on" ? 9 : 3);
        }
        tap(places[size_t(below(int(places.size())))]);
    }
    void play(int taps) {
        while (taps-- > 0) {
            tapSomething();
            // In half of the cases waits while the game is still free, as on a walk to a hotspot.
            // The limit of 400 frames is for taps that lead to nothing.
            if (below(2))
                for (int i = 0; i < 400 && isFree(); ++i) frames(1);  // until she is there
            // Three of four pauses are shorter than 90 frames, so many taps fall into something
            // that still goes on. The others last up to 399.
            frames(below(4) ? below(90) : below(400));
        }
    }

    static SaveSystem& saves() { return *KickStarter::saveSystem(); }
    static bool isFree() { return KickStarter::stateHandler()->gameState() == GameState::Normal && !KickStarter::sceneChanger()->IsLoading(); }
    void save(int id) {
        SaveSystem::SaveGame(id);
        frames(1);
        // Saving must be over when this returns, because state() reads the file at once.
        saves().FinishSaving();
    }
    void load(int id) {
        // A failed load ends only this method. The test goes on and compares what is there.
        ASSERT_TRUE(SaveSystem::LoadGame(id));
        // Both waits are bounded, so a load that never ends or a player who never rests shows up
        // as a difference and not as a hang.
        for (int i = 0; i < 300 && saves().loadingGame() != LoadingGame::No; ++i) frames(1);
        frames(30);
        for (int i = 0; i < 1200 && KickStarter::player() && KickStarter::player()->charState != CharState::Idle; ++i) frames(1);
        frames(60);
    }

    /// All that a save would hold, and what can be seen.
    Lines state(bool isSeen) {
        // Slot 19 is apart from the slots 1 to 4 of the test, so looking at the state overwrites
        // none of the saves being tried.
        save(19);
        const std::string text = Engine::Files::read("TwentyFifthHour_19.save").value();
        Lines lines = recordLines(SaveSystem::ExtractMainData(text).value());
        const std::vector<SingleLevelData> scenes = SaveSystem::ExtractSceneData(text).value();
        for (const SingleLevelData& scene : scenes)
            for (const std::string& line : recordLines(scene)) lines.push_back(scene.sceneName.text() + "." + line);
        std::erase_if(lines, [](const std::string& line) { return line.find("TimeSamples") != line.npos; });
        for (const GVar& variable : *GlobalVariables::GetAllVars())  // those belong to the player
            if (variable.link == VarLink::CustomScript)
                std::erase_if(lines, [&](const std::string& line) {
                    // The colon ends the number: without it variable 7 would also remove the lines
                    // of 70 to 79.
                    return line.starts_with("mainData.runtimeVariablesData " + std::to_string(variable.id) + ":");
                });
        lines.push_back("state " + std::to_string(int(KickStarter::stateHandler()->gameState())));
        lines.push_back("time " + std::to_string(Engine::Time::scale()));
        lines.push_back("keys " + VekInputBridge::GetNowEnabledMapName());
        for (const auto& scene : Engine::Scenes::loaded()) lines.push_back("scene " + scene->name());
        // The test asks for the visible objects only when loading reloads the scene. Otherwise the
        // saved data, state, time scale, key map and scene names are compared.
        if (!isSeen) return lines;
        for (const Engine::Renderer* one : Engine::Scenes::findAll<Engine::Renderer>())
            if (one->isActive()) lines.push_back("seen " + one->object().path());
        for (const Engine::Graphic* one : Engine::Scenes::findAll<Engine::Graphic>())
            if (one->isActive()) lines.push_back("seen " + one->object().path());
        return lines;
    }

    std::mt19937 random;

private:
    // Outlives each loop: begin() keeps it, so that earlier saves can be loaded, and as it is
    // declared first it is destroyed last.
    const OwnFolder data;
    std::unique_ptr<Engine::Loop> loop;
};

// Compares how often each line occurs and ignores the order. A line that stands twice in expected
// and once in seen is given twice with "- "; what is only in seen gets "+ ".
std::string difference(const Lines& expected, const Lines& seen) {
    std::string text;
    // One limit for both directions: after 12 missing lines no added ones are shown.
    int left = 12;
    for (const auto& [from, to, mark] : {std::tuple(&expected, &seen, "- "), {&seen, &expected, "+ "}})
        for (const std::string& line : *from)
            if (std::ranges::count(*to, line) < std::ranges::count(*from, line) && left-- > 0) text += mark + line.substr(0, 300) + "\n";
    return text;
}

}

TEST(AnyMoment, ALoadedGameIsAsItWasSaved) {
    for (const bool reloads : {true, false}) {
        Stroll game;
        game.random.seed(25);
        const int count = moments(6), saves = 4;
        for (int id = 1; id <= saves; ++id) {
            // Plays six taps at a time until the game is free, so no save is made in the middle of
            // a conversation or a scene change.
            do game.play(6); while (!game.isFree());
            game.save(id);
        }
        std::vector<Lines> expected(saves + 1);
        // What is expected comes from a load into a fresh game, where nothing played before can
        // have left a trace. Index 0 stays unused, as the slots begin at 1.
        for (int id = 1; id <= saves; ++id) {
            game.begin();
            // Set after begin() and before load(), because begin() starts the whole game anew.
            KickStarter::settingsManager()->reloadSceneWhenLoading = reloads;
            game.load(id);
            expected[size_t(id)] = game.state(reloads);
        }
        for (int i = 0; i < count; ++i) {
            // Unlike before a save, nothing waits here for the game to be free: the load may fall
            // into a conversation, a menu or a walk.
            game.play(1 + game.below(8));
            const int id = 1 + game.below(saves);
            // Must be read before the load, which replaces the scene and the state that it names.
            std::string before = SceneChanger::CurrentSceneName() + " " + std::to_string(int(KickStarter::stateHandler()->gameState()));
            for (const Engine::SceneObject* root : Engine::Scenes::persistent().roots()) if (root->isActive() && root->get<Engine::Canvas>()) before += " " + root->name();
            // Printed at once, so the moment is known even if the load brings down the process and
            // gtest reports no trace.
            std::cerr << "AT " << before << "\n";
            SCOPED_TRACE("moment " + std::to_string(i) + ", " + before + ", save " + std::to_string(id));
            game.load(id);
            const std::string differs = difference(expected[size_t(id)], game.state(reloads));
            EXPECT_EQ(differs, "");
            // Starts anew after a difference, so that what was left behind doesn't fail the
            // following moments too.
            if (!differs.empty()) {
                game.begin();
                KickStarter::settingsManager()->reloadSceneWhenLoading = reloads;
            }
        }
    }
}
