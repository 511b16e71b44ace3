#pragma once
#include "vekworks/character/CharEnumerations.h"
#include "vekworks/character/SpriteDirectionData.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// The direction that a character's sprite shows. It follows from the way the character faces, unless it is locked,
/// and selects the animations. One side's sprites can be mirrored for the other.
class SpriteSide {
public:
    HIDDEN_FIELD(SpriteDirectionData, spriteDirectionData);  // the directions that have sprites
    FIELD(Vek_2DFrameFlipping, frameFlipping, Vek_2DFrameFlipping::None);
    FIELD(bool, flipCustomAnims);
    FIELD(AngleSnapping, angleSnapping, AngleSnapping::None);
    FIELD(bool, lockDirection);
    FIELD(std::string, spriteDirection, "D");  // the side that is seen, even if the other one's sprites show it
    float spriteAngle = 0;                     // 0 towards the viewer, 90 to the left, 180 away, 270 to the right

    SpriteDirectionData& spriteDirectionData() { return spriteDirectionData_; }
    const SpriteDirectionData& spriteDirectionData() const { return spriteDirectionData_; }
    void SetSpriteDirection(CharDirection direction);
    void UpdateFrameFlipping(bool /*ignoreLockDirectionOption*/ = false) {}  // nothing to do: each frame does it

    /// "_" and the direction whose sprites are used. With `ignoreFrameFlipping`, the one that is seen.
    std::string GetSpriteDirection(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionSuffix(bool ignoreFrameFlipping = false) const;
    /// The direction whose sprites show this one.
    std::string DrawnSide(std::string side) const;
    /// The index used by animators: D, L, R, U, DL, DR, UL, UR.
    int GetSpriteDirectionInt(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionToSave() const { return spriteDirection; }
    float GetSpriteAngle() const { return spriteAngle; }
    static float FlattenSpriteAngle(float angle, AngleSnapping snapping);

protected:
    /// Takes the parts of the character's direction that point away from the viewer and to the right. Custom
    /// animations only change if flipCustomAnims is set.
    void UpdateSide(float away, float right, bool isCustom);
    bool IsMirrored() const { return flipFrames; }

private:
    bool flipFrames = false;
};

}
