#pragma once
#include <vector>

namespace Engine {
class Component;
}

/// Finds locks whose number players can't know.
namespace MistakesInLocks {

/// Notes the locks among the components of the open scene.
void Read(const std::vector<Engine::Component*>& components);
/// Warns of numbers that nothing in the whole case mentions.
void Tell();

}
