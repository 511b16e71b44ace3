#pragma once
class OwnTexts;
struct OpenScene;
struct TextBoxes;

/// Checks the conversations that lists ask, each in the form in which it appears.
void TellMistakesOfForms(const OpenScene& scene, const TextBoxes& boxes, OwnTexts& texts);
