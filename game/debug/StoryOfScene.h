#pragma once
#include <vector>

class Story;
namespace Engine {
class Component;
}

/// Notes what can happen in the open scene, which consists of these components, and in all lists that are files.
void ReadStory(Story& story, const std::vector<Engine::Component*>& components);
