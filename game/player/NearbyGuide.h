#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {
class Highlight;
class Hotspot;
class Player;
}

/// With keys or a pad, lights what they would use. Its icon covers nobody, if there is room at its thing, and
/// keeps clear of the buttons in the corner. Around the name stands which keys or buttons use it or select another one.
class NearbyGuide : public Engine::Component {
public:
    COMPONENT(NearbyGuide)
    FIELD(Engine::Ref<Engine::SceneObject>, signs);                       // as wide as the name
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, signsOfOthers);  // those that select another one

    void onDisabled() override;
    void onAfterFrame() override;

private:
    void Take(Engine::SceneObject* icon);
    void Light(Vek::Highlight* highlight);
    void PlaceIcon(const Vek::Player& player, const Vek::Hotspot& selected);
    void PlaceSigns() const;

    Engine::Ref<Vek::Highlight> lit;
    Engine::Ref<Engine::SceneObject> shifted;  // the icon
    Engine::Vector3 ownPlace{0};               // in its parent
    std::optional<Engine::Vector2> aside;      // how far it has moved from there by now; none before it is shown
};
