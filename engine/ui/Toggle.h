#pragma once
#include "engine/frame/Event.h"
#include "engine/ui/Selectable.h"

namespace Engine {

/// At most one of the toggles that refer to it is on.
class ToggleGroup : public Component {
public:
    COMPONENT(ToggleGroup)
    FIELD(bool, allowsNone, false);  // if not, the player can't switch the last one off
};

/// An on/off switch. Setting `isOn` updates the display without an event; change() raises the event.
class Toggle : public Selectable, public ClickTarget, public SubmitTarget {
public:
    COMPONENT(Toggle)
    FIELD(bool, isOn, false);
    FIELD(Ref<Graphic>, mark);     // visible while it is on
    FIELD(Ref<Graphic>, caption);  // has another shade while it is on
    FIELD(Colour, captionOn);
    FIELD(Ref<ToggleGroup>, group);

    Event<bool> onChanged;
    void change(bool on);
    /// Calls the listener with the current value at once, then at every change.
    void observe(Object* owner, std::function<void(bool)> listener);

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
    void onCreated() override;  // a subclass that overrides it must call it

private:
    std::vector<Ref<Toggle>> others() const;
    void press();
    void switchOthersOff();
    bool wasOn = false;  // as the others of its group know it
};

}
