#pragma once
#include <string_view>

#include "engine/ui/RectTransform.h"

// Small parts of the screens that take something apart.

/// Moves its canvas in front of everything else, or behind it.
class JoSortingChange : public Engine::Component {
public:
    COMPONENT(JoSortingChange)
    void ChangeFront() { Change("Front"); }
    void ChangeBack() { Change("Back"); }

private:
    void Change(std::string_view layer) const;
};

/// Slides its panel vertically to the middle.
class JoView : public Engine::Component {
public:
    COMPONENT(JoView)
    using NeedsTransform = Engine::RectTransform;
    void MoveCenter();
};
