#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {
class Highlight;
class Hotspot;
class Player;
}

/// Shows beside the icon of the selected hotspot which keys and buttons use it, or select another one within reach, and
/// lights and names the hotspot itself. Where there is room, icon and signs cover nobody; they keep clear of the buttons
/// in the corner.
class NearbyGuide : public Engine::Component {
public:
    COMPONENT(NearbyGuide)
    FIELD(Engine::Ref<Engine::SceneObject>, signs);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, signsOfOthers);  // those that select another one

    /// Of the icon and the signs beside it.
    struct Places {
        Engine::Vector2 icon{0}, signs{0};
    };

    void onAfterFrame() override;

private:
    void Light(Vek::Highlight* highlight);
    /// Moves the icon and the signs to where they cover nobody.
    void Place(const Vek::Player& player, const Vek::Hotspot& selected);

    Engine::Ref<Vek::Highlight> lit;
    Engine::Ref<Engine::SceneObject> shifted;  // the icon
    Engine::Vector3 ownPlace{0};               // in its parent
    std::optional<Places> aside;  // from there, on the way to where they cover nobody; none before they are shown
};
