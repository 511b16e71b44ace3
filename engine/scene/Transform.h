#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

/// The position, rotation and scale of a scene object. Every object has exactly one as its first component; adding
/// another kind replaces it.
class Transform : public Component {
public:
    COMPONENT(Transform)

    virtual Vector3 localPosition() const { return position_; }
    Quaternion localRotation() const { return rotation_; }
    /// The angles that were set last. Others may mean the same rotation.
    Vector3 localEuler() const { return angles ? *angles : eulerOf(rotation_); }
    Vector3 localScale() const { return scale_; }
    virtual void setLocalPosition(Vector3 position);
    void setLocalRotation(Quaternion rotation);
    void setLocalEuler(Vector3 degrees);
    void setLocalScale(Vector3 scale);

    Vector3 position() const;
    Quaternion rotation() const;
    Vector3 euler() const { return eulerOf(rotation()); }
    Vector3 scale() const;  // with all parents; inexact if a parent is both rotated and scaled unevenly
    void setPosition(Vector3 position);
    void setRotation(Quaternion rotation);
    void setEuler(Vector3 degrees) { setRotation(rotationOf(degrees)); }

    Vector3 forward() const { return rotation() * Vector3(0, 0, 1); }
    Vector3 up() const { return rotation() * Vector3(0, 1, 0); }
    Vector3 right() const { return rotation() * Vector3(1, 0, 0); }

    const Matrix& localToWorld() const;
    Vector3 toWorld(Vector3 localPoint) const;
    Vector3 toLocal(Vector3 worldPoint) const;  // 0 on axes with a scale of 0

    /// Is told once when the transform has moved since localToWorld() was last called. The next call of that
    /// re-arms it.
    class Follower {
    public:
        virtual void onMoved() = 0;

    protected:
        ~Follower() = default;
    };
    void follow(Follower& follower);
    void unfollow(Follower& follower);

protected:
    /// Call it when something that determines its place has changed. Children follow by themselves.
    void moved();
    /// For a class whose position depends on its parents, which are already up to date: it sets position_.
    virtual void settle() const {}
    Transform* above() const;

    mutable Vector3 position_{0, 0, 0};

private:
    friend class SceneObject;
    friend class SceneReader;

    void standLike(const Transform& other);
    Quaternion toLocal(Quaternion worldRotation) const;

    Quaternion rotation_{1, 0, 0, 0};
    std::optional<Vector3> angles;  // none if the rotation was set in another way
    Vector3 scale_{1, 1, 1};
    mutable Matrix world{1};
    mutable bool stale = false;
    std::vector<Follower*> followers;
};

}
