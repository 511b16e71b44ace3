#include "engine/ui/Toggle.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"

namespace Engine {

/// Of its group, also on closed pages: what is chosen meanwhile is still chosen when these open.
std::vector<Ref<Toggle>> Toggle::others() const {
    std::vector<Ref<Toggle>> found;
    if (!group) return found;
    for (Toggle* other : Scenes::findAll<Toggle>(true))
        if (other != this && other->group == group) found.emplace_back(other);
    return found;
}

/// Of several that are on from the start, the first stays so. Code may choose another one as the page opens.
void Toggle::onCreated() {
    isOn = wasOn = isOn && std::ranges::none_of(others(), [](const auto& other) { return other->wasOn; });
}

void Toggle::switchOthersOff() {
    for (const auto& other : others())
        if (other && isOn) other->change(false);
}

void Toggle::change(bool on) {
    if (isOn == on) return;
    wasOn = isOn = on;
    const Ref<Toggle> self = this;
    if (on) switchOthersOff();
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
    if (std::exchange(wasOn, isOn) != isOn && isOn) switchOthersOff();
    if (mark) mark->shade.a = isOn ? 1 : 0;
    if (caption) caption->shade = isOn ? captionOn : Colour();
}

}
