/*
 * Provides a test fixture that starts the game without a display, opens the scene "talk" and stops
 * its lists, so that tests can run actions of their own. A test builds a list with list or opening
 * and passes it to run, which steps the loop until the list ends and tells how long it took. Log
 * messages above the Info level gather in warnings meanwhile.
 */
#pragma once
#include <gtest/gtest.h>

#include "OwnFolder.h"
#include "engine/core/ClassOf.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/glasses/IntractIconManager.h"
#include "game/speech/SpeechWindowActions.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"

namespace Vek {

/// The sample scene "talk", with Mara on the left and the girl on the right. Its list "Talk" is stopped before the
/// first line, with the window open.
struct TalkGame : testing::Test {
    // Declared before the loop, so it is destroyed after it: the loop works in this folder until
    // its end.
    const OwnFolder data;
    Engine::Loop loop{
        {.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true}};
    std::vector<std::string> warnings;
    int listener = 0;

    TalkGame() {
        // Both registrations come before the scene is opened, since its components are made by
        // class name.
        registerClasses();
        registerGame();
        Qarn::Bootup::Bootup::PassBy();
        Engine::Scenes::open("talk");
        loop.frames(5);
        KickStarter::actionListManager()->KillAllLists();
        // The handler captures this, so the destructor has to remove it. It hands the message back
        // unchanged.
        listener = EventManager::OnDebugLog.add(
            [this](const std::string& message, DebugLogType type, Engine::Object*, bool) {
                if (type != DebugLogType::Info) warnings.push_back(message);
                return message;
            });
    }
    ~TalkGame() override { EventManager::OnDebugLog.remove(listener); }

    static Engine::SceneObject& object(const char* name) { return *Engine::Scenes::findObject(name); }
    static Char* girl() { return object("Girl").get<Char>(); }
    static Char* porter() { return object("Porter").get<Char>(); }
    static SubtitlesBG* window() { return SubtitlesBG::Present(); }
    static size_t windows() { return Engine::Scenes::findAll<SubtitlesBG>().size(); }

    // Each call makes another object named "List"; earlier ones stay in the scene, so use the
    // returned reference, not the name.
    static Cutscene& list(std::vector<std::shared_ptr<Action>> actions) {
        auto& made = Engine::SceneObject::make("List").add<Cutscene>();
        made.actions = std::move(actions);
        return made;
    }
    /// Returns the list's duration in seconds.
    float run(Cutscene& list, float most = 90) {
        list.Interact();
        int frames = 0;
        // The limit keeps a stuck list from hanging the test: 90 seconds are 5400 frames, after
        // which run returns 90 with the list still running.
        for (; list.IsRunning() && float(frames) < most * 60; ++frames) loop.frames(1);
        return float(frames) / 60;
    }
    float run(std::shared_ptr<Action> action) { return run(list({std::move(action)})); }
    static std::shared_ptr<ActionSpeechStart> opening(Char* left, Char* right) {
        auto start = Action::CreateNew<ActionSpeechStart>();
        start->L_speaker = left;
        start->R_speaker = right;
        return start;
    }
    // Returns when the opening action has ended, with Mara given as the left speaker and the girl
    // as the right.
    void open() { run(opening(KickStarter::player(), girl())); }
};

}
