#pragma once

namespace Vek {

class ActionList;

/// Saves the player's progress automatically, so that nothing is lost whenever the game ends. Whatever the player finds,
/// answers or is told is saved at the first moment from which a loaded game can go on: with a find on show, the line that is
/// being said, the next question to choose, or what follows the last answer. Everything else is saved once the player has
/// control. If saving fails, it tries again at the next opportunity.
class Autosave {
public:
    static bool IsGameOn() { return isGameOn; }  // false on the title
    static bool IsDue() { return isDue; }        // another save follows when the player has control
    /// Saves at the next opportunity. Called when a list with `autosaveAfter` has ended, and by what changes without one.
    static void Ask();
    /// The same for a list that the player has chosen and that runs next: a loaded game begins with it.
    static void AskBefore(ActionList& list);
    /// Called when the player gets control.
    static void OnGameplay();
    /// Called when the game moves to the background, where the system may end it.
    static void KeepInBackground();
    /// Called when the player leaves the game. A cutscene isn't skipped, but goes on or starts again when the player
    /// returns, unless the last save has failed: then there may be more to lose. False if saving fails.
    static bool KeepBeforeLeaving();

    // ---- Called by the save system

    static void OnFrame();
    /// Called when the player has found or answered something, or is being told something.
    static void OnChange() { isNew = true; }
    /// Called before a list goes on with what the player has chosen. Saves what is new.
    static void OnChance();
    static void OnBegin();  // a game that can be continued has started
    static void OnEnd(bool wasSuccessful);
    static void OnScene() { isLeft = false; }
    static void ForgetDue() { isDue = isNew = false; }
    static void ForgetGame();

private:
    static bool CanSave();
    static void EndTalk();
    static void Save();
    static bool SaveMidway();

    inline static bool isGameOn = false;
    inline static bool isLeft = false;     // what ends while the next scene opens belongs to the game before
    inline static bool isDue = false;      // save as soon as the player has control
    inline static bool isNew = false;      // something was found or answered, or a list asks for another save
    inline static bool hasFailed = false;  // the last save
};

}
