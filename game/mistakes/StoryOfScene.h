#pragma once
#include <vector>

class Story;
class StoryOfLists;
namespace Engine {
class Component;
}

/// The scene's components, and those of the templates that its lists add to it.
std::vector<Engine::Component*> WithAdded(std::vector<Engine::Component*> components);
/// Notes what can happen in the open scene, which consists of these components. `files` reads the lists that are files.
void ReadScene(Story& story, StoryOfLists& files, const std::vector<Engine::Component*>& components);
