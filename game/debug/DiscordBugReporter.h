#pragma once
#include "engine/scene/Component.h"

/// Posts errors to an address that its developer names. Nothing hands it any by itself.
class DiscordBugReporter : public Engine::Component {
public:
    COMPONENT(DiscordBugReporter)
    /// As the engine's log counts them.
    enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

    FIELD(std::string, webhookUrl);  // https alone

    void HandleLog(const std::string& logString, const std::string& stackTrace, LogType type);

private:
    static Engine::Routine Post(std::string address, std::string message);
};
