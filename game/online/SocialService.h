#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "game/online/PlayerServices.h"

namespace Qarn {

/// The game's one door to the player's account, its achievements and the cloud. It watches the network, keeps what
/// is written without one, and writes it when there is one again. Tasks throw where they fail.
class SocialService {
public:
    enum class SynchronizeStatus { Invalid, Synchronizeing, Synchronized };

    /// Begins, and lets the framework store in the cloud. Once for each start of the engine.
    static void setup();
    static void clear();

    static Engine::Routine signin(bool interactive);
    static Engine::Routine forceSignout();
    static Engine::Routine synchronize();
    static bool IsSynchronizing() { return synchronizeStatus_ == SynchronizeStatus::Synchronizeing; }
    static bool isReconnecting() { return isReconnecting_; }  // the player is signed out for a moment

    // Reading and writing needs an earlier synchronize(). What is written without a network can't be read before it
    // is back.
    static Engine::Task<std::string> loadString(std::string key);
    static Engine::Routine saveString(std::string key, std::string data);
    static Engine::Task<bool> loadBool(std::string key);
    static Engine::Routine saveBool(std::string key, bool data);

    static void unlockAchievement(const std::string& id, float progress);
    static Engine::Task<bool> unlockAchievementAsObservable(std::string id);
    /// The completed ones; none when the service can't be asked.
    static Engine::Task<std::optional<std::vector<std::string>>> loadAchievementAsync();

private:
    struct SignInStream;
    struct Synchronization;

    static bool isReachable() { return isSignIn_g && !noNetwork_g_; }
    static void RequireSynchronized();
    static Engine::Routine NextSignIn();
    static Engine::Routine synchronize(std::unique_ptr<Synchronization> synchronization);
    static void onAuthStatusChange(PlayerServices::AuthStatus result, const std::string& error);
    static Engine::Routine checkInternetReachable();
    static Engine::Routine Reconnect();

    static inline bool isSignIn_g = false, noNetwork_g_ = false, isReconnecting_ = false;
    static inline SynchronizeStatus synchronizeStatus_ = SynchronizeStatus::Invalid;
    static inline int synchronizations = 0;  // a later one is no business of an earlier one
    static std::shared_ptr<SignInStream> onAuthStatusChange_g;
};

}
