#pragma once
#include "engine/ui/Layout.h"

/// Stacks its children with the same height and leaves their horizontal position alone.
class CustomVerticalLayoutGroup : public Engine::LayoutGroup {
public:
    COMPONENT(CustomVerticalLayoutGroup)
    FIELD(float, spacing, 0);
    FIELD(float, childHeight, 10);

protected:
    Engine::Length measure(int axis, std::span<Engine::LayoutItem> items) override;
    void arrange(int axis, std::span<Engine::LayoutItem> items) override;
};
