/*
 * Shifts a layer of scenery away from its start position by a share of a view position. Initialise
 * stores the start; UpdateOffset then picks the view position for the chosen source, limits it and
 * works out the local position anew from the start, so shifts don't add up over repeated calls.
 * With an orthographic camera and a background sprite, a limited axis takes its place from the
 * edge of that sprite instead and ignores the start.
 */
#include "vekworks/scenery/Parallax2D.h"

#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/GameCamera2D.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void Parallax2D::Initialise() {
    xStart = transform().localPosition().x;
    yStart = transform().localPosition().y;
}

Vector2 Parallax2D::Offset() const {
    switch (reactsTo) {
        case ParallaxReactsTo::Camera: {
            const MainCamera* camera = KickStarter::mainCamera();
            if (!camera) break;
            if (dynamic_cast<GameCamera2D*>(camera->attachedCamera.get()) && !camera->IsOrthographic())
                return camera->GetPerspectiveOffset();
            return camera->PlaceOfPicture();
        }
        case ParallaxReactsTo::Cursor: {
            const PlayerInput* input = KickStarter::playerInput();
            const Engine::Rect area = VekScreen::safeArea();
            // An area without width or height would make the division below fail, so the offset is
            // then 0, as it is without any input.
            if (!input || area.width <= 0 || area.height <= 0) break;
            // From 1 at the left and lower edges to -1 at the opposite ones
            return (Vector2(1) - input->GetMousePosition()) / (Vector2(area.width, area.height) / 2.0f) +
                   Vector2(1);
        }
        case ParallaxReactsTo::Transform:
            if (transformToReactTo) return transformToReactTo->position();
            break;
    }
    return {0, 0};
}

bool Parallax2D::KeepsToBackground() const {
    // These are the conditions that the two constraint methods check as well, so UpdateOffset
    // doesn't run into their fallback of 0.
    const MainCamera* camera = KickStarter::mainCamera();
    return reactsTo == ParallaxReactsTo::Camera && backgroundConstraint && camera && camera->IsOrthographic();
}

void Parallax2D::UpdateOffset() {
    if (!xScroll && !yScroll) return;
    Vector2 offset = Offset();
    // The inner max keeps the range valid, as std::clamp is undefined if the upper limit is below
    // the lower one. With minX 5 and maxX 2 the offset becomes 5.
    if (limitX) offset.x = std::clamp(offset.x, minX, std::max(minX, maxX));
    if (limitY) offset.y = std::clamp(offset.y, minY, std::max(minY, maxY));
    Vector3 place = transform().localPosition();
    // For example, a start of 3, an offset of 10, a depth of 0.5 and an xOffset of 1 give 3 + 5 +
    // 1 = 9.
    if (xScroll)
        place.x = limitX && KeepsToBackground() ? GetHorizontalBackgroundConstraintPosition()
                                                : xStart + offset.x * depth + xOffset;
    if (yScroll)
        place.y = limitY && KeepsToBackground() ? GetVerticalBackgroundConstraintPosition()
                                                : yStart + offset.y * depth + yOffset;
    transform().setLocalPosition(place);
}

float Parallax2D::GetHorizontalBackgroundConstraintPosition() const {
    const MainCamera* camera = KickStarter::mainCamera();
    if (!camera || !camera->IsOrthographic() || !backgroundConstraint) return 0;
    const Engine::Bounds background = backgroundConstraint->bounds();
    // Only the part of the sprite beyond the view's edge counts. With the sprite's right edge at
    // 20, the view's at 16 and a depth of 0.5, the result is 20 - 4 * 0.5 = 18. Once the view
    // reaches past the sprite, it stays 20.
    if (horizontalConstraint == HorizontalParallaxConstraint::Right) {
        const float edge = camera->Camera()->viewportToWorld({1, 1, 0}).x;
        return xOffset + background.highest.x + std::min(edge - background.highest.x, 0.0f) * depth;
    }
    const float edge = camera->Camera()->viewportToWorld({0, 0, 0}).x;
    return xOffset + background.lowest.x + std::max(edge - background.lowest.x, 0.0f) * depth;
}

/// On purpose, the depth has the opposite effect of the horizontal one.
float Parallax2D::GetVerticalBackgroundConstraintPosition() const {
    const MainCamera* camera = KickStarter::mainCamera();
    if (!camera || !camera->IsOrthographic() || !backgroundConstraint) return 0;
    const Engine::Bounds background = backgroundConstraint->bounds();
    // With the sprite's upper edge at 10, the view's at 6 and a depth of 0.5, the result is 10 + 4
    // * 0.5 = 12, so it lies outside the sprite's edge.
    if (verticalConstraint == VerticalParallaxConstraint::Top) {
        const float edge = camera->Camera()->viewportToWorld({0, 1, 0}).y;
        return yOffset + background.highest.y - std::min(edge - background.highest.y, 0.0f) * depth;
    }
    const float edge = camera->Camera()->viewportToWorld({1, 0, 0}).y;
    return yOffset + background.lowest.y - std::max(edge - background.lowest.y, 0.0f) * depth;
}

}
