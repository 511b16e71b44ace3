#pragma once
struct OpenScene;

/// Checks what can be checked without knowing how conversations will be shown: time to answer, and answers that players never
/// see.
void TellMistakesOfConversations(const OpenScene& scene);
