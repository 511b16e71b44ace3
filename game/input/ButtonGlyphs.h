#pragma once
#include "engine/ui/Image.h"
#include "game/input/InputSourceSeeker.h"

/// Shows the button symbols of the device in use.
class ButtonGlyphs : public Engine::Component {
public:
    using Sprites = std::vector<Engine::Ref<Engine::Sprite>>;
    using Images = std::vector<Engine::Ref<Engine::Image>>;

    FIELD(Sprites, _keyboardImages);
    FIELD(Sprites, _switchImages);
    FIELD(Sprites, _XInputImages);
    FIELD(Sprites, _PSImages);
    FIELD(Sprites, _PS4ImagesAsNeeded);  // if empty, those above are used

    /// Gives each picture the sprite with the same index; without one, it keeps its own.
    static void ApplyTo(const Images& images, const Sprites& sprites);

protected:
    static constexpr InputSourceType pointer = InputSourceType::MouseOrTap;
    const Sprites& GlyphsOf(InputSourceType source) const;
};
