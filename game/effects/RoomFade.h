#pragma once
#include "engine/ui/Image.h"

/// Draws the camera's fade below the player's HUD, so that the HUD stays visible when going through a door. The old
/// room fades to black, and the new one fades in.
class RoomFade : public Engine::RawImage {
public:
    COMPONENT(RoomFade)
    void draw(Engine::Painter& painter, const Engine::Matrix& place, Engine::Colour tint) override;

private:
    void FillScreen();
    bool isFading = false, isBelow = false;
};
