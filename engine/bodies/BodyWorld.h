#pragma once
#include <btBulletDynamicsCommon.h>

#include "engine/bodies/Bodies.h"
#include "engine/bodies/FixedJoint.h"

namespace Engine {

inline btVector3 bullet(Vector3 v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion bullet(Quaternion q) {
    return {q.x, q.y, q.z, q.w};
}
inline btTransform bullet(Quaternion rotation, Vector3 position) {
    return btTransform(bullet(rotation), bullet(position));
}
inline Vector3 fromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quaternion fromBullet(const btQuaternion& q) {
    return {q.w(), q.x(), q.y(), q.z()};
}

/// The physics library's view of every enabled collider, body and joint. It exists only while there are any. Only
/// this folder uses it; others ask Bodies.
///
/// What changes is only marked: a collider with `isWaiting`, a body with what is `due`. Before the next step or query,
/// settle() passes on all of it: first each collider finds its role, alone or as a part of a body, then the bodies are composed
/// of their parts, then the joints connect them.
class BodyWorld {
public:
    static BodyWorld* get();  // up to date; null without colliders and bodies

    static void join(Collider3D& collider);
    static void leave(Collider3D& collider);
    static void reshape(Collider3D& collider);  // before the next query
    static void join(RigidBody& body);
    static void leave(RigidBody& body);
    static void join(FixedJoint& joint);
    static void leave(FixedJoint& joint);

    /// Two touching colliders, at least one of which moves.
    struct Contact {
        Ref<Collider3D> first, second;
        std::pair<int, int> ids;
        bool isSolid = true;
        float hitSpeed = 0, rubSpeed = 0;
        bool told = false;
    };
    void step(float seconds, std::vector<Contact>& contacts);
    /// The object that is told of its contacts too.
    static SceneObject* moverOf(const Collider3D& collider) { return collider.madeFor.mover; }

    /// The collider that was hit. `part` is its index where a body's shape has several.
    static Collider3D* colliderOf(const btCollisionObject& object, int part);
    static RigidBody* bodyOf(const btCollisionObject& object);  // null for a collider that isn't part of one

    btDiscreteDynamicsWorld& library() { return world; }

    BodyWorld();
    ~BodyWorld();

private:
    struct Dispatcher : btCollisionDispatcher {
        using btCollisionDispatcher::btCollisionDispatcher;
        bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override;
    };
    static void endIfEmpty();

    void settle();

    Collider3D::Role roleOf(const Collider3D& collider) const;
    void place(Collider3D& collider);
    void shape(Collider3D& collider, const Collider3D::Role& role);
    void addAlone(Collider3D& collider);
    void remove(Collider3D& collider);

    void findParts(RigidBody& body) const;
    void compose(RigidBody& body);
    void carry(RigidBody& body, bool asMovement = false);
    void applyKind(RigidBody& body);
    void wakeBodies();

    void connect(FixedJoint& joint);
    void disconnect(FixedJoint& joint);

    // In BodyWorldStep.cpp
    void prepare(RigidBody& body, float seconds);
    int partsFor(float seconds) const;
    void simulate(float seconds, std::vector<Contact>& contacts);
    void readBack(RigidBody& body);
    void breakJoints();
    void findContacts(std::vector<Contact>& contacts) const;
    static void measure(Contact& contact, const btPersistentManifold& manifold, const btManifoldPoint& point);

    std::vector<Collider3D*> colliders;
    std::vector<RigidBody*> bodies;
    std::vector<FixedJoint*> joints;

    btDefaultCollisionConfiguration configuration;
    Dispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
};

}
