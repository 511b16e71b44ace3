#pragma once
#include "engine/core/Math.h"

namespace Vek {

/// Follows a value that may change at any moment, a step a frame: quickly at first and slower the nearer it comes,
/// or evenly if its motion is linear. At a speed of 2 it takes a second.
template <class T>
class Smoother {
public:
    explicit Smoother(bool linearMotion = false) : linearMotion(linearMotion) {}

    /// The next value on the way. Once a frame.
    T Update(T current, T newTarget, float newSpeed);
    /// Where it stands when it stops now: at the target if it was under way.
    T End(T current, T target);
    void Reset() { isRunning = false; }

protected:
    static bool AreEqual(T a, T b);
    T Between(float t) const;

    bool linearMotion;
    bool useSlerp = false;
    bool isRunning = false;
    float moveSpeed = 0;
    float percentageComplete = 0;  // from 0 to 1
    T startValue{}, targetValue{};
};

struct LerpUtils {
    using FloatLerp = Smoother<float>;
    using Vector2Lerp = Smoother<Engine::Vector2>;
    using Vector3Lerp = Smoother<Engine::Vector3>;
    class QuaternionLerp : public Smoother<Engine::Quaternion> {
    public:
        explicit QuaternionLerp(bool linearMotion = false, bool useSlerp = false) : Smoother(linearMotion) {
            this->useSlerp = useSlerp;
        }
    };
};

}
