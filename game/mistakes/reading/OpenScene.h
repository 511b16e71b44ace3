#pragma once
#include <string>

#include "game/mistakes/reading/Components.h"
#include "game/mistakes/reading/Course.h"

namespace Vek {
class SceneSettings;
}

/// The open scene, as all checks read it.
struct OpenScene {
    explicit OpenScene(bool isWholeCase);

    template <class Kind>
    std::vector<Kind*> All() const {
        return AllOf<Kind>(components);
    }

    const bool isWholeCase;  // else somebody plays, and the scene may have just been begun
    const std::string name;
    const bool isRoom;  // in which players search
    const Components components;
    const std::vector<Vek::ActionList*> lists;  // its own
    const ListFiles files;                      // those that are files, and read as such
    const Course course;                        // everything that can happen there
    const Vek::SceneSettings* const settings;   // null if it has none
};
