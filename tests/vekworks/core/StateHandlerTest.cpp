/*
 * Tests the component that picks the game state and drives the others in the frame, after it and
 * in the physics step. Some tests change one condition at a time and read back the state, the
 * clock, the sound or the state events, with frames run in between where an effect waits for them.
 * Others plant small components that write a word or change the set of objects when updated, so
 * order, skipped systems and objects that come and go can be checked afterwards. Their records
 * live outside the objects and have to be cleared before each measurement.
 */
#include <malloc.h>

#include <optional>

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/sound/Audio.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/DragBase.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;
namespace Scenes = Engine::Scenes;

namespace {

/// Switches other components on and off, and creates and destroys some, during a walk over all of them.
class Restless : public Char {
public:
    COMPONENT(Restless)
    static inline int steps = 0;
    void _Update() override { act(); }
    void _LateUpdate() override { act(); }
    // The object picked may be this one, and case 4 destroys it at once, so the step is counted
    // first and nothing touches a member after the switch. The search includes objects that are
    // switched off; without them cases 1 and 2 could wake nobody.
    void act() {
        ++steps;
        const auto all = Scenes::findAll<Restless>(true);
        Engine::SceneObject& other = all[size_t(rand()) % all.size()]->object();
        // Copies are made only below 40 and objects destroyed only above 5, so the crowd neither
        // dies out nor grows without end.
        switch (rand() % 5) {
            case 0:
                other.setActive(false);
                break;
            case 1:
            case 2:
                other.setActive(true);
                break;
            case 3:
                if (all.size() < 40) Engine::SceneObject::copy(other);
                break;
            case 4:
                if (all.size() > 5) Engine::destroyNow(&other);
                break;
        }
    }
};

}

TEST(StateHandler, FirstMatchingRuleSetsTheGameState) {
    VekGame game;
    game.open("Room");
    game.frames(4);
    StateHandler& states = KickStarter::stateHandler();
    auto& conversation = Engine::SceneObject::make("Talk").add<Conversation>();
    // Each state takes priority over those set before it.
    EXPECT_EQ(states.gameState(), GameState::Normal);
    KickStarter::playerInput()->pendingOptionConversation = &conversation;
    EXPECT_EQ(states.gameState(), GameState::DialogOptions);
    EXPECT_FALSE(states.IsInGameplay());
    // IsInGameplay is more than a comparison with Normal: with this setting, pending dialogue
    // options count as gameplay too.
    KickStarter::settingsManager().allowGameplayDuringConversations = true;
    EXPECT_TRUE(states.IsInGameplay());
    KickStarter::setPlayer(&Engine::SceneObject::make("Mara").add<Player>());
    auto& door = Engine::SceneObject::make("Door").add<Hotspot>();
    door.transform().setPosition({9, 0, 0});
    door.useButtons.resize(1);
    door.useButtons[0].playerAction = PlayerAction::WalkTo;
    door.useButtons[0].isBlocking = true;
    KickStarter::playerInteraction()->UseHotspot(&door);
    EXPECT_EQ(states.gameState(), GameState::Cutscene);
    // The interaction has to end first, or the next Cutscene could come from it and not from the
    // overlay.
    KickStarter::playerInteraction()->StopInteraction();
    KickStarter::mainCamera()->overlayFrames = 1;
    EXPECT_EQ(states.gameState(), GameState::Cutscene);
    states.setEnforcePauseMode(true);
    EXPECT_EQ(states.gameState(), GameState::Paused);
    KickStarter::TurnOffVek();
    // Switched off, all four queries are false, even IsPaused with the pause still enforced. The
    // pause isn't forgotten and shows again after TurnOnVek.
    EXPECT_FALSE(states.IsPaused() || states.IsInCutscene() || states.IsInGameplay() || states.CanRun());
    KickStarter::TurnOnVek();
    EXPECT_TRUE(states.IsPaused());
}

TEST(StateHandler, PauseStopsTimeAndSoundThenRestoresThem) {
    VekGame game;
    game.open("Room");
    game.frames(3);
    std::vector<std::string> changes;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnExitGameState.add(&listener,
                                      [&](GameState s) { changes.push_back("exit " + std::to_string(int(s))); });
    EventManager::OnEnterGameState.add(&listener,
                                       [&](GameState s) { changes.push_back("enter " + std::to_string(int(s))); });

    // A scale other than 1 shows that the end of the pause brings back this value and not a fixed
    // 1.
    KickStarter::playerInput()->timeScale = 0.5f;
    KickStarter::stateHandler().setEnforcePauseMode(true);
    game.frames(2);
    // The numbers are GameState values: 0 is left and 3 entered. Two frames ran, but the change is
    // told once, exit before enter.
    EXPECT_EQ(changes, (std::vector<std::string>{"exit 0", "enter 3"}));
    EXPECT_EQ(Engine::Time::scale(), 0);
    EXPECT_TRUE(Engine::Audio::isPaused());
    const double stoodStill = Engine::Time::now();
    game.frames(10);
    EXPECT_EQ(Engine::Time::now(), stoodStill);

    KickStarter::stateHandler().setEnforcePauseMode(false);
    game.frames();
    EXPECT_EQ(Engine::Time::scale(), 0.5f);
    EXPECT_FALSE(Engine::Audio::isPaused());
    EXPECT_EQ(changes.size(), 4u);

    KickStarter::stateHandler().setEnforcePauseMode(true);
    game.frames(2);
    // Whatever the restart resets, ending the pause afterwards must still set the sound going.
    KickStarter::RestartGame(true, "", true);
    game.frames(2);
    KickStarter::stateHandler().setEnforcePauseMode(false);
    game.frames(2);
    EXPECT_FALSE(Engine::Audio::isPaused()) << "after a restart in the middle of a pause too";
}

namespace {

/// A game that starts with a menu in front.
class PausesAtOnce : public Engine::Component {
public:
    COMPONENT(PausesAtOnce)
    void onFrame() override { KickStarter::stateHandler().setEnforcePauseMode(true); }
};

}

TEST(StateHandler, PauseAtStartTakesEffectAfterTheFirstFrame) {
    // The class must be registered before the scene that names it is opened.
    Engine::Classes::all().add<PausesAtOnce>();
    VekGame game(
        {{"scenes/Menu.json", VekGame::scene(R"({"name": "Menu", "components": [{"class": "PausesAtOnce"}]})")}});
    game.open("Menu");
    // Opening the scene has already run the component's onFrame, so the state is paused, but the
    // time scale follows only with the next frame.
    EXPECT_TRUE(KickStarter::stateHandler().IsPaused());
    EXPECT_EQ(Engine::Time::scale(), 1);
    game.frames();
    EXPECT_EQ(Engine::Time::scale(), 0);
}

TEST(StateHandler, ObjectsMayBeAddedOrRemovedDuringAFrame) {
    Engine::Classes::all().add<Restless>();
    VekGame game;
    game.open("Room");
    game.frames();
    for (int i = 0; i < 20; ++i) Engine::SceneObject::make("Restless").add<Restless>();
    Restless::steps = 0;
    game.frames(300);
    EXPECT_GT(Restless::steps, 300);
    const auto present = Scenes::findAll<Restless>();
    // Objects destroyed or switched off must have left the list, and copies must have joined it.
    // The sizes can be compared because the only characters made here are Restless ones.
    EXPECT_EQ(KickStarter::stateHandler().characters.size(), present.size());
    EXPECT_TRUE(game.log.empty());
}

namespace {

std::string steps;

class Handle : public DragBase {
public:
    COMPONENT(Handle)
    void UpdateMovement() override { steps += "handle "; }
    void _FixedUpdate() override { steps += "handle "; }
};
class Bell : public Sound {
public:
    COMPONENT(Bell)
    void _Update() override {
        steps += "bell ";
        throw std::runtime_error("cracked");  // must not affect the others
    }
};
class View : public _Camera {
public:
    COMPONENT(View)
    void _Update() override { steps += "view "; }
};
// Player and cat differ only in what IsPlayer returns and in their word, so the player system's
// switch can tell them apart by IsPlayer alone.
template <bool isPlayer>
class Figure : public Char {
public:
    COMPONENT(Figure)
    bool IsPlayer() const override { return isPlayer; }
    void _Update() override { steps += isPlayer ? "player " : "cat "; }
    void _LateUpdate() override { _Update(); }
    void _FixedUpdate() override { _Update(); }
};

}

TEST(StateHandler, ForgetsMembersDestroyedWithoutBeingRemoved) {
    LiveSet<Container> set;
    // An optional keeps its value in place, so each container has an address of its own and a
    // stale entry can't be hidden by a later container at the same spot. The vector is allocated
    // before the heap is first measured and doesn't count.
    std::vector<std::optional<Container>> places(10'000);
    const size_t before = mallinfo2().uordblks;
    for (auto& place : places) {
        set.add(&place.emplace());
        place.reset();
    }
    // This allows 5 bytes for each container. Keeping just an 8-byte pointer for each would take
    // 80,000 and fail.
    EXPECT_LT(mallinfo2().uordblks, before + 50'000);
}

TEST(StateHandler, UpdatesInOrderAndSkipsDisabledSystems) {
    expectWarning("cracked");
    VekGame game;
    game.open("Room");
    StateHandler& states = KickStarter::stateHandler();
    auto& things = Engine::SceneObject::make("Things");
    // The components are added in another order than the one expected of a frame, so that order
    // must come from the handler.
    things.add<View>();
    things.add<Figure<true>>();
    things.add<Figure<false>>();
    things.add<Bell>();
    things.add<Handle>();
    // Runs a single pass directly, without the rest of a frame, and returns only the words written
    // by it.
    const auto stepsOf = [&](void (StateHandler::*pass)()) {
        steps.clear();
        (states.*pass)();
        return steps;
    };
    // Each case holds a switch and the words expected of the three passes while it is off; the
    // first switches nothing. The handle comes first in a frame but last in a physics step. A
    // scene change under way silences only the frame pass.
    const struct {
        std::function<void(bool)> turn;
        std::string frame, afterFrame, physicsStep;
    } cases[] = {
        {[](bool) {}, "handle bell player cat view ", "player cat ", "player cat handle "},
        {[&](bool on) { states.SetPlayerSystem(on); }, "handle bell cat view ", "cat ", "cat handle "},
        {[&](bool on) { states.SetCameraSystem(on); }, "handle bell player cat ", "player cat ",
         "player cat handle "},
        {[&](bool on) { states.SetVekState(on); }, "", "", ""},
        {[](bool on) {
             SceneChanger& scenes = KickStarter::sceneChanger();
             if (on)
                 scenes.StopLoading();
             else
                 scenes.ChangeScene("Room", false, true);
         },
         "", "player cat ", "player cat handle "},
    };
    for (const auto& [turn, frame, afterFrame, physicsStep] : cases) {
        turn(false);
        EXPECT_EQ(stepsOf(&StateHandler::onFrame), frame);
        EXPECT_EQ(stepsOf(&StateHandler::onAfterFrame), afterFrame);
        EXPECT_EQ(stepsOf(&StateHandler::onPhysicsStep), physicsStep);
        // The cases share one game, so each switch is put back before the next.
        turn(true);
    }
}

TEST(StateHandler, ReportsEachHotspotRegistrationOnce) {
    VekGame game;
    game.open("Room");
    game.frames();
    int came = 0, went = 0;
    EventManager::OnRegisterHotspot.add(&KickStarter::stateHandler().object(), [&](Hotspot*) { ++came; });
    EventManager::OnUnregisterHotspot.add(&KickStarter::stateHandler().object(), [&](Hotspot*) { ++went; });
    auto& hotspot = Engine::SceneObject::make("Bell").add<Hotspot>();
    KickStarter::stateHandler().Register(&hotspot);
    // Adding the component and registering it by hand must give one event between them, and so
    // must disabling and unregistering below.
    EXPECT_EQ(came, 1);
    hotspot.setEnabled(false);
    KickStarter::stateHandler().Unregister(&hotspot);
    EXPECT_EQ(went, 1);
}
