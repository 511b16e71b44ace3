#pragma once
#include "vekworks/character/CharEnumerations.h"
#include "vekworks/character/SpriteDirectionData.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// The side that a drawn figure is seen from. It follows from the way the figure looks, unless it is locked, and picks
/// the pictures: those of one side can be mirrored for the other.
class SpriteSide {
public:
    HIDDEN_FIELD(SpriteDirectionData, spriteDirectionData);  // the sides there are pictures for
    FIELD(Vek_2DFrameFlipping, frameFlipping, Vek_2DFrameFlipping::None);
    FIELD(bool, flipCustomAnims);
    FIELD(AngleSnapping, angleSnapping, AngleSnapping::None);
    FIELD(bool, lockDirection);
    FIELD(std::string, spriteDirection, "D");
    float spriteAngle = 0;  // 0 towards the viewer, 90 to the left, 180 away, 270 to the right

    SpriteDirectionData& spriteDirectionData() { return spriteDirectionData_; }
    const SpriteDirectionData& spriteDirectionData() const { return spriteDirectionData_; }
    void SetSpriteDirection(CharDirection direction);
    void UpdateFrameFlipping(bool ignoreLockDirectionOption = false);

    /// "_" and the side that is shown, or with `ignoreFrameFlipping` the one that is meant.
    std::string GetSpriteDirection(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionSuffix(bool ignoreFrameFlipping = false) const;
    /// As animators count them: D, L, R, U, DL, DR, UL, UR.
    int GetSpriteDirectionInt(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionToSave() const;
    float GetSpriteAngle() const { return spriteAngle; }
    static float FlattenSpriteAngle(float angle, AngleSnapping snapping);

protected:
    /// How far the figure looks away from the viewer, and to the right. A custom animation keeps its pictures.
    void UpdateSide(float away, float right, bool isCustom);
    bool IsMirrored() const { return flipFrames; }

private:
    bool flipFrames = false;
};

}
