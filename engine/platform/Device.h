#pragma once
#include <string>

#include "engine/frame/Event.h"

/// The machine that the game runs on, and its settings.
namespace Engine::Device {

/// A unique id of this machine that stays the same. It reveals nothing else about it.
std::string id();
/// The system's language, such as "ja" or "pt-BR"; "" if unknown.
std::string language();
/// True on Android. Its back key arrives as a keyboard key.
bool isPhone();

extern Event<> onLowMemory;  // the system asks the game to free memory

}
