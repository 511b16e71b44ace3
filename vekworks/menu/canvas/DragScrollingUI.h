#pragma once
#include <optional>
#include <string>

#include "engine/ui/Layout.h"
#include "engine/ui/UiEvents.h"

namespace Vek {

class MenuElement;

/// Scrolls a list on the menu's canvas with a finger on this object. Its rows follow the finger, though they only change what
/// they show, and glide on. A Mask on the rows' object is used only meanwhile.
class DragScrollingUI : public Engine::Component, public Engine::DragTarget {
public:
    COMPONENT(DragScrollingUI)
    FIELD(std::string, elementToScroll);
    FIELD(Engine::Ref<Engine::LayoutGroup>, rows);
    FIELD(float, rowHeight, 100);  // with the space between them

    void onDragPossible(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override;
    void onDragEnd(Engine::PointerEvent& event) override;
    void onFrame() override;
    void onDisabled() override;

private:
    void Pull(float way);
    void Place();

    Engine::Ref<MenuElement> element;
    std::optional<float> finger;  // its height, while it drags
    float offset = 0, placedAt = 0, speed = 0;
};

}
