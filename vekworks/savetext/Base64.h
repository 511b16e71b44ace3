#pragma once
#include <optional>
#include <string>
#include <string_view>

/// The standard alphabet with "=" padding and no line breaks.
namespace Vek::Base64 {

std::string encode(std::string_view bytes);
std::optional<std::string> decode(std::string_view text);  // none for anything that encode doesn't write

}
