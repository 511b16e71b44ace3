#pragma once
#include <string>

namespace Engine {
class Sprite;
}

namespace Vek {

class SaveFile;

/// What lists tell of a save, in the present language.
struct SaveSummary {
    std::string title;     // "Waiting room · The missing stop"; without a place, what it is called
    std::string name;      // "Save 3", if that isn't the title
    std::string date;      // "12/31/2026 1:05 AM"
    std::string progress;  // "★ 2/5"
    /// One of the settings' savePictures.
    Engine::Sprite* picture = nullptr;

    explicit SaveSummary(const SaveFile& file);
    explicit SaveSummary(std::string title, Engine::Sprite* picture = nullptr);
    /// For as many labels, in the order above: what has none of its own is added to the name, or to the title.
    SaveSummary In(size_t labels) const;
    /// "Waiting room · The missing stop\nSave 3  ★ 2/5 (12/31/2026 1:05 AM)"
    std::string Joined() const { return In(1).title; }
};

}
