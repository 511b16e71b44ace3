#include "game/online/SaveDataCache.h"

#include <algorithm>

#include "game/online/SocialService.h"

namespace Qarn {

namespace {

auto find(auto& entries, const std::string& key) {
    return std::ranges::find(entries, key, [](const auto& entry) { return entry.first; });
}

void put(auto& entries, const std::string& key, const auto& value) {
    if (const auto found = find(entries, key); found == entries.end())
        entries.emplace_back(key, value);
    else
        found->second = value;
}

void forget(auto& entries, const std::string& key) {
    std::erase_if(entries, [&](const auto& entry) { return entry.first == key; });
}

/// Whoever writes an entry forgets it. Meanwhile others may come, change or go.
Engine::Routine writeAll(auto& entries, auto write) {
    const auto present = entries;
    for (const auto& [key, value] : present)
        if (const auto found = find(entries, key); found != entries.end()) co_await write(key, found->second);
}

}

void SaveDataCache::cacheData(const std::string& key, const std::string& text) {
    put(strDataCache_, key, text);
}
void SaveDataCache::cacheData(const std::string& key, bool on) {
    put(boolDataCache_, key, on);
}

void SaveDataCache::ForgetText(const std::string& key) {
    forget(strDataCache_, key);
}
void SaveDataCache::ForgetSwitch(const std::string& key) {
    forget(boolDataCache_, key);
}

void SaveDataCache::clear() {
    currentUser_.clear();
    strDataCache_.clear();
    boolDataCache_.clear();
}

bool SaveDataCache::setUser(const std::string& user) {
    if (std::exchange(currentUser_, user) == user) return false;
    strDataCache_.clear();
    boolDataCache_.clear();
    return true;
}

Engine::Routine SaveDataCache::applyCache() {
    co_await writeAll(strDataCache_, SocialService::saveString);
    co_await writeAll(boolDataCache_, SocialService::saveBool);
}

}
