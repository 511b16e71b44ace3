#pragma once

namespace Engine {
class Label;
}

/// Texts have a label of their own for the language that is read from the right.
bool IsReadFromRight();
/// Of the two, the one for the present language, which is then the one to be seen. Where that language has none, the
/// other serves it too.
Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR);
