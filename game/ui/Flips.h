#pragma once
#include "engine/scene/Transform.h"
#include "vekworks/character/CharEnumerations.h"

namespace Vek {
class Char;
}

/// Keeps an object upright although its parent turns.
class SpriteRotateHosei : public Engine::Component {
public:
    COMPONENT(SpriteRotateHosei)
    static constexpr int order = 1000;  // after all others
    void onAfterFrame() override { transform().setLocalRotation({1, 0, 0, 0}); }
};

/// Mirrors an object when its character looks to the other side. When the character faces forwards or backwards,
/// nothing changes.
class Rym_FrameFlip : public Engine::Component {
public:
    COMPONENT(Rym_FrameFlip)
    FIELD(Engine::Ref<Vek::Char>, character);
    FIELD(Engine::Ref<Engine::Transform>, transformToFlip);
    FIELD(Vek::Vek_2DFrameFlipping, frameFlipping, Vek::Vek_2DFrameFlipping::None);
    FIELD(float, topAngleFreedom);  // how many degrees to each side count as forwards or backwards
    void onFrame() override;
};

/// Mirrors the image on its object.
class ImageFlip : public Engine::Component {
public:
    COMPONENT(ImageFlip)
    FIELD(bool, m_isHorizontal);
    FIELD(bool, m_isVertical);
    void onFrame() override { Flip(m_isHorizontal, m_isVertical); }
    void onDisabled() override { Flip(false, false); }

private:
    void Flip(bool horizontally, bool vertically);
};
