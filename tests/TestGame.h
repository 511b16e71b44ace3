#pragma once
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <vector>

#include "HeardLog.h"
#include "Json.h"
#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"

/// Runs a headless engine with its own content folder, and collects its log.
class TestGame {
    HeardLog heard;

public:
    std::vector<std::string>& log = heard.lines;

    /// File names relative to the content folder, with their contents.
    using Content = std::vector<std::pair<std::string, std::string>>;

    explicit TestGame(const Content& content = {}) {
        for (const auto& [name, text] : content) write(name, text);
        std::filesystem::create_directories(folder + "/content");
        begin();
    }

    /// Reads a file of the sample case.
    static std::string fileOfTheCase(const std::string& name) {
        std::ostringstream text;
        text << std::ifstream(SOURCE_DIR "/content/" + name).rdbuf();
        return text.str();
    }

    std::string contentFolder() const { return folder + "/content"; }
    void write(const std::string& name, const std::string& text) const {
        const std::filesystem::path path = folder + "/content/" + name;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    void begin() {
        loop.reset();
        loop = std::make_unique<Engine::Loop>(
            Engine::Settings{.content = folder + "/content", .data = folder + "/data", .headless = true});
    }
    void frames(int count = 1) { loop->frames(count); }
    void seconds(float time) { frames(int(std::lround(time * 60))); }
    void open(std::string_view scene, Engine::Scenes::Mode mode = Engine::Scenes::Mode::Alone) {
        ASSERT_TRUE(Engine::Scenes::open(scene, mode));
        frames();
    }
    /// The path of the object selected for keys and pads.
    static std::string selected() {
        const Engine::EventSystem* events = Engine::EventSystem::current();
        return events && events->selected() ? events->selected()->path() : "";
    }

private:
    const OwnFolder own;
    const std::string& folder = own.path;
    std::unique_ptr<Engine::Loop> loop;
};
