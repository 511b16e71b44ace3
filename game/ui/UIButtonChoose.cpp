#include "game/ui/UIButtonChoose.h"

void UIButtonChoose::Show() {
    if (auto* image = button ? button->get<Engine::Image>() : nullptr)
        image->sprite = isChoosen ? selected : normal;
    if (text) text->colour = isChoosen ? Engine::Colour(0.5f, 0.5f, 0.5f) : Engine::Colour(1, 1, 1);
}
