#pragma once
#include <string>
#include <vector>

#include "engine/text/Label.h"

namespace Vek {
struct Language;
}

/// What holds a kind of text, as the game's menus are made.
class TextBox {
public:
    explicit TextBox(const Engine::Label* label);

    /// Tells at this place of each wording that has no room: the present language's, or those of all languages.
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

    TextBox line, talk;                   // spoken, alone and by one of two faces
    TextBox choice, answer;               // on the wheel, and to a question
    TextBox name, details, shortDetails;  // of a find
    TextBox strip, hint;
};
