#include "game/player/WalkByPointer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "game/glasses/IntractIconManager.h"
#include "game/player/Walking.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

using Engine::Vector2;
using Engine::Vector3;
using Vek::KickStarter;

/// Where it sends her.
Vector3 WalkByPointer::PlaceAtPointer(const Vek::Player& player) const {
    const Vector3 place = player.transform().position();
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return place;
    const float distance = place.z - camera->transform().position().z;
    const Vector3 tapped = camera->screenToWorld({Engine::Input::mousePosition(), distance});
    if (!Walking::IsFree()) return Walking::PlaceBeside(player, {Vector2(tapped), place.z}, limits);
    // Rounds halves to even.
    const float x = std::nearbyint(std::clamp(tapped.x, limits.x, limits.y));
    return Walking::PlaceBeside(player, {x, std::nearbyint(place.y), 0}, limits);
}

void WalkByPointer::Tap(Vek::Player& player) {
    Vek::PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction || !Walking::IsFree() || interaction->IsMouseOverHotspot()) return;
    if (interaction->GetHotspotMovingTo()) interaction->StopMovingToHotspot();
    const Vector3 goal = PlaceAtPointer(player);
    player.MoveToPoint(goal, Walking::MayRun(), false);
    Begin(goal);
    if (!player.GetPath()) return;  // she stands there already, so no end of a path would remove the mark
    IntractIconManager::Instance().InteractionShow(IntractIconManager::InteractionSpot::Walk, nullptr, goal);
    VekSoundSupporter::PlayCue("FloorTap");
}

void WalkByPointer::FollowFramework() {
    isSent = true;
    if (KickStarter::playerInput()->GetMouseState() != Vek::MouseState::HeldDown)
        VekSoundSupporter::PlayCue("FloorTap");
}

void WalkByPointer::Begin(Vector3 goal) {
    constexpr double longestTap = 0.4;
    held = {goal, Engine::Time::now() + longestTap};
}

namespace {

/// True if the framework only walks to taps, on a flat floor. Its other ways of moving follow a held pointer themselves.
bool knowsOnlyTaps() {
    return KickStarter::settingsManager().movementMethod == Vek::MovementMethod::PointAndClick &&
           Vek::SceneSettings::IsEngine2D();
}

}

void WalkByPointer::Lead(Vek::Player* player) {
    if (player && std::exchange(isSent, false) && player->IsPathfinding()) {
        const Vector3 goal = player->GetTargetPosition(true), place = Walking::PlaceBeside(*player, goal, limits);
        if (place != goal) player->MoveToPoint(place, player->isRunning, true);
        if (knowsOnlyTaps()) Begin(PlaceAtPointer(*player));
    }
    const Vek::PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool leads = player && Engine::Input::isMouseHeld(0) && Walking::IsAllowed() && interaction &&
                       !interaction->GetHotspotMovingTo();
    if (!leads) held.reset();  // what is pressed next may be a button
    if (held && Engine::Time::now() >= held->next) GoOn(*player);
}

void WalkByPointer::GoOn(Vek::Player& player) {
    constexpr double pause = 0.2;
    held->next = Engine::Time::now() + pause;
    const Vector3 goal = PlaceAtPointer(player);
    if (glm::distance(goal, held->goal) < 1) return;
    held->goal = goal;
    IntractIconManager::Instance().RemoveMark();
    player.MoveToPoint(goal, Walking::MayRun(), !Walking::IsFree());
}
