/*
 * Checks the ways back to the start of the game, by keys, by the back key and by direct calls,
 * along with closing the window and the countdown. The fixture adds a title, a start scene and a
 * street to the usual room and configures GameReset and the back key, which both sit on the
 * VekInputBridge instance. Tests press keys, let time pass and look at the active scene, key map,
 * toast or time scale. Reset keys are ignored shortly after a scene opens, so the waits between
 * the steps matter.
 */
#include <filesystem>

#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "engine/ui/Label.h"
#include "game/ScreenInputsGame.h"
#include "game/input/AndroidBackKeyBehaviour.h"
#include "game/input/GameReset.h"
#include "game/input/MenuState.h"
#include "game/input/TimerManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Back = Qarn::Inputs::AndroidBackKeyBehaviour;

namespace {

constexpr int endings = 101;  // the variable in which the timer's list counts its runs

/// A room, a title and the scene that resets lead to. The back key first asks to be pressed again.
class ResetScenes : public ScreenInputsGame {
public:
    explicit ResetScenes(const std::string& objects = "")
        : ScreenInputsGame(
              R"({"class": "Menu", "title": "Options_InGame_Mobile", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100},
                  {"class": "Menu", "id": 90, "title": "Unsaved", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100, "appearType": "Manual"},
                  {"class": "Menu", "id": 91, "title": "UnsavedAtEnd", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100, "appearType": "Manual"})",
              objects,
              {{"scenes/0_Title.json", scene(R"({"name": "Button_load"}, {"name": "line_load"})")},
               {"scenes/Begin.json", scene()},
               {"scenes/Street.json", scene()},
               {"managers/speech.json",
                R"({"class": "SpeechManager", "languages": [{"name": "a"}], "lines": [{"lineID": 7, "text": "once more"}]})"},
               {"managers/variables.json",
                R"({"class": "VariablesManager", "vars": [{"id": 101, "type": "Integer"}]})"},
               {"open.json", R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [
                                {"class": "ActionMenuState", "changeType": "TurnOnMenu", "menuToChange": "Options_InGame_Mobile"}]})"},
               {"menus/toast.json",
                R"({"class": "Template", "object": {"name": "Toast", "components": [{"class": "Canvas"}, {"class": "Label"}]}})"}}) {
        reset().changeSceneName = "Begin";
        reset().titleSceneName = "0_Title";
        back().toastLineIdForKeys_ = 7;
        back().optionActionList_ = Assets::load<Vek::ActionListAsset>("open");
    }
    GameReset& reset() { return *VekInputBridge::instance->get<GameReset>(); }
    Back& back() { return *VekInputBridge::instance->get<Back>(); }
    static std::string here() { return Scenes::active().name(); }
    static std::string toast() {
        return Back::AndroidToast::toast_g_ ? Back::AndroidToast::toast_g_->get<Label>()->text : "";
    }
    void go(const char* scene) {
        open(scene);
        frames(3);
    }
};

const std::initializer_list<std::string_view> together = {"left ctrl", "left shift", "left alt", "backspace"};

}

TEST(GameReset, ReturnsToStartByKeysExceptOnTheTitle) {
    ResetScenes game;
    game.press({"left ctrl", "left shift", "backspace"});
    game.frames(5);
    EXPECT_EQ(game.here(), "Room");
    // Skipping is switched on before the reset, so the time scale of 1 afterwards shows that no
    // speed-up is carried into the new game.
    Vek::KickStarter::dialog()->SwitchSkip();
    game.press(together);
    game.frames(5);
    EXPECT_EQ(game.here(), "Begin");
    EXPECT_EQ(Time::scale(), 1);

    game.go("Street");
    game.press(together);  // too early again
    game.frames(5);
    EXPECT_EQ(game.here(), "Street");
    // The key goes down while resets are still ignored, and being held it works without a second
    // press once that time is over.
    game.hold("f12");
    game.seconds(1.2f);  // still held when the scene opens
    EXPECT_EQ(game.here(), "Begin");
    game.hold("f12", false);

    game.go("0_Title");
    // Two seconds rule out that the keys merely come too early. On the title they have no effect,
    // while the direct call below still works.
    game.seconds(2);
    game.press(together);
    game.frames(5);
    EXPECT_EQ(game.here(), "0_Title");
    GameReset::ResetGame("Begin");  // as after an error
    game.frames(5);
    EXPECT_EQ(game.here(), "Begin");
}

TEST(GameReset, TheWindowAsksBeforeItClosesUnsaved) {
    expectWarning("could not be written");
    ResetScenes game;
    game.go("Street");
    const std::string file = Vek::SaveSystem::SaveFileHandler().GetSaveFilename(0, 0);
    // A folder with something in it stands where the save file belongs, so writing fails and the
    // progress stays unsaved.
    std::filesystem::create_directories(Files::folder() + "/" + file + "/inTheWay");
    Vek::SaveSystem::SaveAutoSave();
    game.frames(5);
    // The first attempt to close is refused and brings up the menu for the end of the game.
    // MayLeave() still refuses after that, but a second attempt to close goes through.
    EXPECT_FALSE(GameReset::MayClose());
    game.frames(2);
    EXPECT_TRUE(IsMenuOn("UnsavedAtEnd"));
    EXPECT_FALSE(IsMenuOn("Unsaved"));
    EXPECT_FALSE(GameReset::MayLeave());
    EXPECT_TRUE(GameReset::MayClose()) << "a second time is an answer";
}

TEST(GameReset, WaitsUntilTheSceneHasLoaded) {
    ResetScenes game;
    ASSERT_TRUE(Vek::KickStarter::sceneChanger().ChangeScene("Street", true));
    // The reset comes while Street is loading. It must neither get lost nor break into the change,
    // so the game has to arrive in Begin a few frames later.
    game.reset().ResetGame();
    EXPECT_TRUE(Vek::KickStarter::sceneChanger().IsLoading());
    game.frames(10);
    EXPECT_EQ(game.here(), "Begin");
}

TEST(GameReset, SpeedsUpWhileItsKeyIsHeldInDebugMode) {
    ResetScenes game;
    game.hold("1");
    EXPECT_EQ(Time::scale(), 1);
    game.hold("1", false);
    game.reset().isDebug = true;
    game.hold("left ctrl");
    // Together with ctrl the key doesn't speed anything up. Once ctrl is released, 1 works without
    // being pressed again, as it is still down.
    game.hold("1");
    EXPECT_EQ(Time::scale(), 1);
    game.hold("left ctrl", false);
    game.frames();
    EXPECT_EQ(Time::scale(), 10);
    EXPECT_TRUE(Vek::KickStarter::dialog()->isSkip);
    game.hold("1", false);
    game.frames();
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_FALSE(Vek::KickStarter::dialog()->isSkip);
}

TEST(BackKey, ActsByCurrentSceneAndKeyMap) {
    ResetScenes game;
    using Type = Back::ActionType;
    struct Case {
        const char *scene, *category;
        Type expected;
    };
    // Scene and key map decide together. The map Menu gives None in both scenes, and
    // MoveTaskToBack needs the title scene with the map Title. The remaining pairs lead back to
    // the title.
    for (const Case& c : {Case{"Room", "InGame", Type::BackToTitle},
                          {"Room", "Title", Type::BackToTitle},
                          {"Room", "Menu", Type::None},
                          {"0_Title", "Title", Type::MoveTaskToBack},
                          {"0_Title", "Menu", Type::None},
                          {"0_Title", "InGame", Type::BackToTitle}}) {
        if (game.here() != c.scene) game.go(c.scene);
        game.changeMap(c.category);
        EXPECT_EQ(game.back().canMoveTaskToBack(), c.expected) << c.scene << " " << c.category;
    }
    // The last case left BackToTitle in force, so None comes from Block() here. The block wears
    // off by itself within two frames.
    Back::Block();
    EXPECT_EQ(game.back().canMoveTaskToBack(), Type::None);
    game.frames(2);
    EXPECT_NE(game.back().canMoveTaskToBack(), Type::None);
}

TEST(BackKey, ReturnsToStartWhenPressedTwice) {
    ResetScenes game;
    game.changeMap("InGame");
    game.frames();
    game.press("escape");
    EXPECT_EQ(game.toast(), "once more");
    game.seconds(2.5f);
    EXPECT_EQ(game.toast(), "");
    // Presses 0.2 seconds apart don't count as an answer. After the last of them 1.7 seconds pass,
    // and then a press is accepted, so the answer may come neither too soon nor after the toast
    // has gone.
    for (int i = 0; i < 4; ++i) {  // wildly
        game.press("escape");
        game.seconds(0.2f);
    }
    EXPECT_EQ(game.toast(), "once more");
    game.seconds(1.5f);
    EXPECT_EQ(game.here(), "Room");
    game.press("escape");
    game.frames(5);
    EXPECT_EQ(game.here(), "Begin");
    EXPECT_EQ(game.toast(), "");

    game.back().toastLineIdForKeys_ = 8;
    game.changeMap("InGame");
    game.frames();
    game.press("escape");
    EXPECT_EQ(game.toast(), "");
    EXPECT_NE(game.said("no line 8"), "");
}

TEST(BackKey, RestoresTheKeyMapAfterOptionsClose) {
    ResetScenes game;
    game.back().ingameActionType_ = Back::ActionType::Setting;
    const auto open = [&] {
        game.changeMap("Title");
        game.frames();
        game.press("escape");
        game.frames(2);
        EXPECT_EQ(game.state("Options_InGame_Mobile"), "on");
        VekInputBridge::ChangeMap("Menu", game.menu("Options_InGame_Mobile").RuntimeCanvas());
        EXPECT_EQ(game.keymap(), "Default, Menu");
    };
    open();
    game.menu("Options_InGame_Mobile").TurnOff();
    EXPECT_EQ(game.keymap(), "Default, Title");
    open();
    // The map Title is still waiting to be restored here. The reset has to drop it, or it could
    // replace InGame in the new game.
    GameReset::ResetGame("Begin");  // the game ends while the options are open
    game.frames(5);
    game.changeMap("InGame");
    EXPECT_EQ(game.keymap(), "Default, InGame");
}

TEST(TimerManager, CountsDownAndThenRunsItsList) {
    ResetScenes game(
        R"({"name": "TimerManager", "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "Label"},
        {"class": "TimerManager", "timerText": "TimerManager", "timerCanvasGroup": "TimerManager"},
        {"class": "Interaction", "actions": [{"class": "ActionVarSet", "variableID": 101, "setVarMethod": "IncreaseByValue", "intValue": 1}]}]})");
    TimerManager& timer = *TimerManager::s_Instance();
    // The text counts as shown just at full opacity, so a hidden timer gives an empty string
    // whatever its label says.
    const auto shown = [&] { return timer.get<CanvasGroup>()->alpha == 1 ? timer.get<Label>()->text : ""; };
    const auto ended = [] { return Vek::GlobalVariables::GetIntegerValue(endings); };
    EXPECT_EQ(timer.timeLimit, 1200);  // set by GameReset
    EXPECT_EQ(shown(), "");

    timer.Initialize(90);
    timer.StartTimer();
    Time::setScale(0);  // the timer runs in pauses too
    game.frames(2);
    // Seconds are rounded up: 90 still reads 01:30 after two frames, and the last half second
    // reads 00:01.
    EXPECT_EQ(shown(), "01:30");
    game.seconds(1);
    EXPECT_EQ(shown(), "01:29");
    game.go("0_Title");
    EXPECT_FALSE(Scenes::findObject("Button_load"));
    EXPECT_FALSE(Scenes::findObject("line_load"));
    // The limit of 6000 frames ends the loop even if the timer doesn't stop. While it is running,
    // 00:00 must not be seen.
    for (int i = 0; i < 100 * 60 && timer.timerRunning; ++i) {
        EXPECT_NE(shown(), "00:00");
        if (timer.timeRemaining < 0.5f) {
            EXPECT_EQ(shown(), "00:01");
        }
        game.frames();
    }
    Time::setScale(1);
    game.frames(2);
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(ended(), 1);

    timer.StartTimer();
    // The counter was 1 before, so the 0 below shows that the reset cleared the variable and that
    // the interrupted countdown didn't run its list.
    GameReset::ResetGame("Begin");
    game.seconds(1);
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(ended(), 0);  // a new game starts without running a list
}
