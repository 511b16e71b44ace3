// Movement to the pointer's position.
#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "engine/scene/SceneReader.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/ScreenRay.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// The world position at this point of the screen, at the player's depth.
Vector3 worldPointAt(Vector2 screenPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return Vector3(0);
    const Player* player = KickStarter::player();
    // A perspective camera needs the distance to the player's plane: with the player at z 0 and
    // the camera at z -10, the depth is 10. An orthographic camera shows the same x and y at any
    // depth, so 0 will do there, as it does without a player.
    const float depth =
        camera->orthographic || !player ? 0 : player->transform().position().z - camera->transform().position().z;
    return camera->screenToWorld({screenPosition, depth});
}

uint32_t groundLayer(const SettingsManager& settings) {
    return Engine::Layers::mask({settings.navMeshLayer});
}

// The navigation may work in 2D although the scene settings don't say so, and either one is enough
// for flat picking.
bool isFlat(const NavigationManager* navigation) {
    return SceneSettings::IsEngine2D() || (navigation && navigation->Is2D());
}

/// The 3D collider at this point of the screen. Ignores triggers and deactivated objects, and prefers walkable
/// ground to the floor below it.
Engine::Bodies::Hit solidAt(Vector2 screenPosition, uint32_t layers) {
    namespace Bodies = Engine::Bodies;
    const SettingsManager& settings = KickStarter::settingsManager();
    // Taken out before both casts, so a deactivated object can neither be hit nor hide the ground.
    layers &= ~Engine::Layers::mask({settings.deactivatedLayer});
    const auto nearest = [&](uint32_t among) {
        return ScreenRay::nearest(screenPosition, settings.navMeshRaycastLength, among, Bodies::Triggers::Pass);
    };
    // The second cast sees only ground layers that are also in `layers`, so whenever the first
    // cast misses, the second does too and the empty hit is returned.
    const Bodies::Hit hit = nearest(layers), ground = nearest(layers & groundLayer(settings));
    constexpr float thick = 0.1f;
    // Ground counts even if it lies slightly behind the nearest surface. With a floor at distance
    // 5, ground at 5.05 wins because it is less than 5.1, but ground at 5.2 stays hidden by the
    // floor.
    return ground && ground.distance < hit.distance + thick ? ground : hit;
}

// Empty on a miss, so callers can tell a miss from a real hit at the origin. Flat scenes return
// the point with z set to 0.
std::optional<Vector3> groundAt(Vector2 screenPosition, bool onNavMesh) {
    const uint32_t layers = onNavMesh ? groundLayer(KickStarter::settingsManager()) : Engine::Shapes::everyLayer;
    if (isFlat(KickStarter::navigationManager())) {
        if (const Engine::Shapes::Hit hit = Engine::Shapes::at(worldPointAt(screenPosition), layers))
            return Vector3(hit.point, 0);
    } else if (const Engine::Bodies::Hit hit = solidAt(screenPosition, layers)) {
        return hit.point;
    }
    return {};
}

/// Directions from the pointer in which to search: vertical, horizontal, then diagonal.
constexpr Vector2 directions[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};

/// Visits screen points around the pointer, from near to far, until `visit` returns true.
template <class Visit>
bool searchAround(const SettingsManager& settings, Vector2 pointer, const Visit& visit) {
    const float height = float(VekScreen::height());
    // The range is a share of the screen height and the step is a hundredth of it. At a height of
    // 1000 and a walkableClickRange of 0.1, the range is 100 pixels and d takes the values 1, 11
    // and so on up to 91: ten distances in eight directions, at most 80 visits.
    const float range = settings.walkableClickRange * height, step = height / 100;
    // This also keeps the step above zero in the loops below, which would never end otherwise.
    if (settings.walkableClickRange <= 0 || range <= 1) return false;
    const bool isDownFirst = settings.navMeshSearchDirection == NavMeshSearchDirection::StraightDownFromCursor;
    // Straight down is searched over the whole range before any other direction, so ground far
    // below the pointer wins over nearer ground beside it. The loop after this one then leaves
    // that direction out.
    if (isDownFirst)
        for (float d = 1; d < range; d += step)
            if (visit(pointer - Vector2(0, d))) return true;
    // Distance is the outer loop, so the nearest ring is finished before the next one starts.
    // Diagonal directions aren't normalized and reach about 1.4 times as far at the same d.
    for (float d = 1; d < range; d += step)
        for (const Vector2 direction : directions)
            if (!(isDownFirst && direction == Vector2(0, -1)) && visit(pointer + direction * d)) return true;
    return false;
}

}

// ---- Clicking

void PlayerMovement::PointControlPlayer() {
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    const SettingsManager& settings = KickStarter::settingsManager();
    const MainCamera* camera = KickStarter::mainCamera();
    const Vector2 pointer = input->GetMousePosition();
    // This comes before the early returns, because a press stored in an earlier frame must be
    // settled even when this frame has no click.
    GoOnceLifted(settings);
    if (input->IsCursorLocked() || (camera && !camera->IsPointInCamera(pointer))) return;
    if (!IsGroundClicked()) {
        // A player on a path keeps walking when nothing new is clicked; only one without a path is
        // braked.
        if (!player->activePath) Brake(*player);
        return;
    }

    PlayerCursor* cursor = KickStarter::playerCursor();
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot) {
        // In other modes, the cursor may still have the icon of the last hotspot.
        const bool isWalking = cursor->GetSelectedCursor() < 0 || cursor->IsInWalkMode();
        if (!isWalking && settings.autoCycleWhenInteract) cursor->ResetSelectedCursor();
        if (!isWalking) return;
    }
    const bool isDouble = input->GetMouseState() == MouseState::DoubleClick;
    // Single clicks end here if walking takes a double click. The double click itself passes, but
    // runs only under MakesPlayerRun.
    if (!isDouble && settings.doubleClickMovement == DoubleClickMovement::RequiredToWalk) return;
    if (input->GetDragState() == DragState::Moveable) return;
    // Something in hand blocks the walk only if all of these settings agree; under another
    // movement method, the click goes on.
    if (Present::inHand() && !settings.canMoveWhenActive &&
        settings.movementMethod == MovementMethod::PointAndClick && !settings.inventoryDisableLeft)
        return;
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction)
        KickStarter::playerMenus().CloseInteractionMenus();
    const bool run = isDouble && settings.doubleClickMovement == DoubleClickMovement::MakesPlayerRun;
    // With such a camera, this may be the start of a drag, so the click is only stored.
    // GoOnceLifted decides about it in the following frames.
    if (camera && camera->attachedCamera && camera->attachedCamera->isDragControlled)
        press = Press{pointer, run, Engine::Time::frame()};
    else
        GoToPointer(settings, pointer, run);
}

/// If dragging turns the view, the player only starts walking when the press ends without becoming a drag.
void PlayerMovement::GoOnceLifted(const SettingsManager& settings) {
    if (!press) return;
    const PlayerInput* input = KickStarter::playerInput();
    // The press survives only if this runs in consecutive frames. Stored in frame 41 and checked
    // in 42, it lives on, since 42 < 42 is false; checked next in 43 instead, it is dropped, so an
    // old press can't send the player off later.
    const bool isOver = std::exchange(press->frame, Engine::Time::frame()) + 1 < Engine::Time::frame();
    if (isOver || input->GetDragState() != DragState::None) return press.reset();
    if (input->GetMouseState() == MouseState::HeldDown) return;
    // The press is cleared before the walk starts, so it is used once. The walk leads to where the
    // press began, not to where the pointer is now.
    const Press tap = *std::exchange(press, std::nullopt);
    GoToPointer(settings, tap.pointer, tap.run);
}

// Needs a player, which is used without a check once there is a click and a cursor. Without a
// PlayerInteraction, hotspots can't block the click.
bool PlayerMovement::IsGroundClicked() const {
    const PlayerInput* input = KickStarter::playerInput();
    const PlayerMenus& menus = KickStarter::playerMenus();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return IsClick(input->GetMouseState()) && KickStarter::playerCursor() &&
           !KickStarter::player()->AllDirectionsLocked() && !menus.IsInteractionMenuOn() &&
           !menus.IsMouseOverMenu() && !(interaction && interaction->IsMouseOverHotspot());
}

// Tries the exact point first and widens the search only if that fails, except in a 2D scene with
// the radial setting, which goes to the nearest point of the navigation mesh. The helpers start
// the walk themselves, so the first one to return true must end the search.
void PlayerMovement::GoToPointer(const SettingsManager& settings, Vector2 pointer, bool run) {
    const bool is2D = SceneSettings::IsEngine2D();
    const bool isAllAround = settings.navMeshSearchDirection == NavMeshSearchDirection::RadiallyOutwardsFromCursor;
    if (is2D && isAllAround) {
        if (const auto nearest = NearestGround(Vector2(worldPointAt(pointer)))) {
            // The point comes from the mesh itself, so there is no object to pass and ProcessHit
            // skips its layer check. walkableClickRange isn't applied on this path.
            ProcessHit({*nearest, 0}, nullptr, run);
            return;
        }
    }
    if (!is2D) {
        if (!RaycastNavMesh(pointer, run))
            searchAround(settings, pointer, [&](Vector2 point) { return RaycastNavMesh(point, run); });
        return;
    }
    if (SearchForNavMesh2D(pointer, {0, 0}, run)) return;
    // In 2D the range only switches the directional search on or off; the rays are
    // navMeshRaycastLength long. A range of 0.001 on a screen 900 pixels high gives 0.9, and the
    // search ends here.
    if (settings.walkableClickRange * float(VekScreen::height()) <= 1) return;
    if (!isAllAround && SearchForNavMesh2D(pointer, {0, -1}, run)) return;
    // Down is left out if it has just been tried. With the radial setting, which gets here only
    // when no nearest point was found, all eight directions are tried.
    for (const Vector2 direction : directions)
        if ((isAllAround || direction != Vector2(0, -1)) && SearchForNavMesh2D(pointer, direction, run)) return;
}

std::optional<Vector2> PlayerMovement::NearestGround(Vector2 place) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const NavigationMesh* navMesh = scene ? scene->navMesh : nullptr;
    if (!navMesh) return {};
    std::optional<Vector2> nearest;
    // Starting from infinity lets the first shape win. Of shapes equally far away, the first is
    // kept, and without shapes the result stays empty.
    float shortest = std::numeric_limits<float>::infinity();
    for (const Engine::PolygonShape* shape : navMesh->PolygonCollider2Ds()) {
        const Vector2 point = shape->nearest(place);
        if (const float way = glm::distance(point, place); way < shortest) {
            shortest = way;
            nearest = point;
        }
    }
    return nearest;
}

bool PlayerMovement::SearchForNavMesh2D(Vector2 screenPosition, Vector2 direction, bool run) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::Shapes::Hit hit = EngineVersionHandler::Perform2DRaycast(
        worldPointAt(screenPosition), direction, settings.navMeshRaycastLength, groundLayer(settings));
    return hit && ProcessHit({hit.point, 0}, &hit.shape->object(), run);
}

bool PlayerMovement::RaycastNavMesh(Vector2 screenPosition, bool run) {
    const NavigationManager* navigation = KickStarter::navigationManager();
    // searchAround doesn't keep its points on the screen: from a pointer at y 5, a step 11 down
    // lands at y -6. This test lets the setting reject such points.
    const bool isOnScreen = screenPosition.x >= 0 && screenPosition.y >= 0 &&
                            screenPosition.x <= float(VekScreen::width()) &&
                            screenPosition.y <= float(VekScreen::height());
    if (KickStarter::settingsManager().ignoreOffScreenNavMesh && !isOnScreen) return false;
    if (navigation && navigation->Is2D()) {
        const Engine::Shapes::Hit hit = Engine::Shapes::at(worldPointAt(screenPosition));
        return hit && ProcessHit({hit.point, 0}, &hit.shape->object(), run);
    }
    // Every layer is cast, so that an object in front of the ground hides it: ProcessHit then
    // refuses the object, and the click doesn't go through it.
    const Engine::Bodies::Hit hit = solidAt(screenPosition, Engine::Bodies::everyLayer);
    return hit && ProcessHit(hit.point, &hit.shape->object(), run);
}

// True means that the hit counts as ground, not that the player moves: it is also returned when
// the player is already there or the way is empty. Otherwise, the callers would go on searching
// for other ground.
bool PlayerMovement::ProcessHit(Vector3 hitPoint, const Engine::SceneObject* hitObject, bool run) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    if (hitObject && !isOnLayer(*hitObject, &SettingsManager::navMeshLayer)) return false;
    const Vector3 start = player->transform().position();
    const float way = SceneSettings::Distance(hitPoint, start);
    if (way < settings.GetDestinationThreshold()) return true;

    // Remembered before the locks change `run`, so the marker depends on the click. A plain click
    // is marked even if the player must run, and a running double click isn't, even if the player
    // must walk.
    const bool isMarked = !run;
    // The locks come before the distance. With a runDistanceThreshold of 2 and a way of 1.5, a
    // requested run becomes a walk, but AlwaysRun still runs.
    if (run && player->runningLocked == PlayerMoveLock::AlwaysWalk)
        run = false;
    else if (player->runningLocked == PlayerMoveLock::AlwaysRun)
        run = true;
    else if (way < player->runDistanceThreshold)
        run = false;

    const std::vector<Vector3> points = NavigationManager::WayFor(*player, hitPoint);
    PointMovePlayer(points, run);
    if (!isMarked) return true;
    // The contact point is marked even if no way was found. The other setting marks the end of the
    // way, which may differ from the clicked point, and shows nothing if the way is empty.
    if (settings.clickMarkerPosition == ClickMarkerPosition::ColliderContactPoint)
        ShowClick(hitPoint);
    else if (!points.empty())
        ShowClick(points.back());
    return true;
}

void PlayerMovement::PointMovePlayer(const std::vector<Vector3>& pointArray, bool run) {
    // Listeners are told before the player sets off; the player is looked up afterwards and may be
    // missing.
    EventManager::Call_OnPointAndClick(pointArray, run);
    if (Player* player = KickStarter::player()) player->MoveAlongPoints(pointArray, run);
}

void PlayerMovement::ShowClick(Vector3 clickPoint) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!settings.clickMarker) return;
    // Keeps a single current marker: the previous one is scheduled for deletion before its
    // reference is replaced.
    if (clickMarkerInstance) KickStarter::sceneChanger().ScheduleForDeletion(clickMarkerInstance);
    clickMarkerInstance = &Engine::SceneObject::copy(settings.clickMarker->object());
    clickMarkerInstance->transform().setPosition(clickPoint);
    clickMarkerInstance->transform().setRotation({1, 0, 0, 0});
}

Vector3 PlayerMovement::ClickPoint(Vector2 screenPosition, bool onNavMesh) const {
    // A miss and a hit at the origin look the same to callers of this method.
    return groundAt(screenPosition, onNavMesh).value_or(Vector3(0));
}

// ---- Holding the pointer down

namespace {

/// Taps may lead somewhere, too.
bool isTap(const SettingsManager& settings, MouseState click) {
    // A double click is a tap only where taps find a way, since that route goes through
    // PointControlPlayer, which handles double clicks. StepToPointer makes no such distinction.
    if (!settings.singleTapStraight) return false;
    return click == MouseState::SingleClick ||
           (click == MouseState::DoubleClick && settings.singleTapStraightPathfind &&
            settings.doubleClickMovement != DoubleClickMovement::Disabled);
}

}

void PlayerMovement::MoveStraightToCursor() {
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (player->AllDirectionsLocked()) return Brake(*player);
    if (input->GetDragState() == DragState::None) {
        input->ResetDragMovement();
        if (!player->activePath) Brake(*player);
    }
    // Taps are checked before holding. If neither applies, only a walk that FollowPointer began is
    // stopped, so one started by a tap or by something else continues after release.
    if (isTap(settings, input->GetMouseState())) {
        settings.singleTapStraightPathfind ? PointControlPlayer() : StepToPointer(settings);
    } else if (IsPointerHeld(settings)) {
        FollowPointer(settings);
    } else if (IsFollowingPointer(*player)) {
        player->StartDecelerating();
        player->EndPath();
    }
}

/// Where taps count, a press has to last to be more than that.
bool PlayerMovement::IsPointerHeld(const SettingsManager& settings) const {
    const PlayerInput* input = KickStarter::playerInput();
    // With a clickHoldSeparationStraight of 0.2, a press held for 0.1 seconds doesn't steer yet.
    // If taps don't count, steering starts as soon as the drag and mouse states allow it.
    return input->GetDragState() == DragState::Player && input->GetMouseState() == MouseState::HeldDown &&
           (!settings.singleTapStraight || (heldFor >= settings.clickHoldSeparationStraight && input->CanClick()));
}

// The walk number tells the walk begun by FollowPointer from a later one of the same player, which
// mustn't be cut short on release.
bool PlayerMovement::IsFollowingPointer(const Player& player) const {
    return follower.get() == &player && player.IsPathfinding() && player.Walk() == followingWalk;
}

bool PlayerMovement::RunsTo(float way) const {
    const PlayerMoveLock lock = KickStarter::player()->runningLocked;
    if (lock == PlayerMoveLock::AlwaysWalk || lock == PlayerMoveLock::AlwaysRun)
        return lock == PlayerMoveLock::AlwaysRun;
    return way > KickStarter::settingsManager().dragRunThreshold;
}

/// Moves straight towards the pointer and stops there.
void PlayerMovement::StepToPointer(const SettingsManager& settings) {
    Player* player = KickStarter::player();
    const std::optional<Vector3> target = GetStraightToCursorClickPoint();
    if (!target) return;
    const float way = SceneSettings::Distance(*target, player->transform().position());
    // The list holds only the target, so no way around obstacles is looked for.
    if (way >= settings.GetDestinationThreshold())
        PointMovePlayer({*target}, RunsTo(way));
    else
        Brake(*player);
}

/// Steers the player, or looks for a way from time to time.
void PlayerMovement::FollowPointer(const SettingsManager& settings) {
    Player* player = KickStarter::player();
    const std::optional<Vector3> target = GetStraightToCursorClickPoint();
    const Vector3 start = player->transform().position();
    const float way = target ? SceneSettings::Distance(*target, start) : 0;
    const float nearEnough = settings.GetDestinationThreshold();
    const bool findsWay = settings.pathfindUpdateFrequency > 0;
    if (!target || way < nearEnough) {
        Brake(*player);
        // Close to the target, a path that was looked for may finish by itself. It is ended if
        // there is no ground under the pointer or if the player is steered directly.
        if (player->activePath && !(target && findsWay)) player->EndPath();
        return;
    }
    // A run begun by a double click goes on while the pointer is held, even at a distance where
    // RunsTo would choose walking.
    const bool keepsRunning = settings.singleTapStraight && settings.singleTapStraightPathfind &&
                              settings.doubleClickMovement == DoubleClickMovement::MakesPlayerRun &&
                              player->isRunning && player->runningLocked != PlayerMoveLock::AlwaysWalk;
    const bool run = keepsRunning || RunsTo(way);
    if (findsWay) {
        const bool leadsThere = IsFollowingPointer(*player) &&
                                SceneSettings::Distance(player->GetTargetPosition(true), *target) < nearEnough;
        // A new way needs both an elapsed timer and a target that has moved away from the current
        // destination. pathfindUpdateFrequency serves as seconds between searches, so 2 means
        // every two seconds, not twice a second.
        if (nextWayIn > 0 || leadsThere) return;
        PointMovePlayer(NavigationManager::WayFor(*player, *target), run);
        follower = player;
        // Read after PointMovePlayer, so that it is the number of the new walk and not of the one
        // before.
        followingWalk = player->Walk();
        nextWayIn = settings.pathfindUpdateFrequency;
        return;
    }
    player->isRunning = run;
    player->charState = CharState::Move;
    Vector3 direction = *target - start;
    // Steer takes directions on the ground, in x and z, so height on a 2D scene becomes depth: (3,
    // 4, 0) turns into (3, 0, 4).
    if (SceneSettings::IsEngine2D()) direction = {direction.x, 0, direction.y};
    Steer(*player, direction, false);
    if (player->activePath) player->EndPath();
}

std::optional<Vector3> PlayerMovement::GetStraightToCursorClickPoint() const {
    const Vector2 pointer = KickStarter::playerInput()->GetMousePosition();
    // Only ground layers are cast here, so unlike with clicks, objects in front of the ground
    // don't block it.
    std::optional<Vector3> found = groundAt(pointer, true);
    if (!found)
        searchAround(KickStarter::settingsManager(), pointer, [&](Vector2 point) {
            found = groundAt(point, true);
            return found.has_value();
        });
    return found;
}

}
