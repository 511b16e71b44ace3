#include "game/text/FontSizeScaler.h"

#include <cmath>

#include "game/text/LocalizeFontSizeChanger.h"

namespace Qarn::UI {

float FontSizeScaler::GetScaledFontSize(float fontSize) const {
    const float size = fontScale * fontSize * globalFontScale;
    return fontUnit == 0 ? size : std::nearbyint(size / fontUnit) * fontUnit;
}

void FontSizeScaler::Apply() {
    Engine::Label* text = label();
    if (!text) return;
    if (!applied) {
        originalFontSize = text->size;
        originalFontSizeMax = text->largestSize;
        applied = true;
    }
    if (text->autoSize)
        text->largestSize = GetScaledFontSize(originalFontSizeMax);
    else
        text->size = GetScaledFontSize(originalFontSize);
}

void FontSizeScaler::Revert() {
    Engine::Label* text = label();
    if (!applied || !text) return;
    applied = false;
    text->size = originalFontSize;
    text->largestSize = originalFontSizeMax;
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
