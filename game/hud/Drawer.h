#pragma once
#include "engine/ui/RectTransform.h"

/// A part of the HUD that slides in and out by its own size.
class Drawer {
public:
    enum Way { Right, Up };

    Drawer() = default;
    Drawer(Engine::RectTransform* rect, Way way);

    bool IsOpen() const { return isOpen; }
    void Open(bool isInstant);
    void Close();

private:
    void Place(Engine::Vector2 position);

    Engine::Ref<Engine::RectTransform> rect;
    Way way = Right;
    Engine::Vector2 closed{0};
    bool isOpen = false;
};
