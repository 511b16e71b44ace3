// One step of the physics: passes on what the game wants, lets the library move the bodies, and reads them back.
#include <algorithm>
#include <cmath>

#include "engine/bodies/BodyWorld.h"

namespace Engine {

namespace {

int depthOf(const SceneObject& object) {
    return object.parent() ? 1 + depthOf(*object.parent()) : 0;
}

}

void BodyWorld::step(float seconds, std::vector<Contact>& contacts) {
    for (Collider3D* collider : colliders)
        if (collider->madeFor.trigger != collider->trigger) collider->isWaiting = true;
    settle();
    for (RigidBody* body : bodies) prepare(*body, seconds);
    settle();  // applies the moves of kinematic bodies

    simulate(seconds, contacts);

    // From the top down, as an object that moves takes along what lies in it.
    const auto order = [](RigidBody* body) { return std::pair(depthOf(body->object()), body->instanceID()); };
    if (!std::ranges::is_sorted(bodies, {}, order)) std::ranges::sort(bodies, {}, order);
    for (RigidBody* body : bodies) readBack(*body);
    breakJoints();
}

/// Passes on what the game has changed or asked for since the last step.
void BodyWorld::prepare(RigidBody& body, float seconds) {
    applyKind(body);
    btRigidBody& own = *body.own;
    const auto goal = std::exchange(body.goal, std::nullopt);
    const auto goalRotation = std::exchange(body.goalRotation, std::nullopt);
    if (!body.frozen && (goal || goalRotation)) {
        if (goal) body.transform().setPosition(*goal);
        if (goalRotation) body.transform().setRotation(*goalRotation);
        carry(body, body.kinematic);
    }
    const Vector3 force = std::exchange(body.force_, {0, 0, 0}), torque = std::exchange(body.torque_, {0, 0, 0});
    if (body.kinematic) return;
    if (body.frozen) body.velocity = {0, 0, 0};
    if (body.frozen || body.freezeRotation) body.angularVelocity = {0, 0, 0};
    if (body.velocity != fromBullet(own.getLinearVelocity()) ||
        body.angularVelocity != glm::degrees(fromBullet(own.getAngularVelocity())) || force != Vector3{0, 0, 0} ||
        torque != Vector3{0, 0, 0})
        own.activate(true);
    own.setLinearVelocity(bullet(body.velocity * std::max(0.0f, 1 - body.drag * seconds)));
    own.setAngularVelocity(
        bullet(glm::radians(body.angularVelocity) * std::max(0.0f, 1 - body.angularDrag * seconds)));
    own.setGravity(bullet(body.useGravity && !body.frozen ? Bodies::gravity : Vector3(0, 0, 0)));
    own.applyCentralForce(bullet(force));
    own.applyTorque(bullet(torque));
}

/// How finely a step must be split, so that fast bodies can't get into or through thin ones.
int BodyWorld::partsFor(float seconds) const {
    constexpr float partWay = 0.04f;  // the farthest that a body should move in one part
    constexpr int mostParts = 16;
    float longest = 0;
    for (const RigidBody* body : bodies) {
        const btRigidBody& own = *body->own;
        const btVector3 way =
            body->kinematic ? own.getWorldTransform().getOrigin() - own.getInterpolationWorldTransform().getOrigin()
                            : own.getLinearVelocity() * seconds;
        longest = std::max(longest, float(way.length()));
    }
    return int(std::ceil(std::min(longest / partWay, float(mostParts))));
}

void BodyWorld::simulate(float seconds, std::vector<Contact>& contacts) {
    const int parts = partsFor(seconds);
    if (parts <= 1) {
        world.stepSimulation(seconds, 0);
        return findContacts(contacts);
    }

    struct Moved {
        btVector3 force, torque;  // the library clears them after each part
        btTransform from, to;     // of a kinematic body, which would otherwise go all the way in the first part
    };
    std::vector<Moved> moved;
    for (const RigidBody* body : bodies)
        moved.emplace_back(body->own->getTotalForce(), body->own->getTotalTorque(),
                           body->own->getInterpolationWorldTransform(), body->own->getWorldTransform());
    for (int part = 0; part < parts; ++part) {
        for (size_t i = 0; i < bodies.size(); ++i) {
            btRigidBody& own = *bodies[i]->own;
            const auto& [force, torque, from, to] = moved[i];
            if (bodies[i]->kinematic) {
                const float done = float(part + 1) / float(parts);
                own.setWorldTransform(btTransform(from.getRotation().slerp(to.getRotation(), done),
                                                  from.getOrigin().lerp(to.getOrigin(), done)));
            } else if (part > 0) {
                own.applyCentralForce(force);
                own.applyTorque(torque);
            }
        }
        world.stepSimulation(seconds / float(parts), 0);
        findContacts(contacts);
    }
}

/// Moves the body's object to where the library has moved the body.
void BodyWorld::readBack(RigidBody& body) {
    body.velocity = fromBullet(body.own->getLinearVelocity());
    body.angularVelocity = glm::degrees(fromBullet(body.own->getAngularVelocity()));
    const bool wasTakenAlong = body.due != RigidBody::Due::Nothing;  // by another body that it lies in
    if (body.kinematic || body.frozen || !(body.own->isActive() || wasTakenAlong)) return;
    const btTransform& place = body.own->getWorldTransform();
    const Quaternion rotation = fromBullet(place.getRotation());
    Transform& transform = body.transform();
    transform.setRotation(rotation);
    transform.setPosition(fromBullet(place.getOrigin()) - rotation * body.centre);
    transform.localToWorld();  // so that the next movement is reported
    body.due = RigidBody::Due::Nothing;
}

/// Switches off the joints that the library found overloaded.
void BodyWorld::breakJoints() {
    std::vector<Ref<FixedJoint>> broken;
    for (FixedJoint* joint : joints)
        if (joint->own && !joint->own->isEnabled()) broken.push_back(joint);
    for (const Ref<FixedJoint>& joint : broken) {
        if (!joint) continue;  // destroyed by the callback of another one
        joint->setEnabled(false);
        if (joint) joint->onBreak.raise();
    }
}

// ---- Contacts

void BodyWorld::findContacts(std::vector<Contact>& contacts) const {
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        for (int at = 0; at < manifold.getNumContacts(); ++at) {
            const btManifoldPoint& point = manifold.getContactPoint(at);
            Collider3D* first = colliderOf(*manifold.getBody0(), point.m_index0);
            Collider3D* second = colliderOf(*manifold.getBody1(), point.m_index1);
            if (!first || !second) continue;
            const bool isSolid = !first->trigger && !second->trigger;
            if (!isSolid && point.getDistance() > 0) continue;
            const std::pair<int, int> ids = std::minmax(first->instanceID(), second->instanceID());
            auto known = std::ranges::find(contacts, ids, &Contact::ids);
            if (known == contacts.end()) known = contacts.insert(known, {first, second, ids, isSolid});
            if (isSolid) measure(*known, manifold, point);
        }
    }
    std::ranges::sort(contacts, {}, &Contact::ids);
}

/// Keeps the highest speeds of all points and parts of a step.
void BodyWorld::measure(Contact& contact, const btPersistentManifold& manifold, const btManifoldPoint& point) {
    const RigidBody *one = bodyOf(*manifold.getBody0()), *other = bodyOf(*manifold.getBody1());
    const btVector3& where = point.getPositionWorldOnB();
    const auto before = [](const RigidBody* body) {  // the step; its velocity hasn't been read back yet
        return body ? body->velocity : Vector3(0, 0, 0);
    };
    const auto now = [&](const RigidBody* body) {
        if (!body) return Vector3(0, 0, 0);
        return fromBullet(body->own->getVelocityInLocalPoint(where - body->own->getCenterOfMassPosition()));
    };
    const Vector3 normal = fromBullet(point.m_normalWorldOnB);
    const Vector3 met = before(one) - before(other), rubs = now(one) - now(other);
    contact.hitSpeed = std::max(contact.hitSpeed, std::abs(glm::dot(met, normal)));
    contact.rubSpeed = std::max(contact.rubSpeed, glm::length(rubs - normal * glm::dot(rubs, normal)));
}

}
