#pragma once
#include "engine/ui/Image.h"

/// Draws what the main camera above it fades to below what the player has at hand, so that this stays while a door
/// is gone through. The last room goes into the dark, and the next one comes out of it.
class RoomFade : public Engine::RawImage {
public:
    COMPONENT(RoomFade)
    void draw(Engine::Painter& painter, const Engine::Matrix& place, Engine::Colour tint) override;

private:
    bool isFading = false, isBelow = false;
};
