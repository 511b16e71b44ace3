/*
 * Turns errors and exceptions into a JSON object with a "content" text and posts it from a
 * coroutine.
 */
#include "game/debug/DiscordBugReporter.h"

#include <nlohmann/json.hpp>

#include "engine/platform/WebRequest.h"

using namespace Engine;

void DiscordBugReporter::HandleLog(const std::string& logString, const std::string& stackTrace, LogType type) {
    if (type != LogType::Error && type != LogType::Exception) return;
    startRoutine(Post(webhookUrl, "Exception: " + logString + "\nStackTrace: " + stackTrace));
}

// Takes copies, since the coroutine can outlive the caller's strings.
Routine DiscordBugReporter::Post(std::string address, std::string message) {
    const nlohmann::json body{{"content", std::move(message)}};
    // Replaces invalid UTF-8 in the log, for which dump would otherwise throw.
    const std::string text = body.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    auto sending = WebRequest::post(address, "application/json", text);
    co_await sending;
}
