#pragma once
#include "engine/core/Math.h"

namespace Engine {

class Camera;
class RectTransform;

/// Where a point of the camera's picture is on the screen. A texture that it draws into is assumed to cover all of it.
Vector2 onScreen(Vector2 point, const Camera& camera);
/// Where the middle of a rectangle on a canvas is, or of its edge in this direction, such as (0, 1) for the upper one.
Vector2 placeOnScreen(const RectTransform& rect, Vector2 edge = {0, 0});

}
