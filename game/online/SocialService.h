#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "game/online/PlayerServices.h"

namespace Qarn {

/// The game's only access to the player's account, achievements and cloud. It watches the network, caches writes
/// while offline and repeats them later. Tasks throw on failure.
class SocialService {
public:
    enum class SynchronizeStatus { Invalid, Synchronizeing, Synchronized };

    /// Starts it and connects the framework's cloud saves. Call it once per start of the engine.
    static void setup();
    static void clear();

    static Engine::Routine signin(bool interactive);  // does nothing if already signed in, or offline
    static Engine::Routine forceSignout();
    static Engine::Routine synchronize();
    static bool IsSynchronizing() { return synchronizeStatus_ == SynchronizeStatus::Synchronizeing; }
    /// The player is signed out briefly, or will be at once.
    static bool isReconnecting() {
        return reconnecting.isRunning() || (!isOffline() && network != PlayerServices::setup.network);
    }

    // Call synchronize() before reading or writing. Values written offline can't be read until the network is back.
    static Engine::Task<std::string> loadString(std::string key);
    static Engine::Routine saveString(std::string key, std::string data);
    static Engine::Task<bool> loadBool(std::string key);
    static Engine::Routine saveBool(std::string key, bool data);

    // The game unlocks achievements through AchievementWrapper, so that none is lost while offline.
    static void unlockAchievement(const std::string& id, float progress);     // in percent
    static Engine::Task<bool> unlockAchievementAsObservable(std::string id);  // false on failure
    /// The completed ones; nullopt if the service is unreachable.
    static Engine::Task<std::optional<std::vector<std::string>>> loadAchievementAsync();

private:
    struct SignInStream;
    struct Synchronization;

    static bool isOffline() { return PlayerServices::setup.network == PlayerServices::Network::None; }
    static bool isReachable() { return isSignIn_g && !isOffline(); }
    static void RequireSynchronized();
    static Engine::Routine NextSignIn();
    static Engine::Routine synchronize(std::unique_ptr<Synchronization> synchronization);
    static void onAuthStatusChange(PlayerServices::AuthStatus result, const std::string& error);
    static Engine::Routine checkInternetReachable();
    static Engine::Routine Reconnect();

    static inline bool isSignIn_g = false;
    static inline PlayerServices::Network network = PlayerServices::Network::Local;  // as last seen
    static inline Engine::RoutineHandle reconnecting;
    static inline SynchronizeStatus synchronizeStatus_ = SynchronizeStatus::Invalid;
    static inline int synchronizations = 0;  // counted, so that an older one can notice that a newer one has begun
    static std::shared_ptr<SignInStream> onAuthStatusChange_g;
};

}
