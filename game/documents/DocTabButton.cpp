#include "game/documents/DocTabButton.h"

#include "engine/motion/Tweens.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void DocTabButton::onEnabled() {
    if (Label* label = LabelOfLanguage(buttonText, buttonTextAR))
        label->colour = isOn ? textColor_on : textColor_off;
}

void DocTabButton::ChangeViewState(bool isOpen, bool instant) {
    if (std::exchange(isOn, isOpen) == isOpen) return;
    const Colour colour = isOn ? textColor_on : textColor_off;
    const float seconds = instant ? 0 : 0.2f;
    change.kill(true);
    const Sequence sequence;
    if (pressedImage) sequence.join(fadeTo(*pressedImage, isOn ? 1 : 0, seconds));
    if (Label* label = OfLanguage(buttonText, buttonTextAR)) sequence.join(colourTo(*label, colour, seconds));
    if (isOn && !instant && iconImage)
        sequence.join(scaleTo(iconImage->transform(), 1.2f, seconds))
            .append(scaleTo(iconImage->transform(), 1, seconds));
    change = sequence.unscaled();
    if (instant) change.complete();
}
