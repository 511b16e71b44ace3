#pragma once
#include "engine/text/Font.h"

namespace Vek {

ENUMERATION(TextAnchor, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
            LowerCentre, LowerRight)

/// Where that is in a rectangle: (0, 0) for its upper left corner, (1, 1) for its lower right one.
inline Engine::Vector2 placeOf(TextAnchor anchor) {
    return {float(int(anchor) % 3) / 2, float(int(anchor) / 3) / 2};
}

/// Letters that are drawn without a screen element.
struct TextStyle {
    float size = 0;  // pixels
    Engine::Colour colour;
    TextAnchor anchor = TextAnchor::UpperLeft;
    Engine::Ref<Engine::Font> font;  // none for the standard one
    bool wraps = false;
};

}
