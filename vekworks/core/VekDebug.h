#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Engine {
class Object;
}

namespace Vek {

/// The framework's log. It doesn't write anything itself: every message goes to the listeners of
/// EventManager::OnDebugLog, with the object it is about and whether the settings want it displayed.
class VekDebug {
public:
    static void Log(const std::string& message, Engine::Object* context = nullptr);
    static void LogWarning(const std::string& message, Engine::Object* context = nullptr);
    static void LogError(const std::string& message, Engine::Object* context = nullptr);
    static bool CanDisplay(DebugLogType debugLogType);
    /// Where an author can find the object that a message is about; "" if unknown.
    static std::string PlaceOf(const Engine::Object* context);
};

}
