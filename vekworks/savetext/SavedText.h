#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Field.h"

namespace Vek {

/// A string in a saved record, which can be missing. A missing one reads as empty unless you check isMissing().
class SavedText {
public:
    SavedText() = default;
    SavedText(std::string text) : value(std::move(text)), present(true) {}
    SavedText(std::string_view text) : value(text), present(true) {}
    SavedText(const char* text) : value(text), present(true) {}

    bool isMissing() const { return !present; }
    bool empty() const { return value.empty(); }
    const std::string& text() const { return value; }
    operator const std::string&() const { return value; }
    operator std::string_view() const { return value; }
    bool operator==(const SavedText&) const = default;

private:
    std::string value;
    bool present = false;
};

}

template <>
struct Engine::ValueText<Vek::SavedText> {
    static bool read(Vek::SavedText& to, const Json& from, Reader& reader);
};
