#pragma once
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"

namespace Engine {

/// Shows a sprite in the scene, its pivot at the object's place.
class SpriteRenderer : public Renderer {
public:
    COMPONENT(SpriteRenderer)
    /// Sliced keeps the borders' size; tiled repeats what lies between them.
    INNER_ENUMERATION(Mode, Simple, Sliced, Tiled)

    FIELD(Ref<Sprite>, sprite);
    FIELD(Colour, colour);
    FIELD(bool, flipX, false);
    FIELD(bool, flipY, false);
    FIELD(Mode, mode, Mode::Simple);
    FIELD(Vector2, size, 1, 1);  // in scene units; of sliced and tiled ones
    // How far these edges of a simple one are from their place, in scene units. What lies towards the pivot bends.
    FIELD(Vector2, upperEdge, 0, 0);
    FIELD(Vector2, lowerEdge, 0, 0);

    void draw(Painter& painter) override;
    Bounds bounds() const override;

private:
    Rect place() const;
    Matrix flippedToWorld() const;
    void drawPart(Painter& painter, float from, float to) const;
    Shape shape;  // of sliced and tiled ones
};

/// Fills a rectangle with a sprite whose borders keep their size, `scale` units a pixel. What lies between them is
/// stretched, or repeated.
void addSliced(Shape& shape, const Sprite& sprite, Rect place, float scale, Colour colour, bool repeat = false,
               bool fillCentre = true);

}
