#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

/// A direction that a character is drawn from, and the largest angle it is used for. 0 faces the viewer, 90 left,
/// 180 away, 270 right.
struct SpriteDirection {
    std::string_view suffix;  // appended to animation names
    float angle = 0;
    float maxAngle = 0;
};

/// The directions that a character is drawn from.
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

    /// Call it after changing the fields.
    void CalcDirections();
    void SetDirections(bool down, bool left, bool right, bool up, bool downLeft, bool upLeft, bool upRight,
                       bool downRight);
    std::string_view GetDirectionalSuffix(float angle) const;  // "" if there are no directions
    bool HasDirections() const { return !spriteDirections.empty(); }
    const std::vector<SpriteDirection>& SpriteDirections() const { return spriteDirections; }
    bool IsUpgraded() const { return isUpgraded; }

    /// Eight characters, "1" for each direction that exists: down, left, right, up, downLeft, upLeft, upRight,
    /// downRight.
    std::string SaveData() const;
    void LoadData(const std::string& dataString);

private:
    std::vector<SpriteDirection> spriteDirections;
    bool isUpgraded = false;
};

}
