#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
class Canvas;
class RawImage;
class RectTransform;
class Texture;
}

namespace Vek {

/// A cursor drawn as a picture on a canvas in front of all others.
class CanvasCursor : public Engine::Component {
public:
    COMPONENT(CanvasCursor)

    FIELD(Engine::Ref<Engine::RawImage>, rawImageToControl);
    FIELD(bool, updateImageNativeSize, true);
    FIELD(Engine::Ref<Engine::RectTransform>, rectTransformToPosition);
    FIELD(Engine::Ref<Engine::Animator>, _animator);
    // Names of the animator's parameters; "" if it doesn't have one
    FIELD(std::string, cursorIDParameter, "CursorID");
    FIELD(std::string, inventoryIDParameter, "InventoryID");
    FIELD(std::string, cursorVisibilityParameter, "CursorIsVisible");
    FIELD(std::string, clickParameter, "Click");

    void onEnabled() override;
    void onFrame() override;

private:
    void OnSetHardwareCursor(Engine::Texture* texture, Engine::Vector2 clickOffset);
};

}
