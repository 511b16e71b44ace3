#pragma once
#include <nlohmann/json.hpp>

#include "TestGame.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/GraphicsDevice.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A game with all managers, an empty scene "Room", and what the framework logged.
class VekGame : public TestGame {
public:
    /// The parts of a scene's engine object and its camera; `more` is whatever else lies in the scene.
    static std::string scene(const std::string& more = "", const std::string& checker = "") {
        return R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"}, {"class": "MultiSceneChecker")" +
               checker + R"(}, {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"},
            {"class": "PlayerInteraction"}, {"class": "ActionListManager"}, {"class": "LocalVariables"}]},
            {"name": "Camera", "tag": "MainCamera", "components": [{"class": "Camera"},
                {"class": "MainCamera", "fadeTexture": "curtain"}]})" +
               (more.empty() ? "" : ", " + more) + "]}";
    }

    explicit VekGame(const Content& more = {}, const std::string& settings = "")
        : TestGame(withFramework(more, settings)) {
        Engine::GraphicsDevice::fillsPixels = false;  // a test that looks at the picture switches it on
    }
    ~VekGame() {
        EventManager::OnDebugLog.remove(listener);
        Engine::GraphicsDevice::fillsPixels = true;
    }

    /// What the framework said, "" if nothing with these words.
    std::string said(std::string_view words) const {
        for (const std::string& message : messages)
            if (message.find(words) != message.npos) return message;
        return "";
    }

    std::vector<std::string> messages;
    std::vector<std::string> complaints;  // warnings and errors alone

private:
    static Content withFramework(const Content& more, const std::string& settings) {
        registerClasses();
        Content content{{"References.json", R"({"class": "References", "sceneManager": "managers/scene",
                "settingsManager": "managers/settings", "actionsManager": "managers/actions",
                "variablesManager": "managers/variables", "inventoryManager": "managers/inventory",
                "speechManager": "managers/speech", "cursorManager": "managers/cursor",
                "menuManager": "managers/menu"})"},
                        {"managers/scene.json", R"({"class": "SceneManager"})"},
                        {"managers/settings.json",
                         Engine::Json::parse(R"({"class": "SettingsManager", "spawnPersistentEngine": false,
                             "movementMethod": "None", "cameraPerspective": "TwoD")" +
                                             settings + "}")
                             .dump()},  // which leaves the last of two that are alike
                        {"managers/actions.json", R"({"class": "ActionsManager"})"},
                        {"managers/variables.json", R"({"class": "VariablesManager"})"},
                        {"managers/inventory.json", R"({"class": "InventoryManager"})"},
                        {"managers/speech.json", R"({"class": "SpeechManager"})"},
                        {"managers/cursor.json", R"({"class": "CursorManager"})"},
                        {"managers/menu.json", R"({"class": "MenuManager"})"},
                        {"curtain.png", Engine::Bitmap{1, 1, {0, 0, 0, 255}}.png()},
                        {"scenes/Room.json", scene()}};
        for (const auto& [name, text] : more) {  // replaces what has its name
            std::erase_if(content, [&](const auto& file) { return file.first == name; });
            if (!text.empty()) content.emplace_back(name, text);
        }
        return content;
    }

    int listener =
        EventManager::OnDebugLog.add([this](const std::string& message, DebugLogType type, Engine::Object*, bool) {
            messages.push_back(message);
            if (type != DebugLogType::Info) complaints.push_back(message);
            return message;
        });
};

}
