#include "vekworks/character/SpriteSide.h"

#include <algorithm>
#include <cmath>

namespace Vek {

namespace {

constexpr std::string_view sides[] = {"D", "L", "R", "U", "DL", "DR", "UL", "UR"};  // as animators number them

/// Changes the direction to the mirrored one. False if there is nothing to mirror.
bool exchange(std::string& suffix, char from, char to) {
    const size_t place = suffix.find(from);
    if (place != std::string::npos) suffix[place] = to;
    return place != std::string::npos;
}

}

void SpriteSide::UpdateSide(float away, float right, bool isCustom) {
    if (away == 0) {
        spriteAngle = right < 0 ? 90 : 270;
    } else {
        spriteAngle = glm::degrees(std::atan(right / away));
        if (away > 0)
            spriteAngle += 180;
        else if (right > 0)
            spriteAngle += 360;
        if (Engine::isNear(spriteAngle, 360)) spriteAngle = 0;
    }
    if (isCustom && !flipCustomAnims) {
        flipFrames = false;
    } else {
        if (!lockDirection) spriteDirection = spriteDirectionData_.GetDirectionalSuffix(spriteAngle);
        UpdateFrameFlipping();
    }
    spriteAngle = FlattenSpriteAngle(spriteAngle, angleSnapping);
}

float SpriteSide::FlattenSpriteAngle(float angle, AngleSnapping snapping) {
    if (snapping == AngleSnapping::None) return angle;
    const float step = snapping == AngleSnapping::NinetyDegrees ? 90 : 45;
    return std::max(std::ceil(angle / step - 0.5f), 0.0f) * step;
}

void SpriteSide::UpdateFrameFlipping(bool ignoreLockDirectionOption) {
    if (lockDirection && !ignoreLockDirectionOption) return;
    flipFrames = false;
    if (!spriteDirectionData_.HasDirections()) return;
    if (frameFlipping == Vek_2DFrameFlipping::LeftMirrorsRight)
        flipFrames = exchange(spriteDirection, 'L', 'R');
    else if (frameFlipping == Vek_2DFrameFlipping::RightMirrorsLeft)
        flipFrames = exchange(spriteDirection, 'R', 'L');
}

std::string SpriteSide::GetSpriteDirectionSuffix(bool ignoreFrameFlipping) const {
    std::string suffix = spriteDirection;
    if (ignoreFrameFlipping && flipFrames && !exchange(suffix, 'L', 'R')) exchange(suffix, 'R', 'L');
    return suffix;
}

std::string SpriteSide::GetSpriteDirection(bool ignoreFrameFlipping) const {
    return "_" + GetSpriteDirectionSuffix(ignoreFrameFlipping);
}

int SpriteSide::GetSpriteDirectionInt(bool ignoreFrameFlipping) const {
    const auto found = std::find(std::begin(sides), std::end(sides), GetSpriteDirectionSuffix(ignoreFrameFlipping));
    return found == std::end(sides) ? 0 : int(found - sides);
}

std::string SpriteSide::GetSpriteDirectionToSave() const {
    std::string suffix = spriteDirection;
    if (lockDirection && flipFrames) {
        if (frameFlipping == Vek_2DFrameFlipping::LeftMirrorsRight) exchange(suffix, 'R', 'L');
        if (frameFlipping == Vek_2DFrameFlipping::RightMirrorsLeft) exchange(suffix, 'L', 'R');
    }
    return suffix;
}

void SpriteSide::SetSpriteDirection(CharDirection direction) {
    static constexpr const char* suffixes[] = {"U", "D", "L", "R", "UL", "DL", "UR", "DR"};  // as in CharDirection
    lockDirection = true;
    spriteDirection = suffixes[int(direction)];
    UpdateFrameFlipping(true);
}

}
