#pragma once
#include "engine/ui/Image.h"

namespace Vek {
class MainCamera;
}

/// Draws the camera's fade below the player's HUD, so that the HUD stays visible when going through a door. The old
/// room fades to black, and the new one fades in.
class RoomFade : public Engine::RawImage {
public:
    COMPONENT(RoomFade)
    /// Whether the player's HUD stays visible in this frame.
    static bool IsBelowScreens(const Vek::MainCamera& camera);
    /// Whether the last room can still be seen, and with it what lay beside the picture.
    static bool ShowsLastRoom(const Vek::MainCamera& camera);
    void draw(Engine::Painter& painter, const Engine::Matrix& place, Engine::Colour tint) override;

private:
    bool isFading = false, isBelow = false;
};
