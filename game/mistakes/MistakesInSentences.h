#pragma once
#include <string>
#include <string_view>

class ConversationManager_Modify;
struct TextBoxes;

namespace Vek {
class ButtonDialog;
class Conversation;
}

/// The option whose list runs after a right sentence, "OK", or a wrong one, "NG"; null if there is none.
const Vek::ButtonDialog* ResultOf(const Vek::Conversation& conversation, std::string_view result);
/// Finds sentences with blanks that nobody can fill, or that players can't read. Without a menu it isn't known how many there
/// is room for.
void TellMistakesOfSentences(const Vek::Conversation& conversation, const ConversationManager_Modify* menu,
                             const TextBoxes& boxes, const std::string& place);
