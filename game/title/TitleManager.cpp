#include "game/title/TitleManager.h"

#include "engine/frame/Stream.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/input/TimerManager.h"
#include "game/notices/ErrorDialogManager.h"
#include "game/settings/SettingManager.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

void run(Vek::ActionList* list) {
    if (list) list->Interact();
}

}

// ---- The buttons

void TitleManager::onStart() {
    Vek::Autosave::ForgetGame();  // a list may have led here without ending it
    Show(panel_buttons, false);
    Connect();
    Show(btnExit, false);  // players can quit it like any other program
    Show(line_exit, false);
    CatchUp::onStart();
    jumps.Begin();
    Show(panel_buttons, true);
    TellOfGames();
}

void TitleManager::Leave(const List& list) {
    isLeaving = true;
    run(list);
}

/// One thing at a time: the other is told when the title opens again.
void TitleManager::TellOfGames() {
    if (lostGameProc && Vek::SaveFileHandler_Mobile::IsGameLost()) {
        Vek::SaveFileHandler_Mobile::ForgetLostGame();
        return run(lostGameProc);
    }
    const int slot = Vek::SaveFileHandler_Mobile::OtherGame();
    if (!slot || !otherGameProc) return;
    Vek::SaveFileHandler_Mobile::ForgetOtherGame();
    Vek::GVar* name = GlobalVariables::GetVariable("OtherGame");
    if (!name || !Vek::SaveSystem::DoesSaveExist(slot)) return;
    name->setTextValue(Vek::SaveSystem::GetSaveSlotLabel(0, slot, true));
    run(otherGameProc);
}

void TitleManager::Connect() {
    const auto on = [this](Button* button, const List& list, bool isLast) {
        if (!button) return;
        Stream(button->onClick)
            .filter([button] { return button->isEnabled(); })
            .throttle(1)
            .listen(this, [this, &list, isLast] { isLast ? Leave(list) : run(list); });
    };
    on(btnStart, btnStartProc, false);
    on(btnLoad, btnLoadProc, true);
    on(btnOpt, btnOptionProc, false);
    on(btnExit, btnExitProc, true);
}

void TitleManager::onEnabled() {
    hear(Vek::EventManager::OnFailLoading, &TitleManager::OnFailLoading);
}

/// A second load while the first one is still opening its scene fails too, which can be ignored.
void TitleManager::OnFailLoading(int /*saveID*/) {
    if (!Vek::KickStarter::sceneChanger().IsLoading())
        Qarn::ErrorDialogs::ErrorDialogManager::ShowToReset(Qarn::ErrorCode::Unknown);
}

void TitleManager::onDisabled() {
    tw_logo.kill();
    tw_chara.kill();
    Show(btn_text, false);
}

// ---- Progress of the player

namespace {

Routine clear() {
    SetFlag("IsFirstClear", true);
    if (!SetFlag("IsClear", true)) co_return;
    co_await SettingManager::FlushSoon();
    SceneObjectUtil::RunListOf("ClearComplete");
}

Routine firstClear() {
    if (SetFlag("IsFirstClear", true)) co_await SettingManager::FlushSoon();
}

void clearLibrary() {
    if (SettingManager* settings = SettingManager::s_Instance()) settings->ClearLibraryData();
}

Routine reset() {
    if (SettingManager* settings = SettingManager::s_Instance()) settings->NoteReset();
    clearLibrary();
    if (Vek::GVar* library = GlobalVariables::GetVariable("LibraryData")) {
        library->setTextValue("");
        library->Upload();
    }
    if (!SetFlag("IsClear", false)) co_return;
    co_await SettingManager::FlushSoon();
    SceneObjectUtil::RunListOf("ResetComplete");
    clearLibrary();  // of what the list has given
}

}

void TitleManager::ClearProc() {
    Tasks::start(clear());
}
void TitleManager::FirstClearProc() {
    Tasks::start(firstClear());
}
void TitleManager::ResetProc() {
    Tasks::start(reset());
}

void TitleManager::StartTimer() {
    if (TimerManager* timer = TimerManager::s_Instance()) timer->StartTimer();
}
