#pragma once
#include <string>

#include "engine/frame/Job.h"

namespace Engine::WebRequest {

/// Sends a POST request with this body in the background; https only. Gives the server's answer, or nullopt if the
/// server refused or could not be reached.
Job<std::optional<std::string>> post(const std::string& address, const std::string& contentType, std::string body);

}
