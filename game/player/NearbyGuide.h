#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {
class Highlight;
}

/// Shows beside the icon of the selected hotspot which keys and buttons use it, or select another one within reach, and
/// lights and names the hotspot itself. Where there is room, icon and signs cover nobody; they keep clear of the buttons
/// in the corner.
class NearbyGuide : public Engine::Component {
public:
    COMPONENT(NearbyGuide)
    FIELD(Engine::Ref<Engine::SceneObject>, signs);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, signsOfOthers);  // those that select another one

    void onAfterFrame() override;

private:
    void Light(Vek::Highlight* highlight);

    Engine::Ref<Vek::Highlight> lit;
    Engine::Ref<Engine::SceneObject> shifted;  // the icon
    Engine::Vector3 ownPlace{0};               // in its parent
    Engine::Vector2 away{0};                   // how far it gives way to people
    Engine::Vector2 aside{0};                  // how much of that it has moved so far
};
