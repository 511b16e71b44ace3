/*
 * Gives a benchmark a running game with as little content as possible. The files are written and
 * the classes registered first, and only then is a loop made from the settings and the scene
 * opened. Three frames follow, so that users start from a running scene.
 */
#pragma once
#include <memory>

#include "Content.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "vekworks/Classes.h"

namespace Vek {

/// A minimal scene: only what is needed to start one.
struct Stage {
    VekContent content;
    // A pointer, so that a derived type can write more content and then replace the loop.
    std::unique_ptr<Engine::Loop> loop;

    explicit Stage(std::initializer_list<std::pair<const char*, const char*>> files = {},
                   const std::string& settings = "")
        : content(settings) {
        for (const auto& [file, text] : files) content.write(file, text);
        registerClasses();
        content.write("scenes/Stage.json",
                      R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
            {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"},
            {"class": "PlayerInput"}, {"class": "PlayerInteraction"}, {"class": "ActionListManager"},
            {"class": "Dialog"}, {"class": "PlayerQTE"}, {"class": "PlayerCursor"}, {"class": "PlayerMovement"}]},
            {"name": "Camera", "components": [{"class": "MainCamera"}]}]})");
        loop = std::make_unique<Engine::Loop>(content.settings());
        Engine::Scenes::open("Stage");
        loop->frames(3);
    }
};

}
