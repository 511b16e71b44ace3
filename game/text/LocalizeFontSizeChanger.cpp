#include "game/text/LocalizeFontSizeChanger.h"

#include "game/text/FontSizeScaler.h"

using namespace Engine;

namespace {

/// The size that a label has, or may have at most.
float& sizeOf(Label& text) {
    return text.autoSize ? text.largestSize : text.size;
}

}

void LocalizeFontSizeChanger::StartProc() {
    if (!targetText && (targetText = get<Label>())) {
        if (auto* scaler = get<Qarn::UI::FontSizeScaler>()) scaler->Revert();
        Label& text = *targetText;
        defaultFontSize = sizeOf(text);
        defaultCharacterSpacing = text.characterSpacing;
        defaultFontStyle = {text.bold, text.italic, text.underlined, text.struck};
        defaultMargin = text.margins;
    }
    Follow();
}

void LocalizeFontSizeChanger::ChangeFontSize(int langID) {
    if (!targetText) return;
    auto* scaler = get<Qarn::UI::FontSizeScaler>();
    if (scaler) scaler->Revert();  // the scaler will use the new language's sizes as its originals
    if (std::exchange(hasSpacing, false)) targetText->characterSpacing = defaultCharacterSpacing;
    if (std::exchange(hasWeight, false)) setWeight(defaultFontStyle);
    if (std::exchange(hasMargin, false)) targetText->margins = defaultMargin;
    sizeOf(*targetText) = defaultFontSize;

    if (const LocalizeFontSizeData* entry = EntryOf(changeFontSizeDatas, langID)) {
        if (entry->fontSize != 0) sizeOf(*targetText) = entry->fontSize;
        if ((hasSpacing = entry->isCharacterSpacing)) targetText->characterSpacing = entry->characterSpacing;
        if ((hasWeight = entry->isBoldReverse)) setWeight({.bold = defaultFontStyle == Weight{}});
        if ((hasMargin = entry->isMarginTop)) targetText->margins.y = entry->marginTop;
    }
    if (scaler) scaler->Apply();
}

void LocalizeFontSizeChanger::setWeight(Weight weight) {
    targetText->bold = weight.bold;
    targetText->italic = weight.italic;
    targetText->underlined = weight.underlined;
    targetText->struck = weight.struck;
}
