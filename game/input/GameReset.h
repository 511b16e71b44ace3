#pragma once
#include <string>

#include "engine/frame/Stream.h"
#include "engine/scene/Component.h"

/// Back to a scene without a new start of the game: by code, by the back key, or by buttons for who shows the game
/// at a fair. It lies beside the input bridge.
class GameReset : public Engine::Component {
public:
    COMPONENT(GameReset)
    FIELD(std::string, changeSceneName);  // where buttons lead,
    FIELD(std::string, titleSceneName);   // and where they do nothing
    FIELD(bool, isDebug);                 // keys for who makes the game: a panel, and fast-forward
    FIELD(float, timeLimit, 1200);        // of a TimerManager, in seconds
    FIELD(float, speedTimescale, 10);     // of fast-forward
    FIELD(bool, isControllerSwitch);      // then every pad counts as a Switch one while debugging

    /// Ends all that runs and begins anew in that scene.
    static void ResetGame(const std::string& changeSceneName);
    /// As a button asks for it: not on the title, and not where it would lead.
    void ResetGame();
    /// What was found is saved before the game is left. Where that fails, false: the player is asked.
    static bool MayLeave();
    /// The same for the window. Closing it once more is an answer.
    static bool MayClose();
    /// The part of it that ends what is said and played.
    static void EndSpeechAndMusic();

    void onStart() override;
    void onFrame() override;

private:
    void TogglePanel();
    void FastForward();
    void HandOverLimit();

    bool isLongPressed = false;
    bool isWished = false;  // as soon as the scene is open that is on its way
    bool isFast = false;
    bool timerInstanceExists = false;  // it has got its limit
    Engine::Listening timerCheckDisposable;
};

/// Its settings written down by themselves. A flag is 0 or 1.
struct TimerSettings {
    FIELD(float, timeLimit, 1200);
    FIELD(int, isDebug, 0);
    FIELD(float, speedTimescale, 10);
    FIELD(int, isControllerSwitch, 0);
};
struct TimerConfig {
    FIELD(TimerSettings, timerSettings);
};
