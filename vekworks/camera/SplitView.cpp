/*
 * Keeps how two camera views share the screen and computes the rectangle of each and of the border
 * between them. Divide or PutInBox turns the split on; End turns it off and has the other camera
 * withdraw.
 */
#include "vekworks/camera/SplitView.h"

#include "vekworks/camera/_Camera.h"

namespace Vek {

using Engine::Rect;

void SplitView::Divide(_Camera* otherCamera, CameraSplitOrientation newOrientation, bool mainIsTopLeft) {
    isOn = true;
    other = otherCamera;
    orientation = newOrientation;
    isMainTopLeft = mainIsTopLeft;
}

void SplitView::SetAmounts(float main, float otherPart) {
    mainAmount = main;
    otherAmount = otherPart;
}

void SplitView::PutInBox(_Camera* cameraBelow, Rect newBox) {
    isOn = true;
    other = cameraBelow;
    orientation = CameraSplitOrientation::Overlay;
    box = newBox;
}

void SplitView::End() {
    isOn = false;
    if (_Camera* camera = other) camera->RemoveSplitScreen();
    other = nullptr;
}

Rect SplitView::Part(Rect area, bool isMain) const {
    if (orientation == CameraSplitOrientation::Overlay) {
        if (!isMain) return area;  // it is behind the box
        return {area.x + area.width * box.x, area.y + area.height * box.y, area.width * box.width,
                area.height * box.height};
    }
    const float amount = isMain ? mainAmount : otherAmount;
    if (orientation == CameraSplitOrientation::Horizontal) {
        // Measured from the bottom, so the upper view is the one moved: with an amount of 0.49 it
        // starts at 0.51 of the height.
        if (isMainTopLeft == isMain) area.y += area.height * (1 - amount);
        area.height *= amount;
    } else {
        if (isMainTopLeft != isMain) area.x += area.width * (1 - amount);
        area.width *= amount;
    }
    return area;
}

Rect SplitView::Bar(Rect area) const {
    const float width = 1 - mainAmount - otherAmount;
    if (!isOn || IsBox() || width <= 0) return {};
    // Measured from the top, so the border follows the share of the top or left view: with 0.49
    // each it starts at 0.49 and is 0.02 thick.
    const float first = isMainTopLeft ? mainAmount : otherAmount;
    if (orientation == CameraSplitOrientation::Vertical)
        return {area.x + area.width * first, area.y, area.width * width, area.height};
    return {area.x, area.y + area.height * first, area.width, area.height * width};
}

}
