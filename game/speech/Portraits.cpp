#include "game/speech/Portraits.h"

#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/glasses/PlayerSense.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/PortraitMouth.h"
#include "vekworks/character/Char.h"

using namespace Engine;
using Vek::Char;

Tween ShadeTo(Image& picture, Colour to, float seconds) {
    return tween<&Material::tint>(picture.ownMaterial(), to, seconds);
}

void Express(Animator& animator, const std::string& expression) {
    // The trigger of an expression that is already shown would stay set and override the next one.
    if (!animator.controller() || trimmed(expression).empty() || animator.present().name == expression) return;
    animator.setTrigger(expression);
    animator.step(0);  // of several expressions at once, the last one counts
}

void Dress(Image& picture, Char& character, const std::string& anime) {
    const auto* look = character.get<CharDialogAnimationItem>();
    auto* animator = picture.get<Animator>();
    if (auto* mouth = picture.object().getBelow<PortraitMouth>(true)) mouth->SetOwner(look);
    if (!look) {
        if (animator) animator->setController(nullptr);  // otherwise it would still show the previous character
        picture.sprite = character.GetPortraitSprite();
        return;
    }
    picture.sprite = look->CurrentCharPortraitGraphic();
    if (!animator) return;
    animator->setController(look->CurrentCharPortraitAnimator());
    if (!animator->controller()) return;
    if (const auto* sense = character.get<PlayerSense>()) {
        animator->setFloat("glass_on", sense->nowSense ? 1 : 0);
        animator->setFloat("glass_off", sense->nowSense ? 0 : 1);
    }
    const bool hasLighter = character.get<CharSense>();
    animator->setFloat("zippo_on", hasLighter ? 1 : 0);
    animator->setFloat("zippo_off", hasLighter ? 0 : 1);
    Express(*animator, anime);
}

// ---- Places

Portrait::Portrait(Image* image) : image(image), x(image ? image->rectTransform().anchoredPosition().x : 0) {}

void Portrait::MoveTo(float place, Ease ease, float later) {
    x = place;
    slide.kill();
    if (image) slide = anchorTo<0>(image->rectTransform(), x, slideTime).ease(ease).delay(later);
}

void Portrait::FadeTo(float alpha, float later) {
    fading.kill();
    if (auto* group = image ? image->get<CanvasGroup>() : nullptr)
        fading = fadeTo(*group, alpha, slideTime).delay(later);
}

void Portrait::StandAside(float distance) {
    slide.kill();
    if (!image) return;
    RectTransform& rect = image->rectTransform();
    rect.setAnchoredPosition({x + distance, rect.anchoredPosition().y});
}

void Portrait::Arrive() const {
    slide.complete();
    fading.complete();
}
