#pragma once
#include <vector>

namespace Engine {
class Component;
}
class Course;

/// Finds things that nobody sees, since others are painted over them. `components` are all those of the scene, `course`
/// is everything that can happen there.
void TellOfHiddenThings(const std::vector<Engine::Component*>& components, const Course& course);
