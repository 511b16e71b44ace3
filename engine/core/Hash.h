#pragma once
#include <cstdint>
#include <string_view>

namespace Engine {

/// FNV-1a. It never differs between runs, machines or versions, so files may store it.
inline uint32_t hash32(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char c : text) hash = (hash ^ uint8_t(c)) * 16777619u;
    return hash;
}
inline uint64_t hash64(std::string_view text) {
    uint64_t hash = 14695981039346656037u;
    for (const char c : text) hash = (hash ^ uint8_t(c)) * 1099511628211u;
    return hash;
}

}
