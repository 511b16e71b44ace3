#pragma once
#include "engine/ui/RectTransform.h"

/// On a screen's rectangle: lines without portraits appear there while the screen is open, not over what they are
/// about.
class SpeechPlace : public Engine::Component {
public:
    COMPONENT(SpeechPlace)
    /// Moves a line's box there. False if no such screen is open.
    static bool Take(Engine::RectTransform& box);
};
