#pragma once
#include "TestGame.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

/// A game with all managers and an empty scene "Room". It records the framework's log.
class VekGame : public TestGame {
public:
    /// A scene with the engine object and a camera. `more` adds further objects, and `components` further components of
    /// the engine object.
    static std::string scene(const std::string& more = "", const std::string& components = "");
    /// A JSON object. If a field is listed twice, the last value counts, without a warning.
    static std::string record(const std::string& fields);

    explicit VekGame(const Content& more = {}, const std::string& settings = "");
    ~VekGame();

    /// The first log message that contains these words; "" if there is none.
    std::string said(std::string_view words) const {
        for (const std::string& message : messages)
            if (message.find(words) != message.npos) return message;
        return "";
    }

    std::vector<std::string> messages;
    std::vector<std::string> complaints;  // only warnings and errors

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
