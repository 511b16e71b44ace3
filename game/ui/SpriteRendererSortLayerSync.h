#pragma once
#include "engine/scene/Component.h"

/// Draws all sprites below it directly in front of its own, with the same material.
class SpriteRendererSortLayerSync : public Engine::Component {
public:
    COMPONENT(SpriteRendererSortLayerSync)
    void onStart() override;
};
