/*
 * Remembers the label's own four spacings and replaces them with those listed for the current
 * language, or puts them back if none are listed.
 */
#include "game/text/TranslationTextSpacing.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/options/Options.h"

void TranslationTextSpacing::onEnabled() {
    const auto* text = get<Engine::Label>();
    // Captured only once: when the component is enabled again, the label may still have a
    // language's spacings, which would otherwise become the default.
    if (text && !defaultSpacing)
        defaultSpacing = {text->characterSpacing, text->wordSpacing, text->lineSpacing, text->paragraphSpacing};
    hear(Vek::EventManager::OnChangeLanguage, &TranslationTextSpacing::ChangeSpacing);
    ChangeSpacing(Vek::Options::GetLanguage());
}

void TranslationTextSpacing::ChangeSpacing(int langID) {
    auto* text = get<Engine::Label>();
    if (!text || !defaultSpacing) return;
    const SpacingData* spacing = &*defaultSpacing;
    for (const LocalizeSpacingData& entry : spacingDatas)
        if (entry.langID == langID) spacing = &entry.spacingData;
    text->characterSpacing = spacing->character;
    text->wordSpacing = spacing->word;
    text->lineSpacing = spacing->line;
    text->paragraphSpacing = spacing->paragraph;
}
