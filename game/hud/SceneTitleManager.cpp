#include "game/hud/SceneTitleManager.h"

#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/input/MenuState.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/FrontScreen.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/LocalVariables.h"

using namespace Engine;

namespace {

void turnOff(bool fades = false) {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("SceneTitle")) menu->TurnOff(fades);
}

}

void SceneTitleManager::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &SceneTitleManager::OnMenuTurnOn);
    hear(Vek::EventManager::OnFinishLoading, &SceneTitleManager::OnFinishLoading);
    hear(Vek::EventManager::OnStartSpeech, &SceneTitleManager::OnStartSpeech);
    hear(Vek::EventManager::OnChangeLanguage, &SceneTitleManager::OnChangeLanguage);
}

/// A game saved under the caption has it on, but not the list that would turn it off.
void SceneTitleManager::OnFinishLoading() {
    turnOff();
}

/// It would show through the speech window.
void SceneTitleManager::OnStartSpeech(Vek::Char* /*speaker*/, const std::string& /*text*/, int /*lineID*/) {
    turnOff();
}

/// It would stick out from behind a screen that lies in front of the player's buttons, and stay in the next scene.
void SceneTitleManager::onFrame() {
    if (!IsMenuOn("SceneTitle")) return;
    if (Scenes::active().handle() != scene) return turnOff();
    bool isCovered = false;
    Vek::KickStarter::playerMenus().EachMenu([&](const Vek::Menu& menu) {
        isCovered |= menu.title == "InGame" && menu.runtimeCanvas && Vek::FrontScreen::Covers(*menu.runtimeCanvas);
    });
    if (isCovered) turnOff(true);
}

void SceneTitleManager::SetCanvas(const std::string& title, int lineID) {
    written = title;
    line = lineID;
    OnChangeLanguage(Vek::Options::GetLanguage());
}

void SceneTitleManager::OnChangeLanguage(int language) {
    rtextGroup = LabelOfLanguage(rtext, rtextAR);
    if (!rtextGroup) return;
    Vek::GVar* title = written.empty() ? Vek::LocalVariables::GetVariable("SceneTitle") : nullptr;
    rtextGroup->text = title
                           ? title->GetValue(language)
                           : Vek::RuntimeLanguages::Translated(written, line, language, Vek::Vek_TextType::Speech);
}

void SceneTitleManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "SceneTitle") return;
    scene = Scenes::active().handle();
    const Vek::Menu* room = Vek::PlayerMenus::GetMenuWithName("InGame");
    if (all) all->setAnchoredPosition({0, room && room->isLocked ? -lowered : 0});
    if (!rtextGroup || !Vek::LocalVariables::GetVariable("SceneTitle")) return;
    written.clear();
    OnChangeLanguage(Vek::Options::GetLanguage());
}

void MapNameUIAnimator::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &MapNameUIAnimator::OnMenuTurnOn);
    hear(Vek::EventManager::OnChangeLanguage, &MapNameUIAnimator::OnChangeLanguage);
}

void MapNameUIAnimator::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == ownMenuTitle) Animate();
}

void MapNameUIAnimator::Animate() {
    const auto rectOf = [](Graphic* graphic) { return graphic ? &graphic->rectTransform() : nullptr; };
    Label* text = PresentText();
    mapNameBandMove.Animate(rectOf(mapNameBand));
    mapNameBandFade.Animate(mapNameBand);
    mapIconFade.Animate(mapIcon);
    mapNameTextMove.Animate(rectOf(text));
    mapNameTextFade.Animate(text);
    backgroundFade.Animate(background);
}

Label* MapNameUIAnimator::PresentText() const {
    return OfLanguage(mapNameText, mapNameTextAR);
}

/// The words may now stand on the label that hasn't come in.
void MapNameUIAnimator::OnChangeLanguage(int /*language*/) {
    Label* text = PresentText();
    if (!text) return;
    text->rectTransform().setAnchoredPosition(mapNameTextMove.EndPos);
    text->colour.a = mapNameTextFade.EndAlpha;
}
