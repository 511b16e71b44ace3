#pragma once

namespace Engine {
class Label;
}

/// Whether the current language is written from right to left. Texts have a separate label for that.
bool IsReadFromRight();
/// Returns the label for the current language, and shows only that one. If it is missing, the other is used.
Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR);
