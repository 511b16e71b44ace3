#pragma once
#include "TestGame.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A game with all managers, an empty scene "Room", and what the framework logged.
class VekGame : public TestGame {
public:
    /// The parts of a scene's engine object and its camera; `more` is whatever else lies in the scene.
    static std::string scene(const std::string& more = "", const std::string& checker = "");
    /// An object of JSON. Of fields that are there twice the last one counts, and no warning says so.
    static std::string record(const std::string& fields);

    explicit VekGame(const Content& more = {}, const std::string& settings = "");
    ~VekGame();

    /// What the framework said, "" if nothing with these words.
    std::string said(std::string_view words) const {
        for (const std::string& message : messages)
            if (message.find(words) != message.npos) return message;
        return "";
    }

    std::vector<std::string> messages;
    std::vector<std::string> complaints;  // warnings and errors alone

private:
    static Content withFramework(const Content& more, const std::string& settings);

    int listener =
        EventManager::OnDebugLog.add([this](const std::string& message, DebugLogType type, Engine::Object*, bool) {
            messages.push_back(message);
            if (type != DebugLogType::Info) complaints.push_back(message);
            return message;
        });
};

}
