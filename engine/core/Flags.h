#pragma once
#include <string_view>

#include "engine/core/Field.h"

namespace Engine {

/// A set of an enumeration's values. Authors write the labels, "Normal|Cutscene", or a number with a bit for each.
template <class Enumeration>
struct Flags {
    int bits = 0;

    constexpr Flags() = default;
    constexpr Flags(Enumeration one) : bits(1 << int(one)) {}
    constexpr bool has(Enumeration one) const { return bits >> int(one) & 1; }
    constexpr bool operator==(const Flags&) const = default;
};

bool readFlags(int& bits, const Json& from, std::string_view declaration, Reader& reader);

template <class Enumeration>
struct ValueText<Flags<Enumeration>> {
    static bool read(Flags<Enumeration>& to, const Json& from, Reader& reader) {
        return readFlags(to.bits, from, labelsOf(Enumeration()), reader);
    }
};

}
