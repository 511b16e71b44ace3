#pragma once
#include <functional>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

/// Lets speech advance by itself. Its fields are authored as those of the component that has it.
class AutoButton {
public:
    /// Of the sprites, this one is for on, and the next one for off.
    explicit AutoButton(size_t onSprite) : onSprite(onSprite) {}
    FIELD(Engine::Ref<Engine::Button>, autoButton);
    FIELD(Engine::Ref<Engine::Image>, autoIcon);
    FIELD(Engine::Ref<Engine::Image>, autoText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, autoCanvasGroup);
    FIELD(Engine::Ref<Engine::SceneObject>, autoName);  // shown while it is on
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, iconImages);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, textImages);

    /// Clicks change the player's setting while they are allowed. Then it calls this.
    void Listen(Engine::Component& owner, std::function<bool()> isAllowed, std::function<void()> onChange) const;
    void ShowAuto() const;
    static bool IsOn();

protected:
    void ShowSprites(Engine::Image* icon, Engine::Image* text, size_t sprite) const;

private:
    size_t onSprite;
};
