#pragma once
#include "game/mistakes/Components.h"

class Course;

/// Finds things that nobody sees, since others are painted over them. `components` are all those of the scene, `course`
/// is everything that can happen there.
void TellOfHiddenThings(const Components& components, const Course& course);
