#pragma once
#include <memory>
#include <vector>

namespace Vek {

class Menu;
class Speech;
enum class SpeechMenuLimit : int;

/// The menus that show speech. Some of them are copied for each line; the copy is removed when the line ends.
class SpeechMenus {
public:
    /// Opens a copy of each menu that shows one line and accepts this one.
    void AssignSpeechToMenu(Speech* speech);
    /// Passes the line of a copied menu to the game's components on its canvas, once that has loaded.
    static void PresentSpeech(Menu& menu);
    std::vector<Menu*> GetMenusAssignedToSpeech(const Speech* speech) const;
    /// Also true if the game has no speech menus.
    bool IsSpeechShown(const Speech* speech) const;
    /// True if there is a line for this menu, and subtitles are on.
    static bool HasLineToShow(const Menu& menu);

    void FadeOutSpeechFromMenu(const Speech* speech);  // only makes the copies invisible
    void RemoveSpeechFromMenu(const Speech* speech);   // lets them close
    /// Closes all menus that show speech; with BackgroundOnly, only those without a line of their own.
    static void ForceOffSubtitles(SpeechMenuLimit speechMenuLimit);
    static void ForceOffSubtitles(Menu* menu, SpeechMenuLimit speechMenuLimit);

protected:
    void DestroyEndedCopies();

    std::vector<std::shared_ptr<Menu>> dupSpeechMenus;
};

}
