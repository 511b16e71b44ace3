#pragma once
#include "engine/ui/Layout.h"

namespace Qarn::SafeAreas {

/// Fits its object, with a fixed aspect ratio, into the part of its parent that is inside the safe area.
class SafeAreaAspectRatioFitter : public Engine::Component {
public:
    COMPONENT(SafeAreaAspectRatioFitter)
    using NeedsTransform = Engine::RectTransform;
    using Mode = Engine::AspectFitter::Mode;

    Mode aspectMode() const { return m_AspectMode_; }
    void setAspectMode(Mode mode);
    float aspectRatio() const { return m_AspectRatio_; }  // width divided by height
    void setAspectRatio(float ratio);
    bool SafeAreaEnabled() const { return m_SafeAreaEnabled_; }  // off: uses the whole screen
    void setSafeAreaEnabled(bool on);

    void SetDirty() { UpdateRect(); }         // fits it now,
    void SetDirtyDelay() { isDirty = true; }  // or in the next frame
    void UpdateRect();

    void onEnabled() override;
    void onFrame() override;

private:
    Engine::Rect getSafeArea() const;
    void Fit(Engine::RectTransform& rect, const Engine::RectTransform& parent) const;

    HIDDEN_FIELD(Mode, m_AspectMode, Mode::None);
    HIDDEN_FIELD(float, m_AspectRatio, 1);
    HIDDEN_FIELD(bool, m_SafeAreaEnabled, true);
    bool isDirty = false;
    Engine::Rect lastSafeArea;
    Engine::Vector2 lastParentSize{0}, lastSize{0};
};

}
