#pragma once
#include <optional>

#include "engine/core/Math.h"

namespace Vek {
class CameraRig;
}

/// How far the present scene goes, for the player and for the view. PointClickHorizontal2D tells how authors set it.
namespace RoomLimits {

constexpr float designAspect = 16.0f / 9;  // of what every screen shows

std::optional<float> HalfWidth();  // attribute 0, if the scene has it
/// Between which places the player can be.
Engine::Vector2 ForPlayer();
/// Between which of them there is a floor, on which she can be sent somewhere.
Engine::Vector2 ForWalking();

/// The rig of the view that the main camera shows.
Vek::CameraRig* PresentRig();
/// Whether the present scene is a room wide enough for a view of this shape.
bool FillsView(float aspect);
/// Where the middle of such a view has to be so that it shows nothing but the room, next to the main camera.
std::optional<float> MiddleOfView(float aspect);
/// The lower and upper end of the room next to the main camera; the same if there is none.
Engine::Vector2 Height();

}
