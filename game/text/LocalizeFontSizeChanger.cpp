/*
 * Captures a label's size, spacing, weight and margins once it is set up, and derives the values
 * for each language from them. StartProc must run first, as ChangeFontSize does nothing without a
 * captured size. A FontSizeScaler on the same object is reverted before sizes are read or written,
 * and applied again at the end.
 */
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
    if (auto* text = get<Label>()) {
        // Otherwise the scaled size would be captured as the default, and the scaler would scale
        // it a second time.
        if (auto* scaler = get<Qarn::UI::FontSizeScaler>()) scaler->Revert();
        defaultFontSize.Capture(sizeOf(*text));
        defaultCharacterSpacing.Capture(text->characterSpacing);
        defaultFontStyle.Capture(weight());
        defaultMargin.Capture(text->margins);
    }
    Follow();
}

void LocalizeFontSizeChanger::ChangeFontSize(int langID) {
    auto* text = get<Label>();
    if (!text || !defaultFontSize.IsCaptured()) return;
    const LocalizeFontSizeData* entry = EntryOf(changeFontSizeDatas, langID);
    auto* scaler = get<Qarn::UI::FontSizeScaler>();
    if (scaler) scaler->Revert();  // the scaler will use the new language's sizes as its originals
    // With a default of 30, an entry of 24 gives 24, while an entry of 0 or no entry gives 30.
    sizeOf(*text) = defaultFontSize.ReplacedBy(entry && entry->fontSize != 0 ? entry->fontSize : *defaultFontSize);

    Weight style = weight();
    // The defaults come back first, so that an entry which sets only some of these values doesn't
    // keep the others from the previous language.
    defaultCharacterSpacing.Restore(text->characterSpacing);
    defaultFontStyle.Restore(style);
    defaultMargin.Restore(text->margins);
    if (entry && entry->isCharacterSpacing)
        text->characterSpacing = defaultCharacterSpacing.ReplacedBy(entry->characterSpacing);
    // The whole weight is replaced: a label that is only italic loses its italics and doesn't
    // become bold.
    if (entry && entry->isBoldReverse) style = defaultFontStyle.ReplacedBy({.bold = *defaultFontStyle == Weight{}});
    if (entry && entry->isMarginTop) {
        const Vector4& margin = *defaultMargin;
        text->margins = defaultMargin.ReplacedBy({margin.x, entry->marginTop, margin.z, margin.w});
    }
    setWeight(style);
    if (scaler) scaler->Apply();
}

LocalizeFontSizeChanger::Weight LocalizeFontSizeChanger::weight() const {
    const Label& text = *get<Label>();
    return {text.bold, text.italic, text.underlined, text.struck};
}

void LocalizeFontSizeChanger::setWeight(Weight weight) {
    Label& text = *get<Label>();
    text.bold = weight.bold;
    text.italic = weight.italic;
    text.underlined = weight.underlined;
    text.struck = weight.struck;
}
