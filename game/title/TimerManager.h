#pragma once
#include "engine/text/Label.h"
#include "engine/ui/CanvasGroup.h"
#include "game/common/Singleton.h"
#include "vekworks/core/Enumerations.h"

/// How long somebody may play, as at a fair. The title starts it; at its end the list on its object runs. While
/// there is one, nobody can go on from a save.
class TimerManager : public PersistentSingleton<TimerManager> {
public:
    COMPONENT(TimerManager)
    FIELD(float, timeLimit, 900);  // seconds; GameReset has another one for it
    FIELD(Engine::Ref<Engine::Label>, timerText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, timerCanvasGroup);

    float timeRemaining = 0;
    bool timerRunning = false;

    void StartTimer();
    void ResetTimer();
    void Initialize(float timelimit) { timeLimit = timelimit; }
    void DisplayTime(float timeToDisplay);
    /// Ends what is said and played, and nothing else.
    void RestartGame();

    void onStart() override;
    void onFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void Show(bool isShown) const;
};
