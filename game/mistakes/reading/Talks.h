#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/data/Variables.h"

namespace Vek {
class Action;
class ButtonDialog;
class Conversation;
}

// What is known of a conversation as it is written. What its answers run is in Runs.h.

/// Whether the action shows the answer or hides it; nothing if it isn't about it. One that names no conversation may mean any.
std::optional<bool> Shows(const Vek::Action& action, const Vek::ButtonDialog& answer,
                          const Vek::Conversation& talk);

// A conversation appears on the wheel, unless a list sets one of four variables before it asks: for a question, for sentences,
// for a message or for a lock. Here that variable stands for the form, and 0 for the wheel.
constexpr int wheel = 0;
constexpr int forms[] = {Variable::ConversationQuestionFlag, Variable::ConversationSentenceFlag,
                         Variable::ConversationSystemWindowFlag,
                         Variable::ConversationNumlockFlag};  // if several are on, the first one counts
/// Two more variables have the text above the answers.
constexpr int textOfQuestion = 75, textOfMessage = 77;

bool IsForm(int variableID);
bool IsTextOfForm(int variableID);
/// The variable with the text above the answers in this form; 0 if there is none.
int TextOfForm(int form);
/// Whether a list sets this variable that asks it, so that it appears in another form.
bool IsAskedWith(int variableID, const Vek::Conversation& talk);
/// The option whose list runs after a right sentence, "OK", or a wrong one, "NG"; null if there is none.
const Vek::ButtonDialog* ResultOf(const Vek::Conversation& talk, std::string_view result);
/// Whether it is one of these two.
bool IsResult(const Vek::ButtonDialog& answer);
/// Whether a lock can open by it.
bool IsNumberOfLock(const std::string& label);
/// Whether it asks for a number, rather than for a year.
bool IsLock(const Vek::Conversation& talk);
