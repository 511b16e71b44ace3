#include "vekworks/options/OptionsFileHandler_Mobile.h"

#include <stdexcept>

#include "engine/core/Numbers.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "vekworks/core/CloudMirror.h"
#include "vekworks/core/CloudStore.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/FileFormatHandler.h"

namespace Vek {

namespace {

constexpr const char* textKey = "option_0";

/// Something went wrong on the way if it isn't: good settings are worth more.
bool isRecord(std::string_view text) {
    const std::string name = FileFormatHandler_Binary().GetSaveMethod();
    if (text.starts_with(name)) text.remove_prefix(name.size());
    return RecordText::isSound(text);
}

}

SavedText OptionsFileHandler_Mobile::LoadOptions(int profileID, bool showLog) {
    if (profileID == 0) {
        isUnread = false;
        if (heldText) return *heldText;
    }
    return OptionsFileHandler_PC::LoadOptions(profileID, showLog);
}

void OptionsFileHandler_Mobile::SaveOptions(int profileID, const std::string& dataString, bool showLog) {
    if (profileID != 0)
        OptionsFileHandler_PC::SaveOptions(profileID, dataString, showLog);
    else if (isPulling)
        heldText = dataString;
    else if (!isUnread || !DoesProfileExist(0))
        write(dataString, showLog);
}

void OptionsFileHandler_Mobile::write(const std::string& dataString, bool showLog) {
    OptionsFileHandler_PC().SaveOptions(0, dataString, showLog);
    if (!isSync || std::exchange(isFirstText, false)) return;
    const std::string timestamp = std::to_string(Engine::Time::utcTicks());
    Engine::Preferences::set(timestampKey, timestamp);
    Engine::Preferences::save();
    CloudMirror::write({{textKey, dataString}, {timestampKey, timestamp}});
}

void OptionsFileHandler_Mobile::forceComplete() {
    isSync = true;
    isFirstText = !OptionsFileHandler_Mobile().DoesProfileExist(0);
}

// ---- From the cloud

/// However the pull ends, what was written meanwhile is not lost, unless a newer text came.
struct OptionsFileHandler_Mobile::Pull {
    Pull() { isPulling = true; }
    ~Pull() { end(); }
    void end() {
        isPulling = false;
        if (const auto text = std::exchange(heldText, std::nullopt)) write(*text, false);
    }
};

Engine::Task<bool> OptionsFileHandler_Mobile::sync() {
    Pull pull;
    CloudStore* cloud = CloudStore::current;
    if (!cloud) throw std::runtime_error("There is no cloud");
    const auto cloudTime = Engine::numberOfText<int64_t>(co_await cloud->loadString(timestampKey));
    const std::string localText = Engine::Preferences::text(timestampKey);
    const auto localTime = Engine::numberOfText<int64_t>(localText);
    isSync = true;
    isFirstText = false;
    if (localTime && (!cloudTime || *localTime > *cloudTime)) {
        // It was written while the cloud could not be reached.
        if (const auto text = Engine::Files::read(fileName(0)))
            CloudMirror::write({{textKey, *text}, {timestampKey, localText}});
        co_await Engine::until([] { return !CloudMirror::isWriting(); });  // nobody else can read it meanwhile
    }
    if (!cloudTime || (localTime && *localTime >= *cloudTime)) co_return false;

    const std::string text = co_await cloud->loadString(textKey);
    if (!isRecord(text)) {
        VekDebug::LogWarning("The cloud's options can't be read; those of this device are kept");
        co_return false;
    }
    if (!Engine::Files::write(fileName(0), text)) throw std::runtime_error(GetFilePath(0) + " can't be written");
    heldText.reset();
    isUnread = true;
    co_return true;
}

}
