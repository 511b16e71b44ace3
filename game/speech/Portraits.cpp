/*
 * Dresses a portrait image for a character and moves, fades and tints it with tweens. The field x
 * is the place where the picture belongs, not where it is just now: MoveTo() changes x at once and
 * lets the image follow, while StandAside() shifts only the image. A later move therefore starts
 * from the shifted spot and still ends at x. Slide, fade and shade are separate, so replacing one
 * leaves the other two running.
 */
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

Portrait::Portrait(Image* image) : image(image), x(image ? image->rectTransform().anchoredPosition().x : 0) {}

// ---- Who is seen

void Portrait::Dress(Char& character, const std::string& anime) const {
    const auto* look = character.get<CharDialogAnimationItem>();
    if (auto* mouth = image->object().getBelow<PortraitMouth>(true)) mouth->SetOwner(look);
    image->sprite = look ? look->CurrentCharPortraitGraphic() : character.GetPortraitSprite();
    image->setEnabled(image->sprite);  // without one, it would be a coloured rectangle
    auto* animator = image->get<Animator>();
    if (!animator) return;
    // Without a look of its own the character gets no controller, so neither the parameters below
    // nor the expression are applied.
    animator->setController(look ? look->CurrentCharPortraitAnimator() : nullptr);
    if (!animator->controller()) return;
    if (const auto* sense = character.get<PlayerSense>()) {
        animator->setFloat("glass_on", sense->nowSense ? 1 : 0);
        animator->setFloat("glass_off", sense->nowSense ? 0 : 1);
    }
    const bool hasLighter = character.get<CharSense>();
    animator->setFloat("zippo_on", hasLighter ? 1 : 0);
    animator->setFloat("zippo_off", hasLighter ? 0 : 1);
    Express(anime);
}

void Portrait::Express(const std::string& expression) const {
    auto* animator = image->get<Animator>();
    if (!animator || !animator->controller() || trimmed(expression).empty()) return;
    // The trigger of an expression that is already shown would stay set and override the next one.
    if (animator->present().name == expression) return;
    animator->setTrigger(expression);
    animator->step(0);  // of several expressions at once, the last one counts
}

// ---- How it is seen

void Portrait::MoveTo(float place, Ease ease, float later) {
    // Set before the tween has run, so that MoveBy() adds to the target: from 0, two calls with
    // -300 end at -600, even if the second comes halfway.
    x = place;
    slide.kill();
    slide = anchorTo<0>(image->rectTransform(), x, slideTime).ease(ease).delay(later);
}

void Portrait::FadeTo(float alpha, float later) {
    fading.kill();
    if (auto* group = image->get<CanvasGroup>()) fading = fadeTo(*group, alpha, slideTime).delay(later);
}

void Portrait::ShadeTo(Colour tint, float later) {
    shading.kill();
    shading = tween<&Material::tint>(image->ownMaterial(), tint, slideTime).delay(later);
}

void Portrait::Arrive() const {
    for (const Tween& one : {slide, fading, shading}) one.complete();
}

void Portrait::StandAside(float distance) {
    // A running slide would go on writing the position and undo the shift.
    slide.kill();
    RectTransform& rect = image->rectTransform();
    rect.setAnchoredPosition({x + distance, rect.anchoredPosition().y});
}
