/*
 * Copies an object's transform into any record type that has the nine fields, and back again. Both
 * functions are templates, so a record needs only the right field names. The space isn't stored
 * here, so loading must be given the same inWorldSpace as saving, or the position and angles are
 * read in the wrong space.
 */
#pragma once
#include "engine/scene/SceneObject.h"
#include "vekworks/character/Rotation.h"

// Records store an object's position, rotation and scale in nine fields, LocX to ScaleZ: either in world space or
// relative to the parent.
namespace Vek {

template <class Data>
void savePlacement(Data& data, const Engine::SceneObject& object, bool inWorldSpace = true) {
    const Engine::Transform& place = object.transform();
    const Engine::Vector3 position = inWorldSpace ? place.position() : place.localPosition();
    // The scale is the local one in both spaces, and loadPlacement sets it as such.
    const Engine::Vector3 angles = Engine::eulerOf(rotationOf(object, inWorldSpace)), scale = place.localScale();
    data.LocX = position.x, data.LocY = position.y, data.LocZ = position.z;
    data.RotX = angles.x, data.RotY = angles.y, data.RotZ = angles.z;
    data.ScaleX = scale.x, data.ScaleY = scale.y, data.ScaleZ = scale.z;
}

template <class Data>
void loadPlacement(const Data& data, Engine::SceneObject& object, bool inWorldSpace = true) {
    Engine::Transform& place = object.transform();
    const Engine::Vector3 position(data.LocX, data.LocY, data.LocZ);
    if (inWorldSpace)
        place.setPosition(position);
    else
        place.setLocalPosition(position);
    setRotation(object, Engine::rotationOf({data.RotX, data.RotY, data.RotZ}), inWorldSpace);
    place.setLocalScale({data.ScaleX, data.ScaleY, data.ScaleZ});
}

}
