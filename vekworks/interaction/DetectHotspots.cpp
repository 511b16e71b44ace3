#include "vekworks/interaction/DetectHotspots.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <utility>

#include "engine/picture/Camera.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

namespace {

bool isNearestFirst() {
    return KickStarter::settingsManager().hotspotsInVicinity == HotspotsInVicinity::NearestFirst;
}

/// True if there is nothing to use.
bool isLook(const Button* button) {
    return !button || button->iconID == KickStarter::cursorManager().lookCursor_ID;
}

/// Whoever can be tapped from afar.
bool isPersonInSight(const Hotspot& hotspot) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera || !hotspot.get<NPC>() ||
        KickStarter::settingsManager().hotspotDetection == HotspotDetection::PlayerVicinity)
        return false;
    const Engine::Vector3 place = camera->worldToViewport(hotspot.GetIconPosition());
    return place.z > 0 && Engine::Rect{0, 0, 1, 1}.contains(Engine::Vector2(place));
}

/// What is no longer in reach.
void turnDark(const Hotspot* hotspot) {
    if (hotspot && hotspot->highlight && hotspot != Present::hotspot()) hotspot->highlight->HighlightOff();
}

/// The index of the next one, round and round.
int stepped(int index, size_t count, bool goRight) {
    const int last = std::max(int(count) - 1, 0), next = index + (goRight ? 1 : -1);
    return next < 0 ? last : next > last ? 0 : next;
}

}

void DetectHotspots::onEnabled() {
    hear(EventManager::OnInitialiseScene, &DetectHotspots::OnInitialiseScene);
    hear(EventManager::OnHotspotReach, &DetectHotspots::OnHotspotReach);
    hear(EventManager::OnStartSpeech, &DetectHotspots::OnStartSpeech);
    hear(EventManager::OnSetPlayer, &DetectHotspots::OnSetPlayer);
    hear(EventManager::OnUnregisterHotspot, &DetectHotspots::ForceRemoveHotspot);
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
    memory.Clear();
    hasWalked = false;
    LookAgain();
}

/// Nobody tells what is left while another is played.
void DetectHotspots::OnSetPlayer(Player* /*player*/) {
    LookAgain();
}

/// Whatever is still in reach comes back in the next physics step.
void DetectHotspots::LookAgain() {
    for (const Hotspot* hotspot : std::exchange(hotspots, {})) turnDark(hotspot);
    RaiseChangeEvent();
}

void DetectHotspots::OnHotspotReach(Hotspot* hotspot, Button* button) {
    if (!hotspot) return;
    const bool isRefused = hotspot->leadsAway;  // else the player would be gone
    const bool isDone = isLook(button) || isRefused || isCompanion(*hotspot);
    kept = isDone ? nullptr : hotspot;
    if (isDone) memory.LookAt(*hotspot);
    talk = {hotspot->get<NPC>() ? hotspot : nullptr, button == &hotspot->unhandledInvButton ? hotspot : nullptr};
    if (const InvInstance* item = Present::inHand()) memory.Show(*hotspot, *item);
    // An item that is tried on it tells nothing about it, and whatever is used may need another try.
    const bool isTried = !button || hotspot->GetButtonInteractionType(button) == InteractionType::Inventory;
    if (!isTried && (isDone || hotspot->get<NPC>())) memory.Know(*hotspot);
}

/// A list can lead to a talk, too.
void DetectHotspots::OnStartSpeech(Char* speaker, const std::string& /*text*/, int lineID) {
    memory.Hear(lineID);
    Hotspot* person = speaker && !KickStarter::stateHandler().IsInGameplay() ? speaker->get<Hotspot>() : nullptr;
    if (person && IsHotspotInTrigger(person)) talk.with = person;
}

/// Who comes along is always near, so they only count while they have something new to say.
bool DetectHotspots::HasToSay(const Hotspot& person) const {
    return !isCompanion(person) || !IsSpent(person);
}

/// Somebody else stands before this person.
bool DetectHotspots::IsBehindOther(const Hotspot& person) const {
    const auto* player = object().getAbove<Player>();
    if (!player) return false;
    const auto wayTo = [&](const Hotspot& one) {
        return one.transform().position().x - player->transform().position().x;
    };
    const float way = wayTo(person);
    return std::ranges::any_of(hotspots, [&](const Hotspot* one) {
        return one && one != &person && one->get<NPC>() && wayTo(*one) / way > 0 && wayTo(*one) / way < 1 &&
               HasToSay(*one);
    });
}

bool DetectHotspots::IsActivePlayers() const {
    const Player* player = KickStarter::player();
    return player && object().getAbove<Player>() == player;
}

// ---- Nearby hotspots

void DetectHotspots::OnStay(Engine::SceneObject& other) {
    auto* hotspot = other.get<Hotspot>();
    const int layer = other.layer();
    if (!hotspot) return;
    const bool isOn = hotspot->isActive() && (layer == hotspotLayerInt || layer == distantHotspotLayerInt);
    if (!isOn || !hotspot->PlayerIsWithinBoundary()) return OnExit(other);
    if (IsHotspotInTrigger(hotspot)) return;
    hotspots.emplace_back(hotspot);
    RaiseChangeEvent();
}

/// What surrounds the player, whose detector lies a little ahead.
struct DetectHotspots::Reach {
    Engine::Vector2 here, ahead{0};
    Engine::Area figure;  // the player
    Engine::Area hands;   // what the player touches without a step
    Engine::Area view;    // what lies ahead, neither on the ground nor in the sky

    explicit Reach(const DetectHotspots& detector) : here(detector.transform().position()), figure{here, here} {
        if (const auto* player = detector.object().getAbove<Player>()) {
            ahead = here - Engine::Vector2(player->transform().position());
            figure = Engine::areaOf(player->object());
        }
        hands = figure;
        hands.add(Engine::Area{figure.min + ahead, figure.max + ahead});
        view = hands;
        if (ahead.x != 0) view.add(Engine::Vector2(ahead.x * std::numeric_limits<float>::infinity(), here.y));
    }
    bool faces(const Engine::Area& person) const {
        const float back = ahead.x < 0 ? figure.max.x : figure.min.x;
        return (person.centre().x - back) * ahead.x >= 0 || figure.touches(person);
    }
};

Engine::Vector3 DetectHotspots::WayTo(const Hotspot& hotspot) const {
    Engine::Vector3 way = hotspot.transform().position() - transform().position();
    if (SceneSettings::CameraPerspective() == CameraPerspective::TwoD) way.z = 0;
    return way;
}

/// Why one comes before another: the first difference counts, and the greatest wins.
struct DetectHotspots::Order {
    bool staysHere = true;     // a way out comes last, unless the player touches it
    int looks = 0;             // below 0 once it has been looked at, the later the lower
    bool isAwaited = false;    // somebody who hasn't answered yet to what is in hand
    bool isAtHand = false;     // the player touches it, or faces them
    bool isRevealed = false;   // only this view shows it
    bool isNextToUse = false;  // the others that can be used come behind what is new
    bool isNew = false;
    bool isUsed = false;  // not only looked at
    bool isAhead = false;
    float nearness = 0;

    auto operator<=>(const Order&) const = default;
};

DetectHotspots::Order DetectHotspots::OrderOf(const Hotspot& hotspot, const Reach& reach) const {
    if (!isNearestFirst()) return {.nearness = -glm::length(WayTo(hotspot))};
    const Engine::Area area = Engine::areaOf(hotspot.object());
    const auto* person = hotspot.get<NPC>();
    const bool isAhead = person ? reach.faces(area) : reach.view.touches(area);
    const bool isSpent = IsSpent(hotspot);
    const bool isRepeat = isSpent && !memory.IsKnown(hotspot);  // known from elsewhere, or from earlier
    const bool isEntrance = hotspot.leadsAway && !hasWalked;    // the player has just come from there
    const bool isMet = person && isAhead && HasToSay(hotspot) && !IsBehindOther(hotspot);
    const bool isTouched = !person && !isRepeat && reach.hands.touches(area);
    const bool isAwaited = isMet && memory.WantsToSee(hotspot);
    const bool isUsed = person ? isMet : hotspot.isRevealed || !isLook(hotspot.GetFirstUseButton());

    const float from = person ? reach.here.x - reach.ahead.x : reach.here.x;
    const float farSide = std::max(std::abs(area.min.x - from), std::abs(area.max.x - from));
    const float above = std::max({area.min.y - reach.hands.max.y, reach.hands.min.y - area.max.y, 0.0f});
    return {.staysHere = !hotspot.leadsAway || isTouched,
            .looks = isAwaited ? 0 : -memory.LastLook(hotspot),
            .isAwaited = isAwaited,
            .isAtHand = isMet || hotspot.isRevealed || (isTouched && !isEntrance),
            .isRevealed = hotspot.isRevealed,
            .isNextToUse = isUsed && !isEntrance && !(person && isSpent),
            .isNew = !isSpent,
            .isUsed = isUsed,
            .isAhead = isAhead,
            .nearness = -(farSide + above + std::abs(WayTo(hotspot).z))};
}

template <class Test>
Hotspot* DetectHotspots::FirstWithinReach(Test counts) const {
    const Reach reach(*this);
    Hotspot* first = nullptr;
    Order best;
    for (Hotspot* one : GetAllDetectedHotspots()) {
        if (!counts(*one)) continue;
        const Order order = OrderOf(*one, reach);
        if (first && order <= best) continue;
        first = one;
        best = order;
    }
    return first;
}

Hotspot* DetectHotspots::NearestHotspot() const {
    return FirstWithinReach(std::mem_fn(&Hotspot::CanBeFound));
}

/// Something new is next, people first. Who still has something to say remains if there is nothing.
void DetectHotspots::EndTalk(Hotspot& person) {
    const auto isNew = [&](const Hotspot& one) {
        return &one != &person && !one.leadsAway && IsSelectable(&one) && !IsSpent(one) && !memory.LastLook(one);
    };
    Hotspot* next = FirstWithinReach([&](const Hotspot& one) { return one.get<NPC>() && isNew(one); });
    if (!next) next = FirstWithinReach(isNew);
    if (!next && !IsSpent(person)) return;
    kept = next;
    memory.LookAt(person);
}

void DetectHotspots::OnExit(Engine::SceneObject& other) {
    if (auto* hotspot = other.get<Hotspot>(); hotspot && IsActivePlayers()) ForceRemoveHotspot(hotspot);
}

void DetectHotspots::ForceRemoveHotspot(Hotspot* hotspot) {
    const auto place = std::ranges::find(hotspots, hotspot, &Engine::Ref<Hotspot>::get);
    if (place == hotspots.end()) return;
    if (place - hotspots.begin() < selected) --selected;  // the same one stays chosen
    hotspots.erase(place);
    turnDark(hotspot);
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
    return hotspot && std::ranges::find(hotspots, hotspot, &Engine::Ref<Hotspot>::get) != hotspots.end();
}

void DetectHotspots::HighlightAll() {
    for (Hotspot* hotspot : hotspots)
        if (hotspot && hotspot->highlight) hotspot->highlight->HighlightOn();
}

// ---- Selected hotspot

void DetectHotspots::_Update() {
    PlayerInput* input = KickStarter::playerInput();
    const Player* player = KickStarter::player();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isSent = interaction && interaction->GetHotspotMovingTo();
    // Who is steered against what is in the way turns to something else, too.
    const bool isWalking = player && (player->isSteered || player->charState == CharState::Move ||
                                      player->charState == CharState::Decelerate);
    if (!isWalking || player->isSteered) isKeptWhileWalking = false;
    if (isWalking && !isSent && !isKeptWhileWalking) kept = FirstSelectable();
    if (player && player->isSteered) {
        memory.ForgetLooks();
        hasWalked = true;
    }
    if (!input || !KickStarter::stateHandler().IsInGameplay() || !IsActivePlayers()) return;
    if (!interaction || !interaction->GetActiveButton()) {  // else the player still turns to them
        const auto over = std::exchange(talk, {});
        if (over.with && over.with != over.refuser) EndTalk(*over.with);
    }
    const InvInstance* item = Present::inHand();
    const int id = item ? item->ItemID() : -1;
    const bool isTaken = std::exchange(held, id) != id && item;  // and offered to somebody, if anybody is near
    if (Hotspot* first = isTaken ? FirstSelectable() : nullptr; first && first->get<NPC>()) kept = first;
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
    if (!isNearestFirst()) {
        selected = stepped(selected, hotspots.size(), goRight);
        return;
    }
    std::vector<Hotspot*> all = GetSelectable();
    if (all.empty()) return;
    std::ranges::stable_sort(all, {}, [](const Hotspot* one) { return one->GetIconScreenPosition().x; });
    const auto present = std::ranges::find(all, GetSelected()) - all.begin();
    kept = all[size_t(stepped(int(present), all.size(), goRight))];
}

void DetectHotspots::Select(Hotspot* hotspot) {
    kept = hotspot;
}

void DetectHotspots::KeepSelected() {
    kept = GetSelected();
    isKeptWhileWalking = true;
}

bool DetectHotspots::CanCycle() const {
    if (isNearestFirst()) return GetSelectable().size() > 1;
    return hotspots.size() > 1 &&
           KickStarter::settingsManager().hotspotsInVicinity != HotspotsInVicinity::NearestOnly;
}

/// People out of reach are on the layer for distant hotspots.
bool DetectHotspots::IsSelectable(const Hotspot* hotspot) const {
    if (!hotspot || !hotspot->CanBeFound()) return false;
    return IsHotspotInTrigger(hotspot) ? hotspot->object().layer() == hotspotLayerInt : isPersonInSight(*hotspot);
}

std::vector<Hotspot*> DetectHotspots::GetSelectable() const {
    std::vector<Hotspot*> all;
    for (Hotspot* hotspot : KickStarter::stateHandler().hotspots)
        if (IsSelectable(hotspot)) all.push_back(hotspot);
    return all;
}

Hotspot* DetectHotspots::FirstSelectable() const {
    return FirstWithinReach([this](const Hotspot& one) { return IsSelectable(&one); });
}

Hotspot* DetectHotspots::GetSelected() {
    if (isNearestFirst()) return IsSelectable(kept) ? kept.get() : FirstSelectable();
    if (hotspots.empty()) return nullptr;
    selected = std::clamp(selected, 0, int(hotspots.size()) - 1);
    Hotspot* chosen = hotspots[size_t(selected)];
    if (chosen && chosen->object().layer() == hotspotLayerInt)
        return KickStarter::settingsManager().hotspotsInVicinity == HotspotsInVicinity::NearestOnly
                   ? NearestHotspot()
                   : chosen;
    ForceRemoveHotspot(chosen);
    return nullptr;
}

}
