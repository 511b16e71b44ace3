#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

/// A side that a figure is drawn from, and up to which angle it is shown. Angles run from looking at the viewer, 0,
/// over the left, 90, and the back, 180, to the right, 270.
struct SpriteDirection {
    std::string_view suffix;  // of the animations' names
    float angle = 0;
    float maxAngle = 0;
};

/// The sides that a figure is drawn from.
class SpriteDirectionData {
public:
    INNER_ENUMERATION(Directions, None, Four, Eight, Custom)
    static constexpr bool isValue = true;

    FIELD(Directions, directions, Directions::Four);
    FIELD(bool, down, true);
    FIELD(bool, left, true);
    FIELD(bool, right, true);
    FIELD(bool, up, true);
    FIELD(bool, downLeft);
    FIELD(bool, upLeft);
    FIELD(bool, upRight);
    FIELD(bool, downRight);

    SpriteDirectionData() = default;
    SpriteDirectionData(const SpriteDirectionData& other);
    SpriteDirectionData(bool doDirections, bool doDiagonals);
    SpriteDirectionData& operator=(const SpriteDirectionData&) = default;

    /// To be called after a change of its fields.
    void CalcDirections();
    void SetDirections(bool down, bool left, bool right, bool up, bool downLeft, bool upLeft, bool upRight,
                       bool downRight);
    std::string_view GetDirectionalSuffix(float angle) const;  // "" without any side
    bool HasDirections() const { return !spriteDirections.empty(); }
    const std::vector<SpriteDirection>& SpriteDirections() const { return spriteDirections; }
    bool IsUpgraded() const { return isUpgraded; }

    /// Eight characters, "1" for each side there is: down, left, right, up, then downLeft, upLeft, upRight,
    /// downRight.
    std::string SaveData() const;
    void LoadData(const std::string& dataString);

private:
    std::vector<SpriteDirection> spriteDirections;
    bool isUpgraded = false;
};

}
