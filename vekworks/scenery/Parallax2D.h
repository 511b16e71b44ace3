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

/// A layer of the scenery that slides with the view, so that it seems near or far.
class Parallax2D : public Registered<Parallax2D> {
public:
    COMPONENT(Parallax2D)

    FIELD(float, depth);  // 0 stays in the scene, 1 goes along with the view; a near layer has less than 0
    FIELD(bool, xScroll);
    FIELD(bool, yScroll);
    FIELD(float, xOffset);
    FIELD(float, yOffset);
    FIELD(bool, limitX);  // how far the view counts
    FIELD(float, minX);
    FIELD(float, maxX);
    FIELD(bool, limitY);
    FIELD(float, minY);
    FIELD(float, maxY);
    FIELD(ParallaxReactsTo, reactsTo, ParallaxReactsTo::Camera);
    FIELD(Engine::Ref<Engine::Transform>, transformToReactTo);
    // With a limit, and a picture to stand in for it: the layer keeps to that one's edge.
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
    bool KeepsToBackground() const { return reactsTo == ParallaxReactsTo::Camera && backgroundConstraint; }

    float xStart = 0, yStart = 0;
};

}
