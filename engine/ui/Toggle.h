#pragma once
#include "engine/frame/Event.h"
#include "engine/ui/Selectable.h"

namespace Engine {

/// Of the toggles that name it, at most one is on.
class ToggleGroup : public Component {
public:
    COMPONENT(ToggleGroup)
    FIELD(bool, allowsNone, false);
};

/// On or off. What is written into `isOn` shows, and tells nobody; change() does tell.
class Toggle : public Selectable, public ClickTarget, public SubmitTarget {
public:
    COMPONENT(Toggle)
    FIELD(bool, isOn, false);
    FIELD(Ref<Graphic>, mark);     // seen while it is on
    FIELD(Ref<Graphic>, caption);  // has another shade then
    FIELD(Colour, captionOn);
    FIELD(Ref<ToggleGroup>, group);

    Event<bool> onChanged;
    void change(bool on);
    /// Hears the present value at once, and then every change.
    void observe(Object* owner, std::function<void(bool)> listener);

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    void press();
    void switchOthersOff();
    bool wasOn = false;
};

}
