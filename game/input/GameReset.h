#pragma once
#include <string>

#include "engine/frame/Stream.h"
#include "engine/scene/Component.h"

/// Returns to a scene without restarting the program: called by code, by the back key, or by buttons when the game
/// is shown at fairs. It must be on the same object as the input bridge.
class GameReset : public Engine::Component {
public:
    COMPONENT(GameReset)
    FIELD(std::string, changeSceneName);  // the scene that the buttons open,
    FIELD(std::string, titleSceneName);   // and the one in which they do nothing
    FIELD(bool, isDebug);                 // enables developer keys: a panel and fast-forward
    FIELD(float, timeLimit, 1200);        // for the TimerManager, in seconds
    FIELD(float, speedTimescale, 10);     // of fast-forward
    FIELD(bool, isControllerSwitch);      // treats every pad as a Switch one while debugging

    /// Ends everything and starts again in that scene.
    static void ResetGame(const std::string& sceneName);
    /// For the buttons: saves first, and does nothing on the title or in the target scene. If a scene is loading,
    /// the reset follows when it is open.
    void ResetGame();
    /// Saves the player's progress before the game is left. Returns false if that fails; the player is then asked.
    static bool MayLeave();
    /// The same for closing the window. Closing it a second time confirms.
    static bool MayClose();
    /// Ends only speech and music.
    static void EndSpeechAndMusic();

    void onStart() override;
    void onFrame() override;

private:
    void TogglePanel();
    void FastForward();
    void HandOverLimit();

    bool isLongPressed = false;
    bool isWished = false;  // a reset will follow as soon as the loading scene is open
    bool isFast = false;
    Engine::Listening timerCheckDisposable;  // until the timer has received its limit
};

/// The settings above as a plain record, with flags as 0 or 1. Nothing reads it.
struct TimerSettings {
    FIELD(float, timeLimit, 1200);
    FIELD(int, isDebug, 0);
    FIELD(float, speedTimescale, 10);
    FIELD(int, isControllerSwitch, 0);
};
struct TimerConfig {
    FIELD(TimerSettings, timerSettings);
};
