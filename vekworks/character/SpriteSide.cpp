/*
 * Works out which side of a character its sprite shows. UpdateSide turns the facing into an angle,
 * has the direction data pick a suffix and decides whether the frames are mirrored; the getters
 * make animation names and numbers from the stored suffix. SetSpriteDirection fixes the side until
 * lockDirection is cleared.
 */
#include "vekworks/character/SpriteSide.h"

#include <algorithm>
#include <cmath>

namespace Vek {

void SpriteSide::UpdateSide(float away, float right, bool isCustom) {
    if (away == 0) {
        spriteAngle = right < 0 ? 90 : 270;
    } else {
        // The arctangent covers only half a turn, so the signs supply the rest. Away -1 and right
        // 1 give -45, which becomes 315; away 1 and right -1 give 135.
        spriteAngle = glm::degrees(std::atan(right / away));
        if (away > 0)
            spriteAngle += 180;
        else if (right > 0)
            spriteAngle += 360;
        // A tiny step to the right while facing the viewer would otherwise give almost 360 instead
        // of 0.
        if (Engine::isNear(spriteAngle, 360)) spriteAngle = 0;
    }
    const bool isDrawnAsItIs = isCustom && !flipCustomAnims;
    if (!lockDirection && !isDrawnAsItIs) spriteDirection = spriteDirectionData_.GetDirectionalSuffix(spriteAngle);
    flipFrames = !isDrawnAsItIs && DrawnSide(spriteDirection) != spriteDirection;
    // Snapping comes last, so it changes the stored angle but not the suffix chosen from the exact
    // one.
    spriteAngle = FlattenSpriteAngle(spriteAngle, angleSnapping);
}

float SpriteSide::FlattenSpriteAngle(float angle, AngleSnapping snapping) {
    if (snapping == AngleSnapping::None) return angle;
    const float step = snapping == AngleSnapping::NinetyDegrees ? 90 : 45;
    // Rounds to the nearest step, and a tie goes down: with steps of 90, 45 gives 0 and 46 gives
    // 90.
    return std::max(std::ceil(angle / step - 0.5f), 0.0f) * step;
}

std::string SpriteSide::DrawnSide(std::string side) const {
    if (!spriteDirectionData_.HasDirections()) return side;
    // Only the letter for the side changes, so UL becomes UR, while U and D stay.
    if (frameFlipping == Vek_2DFrameFlipping::LeftMirrorsRight) std::ranges::replace(side, 'L', 'R');
    if (frameFlipping == Vek_2DFrameFlipping::RightMirrorsLeft) std::ranges::replace(side, 'R', 'L');
    return side;
}

std::string SpriteSide::GetSpriteDirectionSuffix(bool ignoreFrameFlipping) const {
    return ignoreFrameFlipping ? spriteDirection : DrawnSide(spriteDirection);
}

std::string SpriteSide::GetSpriteDirection(bool ignoreFrameFlipping) const {
    return "_" + GetSpriteDirectionSuffix(ignoreFrameFlipping);
}

int SpriteSide::GetSpriteDirectionInt(bool ignoreFrameFlipping) const {
    static constexpr std::string_view sides[] = {"D", "L", "R", "U", "DL", "DR", "UL", "UR"};
    const auto found = std::ranges::find(sides, GetSpriteDirectionSuffix(ignoreFrameFlipping));
    // An unknown or empty suffix gives 0, the same as D.
    return found == std::end(sides) ? 0 : int(found - sides);
}

void SpriteSide::SetSpriteDirection(CharDirection direction) {
    static constexpr const char* suffixes[] = {"U", "D", "L", "R", "UL", "DL", "UR", "DR"};  // as in CharDirection
    lockDirection = true;
    spriteDirection = suffixes[int(direction)];
}

}
