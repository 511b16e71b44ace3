#include "vekworks/core/LerpUtils.h"

#include "engine/frame/Time.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

template <class T>
bool Smoother<T>::AreEqual(T a, T b) {
    if constexpr (std::is_same_v<T, float>)
        return Engine::isNear(a, b);
    else if constexpr (std::is_same_v<T, Engine::Quaternion>)
        return glm::dot(a, b) > 0.999999f;
    else
        return glm::dot(a - b, a - b) < 1e-10f;
}

template <class T>
T Smoother<T>::Between(float t) const {
    if constexpr (std::is_same_v<T, Engine::Quaternion>)
        return useSlerp ? glm::slerp(startValue, targetValue, t) : AdvGame::Lerp(startValue, targetValue, t);
    else
        return startValue + (targetValue - startValue) * t;
}

template <class T>
T Smoother<T>::Update(T current, T newTarget, float newSpeed) {
    if (AreEqual(current, newTarget)) {
        if (!isRunning) return current;
        isRunning = false;
        return newTarget;
    }
    if (!isRunning || !AreEqual(targetValue, newTarget) || !Engine::isNear(moveSpeed, newSpeed)) {
        moveSpeed = newSpeed;
        startValue = current;
        targetValue = newTarget;
        percentageComplete = 0;
        isRunning = true;
    }
    percentageComplete = std::min(percentageComplete + Engine::Time::delta() * moveSpeed * 0.5f, 1.0f);
    if (percentageComplete < 1) {
        const float left = 1 - percentageComplete;
        return Between(linearMotion ? percentageComplete : 1 - left * left);
    }
    isRunning = false;
    return targetValue;
}

template <class T>
T Smoother<T>::End(T current, T target) {
    if (!isRunning) return current;
    isRunning = false;
    return target;
}

template class Smoother<float>;
template class Smoother<Engine::Vector2>;
template class Smoother<Engine::Vector3>;
template class Smoother<Engine::Quaternion>;

}
