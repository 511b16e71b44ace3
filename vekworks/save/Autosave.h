#pragma once

namespace Vek {

class Action;

/// Sees to it that what the player has found stays found, whenever the game ends. It saves as soon as the player can
/// play, and where that fails, again at the next chance.
class Autosave {
public:
    /// By a list that has ended with something worth keeping.
    static void Ask();
    /// The player can play now.
    static void OnGameplay();
    /// The game goes to the background, from where it may not come back.
    static void KeepInBackground();
    /// Whoever leaves the game waits for no cutscene: if it keeps a find from being saved, it is skipped. False where
    /// nothing can be written.
    static bool KeepBeforeLeaving();

    // ---- For the save system

    static void OnBegin() { isGameOn = true; }  // a game that can be gone on with
    static void OnEnd(bool wasSuccessful);
    static void OnFind() { hasFound = true; }
    static void ForgetDue() { isDue = isWaiting = isTalkKept = hasFound = false; }
    static void ForgetGame();

private:
    static bool CanSave(const Action* actionToIgnore = nullptr);
    static bool IsFindWaiting();
    static void EndTalk();
    static void Save();

    inline static bool isGameOn = false;  // else there is nothing to keep: the title is no place to go on from
    inline static bool isDue = false, isWaiting = false;  // the latter for a list
    inline static bool isTalkKept = false;                // the last save goes on with the talk that is on
    inline static bool hasFound = false;                  // since the last save
    inline static bool hasFailed = false;
};

}
