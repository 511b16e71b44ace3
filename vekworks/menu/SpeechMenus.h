#pragma once
#include "vekworks/menu/MenuList.h"

namespace Vek {

class Speech;
enum class SpeechMenuLimit : int;

/// Menus that show speech. Some are copied for each line; the copy is removed when it ends.
class SpeechMenus : public MenuList {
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
};

}
