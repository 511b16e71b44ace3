#pragma once
#include <algorithm>

namespace Vek {

class ActionList;

/// Saves the player's progress automatically, so that nothing is lost whenever the game ends. Whatever the player finds,
/// answers, takes in hand or is told is saved at the first moment from which a loaded game can go on: with a find on show,
/// the line that is being said, the next question to choose, or what follows the last answer. Everything else is saved
/// once the player has control. If saving fails, it tries again when the player next gets control.
class Autosave {
public:
    /// False on the title, and for a game that belongs to another profile: it would replace that player's own.
    static bool IsGameOn();
    static bool IsDue() { return due != Due::No; }  // another save follows when the player has control
    /// Saves at the next opportunity. Called when a list with `autosaveAfter` has ended, and by what changes without one.
    static void Ask();
    /// The same for a list that the player has chosen and that runs next: a loaded game begins with it.
    static void AskBefore(ActionList& list);
    /// Called when the player gets control. Tries again if the last save has failed.
    static void OnGameplay();
    /// Called when the game moves to the background, where the system may end it.
    static void KeepInBackground();
    /// Called when the player leaves the game. A cutscene isn't skipped, but goes on or starts again when the player
    /// returns, unless the last save has failed: then there may be more to lose. False if saving fails.
    static bool KeepBeforeLeaving();

    // ---- Called by the save system and others that know what happens

    static void OnFrame();  // also before a scene is left
    /// Called when the player has found or answered something, or is being told something.
    static void OnChange() { due = Due::AtChance; }
    /// Called when the player has taken something in hand, or laid it back.
    static void OnHand() { due = std::max(due, Due::WithControl); }
    /// Called before a list goes on with what the player has chosen. Saves what is new.
    static void OnChance();
    static void OnBegin();  // a game that can be continued has started
    static void OnLoad();
    static void OnEnd(bool wasSuccessful);
    static void OnScene();
    static void OnNewProfile(int profileID);  // it takes the game along
    static void ForgetGame();

private:
    enum class Due {
        No,
        WithControl,  // something was taken in hand or laid back, or the last save was made midway
        AtChance,     // something was found or answered, or a list asks
    };

    static bool MaySave();  // at least midway
    static bool CanSave();
    static void EndTalk();
    static bool SaveMidway();
    static void Save(Due next = Due::No);

    enum class Game {
        None,
        On,
        Kept,  // saved for leaving it; On again if the player stays
        Left,  // what still ends until the next scene opens belongs to it
    };

    inline static Due due = Due::No;
    inline static Game game = Game::None;
    inline static int profile = 0;         // in which the game is saved
    inline static bool hasFailed = false;  // the last save
};

}
