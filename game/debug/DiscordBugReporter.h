#pragma once
#include "engine/scene/Component.h"

/// Posts errors to the address that the developer has set. Nothing uses it by default.
class DiscordBugReporter : public Engine::Component {
public:
    COMPONENT(DiscordBugReporter)
    /// Callers may pass these as numbers. Only errors and exceptions are posted.
    enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

    FIELD(std::string, webhookUrl);  // must be https

    void HandleLog(const std::string& logString, const std::string& stackTrace, LogType type);

private:
    static Engine::Routine Post(std::string address, std::string message);
};
