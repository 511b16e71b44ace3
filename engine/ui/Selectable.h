#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

class Selectable;

/// Where the selection goes from a control. Neighbours count in Explicit mode alone, but can always be read.
struct Navigation {
    INNER_ENUMERATION(Mode, None, Automatic, Explicit)
    FIELD(Mode, mode, Mode::Automatic);  // None: it cannot be selected by pointer or moves
    FIELD(Ref<Selectable>, left);
    FIELD(Ref<Selectable>, right);
    FIELD(Ref<Selectable>, up);
    FIELD(Ref<Selectable>, down);
};

/// What all controls have in common: they can be switched off, selected, and left by moves, and they show their
/// state.
class Selectable : public Component,
                   public PressTarget,
                   public HoverTarget,
                   public SelectionTarget,
                   public MoveTarget {
public:
    COMPONENT(Selectable)
    using NeedsTransform = RectTransform;

    struct Colours {  // what the graphic's own colour is multiplied by
        FIELD(Colour, normal);
        FIELD(Colour, highlighted, 0.9f, 0.9f, 0.9f);
        FIELD(Colour, pressed, 0.7f, 0.7f, 0.7f);
        FIELD(Colour, selected, 0.9f, 0.9f, 0.9f);
        FIELD(Colour, disabled, 0.6f, 0.6f, 0.6f, 0.5f);
        FIELD(float, fadeTime, 0.1f);
    };
    struct Sprites {  // in place of an image's own; none leaves that
        FIELD(Ref<Sprite>, highlighted);
        FIELD(Ref<Sprite>, pressed);
        FIELD(Ref<Sprite>, selected);
        FIELD(Ref<Sprite>, disabled);
    };

    FIELD(bool, interactable, true);
    FIELD(Ref<Graphic>, graphic);  // that shows its state; the one on its own object unless another is named
    FIELD(Colours, colours);
    FIELD(Sprites, sprites);
    FIELD(Navigation, navigation);

    bool isInteractable() const;  // itself, and all groups around it
    bool isSelected() const;
    void select();
    /// Where a move leads; none if nowhere.
    Selectable* neighbour(Direction direction) const;

    /// Shows its present state; by its canvas, before each picture.
    virtual void show(bool groupsInteractable);

    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onPointerEnter(PointerEvent&) override { isHovered = true; }
    void onPointerExit(PointerEvent&) override { isHovered = false; }
    void onMove(Direction direction) override;

    // A class that has these callbacks of its own calls these too.
    void onEnabled() override;
    void onDisabled() override;

protected:
    /// Looks pressed for a moment, as when a key has submitted it.
    void flash();

private:
    enum class State : uint8_t { None, Normal, Highlighted, Pressed, Selected, Disabled };
    State state(bool groupsInteractable) const;

    State shown = State::None;
    bool isPressed = false, isHovered = false;
    double flashEnd = 0;
    Tween fade;
};

}
