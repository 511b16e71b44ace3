#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Marks a control that overlaps speech. Tapping it doesn't skip the line.
class SubtitlesUIButton : public Engine::Component {
public:
    COMPONENT(SubtitlesUIButton)
};

}
