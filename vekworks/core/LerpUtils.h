#pragma once
#include "engine/core/Math.h"

namespace Vek {

/// Moves a value towards a target that can change at any time, one step per frame. It slows down as it gets closer,
/// unless the motion is linear. A speed of 2 takes a second.
template <class T>
class Smoother {
public:
    explicit Smoother(bool linearMotion = false) : linearMotion(linearMotion) {}

    /// The next value. Call it once a frame.
    T Update(T current, T newTarget, float newSpeed);
    /// The final value if it is stopped now: the target if it was moving, otherwise the current one.
    T End(T current, T target);
    void Reset() { isRunning = false; }
    /// How much of the way to this target is left, as a part of the time.
    float PartLeft(T target) const {
        return isRunning && AreEqual(targetValue, target) ? 1 - percentageComplete : 1;
    }

protected:
    static bool AreEqual(T a, T b);
    T Between(float t) const;

    bool linearMotion;
    bool useSlerp = false;
    bool isRunning = false;
    float moveSpeed = 0;
    float percentageComplete = 0;  // 0 to 1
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
