#pragma once
#include "engine/core/Curve.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Marker;
class MoveableData;

/// Moves, rotates and scales its object over time. The three are independent of each other.
class Moveable : public Engine::Component {
public:
    COMPONENT(Moveable)

    /// Moves to a position, Euler angles in degrees, or a scale; relative to the parent unless `inWorldSpace` is
    /// set. A transition time of 0 is instant. `doEulerRotation` interpolates the angles instead of turning the
    /// shortest way. `clearExisting` stops the other two types of movement.
    void Move(Engine::Vector3 vector, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
              TransformType transformType, bool doEulerRotation = false, const Engine::Curve& timeCurve = {},
              bool clearExisting = true);
    /// Takes on the marker's position, rotation and scale.
    void Move(const Marker& marker, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
              const Engine::Curve& timeCurve = {});
    bool IsMoving(TransformType transformType) const;
    void StopMoving();
    void Kill() { StopMoving(); }
    /// Jumps to the end of the movement.
    void EndMovement();

    /// The record already has the current position, rotation and scale. This replaces those that are changing by
    /// their final values.
    MoveableData& SaveData(MoveableData& saveData) const;
    /// Only restores a rotation that was stored as a quaternion. RememberMoveable restores the rest.
    void LoadData(const MoveableData& saveData);

    void onEnabled() override;
    void onFrame() override;

private:
    template <class T>
    struct Change {
        float changeTime = 0;  // seconds; 0 if there is none
        double startTime = 0;
        MoveMethod method = MoveMethod::Linear;
        Engine::Curve timeCurve;
        bool inWorldSpace = false;
        T start{}, end{};

        bool IsOver() const;
        T now() const;
    };
    void setPosition(Engine::Vector3 position, bool inWorldSpace);
    void setRotation(Engine::Quaternion rotation, bool inWorldSpace);
    void setScale(Engine::Vector3 scale, bool inWorldSpace);
    void MoveAtOnce(Engine::Vector3 vector, TransformType transformType, bool inWorldSpace);
    void Halt();

    Change<Engine::Vector3> position, euler, scale;
    Change<Engine::Quaternion> rotation;  // used instead of `euler`
};

}
