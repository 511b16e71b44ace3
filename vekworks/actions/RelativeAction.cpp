/*
 * Turns a place given relative to something into world space. GetPlace first settles the cases
 * that need no reference object, then applies the position and rotation of the camera, player or
 * scene object. If that reference or the variable is missing, the place comes back unchanged, so
 * its offset then counts as a world position.
 */
#include "vekworks/actions/RelativeAction.h"

#include "engine/scene/SceneObject.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

RelativeAction::Place RelativeAction::GetPlace(const Place& place) const {
    const Engine::Transform* reference = nullptr;
    switch (positionRelativeTo) {
        case PositionRelativeTo::Nothing:
            return place;
        case PositionRelativeTo::RelativeToActiveCamera:
            reference = KickStarter::CameraMainTransform();
            break;
        case PositionRelativeTo::RelativeToPlayer:
            // Without a player the reference stays null, which the check after the switch handles.
            if (const Player* player = KickStarter::player()) reference = &player->transform();
            break;
        case PositionRelativeTo::RelativeToSceneObject:
            if (runtimeRelativeSceneObject) reference = &runtimeRelativeSceneObject->transform();
            break;
        case PositionRelativeTo::EnteredValue:
            return {place.position + relativeVector, place.rotation};
        case PositionRelativeTo::VectorVariable:
            return runtimeVariable ? Place{place.position + runtimeVariable->Vector3Value(), place.rotation}
                                   : place;
    }
    if (!reference) return place;
    // The offset turns with the reference before it is added: with the reference at (10, 0, 0),
    // turned by 180 degrees about y, an offset of (0, 0, 2) gives (10, 0, -2). The rotations are
    // added as Euler angles, axis by axis, which isn't the same as multiplying the quaternions
    // once several axes are involved.
    return {reference->position() + reference->rotation() * place.position,
            Engine::rotationOf(Engine::eulerOf(reference->rotation()) + Engine::eulerOf(place.rotation))};
}

}
