#include "game/text/FontChangers.h"

using namespace Engine;

void LanguageFont::Capture() {
    if (targetText) return;
    targetText = get<Label>();
    if (targetText) defaultFont = targetText->font;
}

void LanguageFont::ChangeFont(int langID) {
    if (!targetText) return;
    const LocalizeFontData* entry = EntryOf(Fonts(), langID);
    targetText->font = entry ? entry->fontAsset : defaultFont;
    if (entry && entry->IsLineSpacing) targetText->lineSpacing = entry->lineSpacing;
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
    static const std::vector<LocalizeFontData> none;
    return fontSettings ? fontSettings->changeFontDatas : none;
}

// Include inactive texts: they may be used by the next language.

void FontChangerParent::onStart() {
    for (Label* label : object().getAllBelow<Label>(true)) {
        FontChanger* changer = label->get<FontChanger>();
        if (!changer) changer = &label->object().add<FontChanger>();
        changer->fontSettings = fontSettings;
        changer->InitializeFontChanger();
    }
    Follow();
}

void FontChangerParent::ChangeAllFonts(int langID) {
    for (const Label* label : object().getAllBelow<Label>(true))
        if (FontChanger* changer = label->get<FontChanger>()) changer->ChangeFont(langID);
}
