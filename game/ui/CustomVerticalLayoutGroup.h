#pragma once
#include "engine/ui/Layout.h"

/// Stacks what lies in it at one height each, and leaves it where it is from left to right.
class CustomVerticalLayoutGroup : public Engine::LayoutGroup {
public:
    COMPONENT(CustomVerticalLayoutGroup)
    FIELD(float, spacing, 0);
    FIELD(float, childHeight, 10);

protected:
    Engine::Length measure(int axis, std::span<Engine::LayoutItem> items) override;
    void arrange(int axis, std::span<Engine::LayoutItem> items) override;
};
