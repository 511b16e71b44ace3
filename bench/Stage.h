#pragma once
#include <filesystem>
#include <fstream>
#include <memory>
#include <string>

#include "engine/frame/Loop.h"
#include "engine/scene/Scenes.h"
#include "vekworks/Classes.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

/// A scene with everything that starts one, and nothing else in it.
struct Stage {
    std::string folder = (std::filesystem::temp_directory_path() / "framework-bench").string();
    std::unique_ptr<Engine::Loop> loop;

    Stage() {
        registerClasses();
        const auto write = [&](const std::string& name, const std::string& text) {
            const std::filesystem::path path = folder + "/content/" + name + ".json";
            std::filesystem::create_directories(path.parent_path());
            std::ofstream(path) << text;
        };
        std::string references = R"({"class": "References")";
#define MANAGER(Type, name)                       \
    write(#name, R"({"class": ")" #Type R"("})"); \
    references += R"(, ")" #name R"(": ")" #name R"(")";
        VEK_MANAGERS(MANAGER)
#undef MANAGER
        write("References", references + "}");
        write("scenes/Stage", R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
            {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"},
            {"class": "PlayerInput"}, {"class": "PlayerInteraction"}, {"class": "ActionListManager"},
            {"class": "Dialog"}, {"class": "PlayerQTE"}, {"class": "PlayerCursor"}, {"class": "PlayerMovement"}]},
            {"name": "Camera", "components": [{"class": "MainCamera"}]}]})");
        loop = std::make_unique<Engine::Loop>(
            Engine::Settings{.content = folder + "/content", .data = folder + "/data", .headless = true});
        Engine::Scenes::open("Stage");
        loop->frames(3);
    }
};

}
