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
    explicit TextBox(const Engine::Label* label);  // if null, it holds everything

    /// Reports the text in the current language if it doesn't fit. `kind` begins the message: "its name".
    void Measure(const std::string& text, int lineID, const std::string& place, const std::string& kind) const;

    static bool inAllLanguages;  // measures every translation instead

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
