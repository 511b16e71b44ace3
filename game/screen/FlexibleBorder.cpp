#include "game/screen/FlexibleBorder.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "game/glasses/IntractIconManager.h"
#include "game/glasses/PlayerSense.h"
#include "game/input/MenuState.h"
#include "game/player/RoomLimits.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/screen/VekScreen.h"

namespace Qarn::SafeAreas {

namespace {

/// Scenes with a room are named "<episode>_<chapter>_<name>", with two numbers.
bool isRoom(std::string_view scene) {
    for (int part = 0; part < 2; ++part) {
        const size_t digits = std::min(scene.find_first_not_of("0123456789"), scene.size());
        if (digits == 0 || digits == scene.size() || scene[digits] != '_') return false;
        scene.remove_prefix(digits + 1);
    }
    return true;
}

bool isPaused() {
    return Vek::Present::state() == Vek::GameState::Paused;
}

/// Up to here the border can open. Beyond that, only black would be seen behind it, or nothing more than before.
float leastRate() {
    const auto* feature = SafeAreaFillerFeature::lastCreated_g.get();
    Vek::MainCamera* main = Vek::KickStarter::mainCamera();
    if (!feature || !main) return 1;
    const Engine::Rect whole = Vek::VekScreen::safeArea(), seen = main->GetPlayableScreenArea(false);
    const float aspect = whole.width / whole.height, design = feature->settings.aspect();
    if (aspect < design - 0.001f) {  // a close view of a room goes on above and below
        const Engine::Vector2 room = RoomLimits::Height();
        const float narrowest = design * 2 * main->Camera()->orthographicSize / std::max(room.y - room.x, 0.001f);
        return Engine::clamp01((narrowest - aspect) / (design - aspect));
    }
    const bool hasBars = seen.width < whole.width || seen.height < whole.height;
    return aspect > design + 0.001f && !hasBars && RoomLimits::FillsView(aspect) ? 0.0f : 1.0f;
}

}

bool FlexibleBorder::IsPlayerMovableOrMoving() {
    const Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    if (!isRoom(Engine::Scenes::active().name())) return false;
    if (!states.IsInGameplay() || !states.GetInputSystem() || !states.CanInteract() || !states.GetMovementSystem())
        return false;
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    const Vek::Player* player = Vek::KickStarter::player();
    const auto* sense = player ? player->get<PlayerSense>() : nullptr;
    if ((sense && sense->IsPlaying()) || (icons && icons->isNowProc())) return false;
    return !IntractIconManager::IsSpeechWindowOn() && !IsMenuOn("Doc") && !IsMenuOn("Brain");
}

/// Cameras are placed for the design, so the wider view has to keep away from the ends of the room.
void FlexibleBorder::ShowMore(const Vek::MainCamera& main, Engine::Camera& shown) const {
    Engine::Vector3 place = main.transform().position();
    const Engine::Camera* camera = main.Camera();
    const auto* feature = SafeAreaFillerFeature::lastCreated_g.get();
    if (feature && camera && enabled && currentSafeRate < 1) {
        const Engine::Rect seen = feature->GetSafeArea(), usual = feature->settings.CalcPlyableRect();
        if (seen.height > usual.height) {
            const Engine::Vector2 room = RoomLimits::Height(), size = Vek::VekScreen::size();
            shown.orthographicSize =  // the camera may have moved since the border did
                std::min(camera->orthographicSize * seen.height / usual.height, (room.y - room.x) / 2);
            shown.viewport = {seen.x / size.x, seen.y / size.y, seen.width / size.x, seen.height / size.y};
            const float lowest = room.x + shown.orthographicSize, highest = room.y - shown.orthographicSize;
            place.y = std::clamp(place.y, lowest, std::max(lowest, highest));
        } else if (currentSafeRate == 0 && isPaused()) {
            place = shown.transform().position();  // the room stays where it is, although the main camera moves
        } else {
            place.x = RoomLimits::MiddleOfView(seen.width / seen.height).value_or(place.x);
        }
    }
    shown.transform().setPosition(place);
    shown.transform().setRotation(main.transform().rotation());
}

void FlexibleBorder::Update() {
    const float before = std::exchange(least, leastRate());
    const Engine::Vector2 size = Vek::VekScreen::size();
    if (!isPaused()) shownSize = size;
    const bool isFree = least < 1 && size == shownSize && (staysAwayInRooms || IsPlayerMovableOrMoving());
    // Neither at the start of a scene nor under the old picture, which still has the old border, does the new one move.
    const Vek::MainCamera* main = Vek::KickStarter::mainCamera();
    const bool isAtOnce = main && (main->IsShowingForcedOverlay() || (least != before && main->IsCrossfading()));
    if (isFree)
        MoveTo(0, borderOutAnimationDuration, isAtOnce);
    else
        MoveTo(safeRateMax, borderInAnimationDuration, isAtOnce);
}

void FlexibleBorder::MoveTo(float rate, float duration, bool isAtOnce) {
    if (std::exchange(targetSafeRate, rate) != rate) {
        animTime = 0;
        startSafeRate = SafeAreaFillerFeature::Settings::safeRate;
    }
    animTime = isAtOnce ? duration : std::min(animTime + Engine::Time::unscaledDelta(), duration);
    const float t = duration > 0 ? animTime / duration : 1;
    const float eased = rate == 0 ? t * t * t : 1 - (1 - t) * (1 - t) * (1 - t);
    currentSafeRate = std::max(startSafeRate + (rate - startSafeRate) * eased, std::min(least, safeRateMax));
    currentAlpha = borderAnimationWithAlpha ? currentSafeRate : 1;
}

}
