#pragma once
#include "engine/scene/Component.h"

/// Wanders around its place in steps of whole units.
class LocalMoveList : public Engine::Component {
public:
    COMPONENT(LocalMoveList)
    FIELD(int, minX, 0);
    FIELD(int, maxX, 10);
    FIELD(int, minY, 0);
    FIELD(int, maxY, 10);
    FIELD(float, updateTime, 1);
    void onStart() override;

private:
    Engine::Vector2 start_pos{0};
};
