#pragma once
#include <vector>

#include "engine/motion/AnimationController.h"
#include "engine/picture/Sprite.h"
#include "engine/scene/Component.h"

/// A picture of somebody, and mouths to lie over it while they speak, from a little open to wide.
struct SpeakingFace {
    FIELD(Engine::Ref<Engine::Sprite>, face);
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, mouths);
};

/// A character's look in the portrait window. The controller has a trigger for each expression.
class CharDialogAnimationItem : public Engine::Component {
public:
    COMPONENT(CharDialogAnimationItem)
    FIELD(Engine::Ref<Engine::Sprite>, charPortraitGraphic);
    FIELD(Engine::Ref<Engine::AnimationController>, charPortraitAnimator);
    FIELD(Engine::Ref<Engine::Sprite>, newCharPortraitGraphic);
    FIELD(Engine::Ref<Engine::AnimationController>, newCharPortraitAnimator);
    FIELD(bool, useNewAssets);  // takes the two above instead of the first two
    FIELD(std::vector<SpeakingFace>, speakingFaces);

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
