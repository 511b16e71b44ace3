/*
 * Computes where things go on the screen. CalcPlyableRect() finds the largest size of the wanted
 * shape, and GetCenteredRect() finds its corner, using the same steps for both axes. Cover() works
 * the other way, turning pixels into anchors relative to the camera's view.
 */
#include "game/common/ScreenUtil.h"

#include <cmath>

#include "engine/platform/Screen.h"

using namespace Engine;
using Vek::PlayableScreenCenteringMode;

namespace Qarn::SafeAreas {

Rect ScreenUtil::CalcPlyableRect(float targetAspect, PlayableScreenCenteringMode centeringMode, Rect rawSafeArea) {
    const Rect safe = rawSafeArea;
    // If the safe area is narrower than the target, its width sets the size, otherwise its height.
    // For example, 2000 x 1000 with a target of 1.5 gives 1500 x 1000.
    const Vector2 size = safe.width / safe.height < targetAspect
                             ? Vector2(std::ceil(safe.width), std::ceil(safe.width / targetAspect))
                             : Vector2(std::ceil(safe.height * targetAspect), std::ceil(safe.height));
    return GetCenteredRect(centeringMode, {Screen::width(), Screen::height()}, safe, size);
}

Rect ScreenUtil::GetCenteredRect(PlayableScreenCenteringMode centeringMode, Vector2 screenSize, Rect safeArea,
                                 Vector2 targetSafeSize) {
    const auto start = [&](float screen, float safeStart, float safeLength, float length) {
        if (centeringMode == PlayableScreenCenteringMode::SafeAreaCenter)
            return std::trunc(safeStart + safeLength / 2 - length / 2);
        // Centred on the screen, then moved only as far as the safe area demands. With a screen of
        // 2000, a safe area from 300 to 1900 and a length of 1500, centred is 250, so the result
        // is 300.
        const float centred = std::trunc(screen / 2 - length / 2);
        if (centred < safeStart) return std::trunc(safeStart);
        return std::trunc(std::min(centred, safeStart + safeLength - length));
    };
    if (centeringMode != PlayableScreenCenteringMode::SafeAreaCenter &&
        centeringMode != PlayableScreenCenteringMode::ScreenCenter)
        return {};
    return {start(screenSize.x, safeArea.x, safeArea.width, targetSafeSize.x),
            start(screenSize.y, safeArea.y, safeArea.height, targetSafeSize.y), targetSafeSize.x, targetSafeSize.y};
}

Camera* CanvasUtil::GetValidWorldCamera(const Canvas& canvas) {
    const Canvas& root = canvas.root();
    return root.mode == Canvas::Mode::Overlay ? nullptr : root.camera.get();
}

void CanvasUtil::Cover(RectTransform& child, Rect part) {
    const Canvas* canvas = Canvas::around(&child.object());
    const Camera* viewer = canvas ? canvas->viewer() : nullptr;
    const Rect view = viewer ? viewer->viewport : Rect{0, 0, 1, 1};
    const Vector2 screen(Screen::width(), Screen::height()), corner(view.x, view.y), size(view.width, view.height);
    const Vector2 from(part.x, part.y), to = from + Vector2(part.width, part.height);
    // Anchors are fractions of the view and may lie outside 0 to 1. If the view starts at 0.25 and
    // is 0.5 wide, the left edge of the screen becomes (0 - 0.25) / 0.5 = -0.5.
    child.setAnchors((from / screen - corner) / size, (to / screen - corner) / size);
    child.setSizeDelta({0, 0});
}

}
