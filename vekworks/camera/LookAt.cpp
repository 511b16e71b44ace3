/*
 * Fades the influence of an object in and out: Begin and End start a countdown, Update turns the
 * time left into an influence, and Complete does so with no time left.
 */
#include "vekworks/camera/LookAt.h"

#include <algorithm>

#include "engine/frame/Time.h"

namespace Vek {

void LookAt::Begin(Engine::Transform* newObject, float seconds) {
    object = newObject;
    isEnding = false;
    timeLeft = duration = std::max(seconds, 0.0f);
    influence = 0;
}

void LookAt::End(float seconds) {
    isEnding = true;
    timeLeft = duration = std::max(seconds, 0.0f);
    // A look that ends at 0.6 passes 0.3 halfway if the curve is straight.
    influenceBefore = influence;
}

void LookAt::Update(const Engine::Curve& curve) {
    timeLeft = std::max(timeLeft - Engine::Time::delta(), 0.0f);
    if (isEnding && timeLeft == 0) object = nullptr;
    const float left = duration > 0 ? timeLeft / duration : 0;
    if (!object)  // it may have been destroyed
        influence = 0;
    else
        influence = isEnding ? influenceBefore * curve.at(left) : curve.at(1 - left);
}

void LookAt::Complete(const Engine::Curve& curve) {
    timeLeft = 0;
    Update(curve);
}

}
