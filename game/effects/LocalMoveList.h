#pragma once
#include "engine/scene/Component.h"

/// Jumps to another random place near its own, again and again. Distances are whole units; the largest is never
/// reached.
class LocalMoveList : public Engine::Component {
public:
    COMPONENT(LocalMoveList)
    FIELD(int, minX, 0);
    FIELD(int, maxX, 10);
    FIELD(int, minY, 0);
    FIELD(int, maxY, 10);
    FIELD(float, updateTime, 1);  // seconds
    void onStart() override;

private:
    Engine::Vector2 start_pos{0};
};
