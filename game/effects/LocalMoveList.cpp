#include "game/effects/LocalMoveList.h"

#include "engine/core/Random.h"
#include "engine/frame/Stream.h"
#include "engine/scene/Transform.h"

using namespace Engine;

void LocalMoveList::onStart() {
    start_pos = transform().localPosition();
    Stream(everyFrame()).throttle(updateTime).listen(this, [this] {
        if (!isActive()) return;
        const Vector2 stray(float(Random::range(minX, maxX)), float(Random::range(minY, maxY)));
        transform().setLocalPosition(Vector3(start_pos + stray, 0));
    });
}
