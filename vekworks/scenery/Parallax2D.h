#pragma once
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

ENUMERATION(ParallaxReactsTo, Camera, Cursor, Transform)
ENUMERATION(HorizontalParallaxConstraint, Left, Right)
ENUMERATION(VerticalParallaxConstraint, Top, Bottom)

/// A layer of scenery that moves with the view to look nearer or farther away.
class Parallax2D : public Registered<Parallax2D> {
public:
    COMPONENT(Parallax2D)

    FIELD(float, depth);  // 0 stays in place, 1 moves with the view; below 0 is in the foreground
    FIELD(bool, xScroll);
    FIELD(bool, yScroll);
    FIELD(float, xOffset);
    FIELD(float, yOffset);
    FIELD(bool, limitX);  // limits the view position that is used
    FIELD(float, minX);
    FIELD(float, maxX);
    FIELD(bool, limitY);
    FIELD(float, minY);
    FIELD(float, maxY);
    FIELD(ParallaxReactsTo, reactsTo, ParallaxReactsTo::Camera);
    FIELD(Engine::Ref<Engine::Transform>, transformToReactTo);
    // With a limit on an axis and an orthographic camera, the layer keeps to this sprite's edge instead.
    FIELD(Engine::Ref<Engine::SpriteRenderer>, backgroundConstraint);
    FIELD(HorizontalParallaxConstraint, horizontalConstraint, HorizontalParallaxConstraint::Left);
    FIELD(VerticalParallaxConstraint, verticalConstraint, VerticalParallaxConstraint::Top);

    virtual void Initialise();
    void UpdateOffset();
    float GetHorizontalBackgroundConstraintPosition() const;
    float GetVerticalBackgroundConstraintPosition() const;

    void onCreated() override { Initialise(); }

private:
    Engine::Vector2 Offset() const;
    bool KeepsToBackground() const;

    float xStart = 0, yStart = 0;
};

}
