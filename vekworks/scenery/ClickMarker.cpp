/*
 * Shrinks an object from its initial scale to endScale, then destroys it.
 */
#include "vekworks/scenery/ClickMarker.h"

#include "engine/frame/Routine.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

namespace {

/// Also works if the object is inactive.
Engine::Routine destroyAfter(float seconds, Engine::Ref<Engine::SceneObject> object) {
    co_await Engine::seconds(seconds);
    Engine::destroy(object);
}

}

void ClickMarker::onStart() {
    startTime = Engine::Time::now();
    startScale = transform().localScale();
    Engine::Tasks::start(destroyAfter(lifeTime, &object()));
}

void ClickMarker::onPhysicsStep() {
    // Avoids dividing by zero below. With a lifeTime of 0.5, 0.25 seconds make done 0.5 before
    // easing.
    if (lifeTime <= 0) return;
    const float done = std::clamp(float(Engine::Time::now() - startTime) / lifeTime, 0.0f, 1.0f);
    // The clamp above holds the scale at endScale if a step comes late.
    transform().setLocalScale(AdvGame::Lerp(startScale, endScale, AdvGame::Interpolate(done, MoveMethod::EaseIn)));
}

}
