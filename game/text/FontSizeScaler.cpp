/*
 * Scales a label's font size when switched on and puts the original sizes back when switched off,
 * unless a LocalizeFontSizeChanger on the same object is in charge.
 */
#include "game/text/FontSizeScaler.h"

#include <cmath>

#include "game/text/LocalizeFontSizeChanger.h"

namespace Qarn::UI {

float FontSizeScaler::GetScaledFontSize(float fontSize) const {
    const float size = fontScale * fontSize * globalFontScale;
    // With the default scales and unit, 21 becomes 23.1, which is 46.2 units, so 46 of them: 23. A
    // unit of 0 means no rounding and would divide by zero here.
    return fontUnit == 0 ? size : std::nearbyint(size / fontUnit) * fontUnit;
}

void FontSizeScaler::Apply() {
    Engine::Label* text = label();
    if (!text) return;
    // Noted only the first time, so that applying again starts from the original: 20 gives 22 each
    // time, not 24.2.
    if (!applied) applied = {text->size, text->largestSize};
    if (text->autoSize)
        text->largestSize = GetScaledFontSize(applied->originalFontSizeMax);
    else
        text->size = GetScaledFontSize(applied->originalFontSize);
}

void FontSizeScaler::Revert() {
    Engine::Label* text = label();
    if (!applied || !text) return;
    text->size = applied->originalFontSize;
    text->largestSize = applied->originalFontSizeMax;
    // Lets the next Apply() note the label's sizes afresh.
    applied.reset();
}

bool FontSizeScaler::IsDriven() const {
    return get<LocalizeFontSizeChanger>();
}

void FontSizeScaler::onEnabled() {
    if (!IsDriven()) Apply();
}

void FontSizeScaler::onDisabled() {
    if (!IsDriven()) Revert();
}

}
