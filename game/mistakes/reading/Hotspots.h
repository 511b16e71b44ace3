#pragma once
#include <string_view>

namespace Engine {
class SceneObject;
class TouchShape;
}
namespace Vek {
class Hotspot;
}

/// Whether players can't touch it at first.
bool BeginsOff(const Vek::Hotspot& hotspot);
/// Whether it is still off when the player comes back, once a list has switched it off.
bool StaysOff(const Vek::Hotspot& hotspot);
/// The one that can be touched, if it has several; null if there is none.
const Engine::TouchShape* ShapeOf(const Vek::Hotspot& hotspot);
/// Whether only the glasses show it.
bool IsBeyond(Engine::SceneObject& object);
/// The object with all that only the glasses show.
constexpr std::string_view otherSide = "_VirtualGeometry";
