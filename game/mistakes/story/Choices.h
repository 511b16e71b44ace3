#pragma once
#include "game/mistakes/reading/Components.h"
#include "game/mistakes/story/Story.h"

namespace Vek {
class ButtonDialog;
class Conversation;
class Hotspot;
}

/// What players can choose in a scene, and its lists can change.
struct Choices {
    Choices() = default;  // those of no scene
    Choices(const Components& components, Story& story);

    std::map<const Vek::Hotspot*, Thing> hotspots;
    std::map<std::pair<const Vek::Conversation*, const Vek::ButtonDialog*>, Thing> answers;
    std::map<const Vek::Conversation*, Story::Moment> talks;  // when they are asked
};
