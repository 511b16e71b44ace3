#pragma once
#include <set>
#include <string>
#include <vector>

#include "game/mistakes/Course.h"

class Story;
namespace Engine {
class Component;
}

/// Notes what can happen in the open scene, which consists of these components, and in all lists that are files, unless
/// these have been read before.
void ReadStory(Story& story, const std::vector<Engine::Component*>& components, const ListFiles& lists,
               std::set<std::string>& known);
