#pragma once
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "vekworks/speech/Language.h"

/// A text as players of one language read it.
struct Wording {
    std::string text;
    Vek::Language language;  // without a name and code if it is the original text

    /// In the current language, or in each that has a translation.
    static std::vector<Wording> Of(const std::string& text, int lineID, bool isWholeCase);
    /// Names the language, for the end of a message.
    std::string In() const { return language.name.empty() ? "" : ", in the language \"" + language.name + "\""; }
};

/// Measures whether texts fit into a box of the game's menus.
class TextBox {
public:
    /// If the label is null, it holds everything.
    TextBox(const Engine::Label* label, bool isWholeCase);

    /// Reports the text if it doesn't fit. `kind` begins the message: "its name".
    void Measure(const std::string& text, int lineID, const std::string& place, const std::string& kind) const;
    /// The same of each of its lines, which aren't shown together.
    void MeasureLines(const std::string& text, int lineID, const std::string& place, const std::string& kind) const;
    /// The same of what players read in this language.
    void Measure(const std::string& seen, const Vek::Language& language, const std::string& place,
                 const std::string& kind) const;

private:
    bool Holds(const std::string& text, const Vek::Language& language) const;
    int LettersOf(const std::string& text, const Vek::Language& language) const;

    bool isWholeCase;
    Engine::TextStyle style;
    Engine::Rect room{0, 0, 0, 0};
};

struct TextBoxes {
    explicit TextBoxes(bool isWholeCase);

    const bool isWholeCase;
    TextBox line, talk;                   // spoken lines: without portraits, and in the portrait window
    TextBox murmur;                       // what is said while the player goes on
    TextBox choice, answer;               // on the wheel, and answers to questions
    TextBox question, sentence;           // what stands above answers and sentences
    TextBox name, details, shortDetails;  // of an item in the menu "ItemGet"
    TextBox speaker, word;                // on the name tag in a talk, and for the blanks of sentences
    TextBox strip, hint, title;           // in the room
    TextBox photo, save;                  // the label of one in the notebook, and the title of a save
};
