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
    // For what has been written.
    void ForgetText(const std::string& key);
    void ForgetSwitch(const std::string& key);
    void clear();
    /// Drops everything if the player has changed, and returns whether that is so.
    bool setUser(const std::string& user);
    /// Also true while that player is signed in anew.
    bool HasUser() const { return !currentUser_.empty(); }
    /// Writes everything, texts first. What can't be written stays.
    Engine::Routine applyCache();

private:
    template <class T>
    using Entries = std::vector<std::pair<std::string, T>>;

    std::string currentUser_;
    Entries<std::string> strDataCache_;
    Entries<bool> boolDataCache_;
};

}
