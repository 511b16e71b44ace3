#include "game/ui/SmallParts.h"

#include "engine/frame/Loop.h"

void BuildVersion::onStart() {
    if (auto* label = get<Engine::Label>()) label->text = Engine::Loop::version();
}

void UIButtonChoose::show() {
    if (auto* image = button ? button->get<Engine::Image>() : nullptr) image->sprite = isChoosen ? selected : normal;
    if (text) text->colour = isChoosen ? Engine::Colour(0.5f, 0.5f, 0.5f) : Engine::Colour(1, 1, 1);
}
