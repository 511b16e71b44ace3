#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Engine {
class Object;
}

namespace Vek {

/// The framework's log. It writes nothing itself: every message goes to the listeners of EventManager::OnDebugLog,
/// which are told the object it is about and whether the settings want it shown.
class VekDebug {
public:
    static void Log(const std::string& message, Engine::Object* context = nullptr);
    static void LogWarning(const std::string& message, Engine::Object* context = nullptr);
    static void LogError(const std::string& message, Engine::Object* context = nullptr);
    static bool CanDisplay(DebugLogType debugLogType);
    /// Where an author finds what a message is about; "" for none.
    static std::string PlaceOf(const Engine::Object* context);
};

}
