#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

/// A photo on the research board or among the people, with a button directly below it. Its CanvasGroup hides it until
/// the player has found something that belongs to it. Without a group, it is always visible.
class DocPhoto : public Engine::Component {
public:
    using Way = Engine::Ref<Engine::Selectable> Engine::Navigation::*;
    /// Whether this button opens a photo now.
    static bool IsSelectableInteractable(const Engine::Selectable* button);
    /// The button that keys lead to from here, past photos that can't be opened yet. Null if none follows.
    static Engine::Selectable* Next(const Engine::Selectable* from, Way way);
    /// The nearest one within 60 degrees of the direction whose photo can be opened. Null if there is none.
    static Engine::Selectable* FindInteractableButton(const Engine::Selectable& current, Engine::Vector2 direction);
    /// The button itself if its photo can be seen, or else the first one beside it that opens a photo now.
    static Engine::Selectable* GetVisibleButton(Engine::Selectable* button);

    void SetVisible(bool visible);
    void FadeIn();
    bool IsVisible() const { return isVisible; }
    bool CanOpen() const { return isVisible && !fading.isAlive(); }

private:
    bool isVisible = true;  // also while it fades in
    Engine::Tween fading;
};
