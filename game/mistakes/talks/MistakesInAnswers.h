#pragma once
#include <string>

namespace Vek {
class ButtonDialog;
class Conversation;
}
class ConversationManager_Modify;
class OwnTexts;
struct TextBoxes;

/// Finds questions that nobody can answer, or that stay there, each in the form in which it appears.
class MistakesInAnswers {
public:
    MistakesInAnswers(const TextBoxes& boxes, OwnTexts& texts);

    /// Checks the answers themselves.
    void Read(const Vek::Conversation& talk, int form) const;
    /// Checks what follows them, if the asking list doesn't go on with them. `place` is that of the action.
    static void ReadNext(const Vek::Conversation& talk, int form, const std::string& place);
    /// The first answer that makes sense only in another form than on the wheel; null if there is none.
    static const Vek::ButtonDialog* MeantOtherwise(const Vek::Conversation& talk);

private:
    const TextBoxes& boxes;
    OwnTexts& texts;
    const ConversationManager_Modify* menu;  // null if there is none
};
