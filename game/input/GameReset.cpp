#include "game/input/GameReset.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/input/Cursor.h"
#include "engine/input/Input.h"
#include "engine/input/Pads.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "game/input/TimerManager.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;
using Bridge = VekInputBridge;

namespace {

void destroyCanvas(const Vek::Menu& menu) {
    if (menu.runtimeCanvas) destroy(&menu.runtimeCanvas->object());
}

/// The menus that ask the player whether to go back to the title, or to close the game.
constexpr const char *questionOfTitle = "Unsaved", *questionOfEnd = "UnsavedAtEnd";

bool keepOrAsk(const char* question) {
    if (IsMenuSeen(questionOfTitle) || IsMenuSeen(questionOfEnd)) return false;  // the player hasn't answered yet
    if (Vek::Autosave::KeepBeforeLeaving()) return true;
    Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(question);
    if (!menu) menu = Vek::PlayerMenus::GetMenuWithName(questionOfTitle);
    return !menu || !menu->TurnOn(true);
}

/// These three must be held together.
constexpr const char* together[] = {"ResetGame1", "ResetGame2", "ResetGame4"};

}

// ---- The reset

void GameReset::ResetGame(const std::string& sceneName) {
    if (TimerManager* timer = TimerManager::s_Instance()) timer->ResetTimer();
    if (Vek::ActionListManager* lists = Vek::KickStarter::actionListManager()) lists->KillAllLists();
    EndSpeechAndMusic();
    Vek::KickStarter::RestartGame(true, sceneName, true);
}

void GameReset::ResetGame() {
    isWished =
        Vek::KickStarter::saveSystem().IsBetweenScenes();  // saving is impossible until the new scene is there
    if (!isWished && !Scenes::find(changeSceneName) && !Scenes::find(titleSceneName) && MayLeave())
        ResetGame(changeSceneName);
}

bool GameReset::MayLeave() {
    return keepOrAsk(questionOfTitle);
}

bool GameReset::MayClose() {
    return IsMenuOn(questionOfTitle) || IsMenuOn(questionOfEnd) || keepOrAsk(questionOfEnd);
}

void GameReset::EndSpeechAndMusic() {
    for (const char* title : {"Subtitles", "SubtitlesBG"}) {
        Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(title);
        if (!menu) continue;
        menu->ForceOff(false);
        destroyCanvas(*menu);
    }
    if (IntractIconManager* manager = IntractIconManager::s_Instance()) manager->RemoveSpeechWindow();
    if (Vek::Music* music = Vek::KickStarter::music()) music->StopAll(0, true);
}

// ---- Buttons

void GameReset::onStart() {
    Stream(everyFrame())
        .filter([] {
            return std::ranges::all_of(together, Bridge::GetButton) &&
                   (Bridge::GetButtonDown("ResetGameSubmit") || Bridge::GetButtonDown("Setting"));
        })
        .throttle(2, &Time::real)
        .listen(this, [this] { ResetGame(); });
    Stream(everyFrame())
        .filter([this] { return isDebug && Input::isKeyPressed("l"); })
        .throttle(0.5, &Time::real)
        .listen(this, [this] { TogglePanel(); });
    timerCheckDisposable = Stream(everyFrame()).throttle(1, &Time::real).listen(this, [this] { HandOverLimit(); });
}

void GameReset::onFrame() {
    // React only once per press. Otherwise the reset would restart in every frame, and the new scene would never
    // open.
    const bool wasLongPressed = std::exchange(isLongPressed, Bridge::GetButtonLongPress("ResetGameLongPress"));
    if (isWished || (isLongPressed && !wasLongPressed)) ResetGame();
    FastForward();
}

void GameReset::TogglePanel() {
    auto* panel = object().getBelow<CanvasGroup>();
    if (!panel) return;
    const bool isShown = panel->alpha == 0;
    panel->alpha = isShown ? 1 : 0;
    panel->interactable = panel->blocksPointer = isShown;
    Cursor::setVisible(isShown);
}

void GameReset::FastForward() {
    Vek::Dialog* dialog = Vek::KickStarter::dialog();
    if (!isDebug || !dialog || std::ranges::any_of(together, Bridge::GetButton)) return;
    constexpr size_t start = 6;  // a pad's button
    const bool isHeld = std::ranges::any_of(Pads::all(), [](const Pad& pad) { return pad.buttons[start].down; }) ||
                        Input::isKeyHeld("1");
    if (isHeld == std::exchange(isFast, isHeld)) return;
    Time::setScale(isFast ? speedTimescale : 1);
    dialog->isSkip = isFast;
}

void GameReset::HandOverLimit() {
    TimerManager* timer = TimerManager::s_Instance();
    if (!timer) return;
    timer->Initialize(timeLimit);
    timerCheckDisposable.stop();
}
