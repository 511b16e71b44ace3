#include "game/input/ButtonGlyphs.h"

#include <algorithm>

void ButtonGlyphs::ApplyTo(const Images& images, const Sprites& sprites) {
    for (size_t i = 0; i < std::min(images.size(), sprites.size()); ++i)
        if (images[i]) images[i]->sprite = sprites[i];
}

const ButtonGlyphs::Sprites& ButtonGlyphs::GlyphsOf(InputSourceType source) const {
    switch (source) {
        case InputSourceType::Keybord:
            return _keyboardImages;
        case InputSourceType::NintndoSwitchController:
            return _switchImages;
        case InputSourceType::SonyPS4Controller:
            return _PS4ImagesAsNeeded.empty() ? _PSImages : _PS4ImagesAsNeeded;
        case InputSourceType::SonyPS5Controller:
            return _PSImages;
        default:
            return _XInputImages;
    }
}
