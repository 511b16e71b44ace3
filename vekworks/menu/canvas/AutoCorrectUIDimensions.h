#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace Engine {
class CanvasScaler;
}

namespace Vek {

/// Keeps a menu inside the playable area. It belongs on the root canvas, next to its scaler, and moves the menu's
/// boundary.
class AutoCorrectUIDimensions : public Engine::Component {
public:
    COMPONENT(AutoCorrectUIDimensions)

    // If null, the menu's own boundary is used.
    FIELD(Engine::Ref<Engine::RectTransform>, transformToControl);
    // Fractions of the playable area.
    FIELD(Engine::Vector2, minAnchorPoint, 0.5f, 0.5f);
    FIELD(Engine::Vector2, maxAnchorPoint, 0.5f, 0.5f);
    FIELD(bool, updatePosition, true);
    FIELD(bool, updateScale, true);

    Engine::Vector2 originalReferenceResolution{0, 0};

    void onStart() override;
    void onEnabled() override;

private:
    Engine::Routine ApplyAtEndOfFrame();
    void OnUpdatePlayableScreenArea();

    Engine::Ref<Engine::CanvasScaler> canvasScaler;
};

}
