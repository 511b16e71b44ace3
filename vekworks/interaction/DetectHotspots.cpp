/*
 * Keeps the list of hotspots inside a trigger around the player and decides which one is selected.
 * Zone callbacks add and remove entries, and every such change ends in TellChange, where listeners
 * may replace the list and the index is brought back into range. GetSelected then answers from
 * that index, from plain distance or from nearestFirst, depending on the mode in the settings,
 * while _Update turns the active player's input into cycling.
 */
#include "vekworks/interaction/DetectHotspots.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/picture/Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

namespace {

HotspotsInVicinity mode() {
    return KickStarter::settingsManager().hotspotsInVicinity;
}

/// Whoever can be tapped from afar.
bool isPersonInSight(const Hotspot& hotspot) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Only an NPC can qualify, and only if detection isn't restricted to the player's vicinity.
    if (!camera || !hotspot.get<NPC>() ||
        KickStarter::settingsManager().hotspotDetection == HotspotDetection::PlayerVicinity)
        return false;
    const Engine::Vector3 place = camera->worldToViewport(hotspot.GetIconPosition());
    // A point behind the camera can also project into the unit square, so its depth has to be
    // positive as well.
    return place.z > 0 && Engine::Rect{0, 0, 1, 1}.contains(Engine::Vector2(place));
}

/// What is no longer in reach.
void turnDark(const Hotspot* hotspot) {
    // The hotspot that Present names keeps its light, even when it leaves the list.
    if (hotspot && hotspot->highlight && hotspot != Present::hotspot()) hotspot->highlight->HighlightOff();
}

}

void DetectHotspots::onEnabled() {
    hear(EventManager::OnInitialiseScene, &DetectHotspots::OnInitialiseScene);
    hear(EventManager::OnSetPlayer, &DetectHotspots::OnSetPlayer);
    hear(EventManager::OnUnregisterHotspot, &DetectHotspots::ForceRemoveHotspot);
    hear(EventManager::OnHotspotReach,
         [this](Hotspot* hotspot, Button* button) { nearestFirst.OnHotspotReach(hotspot, button); });
    hear(EventManager::OnStartSpeech, [this](Char* speaker, const std::string& /*text*/, int lineID) {
        nearestFirst.OnStartSpeech(speaker, lineID);
    });
}

void DetectHotspots::onDisabled() {
    // The list is emptied as well, so that its hotspots lose their light and listeners hear of it.
    ForgetInside();
    LookAgain();
}

void DetectHotspots::onStart() {
    if (isOnLayer(object(), &SettingsManager::hotspotLayer))
        VekDebug::LogWarning(
            "The HotspotDetector's layer, " + KickStarter::settingsManager().hotspotLayer +
                ", is the same used by Hotspots, and will prevent Hotspots from being properly detected.",
            this);
}

void DetectHotspots::OnInitialiseScene() {
    nearestFirst.OnInitialiseScene();
    LookAgain();
}

/// Nobody tells what is left while another is played.
void DetectHotspots::OnSetPlayer(Player* /*player*/) {
    LookAgain();
}

/// Whatever is still in reach comes back in the next physics step.
void DetectHotspots::LookAgain() {
    // The list is emptied before the first light goes out, because turning off a highlight can run
    // authored calls. If those ask this detector, they find it empty, and the loop walks a
    // separate copy that they can't alter.
    for (const Hotspot* hotspot : std::exchange(hotspots, {})) turnDark(hotspot);
    TellChange();
}

bool DetectHotspots::IsActivePlayers() const {
    // Several players can each have a detector; only the one below the active player reacts to
    // input and exits.
    const Player* player = KickStarter::player();
    return player && object().getAbove<Player>() == player;
}

// ---- Within reach

void DetectHotspots::OnStay(Engine::SceneObject& other) {
    auto* hotspot = other.get<Hotspot>();
    if (!hotspot) return;
    // The distant layer counts too, since Hotspot::Place can move a hotspot there while it is
    // within the trigger. It stays in the list then, but IsSelectable refuses it.
    const bool isOnItsLayer =
        isOnLayer(other, &SettingsManager::hotspotLayer) || isOnLayer(other, &SettingsManager::distantHotspotLayer);
    // A hotspot that was turned off while inside leaves the list here, without having moved out of
    // the trigger.
    if (!isOnItsLayer || !hotspot->CanBeFound()) return OnExit(other);
    // This is called again for as long as the hotspot stays inside, so without this check it would
    // be listed many times.
    if (IsHotspotInTrigger(hotspot)) return;
    hotspots.emplace_back(hotspot);
    TellChange();
}

void DetectHotspots::OnExit(Engine::SceneObject& other) {
    if (auto* hotspot = other.get<Hotspot>(); hotspot && IsActivePlayers()) ForceRemoveHotspot(hotspot);
}

void DetectHotspots::ForceRemoveHotspot(Hotspot* hotspot) {
    const auto place = std::ranges::find(hotspots, hotspot, &Engine::Ref<Hotspot>::get);
    if (place == hotspots.end()) return;
    // With 2 selected, removing place 0 makes it 1. If place 2 itself is removed, the index stays
    // and the next hotspot moves up into it, or TellChange pulls it back from the end.
    if (size_t(place - hotspots.begin()) < selected) --selected;  // the same one stays chosen
    hotspots.erase(place);
    turnDark(hotspot);
    TellChange();
}

/// Listeners can replace the list.
void DetectHotspots::TellChange() {
    // With a listener, entries whose hotspot no longer exists are dropped too, as
    // GetAllDetectedHotspots leaves them out.
    if (!EventManager::OnModifyHotspotDetectorCollection.isEmpty()) {
        const auto changed = EventManager::Call_OnModifyHotspotDetectorCollection(this, GetAllDetectedHotspots());
        hotspots.assign(changed.begin(), changed.end());
    }
    // With 3 selected and three hotspots left, this gives 2; an empty list gives 0.
    if (selected >= hotspots.size()) selected = hotspots.empty() ? 0 : hotspots.size() - 1;
}

std::vector<Hotspot*> DetectHotspots::GetAllDetectedHotspots() const {
    std::vector<Hotspot*> all;
    for (Hotspot* hotspot : hotspots)
        if (hotspot) all.push_back(hotspot);
    return all;
}

bool DetectHotspots::IsHotspotInTrigger(const Hotspot* hotspot) const {
    return hotspot && std::ranges::find(hotspots, hotspot, &Engine::Ref<Hotspot>::get) != hotspots.end();
}

Hotspot* DetectHotspots::NearestHotspot() const {
    std::vector<Hotspot*> all = GetAllDetectedHotspots();
    // A hotspot can be turned off after it was listed, so what the list holds isn't necessarily
    // available now.
    std::erase_if(all, [](const Hotspot* one) { return !one->CanBeFound(); });
    const auto nearest = std::ranges::min_element(all, {}, [this](const Hotspot* one) {
        return SceneSettings::Distance(one->transform().position(), transform().position());
    });
    // An empty list ends up here as null; of two equally near hotspots, the one listed first wins.
    return nearest == all.end() ? nullptr : *nearest;
}

void DetectHotspots::HighlightAll() {
    for (size_t i = 0; i < hotspots.size(); ++i)  // what a highlight calls can turn some off
        if (hotspots[i] && hotspots[i]->highlight) hotspots[i]->highlight->HighlightOn();
}

// ---- Selection

Hotspot* DetectHotspots::GetSelected() const {
    // NearestOnly measures afresh at each call. The remaining modes use the index, and answer null
    // if that entry can't be selected instead of moving on to another.
    if (mode() == HotspotsInVicinity::NearestFirst) return nearestFirst.Selected();
    if (mode() == HotspotsInVicinity::NearestOnly) return NearestHotspot();
    // Whoever hears that the last one has gone may ask before another is selected.
    Hotspot* chosen = hotspots.empty() ? nullptr : hotspots[std::min(selected, hotspots.size() - 1)].get();
    return IsSelectable(chosen) ? chosen : nullptr;
}

/// People out of reach are on the layer for distant hotspots.
bool DetectHotspots::IsSelectable(const Hotspot* hotspot) const {
    if (!hotspot || !hotspot->CanBeFound()) return false;
    // Within reach the hotspot has to be on the normal layer; out of reach only people in view of
    // the camera qualify.
    return IsHotspotInTrigger(hotspot) ? isOnLayer(hotspot->object(), &SettingsManager::hotspotLayer)
                                       : isPersonInSight(*hotspot);
}

bool DetectHotspots::CanCycle() const {
    if (mode() == HotspotsInVicinity::NearestFirst) return nearestFirst.CanCycle();
    return mode() != HotspotsInVicinity::NearestOnly && hotspots.size() > 1;
}

void DetectHotspots::CycleHotspots(bool goRight) {
    if (mode() == HotspotsInVicinity::NearestFirst) return nearestFirst.Cycle(goRight);
    const size_t count = hotspots.size();
    // The index is unsigned, so a step to the left adds count - 1 instead of subtracting: from 0
    // among four hotspots, (0 + 3) % 4 gives 3. The check of count also prevents a division by
    // zero.
    if (count) selected = (selected + (goRight ? 1 : count - 1)) % count;
}

void DetectHotspots::_Update() {
    const PlayerInput* input = KickStarter::playerInput();
    if (!IsActivePlayers()) return;
    // This comes before the test for gameplay, so nearestFirst is also updated outside of it.
    if (mode() == HotspotsInVicinity::NearestFirst) nearestFirst.Update();
    if (!input || !KickStarter::stateHandler().IsInGameplay()) return;
    const float push = input->InputGetAxis("CycleHotspots");
    // An axis held at 0.8 cycles once, in the frame in which it passes 0.1. It has to come back to
    // 0.1 or less before it can cycle again.
    const bool wasPushed = std::exchange(isPushed, std::abs(push) > 0.1f);
    if (input->InputGetButtonDown("CycleHotspotsLeft"))
        CycleHotspots(false);
    else if (input->InputGetButtonDown("CycleHotspotsRight"))
        CycleHotspots(true);
    else if (isPushed && !wasPushed)
        CycleHotspots(push > 0);
}

}
