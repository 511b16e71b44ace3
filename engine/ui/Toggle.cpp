#include "engine/ui/Toggle.h"

#include "engine/ui/Button.h"

namespace Engine {

namespace {
std::vector<Toggle*> toggles;  // enabled ones
}

void Toggle::onEnabled() {
    Selectable::onEnabled();
    toggles.push_back(this);
}

void Toggle::onDisabled() {
    Selectable::onDisabled();
    std::erase(toggles, this);
}

void Toggle::switchOthersOff() {
    const std::vector<Ref<Toggle>> present(toggles.begin(), toggles.end());
    for (const auto& other : present)
        if (other && other != this && other->group == group && isOn) other->change(false);
}

void Toggle::change(bool on) {
    if (isOn == on) return;
    wasOn = isOn = on;
    const Ref<Toggle> self = this;
    if (on && group) switchOthersOff();
    if (self && isOn == on) onChanged.raise(on);
}

void Toggle::observe(Object* owner, std::function<void(bool)> listener) {
    onChanged.add(owner, listener);
    listener(isOn);
}

void Toggle::press() {
    if (!isInteractable()) return;
    if (!(isOn && group && !group->allowsNone)) change(!isOn);
    Button::onAnyClick.raise();
}

void Toggle::onPointerClick(PointerEvent& event) {
    if (event.button == 0) press();
}

void Toggle::onSubmit() {
    flash();
    press();
}

void Toggle::show(bool groupsInteractable) {
    Selectable::show(groupsInteractable);
    if (std::exchange(wasOn, isOn) != isOn && isOn && group) switchOthersOff();
    if (mark) mark->shade.a = isOn ? 1 : 0;
    if (caption) caption->shade = isOn ? captionOn : Colour();
}

}
