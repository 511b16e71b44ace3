#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/common/Singleton.h"
#include "vekworks/core/Enumerations.h"

/// Limits the playing time, for example at a fair. The title starts it, and at the end the list on its object runs.
/// While it exists, saved games can't be continued.
class TimerManager : public PersistentSingleton<TimerManager> {
public:
    COMPONENT(TimerManager)
    FIELD(float, timeLimit, 900);  // seconds; that of GameReset replaces it when the game starts
    FIELD(Engine::Ref<Engine::Label>, timerText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, timerCanvasGroup);

    float timeRemaining = 0;
    bool timerRunning = false;

    void StartTimer();
    void ResetTimer();
    void Initialize(float timelimit) { timeLimit = timelimit; }
    void DisplayTime(float timeToDisplay);
    /// Only ends speech and music.
    void RestartGame();

    void onStart() override;
    void onFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void Show(bool isShown) const;
};
