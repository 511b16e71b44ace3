/*
 * Picks the hotspots that lie at the origin and that nothing moves or animates, then looks into
 * the scene's file to see whether a position was written down for them. The loaded objects alone
 * can't tell a position of 0 that was meant from one that was left out. The file is read only if
 * such hotspots were found.
 */
#include "game/mistakes/rooms/UnplacedThings.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/motion/Animator.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/TouchShape.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/SceneFile.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/interaction/Hotspot.h"

using namespace Engine;

namespace {

/// Also by something around it.
bool hasPosition(const SceneObject& object, const Json& scene) {
    // One "position" on the way up to the root is enough. An object without an entry counts as
    // placed, since the file says nothing about it.
    for (const SceneObject* one = &object; one; one = one->parent())
        if (const Json* entry = EntryOf(*one, scene); !entry || entry->contains("position")) return true;
    return false;
}

bool liesInTheMiddle(const Vek::Hotspot& hotspot) {
    const auto* shape = hotspot.get<TouchShape>();
    if (!shape || hotspot.transform().position() != Vector3(0)) return false;
    const Area area = shape->bounds();
    // The corners cancel out only if the shape is centred: (-1, -1) and (1, 1) give 0, while (0,
    // 0) and (2, 2) give (2, 2), so a hotspot at the origin whose shape is set off to one side
    // isn't told of.
    return area.min + area.max == Vector2(0, 0);
}

/// Whether a list or an animation gives it a place.
bool isPutSomewhere(const SceneObject& object, const Course& course) {
    return object.getAbove<Animator>() || std::ranges::any_of(course.Actions(), [&](const Vek::Action* action) {
               const bool puts = dynamic_cast<const Vek::ActionTeleport*>(action) ||
                                 dynamic_cast<const Vek::ActionTransform*>(action);
               return puts && Course::Moves(*action, object);
           });
}

}

void TellOfUnplacedThings(const OpenScene& scene) {
    std::vector<const Vek::Hotspot*> found;
    for (const auto* hotspot : scene.All<Vek::Hotspot>())
        if (liesInTheMiddle(*hotspot) && !isPutSomewhere(hotspot->object(), scene.course)) found.push_back(hotspot);
    if (found.empty()) return;
    const Json file = ReadFileOf(scene.name);
    for (const Vek::Hotspot* hotspot : found)
        if (!hasPosition(hotspot->object(), file))
            Mistake::Tell(placeOf(hotspot->object()),
                          "it lies in the middle of the room, for it lacks its \"position\"");
}
