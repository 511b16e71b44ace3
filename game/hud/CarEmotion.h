#pragma once
#include "engine/picture/Sprite.h"
#include "engine/ui/Image.h"

/// Shows a character's emotion as an icon, on the image of its object.
class CarEmotion : public Engine::Component {
public:
    COMPONENT(CarEmotion)
    struct CarEmotionPair {
        FIELD(std::string, key);
        FIELD(Engine::Ref<Engine::Sprite>, value);
    };
    FIELD(std::vector<CarEmotionPair>, spriteList);

    /// An unknown token changes nothing.
    void Change(const std::string& token) {
        auto* image = get<Engine::Image>();
        for (const CarEmotionPair& pair : spriteList)
            if (image && pair.key == token) image->sprite = pair.value;
    }
};

/// The icons for the player and the other character, on screens that have them.
class CarEmotionChange : public Engine::Component {
public:
    COMPONENT(CarEmotionChange)
    FIELD(Engine::Ref<CarEmotion>, char_player);
    FIELD(Engine::Ref<CarEmotion>, char_other);

    void SetAnimation(bool isPlayer, const std::string& token) {
        if (CarEmotion* shown = isPlayer ? char_player : char_other) shown->Change(token);
    }
};
