#pragma once
#include "engine/text/Font.h"

namespace Vek {

/// Three rows of three, which placeOf relies on.
ENUMERATION(TextAnchor, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
            LowerCentre, LowerRight)

/// The anchor's position in a rectangle: (0, 0) is the upper left corner, (1, 1) the lower right one.
inline Engine::Vector2 placeOf(TextAnchor anchor) {
    return {float(int(anchor) % 3) / 2, float(int(anchor) / 3) / 2};
}

/// The style of text that is drawn in immediate mode.
struct TextStyle {
    float size = 0;  // in pixels
    Engine::Colour colour;
    TextAnchor anchor = TextAnchor::UpperLeft;
    Engine::Ref<Engine::Font> font;  // null for the default font
    bool wraps = false;
};

}
