/*
 * Turns up to eight directions into a table of angle ranges and finds the suffix whose range holds
 * a given angle. The table is derived from the flags by CalcDirections, so whatever changes the
 * flags here also ends in a call to it. SaveData and LoadData carry only the flags, as text, and
 * the rest is worked out again from them.
 */
#include "vekworks/character/SpriteDirectionData.h"

#include <algorithm>
#include <utility>

namespace Vek {

// Unlike the assignment, this marks the copy as upgraded and builds its table anew, so even an
// original whose table is still empty gives a usable copy.
SpriteDirectionData::SpriteDirectionData(const SpriteDirectionData& other) {
    *this = other;
    isUpgraded = true;
    CalcDirections();
}

SpriteDirectionData::SpriteDirectionData(bool doDirections, bool doDiagonals)
    : directions(doDiagonals ? Directions::Eight : Directions::Four), isUpgraded(true) {
    if (!doDirections) directions = Directions::None;
    CalcDirections();
}

void SpriteDirectionData::CalcDirections() {
    // Only Custom keeps the flags. Any other kind overwrites them, so a flag that was changed by
    // hand is lost unless the kind is Custom too.
    if (directions != Directions::Custom) {
        down = left = right = up = directions != Directions::None;
        downLeft = upLeft = upRight = downRight = directions == Directions::Eight;
    }
    spriteDirections.clear();
    const auto add = [&](bool exists, std::string_view suffix, float angle) {
        if (exists) spriteDirections.push_back({suffix, angle});
    };
    // The angles must rise from one entry to the next, because the loop below takes the following
    // entry as the neighbour.
    add(down, "D", 0);
    add(downLeft, "DL", 45);
    add(left, "L", 90);
    add(upLeft, "UL", 135);
    add(up, "U", 180);
    add(upRight, "UR", 225);
    add(right, "R", 270);
    add(downRight, "DR", 315);
    // A single direction keeps a maxAngle of 0, which does no harm: the lookup has nothing else to
    // pick.
    if (spriteDirections.size() < 2) return;
    for (size_t i = 0; i < spriteDirections.size(); ++i) {
        const float angle = spriteDirections[i].angle;
        float next = spriteDirections[(i + 1) % spriteDirections.size()].angle;
        // The last entry borders on the first. With four directions, R at 270 meets D at 360, so R
        // ends at 315.
        if (next < angle) next += 360;
        const float between = (angle + next) / 2;
        // With only U and R, R lies between 270 and 540. The middle is 405, so it ends at 45.
        spriteDirections[i].maxAngle = between > 360 ? between - 360 : between;
    }
}

void SpriteDirectionData::SetDirections(bool newDown, bool newLeft, bool newRight, bool newUp, bool newDownLeft,
                                        bool newUpLeft, bool newUpRight, bool newDownRight) {
    down = newDown, left = newLeft, right = newRight, up = newUp;
    downLeft = newDownLeft, upLeft = newUpLeft, upRight = newUpRight, downRight = newDownRight;
    const int straight = down + left + right + up, diagonal = downLeft + upLeft + upRight + downRight;
    // Any mix other than the three below stays Custom, or CalcDirections would overwrite its
    // flags.
    directions = Directions::Custom;
    if (straight == 4 && diagonal == 4) directions = Directions::Eight;
    if (straight == 4 && diagonal == 0) directions = Directions::Four;
    if (straight == 0 && diagonal == 0) directions = Directions::None;
    CalcDirections();
}

std::string_view SpriteDirectionData::GetDirectionalSuffix(float angle) const {
    if (spriteDirections.empty()) return "";
    // Corrects by one turn at most, so the angle has to be between -360 and 720.
    if (angle > 360) angle -= 360;
    if (angle < 0) angle += 360;
    // Each range ends at its maxAngle, where the next one begins. The one that ends first has begun before 0.
    const auto order = [&](const SpriteDirection& one) { return std::pair(one.maxAngle < angle, one.maxAngle); };
    // With four directions, 300 gives R, which ends at 315. At 350 all ranges have ended, and D
    // wins with the smallest end, 45.
    return std::ranges::min_element(spriteDirections, {}, order)->suffix;
}

std::string SpriteDirectionData::SaveData() const {
    std::string text;
    for (const bool exists : {down, left, right, up, downLeft, upLeft, upRight, downRight})
        text += exists ? '1' : '0';
    return text;
}

void SpriteDirectionData::LoadData(const std::string& text) {
    // Text of another length, such as an empty one, changes nothing.
    if (text.size() != 8) return;
    const auto has = [&](int i) { return text[i] == '1'; };
    isUpgraded = true;
    SetDirections(has(0), has(1), has(2), has(3), has(4), has(5), has(6), has(7));
}

}
