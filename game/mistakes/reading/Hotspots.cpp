/*
 * Answers what a hotspot is like when the scene begins and afterwards, from the components beside
 * it and its place in the hierarchy.
 */
#include "game/mistakes/reading/Hotspots.h"

#include "engine/scene/SceneObject.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/remember/RememberObjects.h"

bool BeginsOff(const Vek::Hotspot& hotspot) {
    const auto* own = hotspot.get<Vek::RememberHotspot>();
    const auto* person = hotspot.get<Vek::RememberNPC>();
    // If both are there, RememberHotspot decides alone; with neither, the hotspot counts as on.
    return own ? own->startState == Vek::Vek_OnOff::Off : person && person->startState == Vek::Vek_OnOff::Off;
}

bool StaysOff(const Vek::Hotspot& hotspot) {
    return hotspot.get<Vek::RememberHotspot>() || hotspot.get<Vek::RememberNPC>();
}

const Engine::TouchShape* ShapeOf(const Vek::Hotspot& hotspot) {
    for (const auto& component : hotspot.object().components())
        if (const auto* shape = dynamic_cast<const Engine::TouchShape*>(component.get());
            shape && shape->isActive())
            return shape;
    return nullptr;
}

bool IsBeyond(Engine::SceneObject& object) {
    return object.root().name() == otherSide;
}
