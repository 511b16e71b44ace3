/*
 * Judges touches around the moment when the player gets control, by comparing each press with the
 * last one and by counting down a short grace time. Begin and Decide read the flags that
 * NoticePress has set in the same frame, which is why the order of calls matters. DragCursor is
 * separate from this and only measures how long a finger is down.
 */
#include "vekworks/input/FingerTap.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "vekworks/core/Hold.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

namespace {

bool isInGameplay() {
    return KickStarter::stateHandler().IsInGameplay();
}

/// True if no speech, screen or quick-time event uses the touch.
bool isOnlyForScene() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    const Dialog* dialog = KickStarter::dialog();
    const PlayerQTE* quickTime = KickStarter::playerQTE();
    return !(events && events->isPointerOver()) && !(dialog && dialog->IsAnySpeechPlaying()) &&
           !(quickTime && quickTime->QTEIsActive());
}

}

void FingerTap::NoticePress(float extraClickTime) {
    constexpr float samePlace = 80 / 1080.0f;  // in heights of the screen
    constexpr double longestHold = 1;
    const double now = Engine::Time::now();
    const bool isHeld = Hold::isAny();
    const Engine::Vector2 place = Engine::Input::mousePosition();
    // The tolerance grows with the screen: 80 pixels at a height of 1080, 160 at 2160.
    const bool isSamePlace = glm::distance(place, lastPress) < samePlace * float(VekScreen::height());
    isLate = isTooMany = false;
    if (held && !isHeld) {
        // The exchange empties `held`, so a press made during a hold is judged just once, when the
        // hold ends.
        const double wait = now - *std::exchange(held, std::nullopt);
        isLate = wait < longestHold && isSamePlace && isInGameplay();
    }
    if (!Engine::Input::isMousePressed(0)) return;  // the first finger is the mouse, too
    lastPress = place;
    isTooMany = isClickingThrough && isSamePlace && KickStarter::stateHandler().IsResting(extraClickTime);
    // A press that was one too many keeps the chain going, so another in the same place is tested
    // again.
    isClickingThrough = isTooMany || !isInGameplay();
    if (isHeld && isInGameplay() && isOnlyForScene()) held = now;
}

void FingerTap::Begin() {
    constexpr float grace = 0.3f;  // seconds
    isSpent = isTooMany || !isInGameplay();
    early = !isTooMany && KickStarter::stateHandler().IsInCutscene() && isOnlyForScene() ? grace : 0;
}

void FingerTap::Wait() {
    early = std::max(early - Engine::Time::unscaledDelta(), 0.0f);
}

bool FingerTap::MayStillTap() const {
    return early > 0 && isInGameplay();
}

void FingerTap::Decide() {
    early = 0;
    // A late tap isn't spent, whatever is at the pointer now: NoticePress already checked that
    // when it was pressed.
    isSpent = !isLate && !isOnlyForScene();
}

void FingerTap::DragCursor(bool isDown, float threshold) {
    // The mark -1 fails the test for more than 0 in IsShort, so if the finger stays up, the next
    // call sets 0 and the tap lasts one call. With a threshold of 0.2, a touch of 0.15 seconds
    // becomes a tap and one of 0.25 doesn't.
    if (isDown)
        dragTime += Engine::Time::unscaledDelta();
    else
        dragTime = IsShort(threshold) ? justTapped : 0;
}

}
