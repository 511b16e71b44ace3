#pragma once
#include <memory>
#include <vector>

namespace Vek {

class Menu;
class Speech;
enum class SpeechMenuLimit : int;

/// Menus that show what is spoken. Those that say so get a copy for each line, which ends with it.
class SpeechMenus {
public:
    void AssignSpeechToMenu(Speech* speech);
    /// Hands a copy's line to what the game has put on its canvas, once that is there.
    static void PresentSpeech(Menu& menu);
    std::vector<Menu*> GetMenusAssignedToSpeech(const Speech* speech) const;
    /// Also true in a game that has no menus for speech.
    bool IsSpeechShown(const Speech* speech) const;
    /// Whether a line is there for the menu, and the player wants to read it.
    static bool HasLineToShow(const Menu& menu);

    void FadeOutSpeechFromMenu(const Speech* speech);
    void RemoveSpeechFromMenu(const Speech* speech);
    static void ForceOffSubtitles(SpeechMenuLimit speechMenuLimit);
    static void ForceOffSubtitles(Menu* menu, SpeechMenuLimit speechMenuLimit);

protected:
    void DestroyEndedCopies();

    std::vector<std::shared_ptr<Menu>> dupSpeechMenus;
};

}
