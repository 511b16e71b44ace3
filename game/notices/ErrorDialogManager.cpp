#include "game/notices/ErrorDialogManager.h"

#include <stdexcept>

#include "engine/frame/Loop.h"
#include "engine/scene/SceneReader.h"
#include "game/input/GameReset.h"
#include "game/text/LineText.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

namespace Qarn::ErrorDialogs {

namespace {

constexpr const char* menuName = "Error";
constexpr const char* canvasAddress = "Error";
constexpr int titleLine = 40090, bodyLine = 40091;

}

Routine ErrorDialogManager::Show(ErrorCode systemErrorCode, int /*nestCount*/, std::function<void()> act) {
    if (isActive_g_) co_return;
    struct Activity {
        Activity() { isActive_g_ = true; }
        ~Activity() { isActive_g_ = false; }
    } const activity;

    Ref<Vek::Menu> menu = Vek::PlayerMenus::GetMenuWithName(menuName);
    if (!menu)
        throw std::runtime_error("There is no menu \"Error\" to show " +
                                 ErrorCodeHelper::ToDebugString(systemErrorCode));
    AssetLoad load;
    if (!menu->canvas) {
        load = Assets::loadAsync(canvasAddress);
        co_await finished(load);
        if (menu) menu->canvas = load.result<Template>();
    }
    const auto takeAway = [&menu, &load] {
        if (!menu) return;
        menu->ForceOff();
        if (menu->runtimeCanvas) destroy(&menu->runtimeCanvas->object());
        if (load.isValid()) menu->canvas = nullptr;
    };
    if (menu) menu->TurnOn(true);
    Ref<ErrorDialogManager> manager =
        menu && menu->runtimeCanvas ? menu->runtimeCanvas->get<ErrorDialogManager>() : nullptr;
    if (!manager || !manager->isActive()) {
        takeAway();
        throw std::runtime_error("The menu \"Error\" can't show " +
                                 ErrorCodeHelper::ToDebugString(systemErrorCode));
    }

    // The texts contain this variable.
    if (Vek::GVar* code = Vek::GlobalVariables::GetVariable("ErrorCode"))
        code->setTextValue(ErrorCodeHelper::ToDisplayString(systemErrorCode));
    manager->SetTitleText(GetTranslation(titleLine));
    manager->SetBodyText(GetTranslation(bodyLine));

    co_await until([&manager] { return !manager || !manager->isActive(); });
    if (!manager) co_return;  // the game was restarted, so there is nothing left to do
    takeAway();
    load.release();
    act();
}

void ErrorDialogManager::ShowToReset(ErrorCode systemErrorCode) {
    Tasks::start(Show(systemErrorCode, 0, [] { GameReset::ResetGame("0_Logo"); }));
}

void ErrorDialogManager::ShowToQuit(ErrorCode systemErrorCode) {
    Tasks::start(Show(systemErrorCode, 0, [] { Loop::quit(); }));
}

void ErrorDialogManager::SetTitleText(const std::string& text) {
    titleText_ = text;
    for (const auto& label : titleTexts) SetText(label, text);
}

void ErrorDialogManager::SetBodyText(const std::string& text) {
    bodyText_ = text;
    for (const auto& label : bodyTexts) SetText(label, text);
}

/// A RubyLabel takes the readings from the text itself.
void ErrorDialogManager::SetText(Label* t, const std::string& text) {
    if (t) t->text = text;
}

std::string ErrorDialogManager::GetTranslation(int lineId) {
    return Vek::AdvGame::ConvertTokens(LineText::Of(lineId));
}

}
