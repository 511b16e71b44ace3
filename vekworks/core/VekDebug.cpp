#include "vekworks/core/VekDebug.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

namespace {

void tell(const std::string& message, DebugLogType type, Engine::Object* context) {
    if (EventManager* eventManager = KickStarter::eventManager())
        eventManager->Call_OnDebugLog(message, type, context, VekDebug::CanDisplay(type));
}

}

void VekDebug::Log(const std::string& message, Engine::Object* context) {
    tell(message, DebugLogType::Info, context);
}
void VekDebug::LogWarning(const std::string& message, Engine::Object* context) {
    tell(message, DebugLogType::Warning, context);
}
void VekDebug::LogError(const std::string& message, Engine::Object* context) {
    tell(message, DebugLogType::Error, context);
}

bool VekDebug::CanDisplay(DebugLogType debugLogType) {
    const SettingsManager* settings = KickStarter::settingsManager();
    if (!settings || settings->showDebugLogs == ShowDebugLogs::Always) return true;
    return settings->showDebugLogs == ShowDebugLogs::OnlyWarningsOrErrors && debugLogType != DebugLogType::Info;
}

}
