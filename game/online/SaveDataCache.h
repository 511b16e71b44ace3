#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/frame/Routine.h"

namespace Qarn {

/// Writes that couldn't reach the cloud without a network. Each key keeps only its newest value, but its original
/// position.
class SaveDataCache {
public:
    void cacheData(const std::string& key, const std::string& text);
    void cacheData(const std::string& key, bool on);
    // Call these when a newer value has been written.
    void ForgetText(const std::string& key) { Forget(strDataCache_, key); }
    void ForgetSwitch(const std::string& key) { Forget(boolDataCache_, key); }
    void clear();
    /// Drops everything if the player has changed, and returns whether that is so.
    bool setUser(const std::string& user);
    /// Writes everything, texts first. Failed writes stay cached, unless a newer value has been added.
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
