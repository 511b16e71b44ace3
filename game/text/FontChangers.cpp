/*
 * Switches labels to the font listed for a language and back to their own font for languages
 * without an entry. Capture() has to come before ChangeFont(), which does nothing until the
 * original font is known.
 */
#include "game/text/FontChangers.h"

using namespace Engine;

void LanguageFont::Capture() {
    if (const auto* text = get<Label>()) defaultFont.Capture(text->font);
}

void LanguageFont::ChangeFont(int langID) {
    auto* text = get<Label>();
    if (!text || !defaultFont.IsCaptured()) return;
    const LocalizeFontData* entry = EntryOf(Fonts(), langID);
    // ReplacedBy() notes the font that is set, so that Capture() on a copy of this object doesn't
    // take it for the original.
    text->font = defaultFont.ReplacedBy(entry ? entry->fontAsset : *defaultFont);
    if (entry && entry->IsLineSpacing) text->lineSpacing = entry->lineSpacing;
}

void LocalizeFontChanger::StartProc() {
    Capture();
    Follow();
}

void LocalizeFontSettingChanger::onStart() {
    Capture();
    Follow();
}

const std::vector<LocalizeFontData>& LocalizeFontSettingChanger::Fonts() const {
    // Static, because the function returns a reference that has to outlive the call.
    static const std::vector<LocalizeFontData> none;
    return fontSettings ? fontSettings->changeFontDatas : none;
}

// Include inactive texts: they may be used by the next language.

void FontChangerParent::onStart() {
    for (Label* label : object().getAllBelow<Label>(true)) {
        FontChanger* changer = label->get<FontChanger>();
        if (!changer) changer = &label->object().add<FontChanger>();
        changer->fontSettings = fontSettings;
        // FontChanger does nothing in its own onStart(), so the original font is captured here,
        // before Follow(); ChangeFont() would skip the label otherwise.
        changer->InitializeFontChanger();
    }
    Follow();
}

void FontChangerParent::ChangeAllFonts(int langID) {
    // Labels are searched for anew each time; one without a FontChanger, such as one added after
    // onStart(), is skipped.
    for (const Label* label : object().getAllBelow<Label>(true))
        if (FontChanger* changer = label->get<FontChanger>()) changer->ChangeFont(langID);
}
