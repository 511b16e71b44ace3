#include "game/ui/SpriteRendererSortLayerSync.h"

#include "engine/picture/SpriteRenderer.h"

using namespace Engine;

void SpriteRendererSortLayerSync::onStart() {
    const auto* root = get<SpriteRenderer>();
    if (!root) return;
    for (SpriteRenderer* sprite : object().getAllBelow<SpriteRenderer>(true)) {
        if (&sprite->object() == &object()) continue;
        sprite->sortingLayer = root->sortingLayer;
        sprite->sortingOrder = root->sortingOrder + 1;
        sprite->material = root->material;
    }
}
