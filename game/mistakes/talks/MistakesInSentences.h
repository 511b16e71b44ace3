#pragma once
#include <string>

class ConversationManager_Modify;
struct TextBoxes;

namespace Vek {
class Conversation;
}

/// Finds sentences with blanks that nobody can fill, or that players can't read. Without a menu it isn't known how many there
/// is room for.
void TellMistakesOfSentences(const Vek::Conversation& conversation, const ConversationManager_Modify* menu,
                             const TextBoxes& boxes, const std::string& place);
