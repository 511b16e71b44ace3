#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Marks a control that lies over speech: a tap on it does not skip the line.
class SubtitlesUIButton : public Engine::Component {
public:
    COMPONENT(SubtitlesUIButton)
};

}
