/*
 * Adds this folder's component types to the given Classes, with each collider type coming after
 * the one that it derives from.
 */
#include "engine/Classes.h"
#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/FixedJoint.h"
#include "engine/core/ClassOf.h"

namespace Engine {

void registerBodies(Classes& classes) {
    classes.add<Collider3D>();
    classes.add<BoxCollider>();
    classes.add<SphereCollider>();
    classes.add<CapsuleCollider>();
    classes.add<MeshCollider>();
    classes.add<CharacterBody>();
    classes.add<RigidBody>();
    classes.add<FixedJoint>();
}

}
