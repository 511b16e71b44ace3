#pragma once
#include "engine/ui/Image.h"
#include "game/input/InputSourceSeeker.h"

/// Knows what the buttons of the device in hand look like.
class ButtonGlyphs : public Engine::Component {
public:
    using Sprites = std::vector<Engine::Ref<Engine::Sprite>>;
    using Images = std::vector<Engine::Ref<Engine::Image>>;

    FIELD(Sprites, _keyboardImages);
    FIELD(Sprites, _switchImages);
    FIELD(Sprites, _XInputImages);
    FIELD(Sprites, _PSImages);
    FIELD(Sprites, _PS4ImagesAsNeeded);  // none: as on the newer one

    /// Each picture gets the sprite at its place; one without keeps what it shows.
    static void ApplyTo(const Images& images, const Sprites& sprites);

protected:
    static constexpr InputSourceType pointer = InputSourceType::MouseOrTap;
    const Sprites& GlyphsOf(InputSourceType source) const;
};
