#include "game/notices/ErrorDialogManager.h"

#include <stdexcept>

#include "engine/loop/Loop.h"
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

constexpr const char* canvasAddress = "Error";
constexpr int titleLine = 40090, bodyLine = 40091;

/// The menu "Error". Its canvas is only loaded while it is open.
class ErrorMenu {
public:
    bool Exists() const { return menu; }

    Routine Open() {
        if (!menu->canvas) {
            load = Assets::loadAsync(canvasAddress);
            co_await finished(load);
            if (menu) menu->canvas = load.result<Template>();
        }
        if (menu) menu->TurnOn(true);
    }

    /// Null if it couldn't be opened.
    ErrorDialogManager* Dialog() const {
        auto* dialog = menu && menu->runtimeCanvas ? menu->runtimeCanvas->get<ErrorDialogManager>() : nullptr;
        return dialog && dialog->isActive() ? dialog : nullptr;
    }

    void Close() {
        if (menu) {
            menu->ForceOff();
            if (menu->runtimeCanvas) destroy(&menu->runtimeCanvas->object());
            if (load.isValid()) menu->canvas = nullptr;
        }
        load.release();
    }

private:
    Ref<Vek::Menu> menu = Vek::PlayerMenus::GetMenuWithName("Error");
    AssetLoad load;
};

}

Routine ErrorDialogManager::Show(ErrorCode systemErrorCode, int /*nestCount*/, std::function<void()> act) {
    if (isActive_g_) co_return;
    struct Activity {
        Activity() { isActive_g_ = true; }
        ~Activity() { isActive_g_ = false; }
    } const activity;

    ErrorMenu menu;
    if (!menu.Exists())
        throw std::runtime_error("There is no menu \"Error\" to show " +
                                 ErrorCodeHelper::ToDebugString(systemErrorCode));
    co_await menu.Open();
    const Ref<ErrorDialogManager> dialog = menu.Dialog();
    if (!dialog) {
        menu.Close();
        throw std::runtime_error("The menu \"Error\" can't show " +
                                 ErrorCodeHelper::ToDebugString(systemErrorCode));
    }
    dialog->Write(systemErrorCode);
    co_await until([&dialog] { return !dialog || !dialog->isActive(); });
    if (!dialog) co_return;  // the game was restarted, so there is nothing left to do
    menu.Close();
    if (act) act();
}

void ErrorDialogManager::Write(ErrorCode systemErrorCode) {
    // The texts contain this variable.
    if (Vek::GVar* code = Vek::GlobalVariables::GetVariable("ErrorCode"))
        code->setTextValue(ErrorCodeHelper::ToDisplayString(systemErrorCode));
    SetTitleText(GetTranslation(titleLine));
    SetBodyText(GetTranslation(bodyLine));
}

void ErrorDialogManager::ShowToReset(ErrorCode systemErrorCode) {
    Tasks::start(Show(systemErrorCode, 0, [] { GameReset::ResetGame("0_Logo"); }));
}

void ErrorDialogManager::ShowToQuit(ErrorCode systemErrorCode) {
    Tasks::start(Show(systemErrorCode, 0, [] { Loop::quit(); }));
}

void ErrorDialogManager::SetTitleText(const std::string& text) {
    for (const auto& label : titleTexts) SetText(label, text);
}

void ErrorDialogManager::SetBodyText(const std::string& text) {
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
