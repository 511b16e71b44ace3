#pragma once
#include "engine/scene/SceneObject.h"

namespace Vek {
class Hotspot;
}

/// What belongs to a thing or a person that can be looked into.
class ObjectManager : public Engine::Component {
public:
    COMPONENT(ObjectManager)
    FIELD(bool, isIgnore);
    FIELD(bool, isChar);  // its object is a figure
    FIELD(bool, isVisible);
    FIELD(int, varID, -1);
    FIELD(bool, isInventory);
    FIELD(int, inventryID, -1);
    FIELD(Engine::Ref<Engine::SceneObject>, unknown);  // a mark above the icon, there while the glasses are off
    FIELD(Engine::Ref<Engine::SceneObject>, hotspot);
    FIELD(Engine::Ref<Engine::SceneObject>, staging);  // the icon that shows that it can be touched

    void SetInventory(int invID) {
        isInventory = true;
        inventryID = invID;
    }

    void onStart() override;

private:
    void OnHotspotTurnOn(Vek::Hotspot* turnedOn);
    void Play(const char* state) const;
};
