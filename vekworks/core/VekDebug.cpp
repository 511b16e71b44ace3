#include "vekworks/core/VekDebug.h"

#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

namespace {

void tell(const std::string& message, DebugLogType type, Engine::Object* context) {
    EventManager::Call_OnDebugLog(message, type, context ? context : LogContext::present(),
                                  VekDebug::CanDisplay(type));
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

std::string VekDebug::PlaceOf(const Engine::Object* context) {
    if (!Engine::isAlive(context)) return "";
    if (const auto* action = dynamic_cast<const Action*>(context)) return action->Place();
    if (const auto* component = dynamic_cast<const Engine::Component*>(context))
        return placeOf(component->object());
    if (const auto* object = dynamic_cast<const Engine::SceneObject*>(context)) return placeOf(*object);
    const auto* asset = dynamic_cast<const Engine::Asset*>(context);
    const std::string file = asset ? Engine::Assets::fileOf(asset->address()) : "";
    return asset && file.empty() ? asset->address() : file;
}

bool VekDebug::CanDisplay(DebugLogType debugLogType) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.showDebugLogs == ShowDebugLogs::Always) return true;
    return settings.showDebugLogs == ShowDebugLogs::OnlyWarningsOrErrors && debugLogType != DebugLogType::Info;
}

}
