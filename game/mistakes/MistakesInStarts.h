#pragma once
#include <vector>

namespace Engine {
class Component;
}
class MistakesInNames;

/// Finds action lists and conversations that nothing starts. `components` are all those of the scene; `names` has read
/// what they refer to.
void TellOfUnstarted(const std::vector<Engine::Component*>& components, const MistakesInNames& names);
