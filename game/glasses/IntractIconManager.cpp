#include "game/glasses/IntractIconManager.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "game/common/Show.h"
#include "game/data/RememberChoice.h"
#include "game/glasses/Glasses.h"
#include "game/glasses/ObjectManager.h"
#include "game/glasses/SenseActions.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuState.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using Engine::SceneObject;
using Vek::EventManager;
using Vek::KickStarter;

namespace {

template <class T>
T* loadIfThere(const char* address) {
    return Engine::Assets::contains(address) ? Engine::Assets::load<T>(address) : nullptr;
}

}

void IntractIconManager::OnAfterSceneLoadRuntimeMethod() {
    SceneObject::make("IntractIconManager").add<IntractIconManager>();
}

IntractIconManager& IntractIconManager::Instance() {
    if (!s_Instance()) OnAfterSceneLoadRuntimeMethod();
    return *s_Instance();
}

void IntractIconManager::onStart() {
    object().add<Glasses>();
    mark = loadIfThere<Engine::Template>("frag");
    EventManager::OnHotspotInteract.add(this, &IntractIconManager::OnHotspotInteract);
    EventManager::OnHotspotReach.add(this, &IntractIconManager::OnHotspotReach);
    EventManager::OnCharacterEndPath.add(this, &IntractIconManager::OnCharacterEndPath);
    EventManager::OnHotspotStopMovingTo.add(this, &IntractIconManager::OnHotspotStopMovingTo);
    EventManager::OnClickConversation.add(this, &RememberChoice);
    EventManager::OnAfterChangeScene.add(this, &IntractIconManager::OnAfterChangeScene);
    senseCharSharedMaterial = loadIfThere<Engine::Material>("Char");
    CheckSceneSense();
}

namespace {

/// A loaded game goes on with what only the glasses show.
bool goesOnBeyond() {
    const auto isBeyond = [](const auto& list) {
        return list->IsToGoOn() && list->actionList &&
               list->actionList->object().path().starts_with("_VirtualGeometry/");
    };
    const Vek::ActionListManager* lists = KickStarter::actionListManager();
    return lists && std::ranges::any_of(lists->ActiveLists(), isBeyond);
}

}

void IntractIconManager::OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) {
    CheckSceneSense();
    if (!goesOnBeyond()) return;
    Engine::callAfter(0.05f, this, [this] {                                 // everything has started
        const auto change = Vek::Action::CreateNew<Vek::ActionSenseOff>();  // which also puts them on
        change->AssignValues(nullptr);
        change->Run();
        change->Skip();
        ShowSide(true);
    });
}

bool IntractIconManager::AreGlassesOn() {
    const IntractIconManager* icons = s_Instance();
    return icons && icons->IsSenseVirtualOn;
}

bool IntractIconManager::isNowProc() const {
    const auto* glasses = get<Glasses>();
    return glasses && glasses->IsMoving();
}

// ---- The mark and the icon

namespace {

/// The first thing below it, unless that is always seen.
SceneObject* iconOf(const SceneObject& hotspot) {
    SceneObject* first = hotspot.children().empty() ? nullptr : hotspot.children().front();
    return first && (!first->isActiveSelf() || first->name() == "Icon") ? first : nullptr;
}

}

void IntractIconManager::InteractionShow(InteractionSpot spot, SceneObject* hotspot, Engine::Vector2 point) {
    HideBufferObjectIfExist();
    RemoveMark();
    if (spot == InteractionSpot::Walk)
        ShowMark(point);
    else if (const auto* component = hotspot ? hotspot->get<Vek::Hotspot>() : nullptr)
        ShowIcon(*component);
}

void IntractIconManager::ShowMark(Engine::Vector2 point) {
    if (!mark) return;
    bufferObjectWalk = &mark->make();
    // The ground is divided into places of two units, and the mark stands in the middle of one.
    bufferObjectWalk->transform().setPosition({2 * std::floor(point.x / 2) + 1, point.y, 0});
    if (auto* sprite = bufferObjectWalk->getBelow<Engine::SpriteRenderer>()) {
        sprite->colour = {1, 1, 1, 0};
        Engine::fadeTo(*sprite, 1, 0.3f);
    }
}

void IntractIconManager::ShowIcon(const Vek::Hotspot& hotspot) {
    if (!hotspot.isEnabled() || !hotspot.IsOn()) return;
    const SceneObject* parent = hotspot.object().parent();
    SceneObject* thing = parent ? parent->parent() : nullptr;
    const auto* manager = thing ? thing->get<ObjectManager>() : nullptr;
    bufferObject = manager && manager->unknown ? thing : iconOf(hotspot.object());
    Show(Icon(), true);
    Paint(hotspot);
}

void IntractIconManager::Paint(const Vek::Hotspot& hotspot) {
    Engine::SpriteRenderer* picture = Picture();
    if (!picture) return;
    RestorePicture();
    auto& cursors = KickStarter::cursorManager();
    const Vek::Button* use = hotspot.GetFirstUseButton();
    Vek::CursorIcon* sign = nullptr;
    if (Vek::Present::inHand() && !cursors.cursorIcons.empty())
        sign = &cursors.cursorIcons.front();  // that for using things
    else if (!picture->sprite && use)
        sign = cursors.GetCursorIconFromID(use->iconID);
    if (sign) ownSprite = std::exchange(picture->sprite, sign->GetSprite(0));
}

void IntractIconManager::RestorePicture() {
    Engine::SpriteRenderer* picture = Picture();
    if (picture && ownSprite) picture->sprite = *ownSprite;
    ownSprite.reset();
}

void IntractIconManager::HideBufferObjectIfExist() {
    fading.kill();
    RestorePicture();
    if (Engine::SpriteRenderer* picture = Picture()) picture->colour.a = 1;  // next time it is opaque again
    if (SceneObject* icon = Icon()) icon->setActive(false);
    bufferObject = nullptr;
}

SceneObject* IntractIconManager::Icon() const {
    const auto* manager = bufferObject ? bufferObject->get<ObjectManager>() : nullptr;
    return manager ? manager->staging.get() : bufferObject.get();
}

Engine::SpriteRenderer* IntractIconManager::Picture() const {
    SceneObject* icon = Icon();
    return icon ? icon->getBelow<Engine::SpriteRenderer>() : nullptr;
}

void IntractIconManager::RemoveMark() {
    Engine::destroy(bufferObjectWalk);
    bufferObjectWalk = nullptr;
}

void IntractIconManager::OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* /*button*/) {
    nearestHotspot = nullptr;  // until it has been used
    const std::string& scene = Engine::Scenes::active().name();
    if (!hotspot || scene == "2_MapSelector" || scene == "3_MapSelector") return;  // maps have no icons
    InteractionShow(InteractionSpot::Talk, &hotspot->object(), {0, 0});
    // It answers the tap, and is gone before the player stands in front of it.
    if (Engine::SpriteRenderer* picture = Picture()) fading = Engine::fadeTo(*picture, 0, 0.3f).delay(0.1f).keep();
}

void IntractIconManager::OnCharacterEndPath(Vek::Char* /*character*/, Vek::Paths* /*path*/) {
    RemoveMark();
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
    if (!usable) return;
    Paint(*usable);
    const bool isSpent = KickStarter::player()->hotspotDetector->IsSpent(*usable);
    if (Engine::SpriteRenderer* picture = Picture()) picture->colour.a = isSpent ? 0.5f : 1;
}

// ---- The portrait window

Vek::Menu* IntractIconManager::SpeechWindow() {
    const IntractIconManager* manager = s_Instance();
    return manager && manager->speechbuf && manager->speechbuf->runtimeCanvas ? manager->speechbuf.get() : nullptr;
}

void IntractIconManager::RemoveSpeechWindow() {
    const auto old = std::exchange(speechbuf, nullptr);
    if (old && old->runtimeCanvas) Engine::destroyNow(&old->runtimeCanvas->object());
}

bool IntractIconManager::IsSpeechWindowOn() {
    const Vek::Menu* window = SpeechWindow();
    return (window && window->IsOn()) || IsMenuOn("SubtitlesBG");
}
