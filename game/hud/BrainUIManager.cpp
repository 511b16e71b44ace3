#include "game/hud/BrainUIManager.h"

#include "engine/ui/Canvas.h"
#include "game/common/LetPlayerAct.h"
#include "game/effects/DestroyedFX.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

void BrainUIManager::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &BrainUIManager::OnMenuTurnOn);
    hear(Vek::EventManager::OnBeforeChangeScene, &BrainUIManager::OnBeforeChangeScene);
}

void BrainUIManager::SetSortingOrder(int order) {
    if (auto* canvas = get<Canvas>()) canvas->sortingOrder = order;
}

Tween BrainUIManager::Destroy(float to, float seconds) {
    if (!_destroyedFx) return {};
    const float now = _destroyedFx->ownMaterial().number("_Amount");
    return TweenExtensions::TweenToDestroyed(*_destroyedFx, now, to, seconds, Ease::OutQuad).boundTo(this);
}

void BrainUIManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Brain") return;
    IsVisible = true;
    VekSoundSupporter::PlayCue("BeginBrainMode");
    VekSoundSupporter::PlayCue("BrainBGMStart");
    Destroy(0, 1);
}

void BrainUIManager::OnBeforeChangeScene(const std::string& /*nextScene*/) {
    Close();
}

void BrainUIManager::Close() {
    Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Brain");
    if (!menu || !menu->IsEnabled()) return;
    IsVisible = false;
    SetSortingOrder(inFront);
    LetPlayerAct(true);
    menu->TurnOff(true);
    if (Vek::Menu* exploration = Vek::PlayerMenus::GetMenuWithName("InGame")) exploration->isLocked = false;
}
