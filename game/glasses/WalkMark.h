#pragma once
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {
class SceneObject;
class Template;
}

/// The mark where the player is walking to. There is at most one.
class WalkMark {
public:
    Engine::Ref<Engine::SceneObject> bufferObjectWalk;  // the one currently visible
    void ShowMark(Engine::Vector2 point);               // if the case has the template "frag"
    void RemoveMark();

private:
    Engine::Ref<Engine::Template> mark;  // stays loaded from one scene to the next
};
