/*
 * Keeps one Bullet world in step with the colliders, rigid bodies and joints that have joined. The
 * world is made for the first to join and ends with the last to leave. Changes are mostly just
 * marked, and settle carries them out when get is called: colliders first, then bodies, then
 * joints, because a body is composed of collider shapes and a joint needs finished bodies. A
 * collider below a rigid body becomes part of its compound shape, while triggers, characters'
 * colliders and those without a body get a collision object of their own.
 */
#include "engine/bodies/BodyWorld.h"

#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include <algorithm>

#include "engine/bodies/CharacterBody.h"
#include "engine/frame/Time.h"
#include "engine/scene/Mirrored.h"

namespace Engine {

namespace {

// Null while nothing has joined. The leave methods use it unchecked, so only what has joined may
// leave.
std::unique_ptr<BodyWorld> theWorld;

// Moving objects collide with everything, static ones only with moving ones.
constexpr int moving = 1, still = 2;

constexpr int isBody = 1;  // value of the user index; other objects are standalone colliders

/// The collider's centre relative to the object, computed only from the local transforms in between. So it doesn't
/// change unless something moves within the body.
Matrix placeIn(const SceneObject& object, const Collider3D& collider) {
    Quaternion rotation{1, 0, 0, 0};
    Vector3 point = collider.offset;
    const SceneObject* at = &collider.object();
    // The object must be the collider's own or one above it, or the walk would run past the
    // topmost parent.
    for (; at != &object; at = at->parent()) {
        const Transform& its = at->transform();
        point = its.localPosition() + its.localRotation() * (its.localScale() * point);
        rotation = its.localRotation() * mirrored(rotation, its.localScale());
    }
    // The object's own scale is applied here, but its rotation and position are left to the body.
    // A child at (1, 0, 0) with the offset (0, 0.5, 0) in an object of scale 2 ends up at (2, 1,
    // 0).
    const Vector3 scale = object.transform().scale();
    Matrix place = glm::mat4_cast(mirrored(rotation, scale));
    place[3] = Vector4(scale * point, 1);
    return place;
}

btTransform worldPlaceOf(const Collider3D& collider) {
    const Transform& transform = collider.transform();
    // A Bullet transform has no scale, so the scale has to go into the shape instead.
    return bullet(transform.rotation(), transform.toWorld(collider.offset));
}

/// The library multiplies the values of both that touch.
void setSurface(btCollisionObject& object, const Collider3D& collider) {
    // The roots make the product a geometric mean: frictions of 0.9 and 0.4 give 0.6, and two
    // equal values give that value again. Negative values count as 0, as they have no root.
    object.setFriction(std::sqrt(std::max(0.0f, collider.friction)));
    object.setRestitution(std::sqrt(std::max(0.0f, collider.bounce)));
}

// Compound shapes carry no collider and pass here. Their children are then asked about pair by
// pair.
bool mayMeet(const btCollisionShape* first, const btCollisionShape* second) {
    const auto* one = static_cast<const Collider3D*>(first->getUserPointer());
    const auto* other = static_cast<const Collider3D*>(second->getUserPointer());
    return !one || !other || !one->ignores(*other);
}

const SceneObject* moverOf(const btCollisionObject& object) {
    if (const RigidBody* body = BodyWorld::bodyOf(object)) return &body->object();
    return BodyWorld::moverOf(*static_cast<Collider3D*>(object.getUserPointer()));
}

}

// Things that move with the same object don't collide with each other. A trigger below a rigid
// body, for example, has its own collision object but the same mover as the body. Two colliders
// without a mover aren't held back by this rule.
bool BodyWorld::Dispatcher::needsCollision(const btCollisionObject* a, const btCollisionObject* b) {
    if (!btCollisionDispatcher::needsCollision(a, b)) return false;
    const SceneObject* mover = Engine::moverOf(*a);
    return !(mover && mover == Engine::moverOf(*b)) && mayMeet(a->getCollisionShape(), b->getCollisionShape());
}

BodyWorld::BodyWorld() {
    // These callbacks are global in Bullet, so they apply to every world in the process.
    gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback = mayMeet;
    // Bullet then refreshes only the bounding boxes of active objects, which is why place and
    // carry update theirs themselves.
    world.setForceUpdateAllAabbs(false);
}

BodyWorld::~BodyWorld() = default;

// Ask again for each use instead of keeping the pointer, as the world is destroyed when the last
// member leaves.
BodyWorld* BodyWorld::get() {
    if (theWorld) theWorld->settle();
    return theWorld.get();
}

void BodyWorld::endIfEmpty() {
    if (theWorld->colliders.empty() && theWorld->bodies.empty() && theWorld->joints.empty()) theWorld.reset();
}

// ---- What belongs to the world

void BodyWorld::join(Collider3D& collider) {
    if (!theWorld) theWorld = std::make_unique<BodyWorld>();
    theWorld->colliders.push_back(&collider);
    // The shape is made at the next settle, when the role is worked out from the objects above.
    collider.isWaiting = true;
}

void BodyWorld::leave(Collider3D& collider) {
    theWorld->remove(collider);
    std::erase(theWorld->colliders, &collider);
    endIfEmpty();
}

void BodyWorld::reshape(Collider3D& collider) {
    if (!theWorld || !std::ranges::count(theWorld->colliders, &collider)) return;  // it is off
    // Without its shape, the collider is built anew by place even if its role is the same.
    theWorld->remove(collider);
    collider.isWaiting = true;
}

void BodyWorld::join(RigidBody& body) {
    if (!theWorld) theWorld = std::make_unique<BodyWorld>();
    theWorld->bodies.push_back(&body);
    body.due = RigidBody::Due::Parts;
    // Any of them may lie below the new body and have to become a part of it.
    for (Collider3D* collider : theWorld->colliders) collider->isWaiting = true;
}

void BodyWorld::leave(RigidBody& body) {
    // The constraints refer to the Bullet body, so they must go before it does. Disconnecting
    // leaves the list itself unchanged.
    for (FixedJoint* joint : theWorld->joints)
        if (joint->first == &body || joint->second == &body) theWorld->disconnect(*joint);
    for (Collider3D* collider : theWorld->colliders) collider->isWaiting = true;
    if (body.own) theWorld->world.removeRigidBody(body.own.get());
    // The Bullet body points to the compound shape, so it is freed first.
    body.own.reset();
    body.shape.reset();
    body.parts.clear();
    std::erase(theWorld->bodies, &body);
    theWorld->wakeBodies();
    endIfEmpty();
}

void BodyWorld::join(FixedJoint& joint) {
    if (!theWorld) theWorld = std::make_unique<BodyWorld>();
    theWorld->joints.push_back(&joint);
}

void BodyWorld::leave(FixedJoint& joint) {
    theWorld->disconnect(joint);
    std::erase(theWorld->joints, &joint);
    endIfEmpty();
}

RigidBody* BodyWorld::bodyOf(const btCollisionObject& object) {
    // Bullet sets the user index to -1 at first, so standalone colliders are not taken for bodies.
    return object.getUserIndex() == isBody ? static_cast<RigidBody*>(object.getUserPointer()) : nullptr;
}

Collider3D* BodyWorld::colliderOf(const btCollisionObject& object, int part) {
    const RigidBody* body = bodyOf(object);
    if (!body) return static_cast<Collider3D*>(object.getUserPointer());
    // The part is the index of a child shape, which matches the list because compose adds the
    // children in that order. An index out of range gives null.
    return part >= 0 && size_t(part) < body->parts.size() ? body->parts[size_t(part)].collider : nullptr;
}

/// Tells the library of everything that has moved or changed since the last time.
void BodyWorld::settle() {
    for (Collider3D* collider : colliders)
        if (std::exchange(collider->isWaiting, false)) place(*collider);
    for (RigidBody* body : bodies) {
        // Compose leaves the body due for its place, so the next line carries it in the same pass,
        // using the new centre of mass.
        if (body->due == RigidBody::Due::Parts) compose(*body);
        if (body->due == RigidBody::Due::Place) carry(*body);
    }
    // Each joint is looked at every time, but connect returns early if nothing about it has
    // changed.
    for (FixedJoint* joint : joints) connect(*joint);
}

// ---- Colliders

Collider3D::Role BodyWorld::roleOf(const Collider3D& collider) const {
    Collider3D::Role role{.scale = collider.transform().scale(), .trigger = collider.trigger};
    // The search ends at the nearest object that has a body or an active character, so anything
    // higher up has no influence.
    for (SceneObject* above = &collider.object(); above && !role.mover; above = above->parent()) {
        const auto found = std::ranges::find(bodies, above, [](RigidBody* one) { return &one->object(); });
        if (found != bodies.end()) role.body = *found;
        const auto* walker = above->get<CharacterBody>();
        if (role.body || (walker && walker->isActive())) role.mover = above;
    }
    // They stand alone but keep their mover, so that they count as moving and don't meet their own
    // body.
    if (collider.trigger || collider.object().get<CharacterBody>()) role.body = nullptr;
    // The place within the body is part of the role. Moving the whole body leaves it the same and
    // costs no new shape, while moving the collider within the body makes the role differ.
    if (role.body) role.place = placeIn(role.body->object(), collider);
    return role;
}

void BodyWorld::place(Collider3D& collider) {
    collider.transform().localToWorld();  // so that the next movement is reported
    const Collider3D::Role role = roleOf(collider);
    if (!collider.shape || collider.madeFor != role) shape(collider, role);
    // Parts of a body end here, as the body carries them.
    if (!collider.own) return;
    collider.own->setWorldTransform(worldPlaceOf(collider));
    world.updateSingleAabb(collider.own.get());
    if (!role.trigger && !role.mover) wakeBodies();  // moving objects wake what they touch by themselves
}

void BodyWorld::shape(Collider3D& collider, const Collider3D::Role& role) {
    // This must come before the new role is stored, because it uses the old one to find the body
    // that loses a part.
    remove(collider);
    collider.madeFor = role;
    collider.shape = collider.shapeOfFields(role.scale, !role.trigger && !role.mover);
    // A collider without a shape takes no part in anything until it is placed again.
    if (!collider.shape) return;
    collider.shape->setUserPointer(&collider);
    if (role.body)
        role.body->due = RigidBody::Due::Parts;
    else
        addAlone(collider);
}

/// Adds a collider that isn't part of a body.
void BodyWorld::addAlone(Collider3D& collider) {
    const bool moves = collider.madeFor.mover;
    collider.own = std::make_unique<btCollisionObject>();
    btCollisionObject& own = *collider.own;
    own.setCollisionShape(collider.shape.get());
    own.setUserPointer(&collider);
    setSurface(own, collider);
    own.setCollisionFlags((moves ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT) |
                          (collider.trigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0));
    // It never falls asleep.
    own.setActivationState(DISABLE_DEACTIVATION);
    own.setWorldTransform(worldPlaceOf(collider));
    world.addCollisionObject(&own, moves ? moving : still, moves ? moving | still : moving);
    if (!collider.trigger) wakeBodies();
}

void BodyWorld::remove(Collider3D& collider) {
    if (!collider.shape) return;
    if (collider.own) {
        world.removeCollisionObject(collider.own.get());
        collider.own.reset();
        // The role it was made for counts here, as the trigger field may have changed since.
        if (!collider.madeFor.trigger) wakeBodies();
    } else if (RigidBody* body = collider.madeFor.body) {
        body->due = RigidBody::Due::Parts;
    }
    collider.shape.reset();
}

// ---- Bodies

/// Lists the body's colliders and finds its centre of mass. Each counts by the volume of its bounding box.
void BodyWorld::findParts(RigidBody& body) const {
    body.parts.clear();
    Vector3 centre{0, 0, 0};
    float whole = 0;
    for (Collider3D* collider : colliders) {
        if (!collider->shape || collider->madeFor.body != &body) continue;
        btVector3 low, high;
        collider->shape->getAabb(btTransform::getIdentity(), low, high);
        const btVector3 size = high - low;
        // The lower limit gives even a flat shape some weight, so the sum isn't 0 if there are
        // parts. Volumes 1 at x 0 and 3 at x 4 put the centre at x 3.
        const float volume = std::max(size.x() * size.y() * size.z(), 1e-9f);
        centre += Vector3(collider->madeFor.place[3]) * volume;
        whole += volume;
        // The part keeps its own hold on the shape, so the compound doesn't point to a freed one
        // if the collider drops it before the next compose.
        body.parts.push_back({collider, collider->shape});
    }
    body.centre = whole > 0 ? centre / whole : centre;
}

/// Builds the body's shape anew from its colliders.
void BodyWorld::compose(RigidBody& body) {
    if (!body.own) {
        body.shape = std::make_unique<btCompoundShape>();
        body.own = std::make_unique<btRigidBody>(
            btRigidBody::btRigidBodyConstructionInfo(1, nullptr, body.shape.get(), {1, 1, 1}));
        body.own->setUserPointer(&body);
        body.own->setUserIndex(isBody);
        // The world's gravity is then not applied to this body.
        body.own->setFlags(body.own->getFlags() | BT_DISABLE_WORLD_GRAVITY);
        body.own->setSleepingThresholds(0.05f, 0.1f);  // units and radians per second
    } else {
        world.removeRigidBody(body.own.get());
    }
    // A joint is fixed relative to the centre of mass, which may shift now. Settle connects it
    // again afterwards.
    for (FixedJoint* joint : joints)
        if (joint->first == &body || joint->second == &body) disconnect(*joint);

    // The children must go before findParts clears the list, which may free their shapes.
    while (body.shape->getNumChildShapes() > 0)
        body.shape->removeChildShapeByIndex(body.shape->getNumChildShapes() - 1);
    findParts(body);
    for (const auto& [collider, shape] : body.parts) {
        Matrix place = collider->madeFor.place;
        // Bullet takes the origin of a body for its centre of mass. With the centre at x 3, a part
        // at x 4 becomes a child at x 1.
        place[3] -= Vector4(body.centre, 0);
        body.shape->addChildShape(bullet(glm::quat_cast(place), place[3]), shape.get());
    }
    // A body has only one surface, so its first collider decides friction and bounce for all
    // parts.
    if (!body.parts.empty()) setSurface(*body.own, *body.parts[0].collider);
    // Forgetting the old kind makes applyKind work out the inertia for the new shape, even if no
    // field has changed.
    body.madeFor = {};
    applyKind(body);
    world.addRigidBody(body.own.get(), moving, moving | still);
    body.due = RigidBody::Due::Place;
}

/// Moves the body to its object's place. As a movement, it pushes and carries along what is in the way.
void BodyWorld::carry(RigidBody& body, bool asMovement) {
    const Transform& transform = body.transform();
    transform.localToWorld();
    body.due = RigidBody::Due::Nothing;
    const Quaternion rotation = transform.rotation();
    // With the centre at (0, 1, 0), an object at (5, 0, 0) turned by 90 degrees about z puts the
    // body at (4, 0, 0).
    const btTransform place = bullet(rotation, transform.position() + rotation * body.centre);
    body.own->setWorldTransform(place);
    // Bullet derives a kinematic body's speed from the difference between these two transforms.
    // Setting both makes a jump count as no movement.
    if (!asMovement) body.own->setInterpolationWorldTransform(place);
    world.updateSingleAabb(body.own.get());
    body.own->activate(true);
}

/// Applies its mass and what may move it.
void BodyWorld::applyKind(RigidBody& body) {
    // Bullet takes a mass of 0 for a static body, hence the lower limit.
    const RigidBody::Kind kind{std::max(body.mass, 0.001f), body.kinematic, body.frozen, body.freezeRotation};
    if (std::exchange(body.madeFor, kind) == kind) return;
    btRigidBody& own = *body.own;
    btVector3 inertia(kind.mass, kind.mass, kind.mass);
    // Without parts there is no shape to calculate from, so the mass itself serves as inertia on
    // each axis.
    if (!body.parts.empty()) body.shape->calculateLocalInertia(kind.mass, inertia);
    const int flags = own.getCollisionFlags() & ~btCollisionObject::CF_KINEMATIC_OBJECT;
    own.setCollisionFlags(flags | (kind.kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0));
    own.setMassProps(kind.mass, inertia);
    const float moves = kind.frozen ? 0 : 1, turns = kind.frozen || kind.freezeRotation ? 0 : 1;
    own.setLinearFactor({moves, moves, moves});
    own.setAngularFactor({turns, turns, turns});
    own.updateInertiaTensor();
    // The plain setter does nothing once deactivation is disabled, so a body that stops being
    // kinematic could never sleep again.
    own.forceActivationState(kind.kinematic ? DISABLE_DEACTIVATION : ACTIVE_TAG);
    own.activate(true);
}

/// Sleeping bodies don't notice that what they lie on has gone.
void BodyWorld::wakeBodies() {
    for (RigidBody* body : bodies)
        if (body->own) body->own->activate(true);
}

// ---- Joints

void BodyWorld::connect(FixedJoint& joint) {
    RigidBody* first = joint.get<RigidBody>();
    RigidBody* second = joint.connectedBody;
    // Without a second body the joint holds the first one to the world, but not if its connected
    // body is lost.
    const bool canHold = first && first->own && (second ? second->own != nullptr : !joint.connectedBody.isLost());
    if (joint.own && canHold && joint.first == first && joint.second == second) return;
    disconnect(joint);
    if (!canHold) return;
    joint.first = first;
    joint.second = second;
    btRigidBody& other = second ? *second->own : btTypedConstraint::getFixedBody();
    const btTransform there = second ? other.getWorldTransform() : btTransform::getIdentity();
    // The bodies are held just as they stand now. With the first at x 5 and the other at x 2, the
    // frame in the other is at x 3.
    joint.own = std::make_unique<btFixedConstraint>(*first->own, other, btTransform::getIdentity(),
                                                    there.inverse() * first->own->getWorldTransform());
    if (joint.breakForce < std::numeric_limits<float>::infinity())
        joint.own->setBreakingImpulseThreshold(std::max(0.0f, joint.breakForce) * Time::physicsStep);
    // The second argument stops the two linked bodies from colliding with each other.
    world.addConstraint(joint.own.get(), true);
    first->own->activate(true);
}

void BodyWorld::disconnect(FixedJoint& joint) {
    if (!joint.own) return;
    world.removeConstraint(joint.own.get());
    joint.own.reset();
    // A sleeping body wouldn't notice that it is free. Either pointer may be null, such as when
    // the joint held to the world.
    for (RigidBody* body : {joint.first.get(), joint.second.get()})
        if (body && body->own) body->own->activate(true);
    joint.first = joint.second = nullptr;
}

}
