#include "game/online/AchievementWrapper.h"

#include <algorithm>
#include <vector>

#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Device.h"
#include "game/online/SocialService.h"

namespace Qarn {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

using Ids = std::vector<std::string>;

bool contains(const Ids& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

Ids notedIds() {
    Ids ids;
    const std::string text = Files::read(AchievementWrapper::FILENAME).value_or("");
    for (const std::string_view line : Engine::split(text, '\n'))
        if (const std::string id(Engine::trimmed(line)); !id.empty() && !contains(ids, id)) ids.push_back(id);
    return ids;
}

/// Set in the cloud, and 1 in the preferences, once this device's achievements have been sent to this account.
const std::string& syncKey() {
    static const std::string key = "AchievementSync_" + Engine::Device::id();
    return key;
}

Engine::Routine unlockAtAccount(std::string id) {
    co_await SocialService::unlockAchievementAsObservable(std::move(id));
}

/// First in the cloud. Without a network, that is only put off; then reading it fails, and the device isn't marked.
Engine::Routine noteSync() {
    co_await SocialService::saveBool(syncKey(), true);
    const bool isKnownToCloud = co_await SocialService::loadBool(syncKey());
    if (!isKnownToCloud) co_return;
    Preferences::set(syncKey(), 1);
    Preferences::save();
}

}

void AchievementWrapper::unlockAchievement(const std::string& id) {
    if (!contains(notedIds(), id)) Files::appendLine(FILENAME, id);
    Engine::Tasks::start(Report(id), Engine::Tasks::Failure::Ignored);
}

Engine::Routine AchievementWrapper::Report(std::string id) {
    const bool isAccepted = co_await SocialService::unlockAchievementAsObservable(id);
    if (isAccepted) co_await noteSync();
}

Engine::Routine AchievementWrapper::reunlockAchievemnet() {
    const bool isKnownToCloud = co_await SocialService::loadBool(syncKey());
    if (Preferences::number(syncKey()) != 0 && !isKnownToCloud) {
        if (Files::exists(FILENAME)) Files::remove(FILENAME);
        Preferences::remove(syncKey());
        Preferences::save();
        co_return;
    }
    const auto before = co_await SocialService::loadAchievementAsync();
    if (!before) co_return;
    const Ids noted = notedIds();
    std::vector<Engine::RoutineHandle> reporting;
    for (const std::string& id : noted)
        if (!contains(*before, id)) reporting.push_back(Engine::Tasks::start(unlockAtAccount(id)));
    const size_t reports = reporting.size();
    co_await Engine::all(std::move(reporting));

    const auto after = co_await SocialService::loadAchievementAsync();
    if (after && before->size() + reports == after->size()) {
        Ids all = *after;
        for (const std::string& id : notedIds())  // new ones may have been added meanwhile
            if (!contains(noted, id) && !contains(all, id)) all.push_back(id);
        std::string text;
        for (const std::string& id : all) text += id + "\n";
        Files::write(FILENAME, text);
    }
    co_await noteSync();
}

}
