#include "game/glasses/IntractIconManager.h"

#include "engine/scene/SceneReader.h"
#include "game/data/RememberChoice.h"
#include "game/glasses/Glasses.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"

using Engine::SceneObject;
using Vek::EventManager;
using Vek::KickStarter;

void IntractIconManager::OnAfterSceneLoadRuntimeMethod() {
    SceneObject::make("IntractIconManager").add<IntractIconManager>();
}

IntractIconManager& IntractIconManager::Instance() {
    if (!s_Instance()) OnAfterSceneLoadRuntimeMethod();
    return *s_Instance();
}

void IntractIconManager::onStart() {
    object().add<Glasses>();
    EventManager::OnHotspotInteract.add(this, &IntractIconManager::OnHotspotInteract);
    EventManager::OnHotspotReach.add(this, &IntractIconManager::OnHotspotReach);
    EventManager::OnCharacterEndPath.add(this, &IntractIconManager::OnCharacterEndPath);
    EventManager::OnHotspotStopMovingTo.add(this, &IntractIconManager::OnHotspotStopMovingTo);
    EventManager::OnClickConversation.add(this, &RememberChoice);
    EventManager::OnAfterChangeScene.add(this, &IntractIconManager::OnAfterChangeScene);
    constexpr const char* characters = "Char";
    if (Engine::Assets::contains(characters))
        senseCharSharedMaterial = Engine::Assets::load<Engine::Material>(characters);
    CheckSceneSense();
}

bool IntractIconManager::AreGlassesOn() {
    const IntractIconManager* icons = s_Instance();
    return icons && icons->IsSenseVirtualOn;
}

bool IntractIconManager::isNowProc() const {
    const auto* glasses = get<Glasses>();
    return glasses && glasses->IsMoving();
}

// ---- What is about to be used

void IntractIconManager::InteractionShow(InteractionSpot spot, SceneObject* hotspot, Engine::Vector2 point) {
    HideBufferObjectIfExist();
    RemoveMark();
    if (spot == InteractionSpot::Walk)
        ShowMark(point);
    else if (const auto* component = hotspot ? hotspot->get<Vek::Hotspot>() : nullptr)
        ShowIcon(*component);
}

void IntractIconManager::OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* /*button*/) {
    nearestHotspot = nullptr;  // until it has been used
    const std::string& scene = Engine::Scenes::active().name();
    if (!hotspot || scene == "2_MapSelector" || scene == "3_MapSelector") return;  // maps have no icons
    InteractionShow(InteractionSpot::Talk, &hotspot->object(), {0, 0});
    FadeIcon();  // it answers the tap, and is gone before the player stands in front of it
}

namespace {

/// What keys or a pad would use now; null while they mean something else, or until what is in use has been used.
Vek::Hotspot* usableByKeys() {
    const Vek::Player* player = KickStarter::player();
    Vek::DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    const Vek::PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isInUse = interaction && (interaction->GetHotspotMovingTo() || interaction->GetActiveButton());
    if (!detector || isInUse || InputSourceSeeker::DuringPointerInput()) return nullptr;
    const Vek::StateHandler& states = KickStarter::stateHandler();
    if (!VekInputBridge::IsEnabledMap("InGame") || states.IsResting() || !states.GetInteractionSystem())
        return nullptr;
    const bool isNearest =
        KickStarter::settingsManager().hotspotsInVicinity == Vek::HotspotsInVicinity::NearestOnly;
    return isNearest ? detector->NearestHotspot() : detector->GetSelected();
}

}

void IntractIconManager::onFrame() {
    Vek::Hotspot* usable = usableByKeys();
    if (Vek::PlayerInteraction* interaction = KickStarter::playerInteraction())
        interaction->SetHotspotAtKeys(usable);
    if (nearestHotspot != usable) {
        nearestHotspot = usable;
        if (!usable) return HideBufferObjectIfExist();
        InteractionShow(InteractionSpot::Talk, &usable->object(), {0, 0});
    }
    if (usable) Paint(*usable, KickStarter::player()->hotspotDetector->IsSpent(*usable));
}
