#pragma once
#include "engine/files/Assets.h"

namespace Engine {

class Texture;

/// Distances from a sprite's edges, in pixels. In sliced mode the borders keep their size while the middle is
/// stretched.
struct Borders {
    FIELD(float, left, 0);
    FIELD(float, bottom, 0);
    FIELD(float, right, 0);
    FIELD(float, top, 0);
};

/// A part of a picture: {"class": "Sprite", "texture": "pictures/sheet", "area": [0, 0, 64, 64]}. To use a whole
/// picture as a sprite, just give the picture's address.
class Sprite : public Asset {
public:
    OBJECT_CLASS(Sprite)
    FIELD(Ref<Texture>, texture);
    FIELD(Rect, area);                  // in pixels from the bottom left; by default the whole picture
    FIELD(Vector2, pivot, 0.5f, 0.5f);  // lies at the object's position; as a fraction of the area
    FIELD(float, pixelsPerUnit, 100);
    FIELD(Borders, borders);

    /// The picture it is part of; null if that is missing.
    virtual const Texture* picture() const;
    Rect pixels() const;  // its area in the picture, from the bottom left
    Rect uv() const;      // the same as fractions of the picture
    Vector2 size() const { return {pixels().width, pixels().height}; }  // in pixels
    /// In scene units, relative to the pivot.
    Rect bounds() const;
};

}
