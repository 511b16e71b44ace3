#pragma once
#include "engine/ui/Graphic.h"

/// Lets a finger also touch what it belongs to beside its picture, except where it would touch something in the room.
class Reach : public Engine::Graphic {
public:
    COMPONENT(Reach)

    void draw(Engine::Painter& /*painter*/, const Engine::Matrix& /*place*/, Engine::Colour /*tint*/) override {}
    bool catchesAt(Engine::Vector2 place) const override;
};
