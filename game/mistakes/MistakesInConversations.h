#pragma once
#include <optional>

#include "game/mistakes/Course.h"
#include "game/mistakes/TextBoxes.h"

namespace Vek {
class Conversation;
}
class ConversationManager_Modify;
class OwnTexts;

/// Whether the action shows the answer or hides it; nothing if it isn't about it. One that names no conversation may mean any.
std::optional<bool> Shows(const Vek::Action& action, const Vek::ButtonDialog& answer,
                          const Vek::Conversation& talk);
/// The two lists that run after a right and after a wrong sentence.
bool IsResult(const Vek::ButtonDialog& answer);
/// Whether a list sets this variable that asks it, so that it appears in another form.
bool IsAskedWith(int variableID, const Vek::Conversation& talk);

// A conversation appears on the wheel, unless a list sets one of four variables before it asks: for a question, for sentences,
// for a message or for a lock. Here that variable stands for the form, and 0 for the wheel.
constexpr int wheel = 0;

/// Finds answers that players never see, and questions that nobody can answer.
class MistakesInConversations {
public:
    MistakesInConversations(const TextBoxes& boxes, OwnTexts& texts);

    /// Checks what can be checked without knowing how the options will be shown.
    static void ReadOptions(const Vek::Conversation& conversation);
    /// Finds options that begin off and stay so, whatever happens in the scene.
    static void ReadHidden(const Vek::Conversation& conversation, const Course& scene);
    /// The first answer that makes sense only in another form than on the wheel; null if there is none.
    static const Vek::ButtonDialog* MeantOtherwise(const Vek::Conversation& talk);
    void Read(const Vek::Conversation& conversation, int form) const;
    /// Checks what follows its answers, if the asking list doesn't go on with them. `place` is that of the action.
    static void ReadAnswers(const Vek::Conversation& conversation, int form, const std::string& place);

private:
    const TextBoxes& boxes;
    OwnTexts& texts;
    const ConversationManager_Modify* menu;  // null if there is none
};
