#pragma once
#include <optional>

#include "engine/core/Ref.h"
#include "engine/motion/Tween.h"

namespace Engine {
class SceneObject;
class Sprite;
class SpriteRenderer;
}
namespace Vek {
class Hotspot;
}

/// The icon at a hotspot's object. There is at most one. Without a picture of its own it tells what the hotspot's button
/// does.
class TargetIcon {
public:
    Engine::Ref<Engine::SceneObject> bufferObject;  // the one currently visible, or the person who has it
    Engine::SceneObject* Icon() const;              // the one currently visible

    void ShowIcon(const Vek::Hotspot& hotspot);
    /// Shows what using it does now. A pale icon has nothing new to tell.
    void Paint(const Vek::Hotspot& hotspot, bool isPale);
    void FadeIcon();
    void HideBufferObjectIfExist();

private:
    void PaintUse(const Vek::Hotspot& hotspot);
    void RestorePicture();
    Engine::SpriteRenderer* Picture() const;

    std::optional<Engine::Ref<Engine::Sprite>> ownSprite;  // while it shows another one; may be none
    Engine::Tween fading;
};
