/*
 * Finds how close the nearest visible character is along x and moves the picture up or down by a
 * matching part of `aside`. The shift is kept between frames and changes only as far as the
 * character itself has moved, so it grows and fades in motion.
 */
#include "vekworks/character/Passing.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Renderer.h"
#include "vekworks/character/Char.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

bool isSeen(const Char& figure) {
    const Engine::Transform& picture = figure.spriteChild ? *figure.spriteChild : figure.transform();
    const auto parts = picture.object().getAllBelow<Engine::Renderer>();
    return std::ranges::any_of(parts, [](const Engine::Renderer* part) { return part->isEnabled(); });
}

}

void Passing::onAfterFrame() {
    constexpr float begins = 1.5f, isAside = 0.5f;  // distances to the other one
    constexpr float steepest = 0.5f;
    const auto* figure = object().getAbove<Char>();
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (!figure || !scene || scene->sortingMap || !SceneSettings::IsEngine2D()) return;
    const Vector3 here = figure->transform().position();
    float part = 0;
    for (const Char* other : KickStarter::stateHandler().characters) {
        const float distance = std::abs(other->transform().position().x - here.x);
        // Fades in between 1.5 and 0.5 units: at a distance of 1, part is 0.5, and the default
        // `aside` asks for a shift of -0.1.
        if (other != figure && distance < begins && isSeen(*other))
            part = std::max(part, 1 - glm::smoothstep(isAside, begins, distance));
    }
    // Whoever stands stays in place, so that no feet slide.
    const float most = steepest * std::abs(here.x - std::exchange(last, here.x));
    const float before = std::exchange(shift, std::clamp(aside * part, shift - most, shift + most));
    // One more placing after the shift has come back to 0 puts the picture level again.
    if (shift == 0 && before == 0) return;
    const Vector3 place = transform().position();
    transform().setPosition({place.x, here.y + shift, place.z});
}

}
