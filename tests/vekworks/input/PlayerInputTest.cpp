#include "vekworks/input/PlayerInput.h"

#include "engine/frame/Time.h"
#include "vekworks/SaveGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/records/MainData.h"

using namespace Vek;
namespace Input = Engine::Input;
using Engine::Vector2;
using Phase = Engine::Touch::Phase;

namespace {

const std::string touchScreen = R"("inputMethod": "TouchScreen")";
const std::string table = R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
    {"action": "Jump", "input": "j"}, {"action": "Vertical", "input": "w"}, {"action": "EndCutscene", "input": "k"}]}]})";

class Played : public VekGame {
public:
    explicit Played(const std::string& settings) : VekGame({{"input/buttons.json", table}}, settings) {
        open("Room");
        frames(30);
    }
    PlayerInput& input() const { return *KickStarter::playerInput(); }
    /// The state of the mouse in the next frames, one letter each.
    std::string clicks(int count) {
        std::string letters;
        for (int i = 0; i < count; ++i) {
            frames();
            letters += "-1R2hL"[int(input().GetMouseState(false))];  // in the order of MouseState
        }
        return letters;
    }
};

}

TEST(PlayerInput, TouchClicksHoldsAndReleases) {
    Played game(touchScreen);
    const auto finger = [](Phase phase, Vector2 place = {300, 200}) { Input::feedTouch(7, phase, place); };
    finger(Phase::Began);
    EXPECT_EQ(game.clicks(6), "1hhhhh");  // at 60 frames per second, the 0.075 s of the click are over
    EXPECT_EQ(game.input().GetMousePosition(), Vector2(300, 200));
    finger(Phase::Ended);
    EXPECT_EQ(game.clicks(3), "L--");
    game.frames(20);

    finger(Phase::Began);
    EXPECT_EQ(game.clicks(1), "1");
    finger(Phase::Ended);
    EXPECT_EQ(game.clicks(1), "-") << "a quick tap has no release of its own";
    finger(Phase::Began);
    EXPECT_EQ(game.clicks(1), "-") << "too soon to be a tap";
    finger(Phase::Ended);
    game.frames(5);
    finger(Phase::Began);
    EXPECT_EQ(game.clicks(1), "2") << "the second within a quarter of a second";
    EXPECT_TRUE(game.input().ClickedRecently(true));
    EXPECT_FALSE(game.input().ClickedRecently(false));
    finger(Phase::Ended);
    game.frames(20);

    finger(Phase::Began);
    game.frames(5);
    Input::feedTouch(8, Phase::Began, {10, 10});
    EXPECT_EQ(game.clicks(1), "R");
}

TEST(PlayerInput, MouseWorksInTouchScreenMode) {
    Played game(touchScreen);
    Input::feedMouse({400, 100});
    Input::feedMouseButton(0, true);
    EXPECT_EQ(game.clicks(2), "1h");
    EXPECT_EQ(game.input().GetMousePosition(), Vector2(400, 100));
    Input::feedMouseButton(0, false);
    game.frames(20);
    Input::feedMouseButton(1, true);
    EXPECT_EQ(game.clicks(2), "R-");
    Input::feedMouseButton(1, false);
    game.frames();
    Input::setMouseActsAsTouch(false);
}

TEST(PlayerInput, TapCountsOnReleaseIfTouchDragsTheCursor) {
    Played game(listed({touchScreen, R"("offsetTouchCursor": true, "touchUpInteractScene": true)"}));
    game.input().mousePosition = {200, 200};
    Input::feedTouch(7, Phase::Began, {600, 600});
    game.frames(3);
    Input::feedTouch(7, Phase::Ended, {600, 600});
    EXPECT_EQ(game.clicks(3), "L-1") << "a short touch is a tap once it is over";
    EXPECT_EQ(game.input().GetMousePosition(), Vector2(200, 200)) << "and moves nothing";
    EXPECT_EQ(game.input().GetMouseState(true), MouseState::Normal);
    game.frames();
    EXPECT_EQ(game.input().GetMouseState(true), MouseState::SingleClick);
}

TEST(PlayerInput, SimulatedButtonCountsOnceAndUnknownOnesNever) {
    Played game("");
    PlayerInput& input = game.input();
    input.SimulateInputButton("Jump");
    EXPECT_TRUE(input.InputGetButtonDown("Jump"));
    EXPECT_FALSE(input.InputGetButtonDown("Jump")) << "once";
    EXPECT_FALSE(input.InputGetButtonDown("Fly"));
    EXPECT_EQ(game.said("Fly"), "");
    EXPECT_FALSE(input.InputGetButtonDown("Fly", true));
    EXPECT_NE(game.said("Cannot find Input button 'Fly' - please define it in"), "");
}

TEST(PlayerInput, LastButtonDelegateOverridesInput) {
    Played game("");
    PlayerInput& input = game.input();
    const int first = input.InputGetButtonDownDelegate.add([](std::string_view) { return true; });
    const int last = input.InputGetButtonDownDelegate.add([](std::string_view name) { return name == "Fly"; });
    input.SimulateInputButton("Jump");
    EXPECT_FALSE(input.InputGetButtonDown("Jump"));
    EXPECT_TRUE(input.InputGetButtonDown("Fly"));
    EXPECT_FALSE(input.InputGetButtonDown(""));
    input.InputGetButtonDownDelegate.remove(first);
    input.InputGetButtonDownDelegate.remove(last);
    EXPECT_TRUE(input.InputGetButtonDown("Jump"));
}

TEST(PlayerInput, PauseResetsDragsAndAxes) {
    Played game(R"("movementMethod": "Drag")");
    PlayerInput& input = game.input();
    Input::feedMouse({100, 100});
    Input::feedMouseButton(0, true);
    game.frames(3);
    EXPECT_EQ(input.GetDragState(), DragState::Player);
    KickStarter::stateHandler().setEnforcePauseMode(true);
    game.frames(3);
    ASSERT_EQ(Engine::Time::delta(), 0);
    input.SimulateInputAxis("Vertical", 0.7f);
    EXPECT_FLOAT_EQ(input.InputGetAxis("Vertical"), 0.7f);
    auto& view = Engine::SceneObject::make("View").add<_Camera>();
    view.isDragControlled = true;
    KickStarter::mainCamera()->SetGameCamera(&view);
    for (int i = 0; i < 12; ++i) {
        Input::feedMouse({100.0f + 20 * float(i), 100});
        game.frames();
        EXPECT_TRUE(std::isfinite(glm::length(input.GetDragVector())));
    }
    EXPECT_EQ(input.InputGetAxis("Vertical"), 0);
}

TEST(PlayerInput, SavesTimeScaleAndCursorState) {
    Played game("");
    PlayerInput& input = game.input();
    input.SetTimeScale(0.5f);
    input.SetInGameCursorState(true);
    MainData record;
    input.SaveMainData(record);
    EXPECT_EQ(record.toggleCursorState, 0);
    input.SetTimeScale(1);
    input.SetTimeScale(0);
    EXPECT_EQ(input.timeScale, 1);
    input.LoadMainData(record);
    EXPECT_EQ(input.timeScale, 0.5f);
    EXPECT_TRUE(input.GetInGameCursorState());
    record.toggleCursorState = 2;
    input.LoadMainData(record);
    EXPECT_FALSE(input.GetInGameCursorState());
}

TEST(PlayerInput, TimeCurveKeepsItsLastValue) {
    Played game("");
    PlayerInput& input = game.input();
    input.SetTimeCurve({{0, 1}, {0.5f, 2}});
    game.frames(10);
    MainData record;
    EXPECT_EQ(input.SaveMainData(record).timeScale, 2) << "saves don't contain the curve";
    game.frames(50);
    EXPECT_FALSE(input.HasTimeCurve());
    EXPECT_EQ(Engine::Time::scale(), 2);
}

TEST(PlayerInput, SceneChangesKeepTheTimeScale) {
    SaveGame game;
    const auto changeTo = [&](const char* scene) {
        KickStarter::sceneChanger().ChangeScene(scene, false);
        game.frames(20);
        ASSERT_EQ(SceneChanger::CurrentSceneName(), scene);
        for (const bool isPaused : {true, false}) {
            KickStarter::stateHandler().setEnforcePauseMode(isPaused);
            game.frames(5);
        }
    };
    KickStarter::playerInput()->SetTimeScale(0.25f);
    game.frames(3);
    changeTo("Hall");
    EXPECT_EQ(Engine::Time::scale(), 0.25f);
    KickStarter::playerInput()->SetTimeCurve({{0, 0.25f}, {0.5f, 1}});
    changeTo("Room");
    game.frames(90);
    EXPECT_EQ(Engine::Time::scale(), 1) << "it goes on to its end";
    KickStarter::playerInput()->SetTimeScale(0.25f);
    KickStarter::RestartGame(true, "Room", true);
    game.frames(5);
    EXPECT_EQ(KickStarter::playerInput()->timeScale, 1);
}
