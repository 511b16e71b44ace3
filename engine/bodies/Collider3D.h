#pragma once
#include <memory>

#include "engine/picture/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

class btCollisionObject;
class btCollisionShape;

namespace Engine {

class RigidBody;

/// The shape that makes an object in space solid, or a trigger. It follows its object, is on its object's layer,
/// and can be hit only while it is enabled (see Bodies for the queries). A RigidBody on its object or on a parent
/// moves it.
class Collider3D : public Component, private Transform::Follower {
public:
    COMPONENT(Collider3D)
    FIELD(bool, trigger, false);  // lets everything through and reports it (see Contacts.h)
    // A RigidBody has the friction and bounce of its first collider.
    FIELD(float, friction, 0.6f);
    FIELD(float, bounce, 0);  // 1 keeps all speed
    FIELD(Vector3, offset, 0, 0, 0);

    Collider3D();
    ~Collider3D() override;

    /// Call this after changing any field but `trigger`.
    void changed();
    /// From now on the two pass through each other, or with `on` false collide again.
    void ignore(Collider3D& other, bool on = true);
    bool ignores(const Collider3D& other) const;

    RigidBody* body() const;                 // that moves it
    Bounds bounds() const;                   // in the world; just its object's position while it is off
    std::vector<Vector3> triangles() const;  // its surface in the world, three corners per triangle

    void onEnabled() override;
    void onDisabled() override;

protected:
    /// The shape around the offset, at this scale, which is below 0 where it is mirrored. Only a solid shape can be
    /// hollow; all others are convex.
    virtual std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const = 0;

    std::shared_ptr<btCollisionShape> shape;  // null until it is in the world

private:
    friend class BodyWorld;
    void onMoved() override;

    /// What its shape depends on besides its own fields.
    struct Role {
        Vector3 scale{0, 0, 0};
        bool trigger = false;
        Ref<SceneObject> mover;  // the object that moves it: one with a RigidBody, or a character
        Ref<RigidBody> body;     // that it is a solid part of
        Matrix place{0};         // relative to that body's object
        bool operator==(const Role&) const = default;
    };

    std::unique_ptr<btCollisionObject> own;  // null for a solid part of a body
    std::vector<Ref<Collider3D>> ignored;    // each of the two lists the other
    Role madeFor;                            // once it plays another one, its shape is made anew
    bool isWaiting = false;                  // to be placed before the next query
};

class BoxCollider : public Collider3D {
public:
    COMPONENT(BoxCollider)
    FIELD(Vector3, size, 1, 1, 1);

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

class SphereCollider : public Collider3D {
public:
    COMPONENT(SphereCollider)
    FIELD(float, radius, 0.5f);  // scales with the largest axis of its object's scale

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

/// Upright in its object's space.
class CapsuleCollider : public Collider3D {
public:
    COMPONENT(CapsuleCollider)
    FIELD(float, radius, 0.5f);
    FIELD(float, height, 2);  // including both caps

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

/// Static geometry has exactly the mesh's shape and can be hollow. Triggers and parts of a RigidBody use the mesh's
/// convex hull.
class MeshCollider : public Collider3D {
public:
    COMPONENT(MeshCollider)
    FIELD(Ref<Mesh>, mesh);  // null for that of the MeshRenderer beside it

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

}
