#include "game/glasses/WalkMark.h"

#include <cmath>

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"

void WalkMark::ShowMark(Engine::Vector2 point) {
    constexpr const char* address = "frag";
    if (!mark && Engine::Assets::contains(address)) mark = Engine::Assets::load<Engine::Template>(address);
    if (!mark) return;
    bufferObjectWalk = &mark->make();
    // The ground is divided into places of two units, and the mark stands in the middle of one.
    bufferObjectWalk->transform().setPosition({2 * std::floor(point.x / 2) + 1, point.y, 0});
    if (auto* sprite = bufferObjectWalk->getBelow<Engine::SpriteRenderer>()) {
        sprite->colour = {1, 1, 1, 0};
        Engine::fadeTo(*sprite, 1, 0.3f);
    }
}

void WalkMark::RemoveMark() {
    Engine::destroy(bufferObjectWalk);
    bufferObjectWalk = nullptr;
}
