#pragma once
#include "engine/files/Assets.h"

namespace Engine {

class Texture;

/// Distances from the edges, in pixels, that keep their size when a sliced sprite is stretched.
struct Borders {
    FIELD(float, left, 0);
    FIELD(float, bottom, 0);
    FIELD(float, right, 0);
    FIELD(float, top, 0);
};

/// A part of a picture: {"class": "Sprite", "texture": "pictures/sheet", "area": [0, 0, 64, 64], "pivot": [0.5,
/// 0]}. A picture's own address serves as the sprite that shows all of it.
class Sprite : public Asset {
public:
    OBJECT_CLASS(Sprite)
    FIELD(Ref<Texture>, texture);
    FIELD(Rect, area);  // in pixels from the lower left; all of it when left out
    FIELD(Vector2, pivot, 0.5f, 0.5f);
    FIELD(float, pixelsPerUnit, 100);
    FIELD(Borders, borders);
};

}
