#include "game/input/AndroidSystemController.h"

#include "engine/input/Input.h"
#include "engine/input/InputMaps.h"
#include "engine/scene/SceneObject.h"

namespace Qarn::Inputs {

void AndroidSystemController::onCreated() {
    const Engine::InputMaps* maps = Engine::InputMaps::ofPlayer(playerId_);
    controller_ = maps ? maps->customController(customControllerId_) : nullptr;
    if (!controller_) Engine::destroy(this);
}

void AndroidSystemController::onFrame() {
    if (controller_) controller_->setButton(ButtonIndexBack, Engine::Input::isKeyHeld("escape"));
}

}
