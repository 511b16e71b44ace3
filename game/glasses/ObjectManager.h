#pragma once
#include "engine/scene/SceneObject.h"

namespace Vek {
class Hotspot;
}

/// The parts of an object or a person that can be examined. The game reads only `isChar` and the three objects.
class ObjectManager : public Engine::Component {
public:
    COMPONENT(ObjectManager)
    FIELD(bool, isIgnore);
    FIELD(bool, isChar);  // its object is a character
    FIELD(bool, isVisible);
    FIELD(int, varID, -1);
    FIELD(bool, isInventory);
    FIELD(int, inventryID, -1);
    FIELD(Engine::Ref<Engine::SceneObject>, unknown);  // a mark above the icon, shown while the glasses are off
    FIELD(Engine::Ref<Engine::SceneObject>, hotspot);
    FIELD(Engine::Ref<Engine::SceneObject>, staging);  // the icon that shows it can be tapped

    void SetInventory(int invID) {
        isInventory = true;
        inventryID = invID;
    }

    void onStart() override;

private:
    void OnHotspotTurnOn(Vek::Hotspot* turnedOn);
    void Play(const char* state) const;
};
