/*
 * Adds the text and language classes to the engine's class list and gives names to a few of their
 * methods.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/text/FontChangers.h"
#include "game/text/FontSizeScaler.h"
#include "game/text/LanguageChangers.h"
#include "game/text/LocalizeFontSizeChanger.h"
#include "game/text/ReadingDirection.h"
#include "game/text/TextBaseLine.h"
#include "game/text/TranslatableText.h"
#include "game/text/TranslationTextSpacing.h"
#include "game/text/TypewriterSubtitles.h"

void registerTexts(Engine::Classes& classes) {
    classes.add<Translations::TranslatableText>();
    // An asset, not a component: LocalizeFontSettingChanger and FontChangerParent refer to it.
    classes.add<FontSettings>();
    // LanguageFont, the base of the font changers for single labels, isn't listed: its Fonts() is
    // pure virtual, so only derived classes can be created.
    classes.add<LocalizeFontChanger>();
    classes.add<LocalizeFontSettingChanger>();
    classes.add<FontChanger>();
    classes.add<FontChangerParent>();
    classes.add<LocalizeFontSizeChanger>();
    classes.add<TranslationTextSpacing>();
    classes.add<LocalizeImageChanger>();
    classes.add<LocalizeRectTrChanger>();
    classes.add<LocalizeTimelineChanger>();
    classes.add<ReadingDirection>();
    classes.add<LocalizeSceneObjectChanger>();
    classes.add<JapaneseTextOff>();
    classes.add<NotJapaneseString>();
    classes.add<TokuteiVanterTextView>();
    classes.add<Qarn::UI::FontSizeScaler>();
    // The strings don't depend on the C++ names, so they stay as they are if a method is renamed.
    // The template arguments select the AddLineIfNeeded that takes an int and returns nothing.
    classes.add<Qarn::UI::TextBaseLine>()
        .operation("AttachChilds", &Qarn::UI::TextBaseLine::AttachChilds)
        .operation<void, Qarn::UI::TextBaseLine, int>("AddLineIfNeeded", &Qarn::UI::TextBaseLine::AddLineIfNeeded);
    classes.add<TypewriterSubtitles>().operation("OnTypeWriterStart2", &TypewriterSubtitles::OnTypeWriterStart2);
}
