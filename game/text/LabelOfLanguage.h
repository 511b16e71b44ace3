#pragma once

namespace Engine {
class Label;
}

/// Whether the current language is written from right to left. Texts have a separate label for that.
bool IsReadFromRight();
bool IsReadFromRight(int language);  // the same for this one
/// The part for the current language: the second one in right-to-left languages, if there is one.
template <class Part, class PartAR>
Part OfLanguage(const Part& part, const PartAR& partAR) {
    if (IsReadFromRight() && partAR) return partAR;
    return part;
}
/// Returns the label for the current language, and shows only that one. If it is missing, the other is used.
Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR);
