#pragma once
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"

namespace Engine {

/// Shows a sprite in the scene, with its pivot at the object's position.
class SpriteRenderer : public Renderer {
public:
    COMPONENT(SpriteRenderer)
    /// Sliced keeps the size of the borders; Tiled also repeats what lies between them.
    INNER_ENUMERATION(Mode, Simple, Sliced, Tiled)

    FIELD(Ref<Sprite>, sprite);
    FIELD(Colour, colour);
    FIELD(bool, flipX, false);
    FIELD(bool, flipY, false);
    FIELD(Mode, mode, Mode::Simple);
    FIELD(Vector2, size, 1, 1);  // in scene units; for Sliced and Tiled
    // Offsets that bend a simple sprite by moving its upper and lower edge, in scene units. The pivot stays in
    // place.
    FIELD(Vector2, upperEdge, 0, 0);
    FIELD(Vector2, lowerEdge, 0, 0);
    FIELD(float, lowerWidth, 1);  // of its lower edge, as a factor; about the pivot

    void draw(Painter& painter) override;
    Bounds bounds() const override;

private:
    Rect place() const;
    Matrix flippedToWorld() const;
    void drawPart(Painter& painter, float from, float to) const;
    Shape shape;  // for Sliced and Tiled
};

/// Fills a rectangle with a sprite whose borders keep their size, with `scale` units per pixel. The middle is
/// stretched or repeated.
void addSliced(Shape& shape, const Sprite& sprite, Rect place, float scale, Colour colour, bool repeat = false,
               bool fillCentre = true);

}
