#include "vekworks/interaction/DetectHotspots.h"

#include <algorithm>

#include "engine/shapes/TouchShape.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

namespace {

bool isNearestFirst() {
    return KickStarter::settingsManager().hotspotsInVicinity == HotspotsInVicinity::NearestFirst;
}

bool isOnlyLookedAt(const Hotspot& hotspot) {
    const Button* use = hotspot.GetFirstUseButton();
    return !use || use->iconID == KickStarter::cursorManager().lookCursor_ID;
}

Engine::Area areaOf(const Hotspot& hotspot) {
    const auto* shape = hotspot.get<Engine::TouchShape>();
    const Engine::Vector2 place = hotspot.transform().position();
    return shape ? shape->bounds() : Engine::Area{place, place};
}

}

void DetectHotspots::onEnabled() {
    hear(EventManager::OnInitialiseScene, &DetectHotspots::OnInitialiseScene);
    hear(EventManager::OnHotspotInteract, &DetectHotspots::OnHotspotInteract);
}

void DetectHotspots::onStart() {
    const SettingsManager& settings = KickStarter::settingsManager();
    hotspotLayerInt = Engine::Layers::number(settings.hotspotLayer);
    distantHotspotLayerInt = Engine::Layers::number(settings.distantHotspotLayer);
    if (object().layer() == hotspotLayerInt)
        VekDebug::LogWarning(
            "The HotspotDetector's layer, " + settings.hotspotLayer +
                ", is the same used by Hotspots, and will prevent Hotspots from being properly detected.",
            this);
}

void DetectHotspots::OnInitialiseScene() {
    hotspots.clear();
    nearestHotspot = nullptr;
    RaiseChangeEvent();
}

void DetectHotspots::OnHotspotInteract(Hotspot* hotspot, Button* /*button*/) {
    kept = hotspot;
}

bool DetectHotspots::IsActivePlayers() const {
    const Player* player = KickStarter::player();
    return player && object().getAbove<Player>() == player;
}

// ---- Nearby hotspots

void DetectHotspots::OnStay(Engine::SceneObject& other) {
    auto* hotspot = other.get<Hotspot>();
    const int layer = other.layer();
    if (!hotspot || !hotspot->isActive() || !hotspot->PlayerIsWithinBoundary()) return;
    if (layer != hotspotLayerInt && layer != distantHotspotLayerInt) return;
    if (!nearestHotspot || IsNearer(*hotspot, *nearestHotspot)) nearestHotspot = hotspot;
    if (IsHotspotInTrigger(hotspot)) return;
    hotspots.emplace_back(hotspot);
    RaiseChangeEvent();
}

bool DetectHotspots::IsNearer(const Hotspot& one, const Hotspot& other) const {
    const auto wayTo = [](const Engine::Transform& from, const Hotspot& to) {
        Engine::Vector3 way = to.transform().position() - from.position();
        if (SceneSettings::CameraPerspective() == CameraPerspective::TwoD) way.z = 0;
        return way;
    };
    if (!isNearestFirst()) return glm::length(wayTo(transform(), one)) < glm::length(wayTo(transform(), other));

    const Player* player = object().getAbove<Player>();
    const auto isMeant = [&](const Hotspot& hotspot) {
        if (const auto* character = hotspot.get<NPC>()) return character->GetFollowTarget() != player;
        constexpr float atHand = 0.7f;  // what lies further away is only meant if nothing else is nearer
        const Engine::Area area = areaOf(hotspot);
        const float x = player ? player->transform().position().x : area.min.x;
        return !isOnlyLookedAt(hotspot) && x > area.min.x - atHand && x < area.max.x + atHand;
    };
    const auto distanceTo = [&](const Hotspot& hotspot) {
        Engine::Vector3 way = wayTo(transform(), hotspot);
        way.y *= 0.25f;  // only decides between what hangs or lies in nearly the same place
        const Engine::Area area = areaOf(hotspot);
        return glm::length(way) + 0.1f * (area.max.x - area.min.x);  // small things lie in front of large ones
    };
    const bool isOneMeant = isMeant(one);
    return isOneMeant != isMeant(other) ? isOneMeant : distanceTo(one) < distanceTo(other);
}

void DetectHotspots::OnExit(Engine::SceneObject& other) {
    if (auto* hotspot = other.get<Hotspot>(); hotspot && IsActivePlayers()) ForceRemoveHotspot(hotspot);
}

void DetectHotspots::ForceRemoveHotspot(Hotspot* hotspot) {
    if (nearestHotspot == hotspot) nearestHotspot = nullptr;
    if (!std::erase_if(hotspots, [&](const auto& one) { return !one || one == hotspot; })) return;
    if (hotspot && hotspot->highlight && hotspot != Present::hotspot()) hotspot->highlight->HighlightOff();
    RaiseChangeEvent();
}

/// Listeners can replace the list.
void DetectHotspots::RaiseChangeEvent() {
    if (EventManager::OnModifyHotspotDetectorCollection.isEmpty()) return;
    const auto changed = EventManager::Call_OnModifyHotspotDetectorCollection(this, GetAllDetectedHotspots());
    hotspots.assign(changed.begin(), changed.end());
}

std::vector<Hotspot*> DetectHotspots::GetAllDetectedHotspots() const {
    std::vector<Hotspot*> all;
    for (Hotspot* hotspot : hotspots)
        if (hotspot) all.push_back(hotspot);
    return all;
}

bool DetectHotspots::IsHotspotInTrigger(const Hotspot* hotspot) const {
    return hotspot && std::ranges::any_of(hotspots, [&](const auto& one) { return one == hotspot; });
}

void DetectHotspots::HighlightAll() {
    for (Hotspot* hotspot : hotspots)
        if (hotspot && hotspot->highlight) hotspot->highlight->HighlightOn();
}

// ---- Selected hotspot

void DetectHotspots::_Update() {
    PlayerInput* input = KickStarter::playerInput();
    if (nearestHotspot && nearestHotspot->IsDeactivated()) nearestHotspot = nullptr;
    const Player* player = KickStarter::player();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isSent = interaction && interaction->GetHotspotMovingTo();
    // Who is steered against what is in the way turns to something else, too.
    const bool isWalking = player && (player->isSteered || player->charState == CharState::Move ||
                                      player->charState == CharState::Decelerate);
    if (!isWalking || player->isSteered) isKeptWhileWalking = false;
    if (isWalking && !isSent && !isKeptWhileWalking) kept = nearestHotspot;
    if (!input || !KickStarter::stateHandler().IsInGameplay() || !IsActivePlayers()) return;
    const float axis = input->InputGetAxis("CycleHotspots");
    if (input->InputGetButtonDown("CycleHotspotsLeft"))
        CycleHotspots(false);
    else if (input->InputGetButtonDown("CycleHotspotsRight"))
        CycleHotspots(true);
    else if (canCycle && std::abs(axis) > 0.1f)
        CycleHotspots(axis > 0);
    canCycle = std::abs(axis) <= 0.1f;
}

void DetectHotspots::CycleHotspots(bool goRight) {
    if (isNearestFirst()) {
        std::ranges::stable_sort(
            hotspots, {}, [](const Engine::Ref<Hotspot>& one) { return one ? one->GetIconScreenPosition().x : 0; });
        selected = int(std::ranges::find(hotspots, GetSelected(), &Engine::Ref<Hotspot>::get) - hotspots.begin());
    }
    const int last = int(hotspots.size()) - 1;
    selected += goRight ? 1 : -1;
    if (selected > last) selected = 0;
    if (selected < 0) selected = std::max(last, 0);
    if (last >= 0) kept = hotspots[size_t(selected)];
}

void DetectHotspots::Select(Hotspot* hotspot) {
    kept = hotspot;
}

void DetectHotspots::KeepSelected() {
    kept = GetSelected();
    isKeptWhileWalking = true;
}

bool DetectHotspots::CanCycle() const {
    return hotspots.size() > 1 &&
           KickStarter::settingsManager().hotspotsInVicinity != HotspotsInVicinity::NearestOnly;
}

Hotspot* DetectHotspots::GetSelected() {
    if (hotspots.empty()) return nullptr;
    if (isNearestFirst()) {
        Hotspot* hotspot = IsHotspotInTrigger(kept) ? kept.get() : nearestHotspot.get();
        return hotspot && hotspot->object().layer() == hotspotLayerInt ? hotspot : nullptr;
    }
    selected = std::clamp(selected, 0, int(hotspots.size()) - 1);
    Hotspot* chosen = hotspots[size_t(selected)];
    if (chosen && chosen->object().layer() == hotspotLayerInt)
        return KickStarter::settingsManager().hotspotsInVicinity == HotspotsInVicinity::NearestOnly
                   ? nearestHotspot.get()
                   : chosen;
    ForceRemoveHotspot(chosen);
    return nullptr;
}

}
