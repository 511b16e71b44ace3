#pragma once
#include "engine/core/Math.h"

namespace Engine {

class Camera;
class Canvas;
class RectTransform;

/// Where a point of the camera's picture is on the screen. A texture that it draws into is assumed to cover all of it.
Vector2 onScreen(Vector2 point, const Camera& camera);
/// Where the centre of a rectangle on a canvas is.
Vector2 placeOnScreen(const RectTransform& rect, const Canvas& canvas);

}
