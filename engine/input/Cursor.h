#pragma once
#include "engine/core/Math.h"

namespace Engine {

class Texture;

/// The system's mouse pointer.
namespace Cursor {

bool isVisible();
void setVisible(bool on);

/// Locked, it stays where it is, and only Input::mouseMovement() tells of the mouse.
bool isLocked();
void setLocked(bool on);

/// The hot spot is in pixels from the picture's top left. None brings the system's own picture back.
void setPicture(const Texture* picture, Vector2 hotSpot = {0, 0});

}

}
