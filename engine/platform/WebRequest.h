#pragma once
#include <string>

#include "engine/frame/Job.h"

namespace Engine::WebRequest {

/// Sends the text as the body of a POST request, beside the frame. Only to https addresses; gives what the server
/// has answered, none when it could not be reached or refused.
Job<std::optional<std::string>> post(const std::string& address, const std::string& contentType, std::string body);

}
