#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace Engine {
class CanvasScaler;
}

namespace Vek {

/// Keeps a menu inside the playable area: it lies on the root canvas, beside its scaler, and moves the menu's
/// boundary.
class AutoCorrectUIDimensions : public Engine::Component {
public:
    COMPONENT(AutoCorrectUIDimensions)

    // The menu's own boundary, unless another is named.
    FIELD(Engine::Ref<Engine::RectTransform>, transformToControl);
    // In fractions of the playable area.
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
