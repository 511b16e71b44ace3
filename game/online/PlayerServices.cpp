#include "game/online/PlayerServices.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/core/Split.h"
#include "engine/files/Files.h"

namespace Qarn::PlayerServices {

Setup setup;
Engine::Event<AuthStatus, const std::string&> OnAuthStatusChange;
Engine::Event<const std::string&> OnUserChange;

namespace {

bool isSignedIn = false;
constexpr const char* achievements = "achievements";

/// Keys may contain only letters, digits and "_", so that nothing else can get into a path.
std::string fileOf(const std::string& key, const char* kind) {
    const bool isSound = !key.empty() && std::ranges::all_of(key, [](char c) {
        return c == '_' || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    });
    if (!isSound) throw std::runtime_error("\"" + key + "\" is not a key");
    return setup.folder + "/" + key + kind;
}

void write(const std::string& path, const std::string& text) {
    std::error_code error;
    std::filesystem::create_directories(setup.folder, error);
    if (!Engine::Files::writePath(path, text)) throw std::runtime_error(path + " can't be written");
}

std::string read(const std::string& path) {
    return Engine::Files::readPath(path, Engine::Files::mostKept).value_or("");
}

void requireNetwork() {
    if (setup.network == Network::None) throw std::runtime_error("There is no network");
}

Engine::Routine answer(AuthStatus status, std::string error) {
    co_await Engine::realSeconds(setup.folder.empty() ? 0 : setup.delay);  // no folder, no server
    isSignedIn = status == AuthStatus::Authenticated;
    if (isSignedIn) OnUserChange.raise("player");
    OnAuthStatusChange.raise(status, error);
}

}

// ---- The account

bool IsAuthenticated() {
    return isSignedIn;
}

void Authenticate(bool /*interactive*/) {
    OnAuthStatusChange.raise(AuthStatus::Authenticating, "");
    if (setup.network == Network::None)
        Engine::Tasks::start(answer(AuthStatus::NotAvailable, "There is no network"));
    else
        Engine::Tasks::start(answer(
            setup.folder.empty() || setup.refusesSignIn ? AuthStatus::NotAvailable : AuthStatus::Authenticated,
            ""));
}

void SignOut() {
    Engine::Tasks::start(answer(AuthStatus::NotAvailable, ""));
}

// ---- Achievements

Engine::Task<bool> ReportAchievement(std::string id, double percent) {
    co_await Engine::realSeconds(setup.delay);
    requireNetwork();
    const std::string path = fileOf(achievements, ".text"), all = read(path);
    const auto known = Engine::split(all, '\n');
    if (percent >= 100 && std::ranges::find(known, std::string_view(id)) == known.end())
        write(path, all + id + "\n");
    co_return true;
}

Engine::Task<std::vector<std::string>> completedAchievements() {
    co_await Engine::realSeconds(setup.delay);
    requireNetwork();
    std::vector<std::string> ids;
    const std::string all = read(fileOf(achievements, ".text"));
    for (const std::string_view id : Engine::split(all, '\n'))
        if (!id.empty()) ids.emplace_back(id);
    co_return ids;
}

// ---- Texts and switches

Engine::Routine Synchronize() {
    co_await Engine::realSeconds(setup.delay);
    requireNetwork();
    if (setup.failsToSynchronize || setup.folder.empty())
        throw std::runtime_error("The cloud could not synchronise");
}

std::string text(const std::string& key) {
    return read(fileOf(key, ".text"));
}
bool IsOn(const std::string& key) {
    return read(fileOf(key, ".switch")) == "1";
}
void SetText(const std::string& key, const std::string& value) {
    write(fileOf(key, ".text"), value);
}
void SetOn(const std::string& key, bool value) {
    write(fileOf(key, ".switch"), value ? "1" : "0");
}

void Reset() {
    isSignedIn = false;
    OnAuthStatusChange.clear();
    OnUserChange.clear();
    if (!setup.folder.empty()) Engine::Files::sweep(setup.folder);
}

}
