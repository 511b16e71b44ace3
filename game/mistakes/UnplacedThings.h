#pragma once
#include "game/mistakes/Components.h"

class Course;

/// Warns of things to touch that lie in the middle of the room because nobody has given them a place. `course` is everything
/// that can happen there.
void TellOfUnplacedThings(const Components& components, const Course& course);
