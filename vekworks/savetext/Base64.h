#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Standard Base64 with "=" padding and without line breaks.
namespace Vek::Base64 {

std::string encode(std::string_view bytes);
std::optional<std::string> decode(std::string_view text);  // empty if the text isn't valid

}
