#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/Reader.h"

namespace Vek {

/// Warns of elements that can't be found, because one before them has the same id. `list` is its name in the file.
template <class T>
void tellOfSharedNumbers(Engine::Reader& reader, const char* list, const std::vector<T>& elements, int T::*id,
                         std::string T::*name) {
    for (size_t i = 0; i < elements.size(); ++i) {
        const T& first = *std::ranges::find(elements, elements[i].*id, id);
        if (&first == &elements[i]) continue;
        const Engine::Reader::Place here(reader, std::string(list) + " [" + std::to_string(i) + "]");
        reader.warn("its id " + std::to_string(first.*id) + " is also that of \"" + first.*name +
                    "\", which is found in its place");
    }
}

}
