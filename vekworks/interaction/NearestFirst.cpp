/*
 * Decides which hotspot is selected. That is the kept one as long as it can be selected, and
 * otherwise the likeliest, worked out anew at each call. Update replaces the kept one during a
 * walk, after a talk and when another item is in hand, while the events for reaching and speech
 * set up the talk and feed the memory that the ranking reads.
 */
#include "vekworks/interaction/NearestFirst.h"

#include <algorithm>
#include <utility>

#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/LikeliestHotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"

namespace Vek {

// Holds a mere reference to the detector, which therefore has to outlive this object.
NearestFirst::NearestFirst(const DetectHotspots& detector) : detector(detector), memory(detector.saidVariableID) {}

// ---- Selection

std::vector<Hotspot*> NearestFirst::WithinReach() const {
    std::vector<Hotspot*> all = detector.GetAllDetectedHotspots();
    std::erase_if(all, [&](const Hotspot* one) { return !detector.IsSelectable(one); });
    return all;
}

Hotspot* NearestFirst::Likeliest() const {
    return likeliestOf(WithinReach(), detector, memory);
}

Hotspot* NearestFirst::Selected() const {
    // The kept one isn't forgotten while it can't be selected, so it returns as soon as it can.
    return detector.IsSelectable(kept) ? kept.get() : Likeliest();
}

namespace {

std::vector<Hotspot*> allSelectable(const DetectHotspots& detector) {
    std::vector<Hotspot*> all;
    for (Hotspot* hotspot : KickStarter::stateHandler().hotspots)
        if (detector.IsSelectable(hotspot)) all.push_back(hotspot);
    return all;
}

}

bool NearestFirst::CanCycle() const {
    return allSelectable(detector).size() > 1;
}

void NearestFirst::Cycle(bool goRight) {
    std::vector<Hotspot*> all = allSelectable(detector);
    if (all.empty()) return;
    // From left to right on the screen; those at the same place keep their order.
    std::ranges::stable_sort(all, {}, [](const Hotspot* one) { return one->GetIconScreenPosition().x; });
    const auto present = std::ranges::find(all, Selected());
    // With nothing selected, going right starts at the left end and going left at the right end.
    // Otherwise it wraps round: of three, left from index 0 gives (0 + 2) % 3 = 2. Adding size - 1
    // avoids an unsigned value below 0.
    if (present == all.end())
        kept = goRight ? all.front() : all.back();
    else
        kept = all[(size_t(present - all.begin()) + (goRight ? 1 : all.size() - 1)) % all.size()];
}

// ---- The frame

void NearestFirst::KeepWhileWalking() {
    // Fixes the present choice, which FollowWalk then leaves alone until the character stands or
    // is steered.
    kept = Selected();
    isKeptWhileWalking = true;
}

void NearestFirst::Update() {
    // Runs during cutscenes too. The rest waits for gameplay, so a talk or a new item is dealt
    // with once control is back.
    FollowWalk();
    if (!KickStarter::stateHandler().IsInGameplay()) return;
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction || !interaction->GetActiveButton()) EndTalk();  // else the player still turns to them
    NoticeItem();
}

void NearestFirst::FollowWalk() {
    const Player& player = *KickStarter::player();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isSent = interaction && interaction->GetHotspotMovingTo();
    // Who is steered against what is in the way turns to something else, too.
    const bool isWalking =
        player.isSteered || player.charState == CharState::Move || player.charState == CharState::Decelerate;
    // Cleared before the next test, so that steering chooses anew in this very frame.
    if (!isWalking || player.isSteered) isKeptWhileWalking = false;
    if (isWalking && !isSent && !isKeptWhileWalking) kept = Likeliest();
    if (player.isSteered) memory.WalkOn();
}

/// Something new is next, people first. Who still has something to say remains if there is nothing.
void NearestFirst::EndTalk() {
    // Emptied at once, so that a talk is dealt with a single time.
    const auto over = std::exchange(talk, {});
    Hotspot* person = over.with;
    if (!person || person == over.refuser) return;
    std::vector<Hotspot*> next = WithinReach();
    std::erase_if(next, [&](const Hotspot* one) {
        return one == person || one->leadsAway || memory.IsSpent(*one) || memory.LastLook(*one);
    });
    std::vector<Hotspot*> people = next;
    std::erase_if(people, [](const Hotspot* one) { return !one->get<NPC>(); });
    // Nothing new is near and the person has more to say, so the selection stays.
    if (next.empty() && !memory.IsSpent(*person)) return;
    // With no candidates this gives null, and Selected falls back to the likeliest.
    kept = likeliestOf(people.empty() ? next : people, detector, memory);
    // Noted after the choice, because looks count in the ranking.
    memory.LookAt(*person);
}

/// What is taken in hand is offered to somebody, if anybody is near.
void NearestFirst::NoticeItem() {
    const InvInstance* item = Present::inHand();
    const int id = item ? item->ItemID() : -1;
    // An empty hand is stored as -1, so an item that is put away and taken again counts as new.
    if (std::exchange(itemInHand, id) == id || !item) return;
    if (Hotspot* first = Likeliest(); first && first->get<NPC>()) kept = first;
}

// ---- What the player does

void NearestFirst::OnHotspotReach(Hotspot* hotspot, Button* button) {
    if (!hotspot) return;
    const bool isRefused = hotspot->leadsAway;  // else the player would be gone
    const bool isDone = isLook(button) || isRefused || isCompanion(*hotspot);
    // Null lets the selection move on; what isn't done with stays selected for another try.
    kept = isDone ? nullptr : hotspot;
    if (isDone) memory.LookAt(*hotspot);
    talk = {hotspot->get<NPC>() ? hotspot : nullptr, button == &hotspot->unhandledInvButton ? hotspot : nullptr};
    if (const InvInstance* item = Present::inHand()) memory.Show(*hotspot, *item);
    // An item that is tried on it tells nothing about it, and whatever is used may need another try.
    const bool isTried = !button || hotspot->GetButtonInteractionType(button) == InteractionType::Inventory;
    if (!isTried && (isDone || hotspot->get<NPC>())) memory.Know(*hotspot);
}

/// A list can lead to a talk, too.
void NearestFirst::OnStartSpeech(Char* speaker, int lineID) {
    memory.Hear(lineID);
    // Speech during gameplay is no talk that the player has to wait for.
    Hotspot* person = speaker && !KickStarter::stateHandler().IsInGameplay() ? speaker->get<Hotspot>() : nullptr;
    if (person && detector.IsHotspotInTrigger(person)) talk.with = person;
}

}
