/*
 * Switches the auto mode on clicks and shows its state. The setting itself lives in SpeechModes,
 * so all AutoButtons agree.
 */
#include "game/speech/AutoButton.h"

#include "engine/frame/Stream.h"
#include "game/common/Show.h"
#include "game/speech/SpeechModes.h"

bool AutoButton::IsOn() {
    return SpeechModes::IsAuto();
}

void AutoButton::Listen(Engine::Component& owner, std::function<bool()> isAllowed,
                        std::function<void()> onChange) const {
    if (!autoButton) return;
    // The filter stands before the throttle, so a click refused while skipping doesn't use up the
    // half second.
    Engine::Stream(autoButton->onClick)
        .filter([isAllowed = std::move(isAllowed)] { return !SpeechModes::IsSkipping() && isAllowed(); })
        .throttle(0.5)
        .listen(&owner, [onChange = std::move(onChange)] {
            SpeechModes::SetAuto(!IsOn());
            onChange();
        });
}

void AutoButton::ShowAuto() const {
    // With onSprite 2, sprite 2 means on and 3 off. An index past the end of a list leaves that
    // image as it is.
    ShowSprites(autoIcon, autoText, IsOn() ? onSprite : onSprite + 1);
    Show(autoName, IsOn());
}

void AutoButton::ShowSprites(Engine::Image* icon, Engine::Image* text, size_t sprite) const {
    if (icon && sprite < iconImages.size()) icon->sprite = iconImages[sprite];
    if (text && sprite < textImages.size()) text->sprite = textImages[sprite];
}
