#pragma once
#include "engine/core/Math.h"

namespace Engine {

class Texture;

/// The system's mouse pointer.
namespace Cursor {

bool isVisible();
void setVisible(bool on);

/// While locked, the pointer stays in place, and only Input::mouseMovement() reports the mouse.
bool isLocked();
void setLocked(bool on);

/// The hot spot is in pixels from the picture's top left. Null restores the system's own pointer.
void setPicture(const Texture* picture, Vector2 hotSpot = {0, 0});

}

}
