/*
 * Checks the state that StateHandler derives from pauses, conversations, cutscenes and overlays,
 * and what a pause does to time, sound and listeners. A stress test lets characters switch, copy
 * and destroy each other while they are being updated, and the last test counts the announcements
 * of a hotspot.
 */
#include "VekGame.h"
#include "engine/frame/Time.h"
#include "engine/sound/Audio.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;
namespace Scenes = Engine::Scenes;

namespace {

/// Switches others off and on, and makes and ends some, in the middle of the walks.
class Restless : public Char {
public:
    COMPONENT(Restless)
    static inline int steps = 0;
    void _Update() override { act(); }
    void _LateUpdate() override { act(); }
    // Runs in both walks of a frame. The chosen object may be this one, so nothing after the
    // switch may touch a member of this object.
    void act() {
        ++steps;
        const auto all = Scenes::findAll<Restless>(true);
        Engine::SceneObject& other = all[size_t(rand()) % all.size()]->object();
        // Switching on is twice as likely as switching off. Copies stop at 40 and destruction at
        // 5, so the 20 from the start neither run out nor grow without bound. Unless something
        // calls srand, rand gives the same sequence in each run.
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

TEST(StateHandler, TheFirstRuleThatHoldsGivesTheState) {
    VekGame game;
    game.open("Room");
    game.frames(4);
    StateHandler& states = *KickStarter::stateHandler();
    auto& conversation = Engine::SceneObject::make("Talk").add<Conversation>();
    // Each is added to those before it, and beats them.
    EXPECT_EQ(states.gameState(), GameState::Normal);
    // No frame runs between a change and its check from here on, so the state has to follow at
    // once.
    KickStarter::playerInput()->pendingOptionConversation = &conversation;
    EXPECT_EQ(states.gameState(), GameState::DialogOptions);
    EXPECT_FALSE(states.IsInGameplay());
    KickStarter::settingsManager()->allowGameplayDuringConversations = true;
    EXPECT_TRUE(states.IsInGameplay());
    KickStarter::playerInteraction()->inPreInteractionCutscene = true;
    EXPECT_EQ(states.gameState(), GameState::Cutscene);
    // Taken back first, since the overlay gives the same state and its check would prove nothing
    // otherwise.
    KickStarter::playerInteraction()->inPreInteractionCutscene = false;
    KickStarter::mainCamera()->overlayFrames = 1;
    EXPECT_EQ(states.gameState(), GameState::Cutscene);
    states.setEnforcePauseMode(true);
    EXPECT_EQ(states.gameState(), GameState::Paused);
    KickStarter::TurnOffVek();
    // Being off beats the pause, which is still enforced and therefore shows again after
    // TurnOnVek.
    EXPECT_FALSE(states.IsPaused() || states.IsInCutscene() || states.IsInGameplay() || states.CanRun());
    KickStarter::TurnOnVek();
    EXPECT_TRUE(states.IsPaused());
}

TEST(StateHandler, APauseStopsTimeAndSoundAndGivesBackTheInputsTimeScale) {
    VekGame game;
    game.open("Room");
    game.frames(3);
    std::vector<std::string> changes;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnExitGameState.add(&listener,
                                      [&](GameState s) { changes.push_back("exit " + std::to_string(int(s))); });
    EventManager::OnEnterGameState.add(&listener,
                                       [&](GameState s) { changes.push_back("enter " + std::to_string(int(s))); });

    // A value other than 1, so that the check after the pause shows where the time scale comes
    // back from.
    KickStarter::playerInput()->timeScale = 0.5f;
    KickStarter::stateHandler()->setEnforcePauseMode(true);
    game.frames(2);
    // 0 is the Normal state that is left, 3 the Paused one that is entered. Ending the pause adds
    // another such pair, which makes four.
    EXPECT_EQ(changes, (std::vector<std::string>{"exit 0", "enter 3"}));
    EXPECT_EQ(Engine::Time::scale(), 0);
    EXPECT_TRUE(Engine::Audio::isPaused());
    const double stoodStill = Engine::Time::now();
    game.frames(10);
    EXPECT_EQ(Engine::Time::now(), stoodStill);

    KickStarter::stateHandler()->setEnforcePauseMode(false);
    game.frames();
    EXPECT_EQ(Engine::Time::scale(), 0.5f);
    EXPECT_FALSE(Engine::Audio::isPaused());
    EXPECT_EQ(changes.size(), 4u);
}

TEST(StateHandler, WhatItDrivesMayComeAndGoInTheMiddleOfAFrame) {
    Engine::Classes::all().add<Restless>();
    VekGame game;
    game.open("Room");
    game.frames();
    for (int i = 0; i < 20; ++i) Engine::SceneObject::make("Restless").add<Restless>();
    Restless::steps = 0;
    game.frames(300);
    EXPECT_GT(Restless::steps, 300);
    const auto present = Scenes::findAll<Restless>();
    // Compares all registered characters with the Restless alone, so another Char in the room
    // would break it.
    EXPECT_EQ(KickStarter::stateHandler()->characters.size(), present.size());
    EXPECT_TRUE(game.log.empty());
}

TEST(StateHandler, AHotspotIsAnnouncedOnceHoweverOftenItRegisters) {
    VekGame game;
    game.open("Room");
    game.frames();
    int came = 0, went = 0;
    // Subscribed before the hotspot exists, so that an announcement made while it is added counts
    // too.
    EventManager::OnRegisterHotspot.add(&KickStarter::stateHandler()->object(), [&](Hotspot*) { ++came; });
    EventManager::OnUnregisterHotspot.add(&KickStarter::stateHandler()->object(), [&](Hotspot*) { ++went; });
    auto& hotspot = Engine::SceneObject::make("Bell").add<Hotspot>();
    KickStarter::stateHandler()->Register(&hotspot);
    EXPECT_EQ(came, 1);
    hotspot.setEnabled(false);
    KickStarter::stateHandler()->Unregister(&hotspot);
    EXPECT_EQ(went, 1);
}
