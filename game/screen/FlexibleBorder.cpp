#include "game/screen/FlexibleBorder.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "game/glasses/IntractIconManager.h"
#include "game/glasses/PlayerSense.h"
#include "game/input/MenuState.h"
#include "game/player/PointClickHorizontal2D.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/speech/Dialog.h"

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

/// Their rim has the design's shape.
bool areGlassesOn() {
    const Vek::Player* player = Vek::KickStarter::player();
    const auto* sense = player ? player->get<PlayerSense>() : nullptr;
    return sense && (sense->IsPlaying() || sense->nowSense);
}

/// What darkens the picture is only as large as the design.
bool isDarkened() {
    return IntractIconManager::IsSpeechWindowOn() ||
           std::ranges::any_of(std::array{"Conversation", "ItemGet", "Doc", "Brain"}, IsMenuSeen) ||
           Vek::KickStarter::playerMenus().ArePauseMenusOn();
}

/// Otherwise the border has to stay: nothing but black would be seen behind it.
bool isWorldEverywhere() {
    Vek::MainCamera* main = Vek::KickStarter::mainCamera();
    if (!main) return true;
    const Engine::Rect whole = Vek::VekScreen::safeArea(), seen = main->GetPlayableScreenArea(false);
    const bool hasBars = seen.width < whole.width || seen.height < whole.height;
    return !hasBars && PointClickHorizontal2D::FillsView(whole.width / whole.height);
}

}

bool FlexibleBorder::IsPlayerMovableOrMoving() {
    const Vek::StateHandler& states = Vek::KickStarter::stateHandler();
    if (!isRoom(Engine::Scenes::active().name())) return false;
    if (!states.IsInGameplay() || !states.GetInputSystem() || !states.CanInteract() || !states.GetMovementSystem())
        return false;
    const IntractIconManager* icons = IntractIconManager::s_Instance();
    if (areGlassesOn() || (icons && icons->isNowProc)) return false;
    return !IntractIconManager::IsSpeechWindowOn() && !IsMenuOn("Doc") && !IsMenuOn("Brain");
}

/// Between two lines, and before the first, there may be a moment without one.
bool FlexibleBorder::IsToHide() {
    if (!isWorldEverywhere()) return false;
    if (IsPlayerMovableOrMoving()) {
        sinceLine = 0;
        return true;
    }
    const bool isWatching = Vek::Present::state() == Vek::GameState::Cutscene && !isDarkened() && !areGlassesOn();
    if (!waitsForLines || !isWatching || !isRoom(Engine::Scenes::active().name())) return false;
    constexpr float longestGap = 0.6f;
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    sinceLine = dialog && dialog->IsAnySpeechPlaying() ? 0 : sinceLine + Engine::Time::unscaledDelta();
    return sinceLine < longestGap;
}

void FlexibleBorder::Update() {
    const bool isFree = IsToHide();
    const float target = isFree ? 0 : safeRateMax;
    const float duration = isFree ? borderOutAnimationDuration : borderInAnimationDuration;
    if (target != targetSafeRate) {
        animTime = 0;
        targetSafeRate = target;
        startSafeRate = SafeAreaFillerFeature::Settings::safeRate;
    }
    animTime = std::clamp(animTime + Engine::Time::unscaledDelta(), 0.0f, std::max(duration, 0.0f));
    const float t = duration > 0 ? animTime / duration : 1;
    const float eased = target == 0 ? t * t * t : 1 - (1 - t) * (1 - t) * (1 - t);
    currentSafeRate = startSafeRate + (targetSafeRate - startSafeRate) * eased;
    currentAlpha = borderAnimationWithAlpha ? currentSafeRate : 1;
}

}
