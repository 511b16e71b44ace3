#pragma once
#include <string>

#include "engine/frame/Event.h"

/// The machine that the game runs on, and how its owner has set it up.
namespace Engine::Device {

/// The same at every start on this machine, and no other's. Says nothing else about it.
std::string id();
/// Of the system: "ja", or with its country "pt-BR"; "" if it has none.
std::string language();
/// Then its back key is one of the keyboard's.
bool isPhone();

extern Event<> onLowMemory;  // the system asks for whatever can be given back

}
