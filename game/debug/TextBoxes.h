#pragma once
#include <string>
#include <vector>

#include "engine/text/Label.h"

namespace Vek {
struct Language;
}

/// Measures whether texts fit into a box of the game's menus.
class TextBox {
public:
    explicit TextBox(const Engine::Label* label);

    /// Reports each translation that doesn't fit: only the current language's, or those of all languages.
    void Measure(const std::string& text, int lineID, const std::string& place, const std::string& kind) const;

    static bool inAllLanguages;

private:
    bool Holds(const std::string& text, const Vek::Language& language) const;
    int LettersOf(const std::string& text, const Vek::Language& language) const;

    Engine::TextStyle style;
    Engine::Rect room{0, 0, 0, 0};
};

struct TextBoxes {
    TextBoxes();

    TextBox line, talk;                   // spoken lines: without portraits, and in the portrait window
    TextBox choice, answer;               // on the wheel, and answers to questions
    TextBox name, details, shortDetails;  // of an item in the menu "ItemGet"
    TextBox strip, hint;
};
