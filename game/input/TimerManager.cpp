#include "game/input/TimerManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/frame/Time.h"
#include "game/common/SceneObjectUtil.h"
#include "game/input/GameReset.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace {

/// Hides the button for continuing a saved game.
void hideLoading() {
    for (const char* name : {"Button_load", "line_load"})
        if (auto* found = SceneObjectUtil::FindIfThere<Engine::SceneObject>(name)) found->setActive(false);
}

}

void TimerManager::StartTimer() {
    timerRunning = true;
    timeRemaining = timeLimit;
    Show(true);
}

void TimerManager::ResetTimer() {
    timeRemaining = 0;
    timerRunning = false;
    Show(false);
}

void TimerManager::RestartGame() {
    GameReset::EndSpeechAndMusic();
}

void TimerManager::Show(bool isShown) const {
    if (timerCanvasGroup) timerCanvasGroup->alpha = isShown ? 1 : 0;
}

/// Adds one second, so that the last one isn't shown as "00:00".
void TimerManager::DisplayTime(float timeToDisplay) {
    const int seconds = int(std::floor(timeToDisplay + 1));
    char text[24];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    if (timerText) timerText->text = text;
}

void TimerManager::onStart() {
    Show(false);
    Vek::EventManager::OnAfterChangeScene.add(this, &TimerManager::OnAfterChangeScene);
    hideLoading();
    const GameReset* reset = VekInputBridge::instance ? VekInputBridge::instance->get<GameReset>() : nullptr;
    if (reset) Initialize(reset->timeLimit);
}

void TimerManager::onFrame() {
    if (!timerRunning) return;
    if (timeRemaining > 0) {
        timeRemaining = std::max(timeRemaining - Engine::Time::unscaledDelta(), 0.0f);
        return DisplayTime(timeRemaining);
    }
    ResetTimer();
    if (auto* list = get<Vek::Interaction>()) list->Interact();
}

void TimerManager::OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) {
    if (Vek::SceneChanger::CurrentSceneName() == "0_Title") hideLoading();
}
