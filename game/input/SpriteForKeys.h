#pragma once
#include "engine/ui/Image.h"
#include "game/input/InputSourceSeeker.h"

/// Gives its picture another sprite while the player uses keys or a pad: a button that stands out for a finger would
/// pass for the selected one.
class SpriteForKeys : public Engine::Component {
public:
    COMPONENT(SpriteForKeys)
    FIELD(Engine::Ref<Engine::Sprite>, sprite);

    void onStart() override;

private:
    void Show(InputSourceType source, InputSourceType previous);
    Engine::Ref<Engine::Sprite> otherSprite;
};
