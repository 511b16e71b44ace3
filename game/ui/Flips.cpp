/*
 * Mirrors things by the angle of a character or by two flags: the first component turns the sign
 * of a transform's x scale, the second writes the flags into its image.
 */
#include "game/ui/Flips.h"

#include "engine/ui/Image.h"
#include "vekworks/character/Char.h"

using namespace Engine;

void Rym_FrameFlip::onFrame() {
    using enum Vek::Vek_2DFrameFlipping;
    if (frameFlipping == None || !character || !transformToFlip) return;
    const float angle = character->GetSpriteAngle();
    const float fromTop = std::abs(angle - 180);
    // With topAngleFreedom 20, angles below 20, between 160 and 200 or above 340 keep the side
    // shown last.
    if (fromTop < topAngleFreedom || fromTop > 180 - topAngleFreedom) return;
    const bool isMirrored =
        frameFlipping == RightMirrorsLeft ? angle > 180 && angle <= 360 : angle >= 0 && angle < 180;
    Vector3 scale = transformToFlip->localScale();
    if ((scale.x < 0) == isMirrored) return;
    scale.x = -scale.x;
    transformToFlip->setLocalScale(scale);
}

void ImageFlip::Flip(bool horizontally, bool vertically) {
    auto* image = get<Image>();
    if (!image) return;
    image->flipX = horizontally;
    image->flipY = vertically;
}
