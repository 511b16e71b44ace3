#include "game/ui/FixedAspectRatio.h"

using namespace Engine;

void FixedAspectRatio::onStart() {
    const Texture* texture = rawImage ? rawImage->texture.get() : nullptr;
    if (texture && texture->height() > 0) aspectRatio = float(texture->width()) / float(texture->height());
}

void FixedAspectRatio::onFrame() {
    auto& rect = rectOf(*this);
    const float height = rect.size().x / aspectRatio;
    if (aspectRatio > 0 && height != rect.size().y) rect.setHeight(height);
}
