#pragma once
#include "engine/motion/AnimationController.h"
#include "engine/picture/Sprite.h"
#include "engine/scene/Component.h"

/// A character's look in the portrait window. The controller has a trigger for each expression.
class CharDialogAnimationItem : public Engine::Component {
public:
    COMPONENT(CharDialogAnimationItem)
    FIELD(Engine::Ref<Engine::Sprite>, charPortraitGraphic);
    FIELD(Engine::Ref<Engine::AnimationController>, charPortraitAnimator);
    FIELD(Engine::Ref<Engine::Sprite>, newCharPortraitGraphic);
    FIELD(Engine::Ref<Engine::AnimationController>, newCharPortraitAnimator);
    FIELD(bool, useNewAssets);

    Engine::Sprite* CurrentCharPortraitGraphic() const {
        return useNewAssets ? newCharPortraitGraphic : charPortraitGraphic;
    }
    Engine::AnimationController* CurrentCharPortraitAnimator() const {
        return useNewAssets ? newCharPortraitAnimator : charPortraitAnimator;
    }
};

/// Marks a character who carries the lighter.
class CharSense : public Engine::Component {
public:
    COMPONENT(CharSense)
};
