#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/frame/Routine.h"

namespace Qarn {

/// What was written for the cloud while there was no network. Each key has its newest value, at the place of its
/// first.
class SaveDataCache {
public:
    void cacheData(const std::string& key, const std::string& text);
    void cacheData(const std::string& key, bool on);
    // Something newer has been written.
    void ForgetText(const std::string& key) { Forget(strDataCache_, key); }
    void ForgetSwitch(const std::string& key) { Forget(boolDataCache_, key); }
    void clear();
    /// Another player's writes are forgotten. Says whether it is another player.
    bool setUser(const std::string& user);
    /// Writes it all, texts first. What could not be written stays, unless something newer came.
    Engine::Routine applyCache();

private:
    template <class T>
    using Entries = std::vector<std::pair<std::string, T>>;
    template <class T>
    static void Put(Entries<T>& entries, const std::string& key, const T& value);
    template <class T>
    static void Forget(Entries<T>& entries, const std::string& key) {
        std::erase_if(entries, [&](const auto& entry) { return entry.first == key; });
    }
    template <class T>
    static void PutBack(Entries<T>& entries, Entries<T> unwritten);

    std::string currentUser_;
    Entries<std::string> strDataCache_;
    Entries<bool> boolDataCache_;
};

}
