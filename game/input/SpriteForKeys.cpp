#include "game/input/SpriteForKeys.h"

void SpriteForKeys::onStart() {
    const auto* image = get<Engine::Image>();
    if (!image) return;
    otherSprite = image->sprite;
    InputSourceSeeker::OnInputSourceChanged.add(this, &SpriteForKeys::Show);
    Show(InputSourceSeeker::CurrentInputSource(), InputSourceType::MouseOrTap);
}

void SpriteForKeys::Show(InputSourceType source, InputSourceType /*previous*/) {
    get<Engine::Image>()->sprite = source == InputSourceType::MouseOrTap ? otherSprite : sprite;
}
