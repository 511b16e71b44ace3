#include "engine/core/Flags.h"

#include <nlohmann/json.hpp>

#include "engine/core/Labels.h"
#include "engine/core/Reader.h"
#include "engine/core/Split.h"

namespace Engine {

bool readFlags(int& bits, const Json& from, std::string_view declaration, Reader& reader) {
    if (from.is_number_integer()) {
        bits = from.get<int>();
        return true;
    }
    if (!from.is_string()) return false;
    int read = 0;
    for (const std::string_view label : split(from.get_ref<const std::string&>(), '|')) {
        if (const auto value = valueOfLabel(declaration, trimmed(label)))
            read |= 1 << *value;
        else
            reader.warn("some of these are expected, with \"|\" between them: " + std::string(declaration));
    }
    bits = read;
    return true;
}

}
