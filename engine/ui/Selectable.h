#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

class Selectable;

/// Where the selection moves from a control. Neighbours are used only in Explicit mode, but can always be read.
struct Navigation {
    INNER_ENUMERATION(Mode, None, Automatic, Explicit)
    FIELD(Mode, mode, Mode::Automatic);  // None: it cannot be selected by pointer or navigation
    FIELD(Ref<Selectable>, left);
    FIELD(Ref<Selectable>, right);
    FIELD(Ref<Selectable>, up);
    FIELD(Ref<Selectable>, down);
    Selectable* to(Direction direction) const;
};

/// The base of all controls: they can be switched off, selected and navigated, and show their state.
class Selectable : public Component, public PressTarget, public SelectionTarget, public MoveTarget {
public:
    COMPONENT(Selectable)
    using NeedsTransform = RectTransform;

    struct Colours {  // multiplied with the colour of the graphic
        FIELD(Colour, normal);
        FIELD(Colour, highlighted, 0.9f, 0.9f, 0.9f);
        FIELD(Colour, pressed, 0.7f, 0.7f, 0.7f);
        FIELD(Colour, selected, 0.9f, 0.9f, 0.9f);
        FIELD(Colour, disabled, 0.6f, 0.6f, 0.6f, 0.5f);
        FIELD(float, fadeTime, 0.1f);
    };
    struct Sprites {  // replace the sprite of an image; null keeps it
        FIELD(Ref<Sprite>, highlighted);
        FIELD(Ref<Sprite>, pressed);
        FIELD(Ref<Sprite>, selected);
        FIELD(Ref<Sprite>, disabled);
    };

    FIELD(bool, interactable, true);
    FIELD(Ref<Graphic>, graphic);  // shows the state; by default the one on its own object
    FIELD(Colours, colours);
    FIELD(Sprites, sprites);
    FIELD(Navigation, navigation);

    bool isInteractable() const;  // depends on all groups around it too
    bool isSelected() const;
    void select();
    /// The control in that direction; null if there is none.
    Selectable* neighbour(Direction direction) const;

    /// Updates how its state looks. Called by its canvas before each frame is drawn.
    virtual void show(bool groupsInteractable);

    void onPointerDown(PointerEvent& event) override;
    void onMove(Direction direction) override;

    // A subclass that overrides these must call them.
    void onEnabled() override;
    void onDisabled() override;

protected:
    /// Looks pressed for a moment, for example when a key has submitted it.
    void flash();
    /// For a control that has nothing to cancel: leaves it to what lies around, such as its page.
    void passCancelOn() const;

private:
    enum class State : uint8_t { None, Normal, Highlighted, Pressed, Selected, Disabled };
    State state(bool groupsInteractable) const;

    State shown = State::None;
    double flashEnd = 0;
    Tween fade;
};

}
