#pragma once
#include <memory>

#include "engine/picture/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

class btCollisionObject;
class btCollisionShape;

namespace Engine {

class RigidBody;

/// What can be touched of an object in space. It lies where its object lies, is found on its object's layer, and only
/// while it is enabled (see Bodies for the questions to ask). A RigidBody on its object or above carries it.
class Collider3D : public Component, private Transform::Follower {
public:
    COMPONENT(Collider3D)
    FIELD(bool, trigger, false);  // lets everything through and tells of it (see Contacts.h)
    FIELD(float, friction, 0.6f);
    FIELD(float, bounce, 0);  // 1 gives back all speed
    FIELD(Vector3, offset, 0, 0, 0);

    Collider3D();
    ~Collider3D() override;

    /// To be called after a change of its offset, size or mesh.
    void changed();
    /// The two pass through each other from now on, or meet again.
    void ignore(Collider3D& other, bool on = true);
    bool ignores(const Collider3D& other) const;

    RigidBody* body() const;                 // what carries it
    Bounds bounds() const;                   // in the world; its object's place while it is switched off
    std::vector<Vector3> triangles() const;  // its surface in the world, three corners each

    void onEnabled() override;
    void onDisabled() override;

protected:
    /// Around its offset, as large as the scale says. A solid one can be hollow; any other is convex.
    virtual std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const = 0;

    std::unique_ptr<btCollisionShape> shape;  // once it is in the world

private:
    friend class BodyWorld;
    void onMoved() override;

    std::unique_ptr<btCollisionObject> own;  // unless it is a solid part of a body
    std::vector<Ref<Collider3D>> ignored;    // each of two knows the other
    Ref<SceneObject> mover;                  // the object that carries it about: with a body, or a character's
    RigidBody* partOf = nullptr;
    Matrix place{0};             // in the object of that body
    Vector3 shapedFor{0, 0, 0};  // the scale
    bool wasTrigger = false;
    bool waiting = false, mustBeShaped = true;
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
    FIELD(float, radius, 0.5f);  // grows with the largest scale of its object

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

/// Stands upright in its object.
class CapsuleCollider : public Collider3D {
public:
    COMPONENT(CapsuleCollider)
    FIELD(float, radius, 0.5f);
    FIELD(float, height, 2);  // from end to end

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

/// A part of the room is as its mesh is, hollow from inside; a trigger, and what a body carries, is what a sheet drawn
/// tight around the mesh would hold.
class MeshCollider : public Collider3D {
public:
    COMPONENT(MeshCollider)
    FIELD(Ref<Mesh>, mesh);  // none for that of the MeshRenderer beside it

protected:
    std::unique_ptr<btCollisionShape> shapeOfFields(Vector3 scale, bool solid) const override;
};

}
