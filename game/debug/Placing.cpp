#include "game/debug/Placing.h"

#include <cmath>
#include <cstdio>

#include "engine/frame/Routine.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

constexpr const char* thing = R"(
{"name": "NAME", "template": "templates/Thing", "position": [%g, %g, 0], "components": [
    {"class": "BoxShape", "size": [%g, %g]},
    {"class": "Interaction", "actions": [
        {"class": "ActionSpeech", "isPlayer": true, "messageText": "TEXT"}]}],
 "children": [{"name": "Spot", "position": [%g, %g, 0]}]}
)";

/// Where the mouse points in the room.
Vector2 pointedAt() {
    const Camera& camera = *KickStarter::CameraMain();
    return Vector2(camera.screenToWorld(Vector3(Input::mousePosition(), camera.worldToScreen(Vector3(0)).z)));
}

/// As exact as a pixel of the picture.
double rounded(float value) {
    return std::round(double(value) * 100) / 100 + 0.0;  // never "-0"
}

void tell(Vector2 from, Vector2 to, Vector2 spot) {
    const Vector2 middle = (from + to) / 2.0f, size = glm::abs(to - from);
    std::printf(thing, rounded(middle.x), rounded(middle.y), rounded(size.x), rounded(size.y),
                rounded(spot.x - middle.x), rounded(spot.y - middle.y));
    std::fflush(stdout);
}

Routine awaitFrames() {
    constexpr float least = 0.2f;  // else it was a tap
    for (;; co_await nextFrame()) {
        if (!Input::isMousePressed(0) || !KickStarter::CameraMain() || !KickStarter::player()) continue;
        const Vector2 from = pointedAt(), spot(KickStarter::player()->transform().position());
        while (!Input::isMouseReleased(0)) co_await nextFrame();
        if (!KickStarter::CameraMain()) continue;
        const Vector2 to = pointedAt();
        if (std::abs(to.x - from.x) > least && std::abs(to.y - from.y) > least) tell(from, to, spot);
    }
}

}

void TellPlacesOfFrames() {
    Tasks::start(awaitFrames());
}
