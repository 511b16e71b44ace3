#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

/// A photo on the research board or among the people, with a button directly below it. Its CanvasGroup hides it until
/// the player has found something that belongs to it. Without a group, it is always visible.
class DocPhoto : public Engine::Component {
public:
    /// The photo that this button opens. Null for other buttons.
    static const DocPhoto* Of(const Engine::Selectable* button);

    void SetVisible(bool visible);
    Engine::Tween FadeIn();
    bool IsVisible() const { return isVisible; }
    bool CanOpen() const { return isVisible && !fading.isAlive(); }

private:
    bool isVisible = true;  // also while it fades in
    Engine::Tween fading;
};
