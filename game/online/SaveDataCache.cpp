#include "game/online/SaveDataCache.h"

#include <algorithm>

#include "game/online/SocialService.h"

namespace Qarn {

template <class T>
void SaveDataCache::Put(Entries<T>& entries, const std::string& key, const T& value) {
    const auto found = std::ranges::find(entries, key, [](const auto& entry) { return entry.first; });
    if (found == entries.end())
        entries.emplace_back(key, value);
    else
        found->second = value;
}

template <class T>
void SaveDataCache::PutBack(Entries<T>& entries, Entries<T> unwritten) {
    for (const auto& [key, value] : entries) Put<T>(unwritten, key, value);
    entries = std::move(unwritten);
}

void SaveDataCache::cacheData(const std::string& key, const std::string& text) {
    Put(strDataCache_, key, text);
}
void SaveDataCache::cacheData(const std::string& key, bool on) {
    Put(boolDataCache_, key, on);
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
    const std::string user = currentUser_;
    auto texts = std::exchange(strDataCache_, {});
    auto switches = std::exchange(boolDataCache_, {});
    std::exception_ptr error;
    try {
        for (; !texts.empty() && user == currentUser_; texts.erase(texts.begin()))
            co_await SocialService::saveString(texts.front().first, texts.front().second);
        for (; !switches.empty() && user == currentUser_; switches.erase(switches.begin()))
            co_await SocialService::saveBool(switches.front().first, switches.front().second);
    } catch (const std::exception&) {
        error = std::current_exception();
    }
    if (!error) co_return;
    if (user == currentUser_) {
        PutBack(strDataCache_, std::move(texts));
        PutBack(boolDataCache_, std::move(switches));
    }
    std::rethrow_exception(error);
}

}
