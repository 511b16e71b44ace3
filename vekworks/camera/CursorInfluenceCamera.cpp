/*
 * Turns the pointer's position into a lean that eases towards its goal a little each frame.
 */
#include "vekworks/camera/CursorInfluenceCamera.h"

#include "engine/frame/Time.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;

Vector2 CursorInfluenceCamera::CreateRotationOffset() {
    if (!followCursor) return {0, 0};
    const StateHandler& states = KickStarter::stateHandler();
    const PlayerInput* input = KickStarter::playerInput();
    // Without input, or outside the permitted states, the last lean is held instead of springing
    // back.
    if (!input) return actualCursorOffset;
    if (!states.IsInGameplay() && !(cursorInfluenceDuringCutscenes && states.IsInCutscene()))
        return actualCursorOffset;

    const Vector2 halfScreen(std::max(VekScreen::width() / 2, 1), std::max(VekScreen::height() / 2, 1));
    // Pixels become -1 to 1 from the centre: 1440 on a screen 1920 wide gives 0.5.
    Vector2 way = input->mousePosition / halfScreen - 1.0f;
    constexpr float farOutside = 1.4f;  // farther from the centre than this, the limits don't apply
    if (glm::dot(way, way) < farOutside * farOutside) {
        if (constrainCursorInfluenceX) way.x = ConstrainAxis(way.x, limitCursorInfluenceX);
        if (constrainCursorInfluenceY) way.y = ConstrainAxis(way.y, limitCursorInfluenceY);
    }
    // The share of the remaining way: speed 3 and a frame of 0.02 s give 0.06. The clamp stops
    // long frames from overshooting.
    const float step = Engine::clamp01(Engine::Time::delta() * followCursorSpeed);
    return actualCursorOffset = Engine::lerp(actualCursorOffset, way * cursorInfluence, step);
}

}
