#include "game/hud/SceneTitleManager.h"

#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/LocalVariables.h"

using namespace Engine;

namespace {

void turnOff() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("SceneTitle")) menu->TurnOff(false);
}

}

void SceneTitleManager::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &SceneTitleManager::OnMenuTurnOn);
    hear(Vek::EventManager::OnFinishLoading, &SceneTitleManager::OnFinishLoading);
    hear(Vek::EventManager::OnStartSpeech, &SceneTitleManager::OnStartSpeech);
}

/// A game saved under the caption has it on, but not the list that would turn it off.
void SceneTitleManager::OnFinishLoading() {
    turnOff();
}

/// It would show through the speech window.
void SceneTitleManager::OnStartSpeech(Vek::Char* /*speaker*/, const std::string& /*text*/, int /*lineID*/) {
    turnOff();
}

void SceneTitleManager::SetCanvas(const std::string& title) {
    rtextGroup = LabelOfLanguage(rtext, rtextAR);
    if (rtextGroup) rtextGroup->text = title;
}

void SceneTitleManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "SceneTitle" || !rtextGroup) return;
    if (Vek::GVar* title = Vek::LocalVariables::GetVariable("SceneTitle"))
        rtextGroup->text = title->GetValue(Vek::Options::GetLanguage());
}

void MapNameUIAnimator::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &MapNameUIAnimator::OnMenuTurnOn);
}

void MapNameUIAnimator::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == ownMenuTitle) Animate();
}

void MapNameUIAnimator::Animate() {
    const auto rectOf = [](Graphic* graphic) { return graphic ? &graphic->rectTransform() : nullptr; };
    Label* text = IsReadFromRight() ? mapNameTextAR : mapNameText;
    mapNameBandMove.Animate(rectOf(mapNameBand));
    mapNameBandFade.Animate(mapNameBand);
    mapIconFade.Animate(mapIcon);
    mapNameTextMove.Animate(rectOf(text));
    mapNameTextFade.Animate(text);
    backgroundFade.Animate(background);
}
