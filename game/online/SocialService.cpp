#include "game/online/SocialService.h"

#include <stdexcept>

#include "game/online/SaveDataCache.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Qarn {

using Engine::Routine;
using Engine::Task;

/// All callers waiting for the sign-in share one of these. If it fails, it stays failed.
struct SocialService::SignInStream {
    int answers = 0;
    std::string error;
    bool isOver = false;
};
std::shared_ptr<SocialService::SignInStream> SocialService::onAuthStatusChange_g;

namespace {

SaveDataCache saveDataCache_g;

Routine nothing() {
    co_return;
}
Routine failing(std::string error) {
    throw std::runtime_error(error);
    co_return;
}

Routine report(std::string id, float progress) {
    co_await PlayerServices::ReportAchievement(std::move(id), progress);
}

constexpr const char* notAuthenticated = "Player must be authenticated";
constexpr const char* notSynchronized = "synchronize()を呼び出してください";

/// The cloud as the framework sees it.
struct SocialCloudStore : Vek::CloudStore {
    Routine synchronize() override { return SocialService::synchronize(); }
    bool IsSynchronizing() const override {
        return SocialService::IsSynchronizing() || SocialService::isReconnecting();
    }
    Task<std::string> loadString(std::string key) override { return SocialService::loadString(std::move(key)); }
    Routine saveString(std::string key, std::string data) override {
        return SocialService::saveString(std::move(key), std::move(data));
    }
    Task<bool> loadBool(std::string key) override { return SocialService::loadBool(std::move(key)); }
    Routine saveBool(std::string key, bool data) override { return SocialService::saveBool(std::move(key), data); }
};

}

void SocialService::setup() {
    static SocialCloudStore store;
    clear();
    PlayerServices::Reset();
    PlayerServices::OnAuthStatusChange.add(&SocialService::onAuthStatusChange);
    PlayerServices::OnUserChange.add([](const std::string& user) { saveDataCache_g.setUser(user); });
    Engine::Tasks::start(checkInternetReachable());
    Vek::CloudStore::current = &store;
}

void SocialService::clear() {
    isSignIn_g = false;
    reconnecting.stop();
    synchronizeStatus_ = SynchronizeStatus::Invalid;
    ++synchronizations;
    if (onAuthStatusChange_g) onAuthStatusChange_g->isOver = true;
    onAuthStatusChange_g = nullptr;
    saveDataCache_g.clear();
}

// ---- The account

void SocialService::onAuthStatusChange(PlayerServices::AuthStatus result, const std::string& error) {
    if (!error.empty()) {
        isSignIn_g = false;
        if (onAuthStatusChange_g) onAuthStatusChange_g->error = "Failed login with error : " + error;
    } else if (result != PlayerServices::AuthStatus::Authenticating) {
        isSignIn_g = result == PlayerServices::AuthStatus::Authenticated;
        if (onAuthStatusChange_g) ++onAuthStatusChange_g->answers;
    }
}

Routine SocialService::NextSignIn() {
    if (!onAuthStatusChange_g) onAuthStatusChange_g = std::make_shared<SignInStream>();
    return [](std::shared_ptr<SignInStream> stream, int answers) -> Routine {
        co_await Engine::until(
            [&] { return stream->answers != answers || !stream->error.empty() || stream->isOver; });
        if (!stream->error.empty()) throw std::runtime_error(stream->error);
        if (stream->answers == answers) throw std::runtime_error("The sign-in was cancelled");
    }(onAuthStatusChange_g, onAuthStatusChange_g->answers);
}

Routine SocialService::signin(bool interactive) {
    if (isSignIn_g || isOffline()) return nothing();
    Engine::Tasks::start([](bool interactive, bool isKnown) -> Routine {
        co_await Engine::nextFrame();
        if (isKnown)
            onAuthStatusChange(PlayerServices::AuthStatus::Authenticated, "");
        else
            PlayerServices::Authenticate(interactive);
    }(interactive, PlayerServices::IsAuthenticated()));
    return NextSignIn();
}

Routine SocialService::forceSignout() {
    Engine::Tasks::start([]() -> Routine {
        co_await Engine::nextFrame();
        PlayerServices::SignOut();
    }());
    return NextSignIn();
}

// ---- The cloud

/// Marks the end of a synchronisation however it ends, even if nobody awaits it, so that the next one can start.
struct SocialService::Synchronization {
    const int number = ++synchronizations;
    SynchronizeStatus result = SynchronizeStatus::Invalid;

    Synchronization() { synchronizeStatus_ = SynchronizeStatus::Synchronizeing; }
    ~Synchronization() {
        if (number == synchronizations) synchronizeStatus_ = result;
    }
};

Routine SocialService::synchronize() {
    if (!isReachable()) return nothing();
    if (IsSynchronizing()) return failing("synchronize SynchronizeStatus.Synchronizeing");
    return synchronize(std::make_unique<Synchronization>());
}

Routine SocialService::synchronize(std::unique_ptr<Synchronization> synchronization) {
    const auto ends = std::move(synchronization);  // must end with this routine, not with its awaiter
    try {
        co_await PlayerServices::Synchronize();
        ends->result = SynchronizeStatus::Synchronized;
    } catch (const std::exception&) {
        if (!isOffline()) throw;  // else it ends as if it had begun offline, and what follows is cached
    }
}

void SocialService::RequireSynchronized() {
    if (!isReachable()) throw std::runtime_error(notAuthenticated);
    if (synchronizeStatus_ != SynchronizeStatus::Synchronized) throw std::runtime_error(notSynchronized);
}

Task<std::string> SocialService::loadString(std::string key) {
    RequireSynchronized();
    co_return PlayerServices::text(key);
}
Task<bool> SocialService::loadBool(std::string key) {
    RequireSynchronized();
    co_return PlayerServices::IsOn(key);
}

Routine SocialService::saveString(std::string key, std::string data) {
    if (isOffline() && saveDataCache_g.HasUser()) {
        saveDataCache_g.cacheData(key, data);
        co_return;
    }
    RequireSynchronized();
    PlayerServices::SetText(key, data);
    saveDataCache_g.ForgetText(key);
}
Routine SocialService::saveBool(std::string key, bool data) {
    if (isOffline() && saveDataCache_g.HasUser()) {
        saveDataCache_g.cacheData(key, data);
        co_return;
    }
    RequireSynchronized();
    PlayerServices::SetOn(key, data);
    saveDataCache_g.ForgetSwitch(key);
}

// ---- Achievements

void SocialService::unlockAchievement(const std::string& id, float progress) {
    if (isReachable()) Engine::Tasks::start(report(id, progress), Engine::Tasks::Failure::Ignored);
}

Task<bool> SocialService::unlockAchievementAsObservable(std::string id) {
    if (!isReachable()) co_return false;
    bool isAccepted = false;
    try {
        isAccepted = co_await PlayerServices::ReportAchievement(id, 100);
    } catch (const std::exception&) {
    }
    co_return isAccepted;
}

Task<std::optional<std::vector<std::string>>> SocialService::loadAchievementAsync() {
    std::optional<std::vector<std::string>> ids;
    if (!isReachable()) co_return ids;
    try {
        ids = co_await PlayerServices::completedAchievements();
    } catch (const std::exception&) {
    }
    co_return ids;
}

// ---- The network

Routine SocialService::checkInternetReachable() {
    network = PlayerServices::setup.network;
    while (true) {
        const PlayerServices::Network now = PlayerServices::setup.network;
        if (std::exchange(network, now) != now) {
            reconnecting.stop();
            // If it fails, cached writes wait for the next attempt.
            if (!isOffline()) reconnecting = Engine::Tasks::start(Reconnect(), Engine::Tasks::Failure::Ignored);
        }
        co_await Engine::seconds(0.2f);
    }
}

Routine SocialService::Reconnect() {
    if (onAuthStatusChange_g && !onAuthStatusChange_g->error.empty()) onAuthStatusChange_g = nullptr;
    co_await forceSignout();
    co_await Engine::seconds(1.5f);
    co_await signin(false);
    co_await Engine::until([] { return !IsSynchronizing(); });  // a save may be in progress
    co_await synchronize();
    co_await Vek::SaveFileHandler_Mobile::KeepOthers();
    co_await saveDataCache_g.applyCache();
    co_await synchronize();
}

}
