#pragma once
#include <memory>

#include "engine/core/Object.h"

/// Where destroyed objects lie until no call can still be inside them.
namespace Engine::Graveyard {

void add(std::unique_ptr<Object> object);
/// Frees their memory. Call it only while no callback is running.
void clear();

}
