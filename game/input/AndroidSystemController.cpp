#include "game/input/AndroidSystemController.h"

#include "engine/input/Input.h"
#include "engine/input/InputMaps.h"
#include "engine/scene/SceneObject.h"

namespace Qarn::Inputs {

void AndroidSystemController::onCreated() {
    const Engine::InputMaps* maps = Engine::InputMaps::ofPlayer(playerId_);
    controller_ = maps ? maps->customController(customControllerId_) : nullptr;
    if (!controller_) return Engine::destroy(this);
    // Must be set in the same frame as the key, which may have another meaning on a keyboard.
    controller_->onSample.add(
        this, [this] { controller_->setButton(ButtonIndexBack, Engine::Input::isKeyHeld("escape")); });
}

}
