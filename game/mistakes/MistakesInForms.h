#pragma once
#include <set>

#include "game/mistakes/MistakesInAnswers.h"
#include "game/mistakes/Runs.h"

namespace Vek {
class ActionConversation;
}

/// Whether conversations appear in another form once it is set.
bool IsForm(int variableID);
/// Whether players read the variable above the answers.
bool IsTextOfForm(int variableID);

/// Checks the conversations that lists ask, each in the form in which it appears.
class MistakesInForms {
public:
    MistakesInForms(const TextBoxes& boxes, OwnTexts& texts) : boxes(boxes), answers(boxes, texts) {}
    /// Follows the list, and what it runs.
    void Read(const List& list);

private:
    struct Next;
    std::optional<Next> After(const List& list, int i, Next next);
    void ReadTalk(const Vek::ActionConversation& action, const Next& next, const std::string& place);
    void Read(const Vek::Conversation& talk, int form, const Vek::ActionConversation& action,
              const std::string& place);

    const TextBoxes& boxes;
    const MistakesInAnswers answers;
    std::set<std::pair<const Vek::Conversation*, int>> read;  // with their forms
};
