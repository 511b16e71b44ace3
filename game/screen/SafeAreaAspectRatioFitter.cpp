/*
 * Keeps a rectangle at a fixed aspect ratio within the safe area or the whole screen. The setters
 * refit it at once, and onFrame does so when it was marked dirty or when the area, the parent's
 * size or its own size has changed. UpdateRect chooses by mode, and Fit does the work for the two
 * modes that depend on the parent.
 */
#include "game/screen/SafeAreaAspectRatioFitter.h"

#include "engine/ui/Canvas.h"
#include "vekworks/screen/VekScreen.h"

using namespace Engine;
using Vek::VekScreen;

namespace Qarn::SafeAreas {

void SafeAreaAspectRatioFitter::setAspectMode(Mode mode) {
    if (std::exchange(m_AspectMode_, mode) != mode) SetDirty();
}
void SafeAreaAspectRatioFitter::setAspectRatio(float ratio) {
    if (std::exchange(m_AspectRatio_, ratio) != ratio) SetDirty();
}
void SafeAreaAspectRatioFitter::setSafeAreaEnabled(bool on) {
    m_SafeAreaEnabled_ = on;
    SetDirty();
}

void SafeAreaAspectRatioFitter::onEnabled() {
    UpdateRect();
    SetDirtyDelay();
}

void SafeAreaAspectRatioFitter::onFrame() {
    const auto& rect = rectOf(*this);
    const RectTransform* parent = rect.parent();
    const Rect area = getSafeArea();
    const Vector2 room = parent ? parent->size() : Vector2(0);
    const bool isNew = area != lastSafeArea || room != lastParentSize || rect.size() != lastSize;
    lastSafeArea = area;
    lastParentSize = room;
    if (std::exchange(isDirty, false) || isNew) UpdateRect();
    // Read after the update, so that the fitter's own change doesn't count as a new size in the
    // next frame.
    lastSize = rect.size();
}

Rect SafeAreaAspectRatioFitter::getSafeArea() const {
    if (m_SafeAreaEnabled_) return VekScreen::safeArea();
    return {0, 0, float(VekScreen::width()), float(VekScreen::height())};
}

void SafeAreaAspectRatioFitter::UpdateRect() {
    // Written as a negation so that it rejects NaN as well as zero and negative ratios, by which
    // the code below would divide.
    if (!isActive() || !(m_AspectRatio_ > 0)) return;
    if (const auto* canvas = get<Canvas>(); canvas && canvas->isRoot() && canvas->mode != Canvas::Mode::World)
        return;
    auto& rect = rectOf(*this);
    switch (m_AspectMode_) {
        case Mode::None:
            break;
        case Mode::WidthControlsHeight:
            rect.setHeight(rect.size().x / m_AspectRatio_);
            break;
        case Mode::HeightControlsWidth:
            rect.setWidth(rect.size().y * m_AspectRatio_);
            break;
        case Mode::FitInParent:
        case Mode::EnvelopeParent:
            if (const RectTransform* parent = rect.parent()) Fit(rect, *parent);
            break;
    }
}

/// Uses the parent's full size for the layout, then scales the result to the safe area and centres it there.
void SafeAreaAspectRatioFitter::Fit(RectTransform& rect, const RectTransform& parent) const {
    const Vector2 screen = VekScreen::size(), room = parent.size();
    const Rect safe = getSafeArea();
    const Vector2 usable = Vector2(safe.width, safe.height) * room / screen;
    const bool fits = m_AspectMode_ == Mode::FitInParent;
    rect.setAnchors({0, 0}, {1, 1});
    // With a safe area of 2400 x 1000 at y = 80 on a 2400 x 1080 screen, and a parent of the
    // screen's size, the offset is (0, 40).
    rect.setAnchoredPosition(room / screen * (safe.centre() - screen / 2.0f));
    // In that example a ratio of 16:9 is narrower than the usable 2.4, so the height decides and
    // the scale is 1000 / 1080. EnvelopeParent turns both this choice and the next one round.
    const bool isHeightFull = (m_AspectRatio_ < usable.x / usable.y) == fits;
    const float scale = isHeightFull ? usable.y / room.y : usable.x / room.x;
    rect.setLocalScale({scale, scale, 1});
    const bool isWidthFull = (m_AspectRatio_ < room.x / room.y) != fits;
    // The layout size there is 1920 x 1080, which the scale turns into about 1778 x 1000.
    rect.setSize(isWidthFull ? Vector2(room.x, room.x / m_AspectRatio_) : Vector2(room.y * m_AspectRatio_, room.y));
}

}
