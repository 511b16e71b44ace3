#pragma once

namespace Vek {
class Conversation;
}

/// Choices with "bounce" in their text set a scene variable. For example, in the conversation "Conversation: Door"
/// it is "Door_3" if the game's variable 1 is 3.
void RememberChoice(Vek::Conversation* conversation, int optionID);
