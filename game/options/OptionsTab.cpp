#include "game/options/OptionsTab.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/common/Show.h"

using namespace Engine;

void TabElement::Active() const {
    for (const auto& object : objects) {
        if (auto* page = object ? object->get<CanvasGroup>() : nullptr) {
            Tweens::kill(page);
            page->alpha = 1;
            page->interactable = true;
        }
        Show(object, true);
    }
}

void TabElement::Disable() const {
    for (const auto& object : objects)
        if (auto* page = object && object->isActive() ? object->get<CanvasGroup>() : nullptr) {
            page->interactable = false;  // its focus stays until the next page gets it
            fadeTo(*page, 0, 0.1f).unscaled().onEnd([page] { page->object().setActive(false); });
        } else {
            Show(object, false);
        }
}

void OptionsTab::onStart() {
    for (size_t index = 0; index < _buttons.size(); ++index)
        if (_buttons[index])
            Stream(_buttons[index]->onClick).throttle(0.3, Time::real).listen(this, [this, index] {
                TransitionTab(int(index));
            });
    TransitionTab(0);
}

void OptionsTab::TransitionTab(int index) {
    if (index < 0 || size_t(index) >= _tabElements.size()) return;
    SelectTabColor(index);
    for (const TabElement& element : _tabElements) element.Disable();
    _tabElements[size_t(index)].Active();
    _currentIndex = index;
}

void OptionsTab::SelectTabColor(int index) const {
    for (size_t at = 0; at < _buttons.size(); ++at) {
        if (!_buttons[at]) continue;
        const Colour colour = int(at) == index ? Colour(1, 1, 1) : Colour(0.5f, 0.5f, 0.5f);
        for (Label* text : _buttons[at]->object().getAllBelow<Label>(true)) text->colour = colour;
        const auto& own = _buttons[at]->graphic;
        if (Graphic* image = own ? own.get() : _buttons[at]->get<Graphic>()) image->colour = colour;
    }
}
