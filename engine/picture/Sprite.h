#pragma once
#include "engine/files/Assets.h"

namespace Engine {

class Texture;

/// Distances from a sprite's edges, in pixels. What lies between them and the edge keeps its size when the sprite
/// is stretched by slices.
struct Borders {
    FIELD(float, left, 0);
    FIELD(float, bottom, 0);
    FIELD(float, right, 0);
    FIELD(float, top, 0);
};

/// A part of a picture: {"class": "Sprite", "texture": "pictures/sheet", "area": [0, 0, 64, 64]}. A picture's own
/// address serves as the sprite that shows all of it.
class Sprite : public Asset {
public:
    OBJECT_CLASS(Sprite)
    FIELD(Ref<Texture>, texture);
    FIELD(Rect, area);  // in pixels from the lower left; the whole picture when left out
    FIELD(Vector2, pivot, 0.5f, 0.5f);
    FIELD(float, pixelsPerUnit, 100);
    FIELD(Borders, borders);

    /// The picture it is a part of; none when that is missing.
    virtual const Texture* picture() const;
    Rect pixels() const;  // of the picture, from its lower left
    Rect uv() const;      // the same in fractions of the picture
    Vector2 size() const { return {pixels().width, pixels().height}; }
    /// In scene units about the pivot.
    Rect bounds() const;
};

}
