/*
 * Brings text to labels, from the latest speech line or from another label, either written at once
 * or handed to a typewriter. In SpeechTextRelay, onStart() or onEnabled() starts one of four
 * copying routines, depending on speechSet and onenabletime, and all of them end up in Give().
 * Each also sets txtBuffer, and only then can onFrame() follow later changes of the other label.
 * The overlay at the end copies nothing: it chooses once, at its start, which text sizes are seen.
 */
#include "game/speech/TextRelays.h"

#include "engine/motion/Tween.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/Layout.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

namespace {

const Vek::Speech* latestLine() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return dialog ? dialog->GetLatestSpeech() : nullptr;
}

// Prefers the logged text that has rich text tags and falls back to the full text; "" if there is
// no line.
std::string latestText() {
    const Vek::Speech* line = latestLine();
    if (!line) return "";
    return line->log.textWithRichTextTags.empty() ? line->log.fullText : line->log.textWithRichTextTags;
}

/// Removes everything from a "<" that is followed by a letter or "/" to the next ">".
std::string withoutTags(std::string text) {
    // After an erase the position stays, since the next tag may have moved there. "<b>Hi</b>"
    // becomes "Hi", while "a < b", "<3>" and a "<" without a later ">" are kept.
    for (size_t at = 0; (at = text.find('<', at)) != text.npos;) {
        const size_t end = text.find('>', at);
        const char next = at + 1 < text.size() ? text[at + 1] : ' ';
        const bool isTag = next == '/' || (next >= 'a' && next <= 'z') || (next >= 'A' && next <= 'Z');
        if (isTag && end != text.npos)
            text.erase(at, end - at + 1);
        else
            ++at;
    }
    return text;
}

/// The label's typewriter, which may be on the parent of a pair of labels.
Typewriter* typewriterOf(const Component* label) {
    return label ? label->object().getAbove<Typewriter>() : nullptr;
}

}

std::string SpeechTextRelay::source() const {
    return textToCopyFrom ? textToCopyFrom->text : "";
}

Typewriter* SpeechTextRelay::player() const {
    return animatePlaySet ? typewriterOf(textMeshToCopyTo) : nullptr;
}

void SpeechTextRelay::EmptyTarget() const {
    if (textMeshToCopyTo) textMeshToCopyTo->text = "";
}

// A typewriter types even the same text again. Without one, an equal text is left alone, so that
// one already on view isn't hidden.
void SpeechTextRelay::Give(const std::string& text, Typewriter* player) {
    if (player) {
        player->type(text);
    } else if (textMeshToCopyTo && textMeshToCopyTo->text != text) {
        textMeshToCopyTo->text = text;
        // Hide the text until its typewriter starts, which can be in the next frame.
        if (typewriterOf(textMeshToCopyTo)) textMeshToCopyTo->shown = 0;
    }
}

// ---- The speech line

Routine SpeechTextRelay::CopyLineAtStart() {
    if (delay > 0) co_await seconds(delay);
    const std::string text = ZevCommonFunc::CustomTagReplace(latestText());
    // Typing needs animatePlaySet, a delay and a typewriter on or above this object. It starts 0.3
    // seconds after the delay, so after 0.6 with isMessageSpeed, and types the line as it was
    // before that second wait.
    const bool isTyped = animatePlaySet && delay > 0 && typewriterOf(this);
    if (isTyped) co_await seconds(0.3f);
    // Looked up again, because the typewriter found before the wait may be gone.
    Give(text, isTyped ? typewriterOf(this) : nullptr);
    // This isn't the line but the other label's present text, so that onFrame() copies that label
    // only once it changes.
    txtBuffer = source();
    Layouts::rebuild(object());
}

Routine SpeechTextRelay::CopyLine() {
    if (delay > 0) co_await seconds(delay);
    const std::string text = latestText();
    Give(delay > 0 ? ZevCommonFunc::CustomTagReplace(text) : text, nullptr);  // on purpose
    txtBuffer = source();
    Layouts::rebuild(object());
}

// ---- Another label, which may also be the one that it copies to. That one is empty while this waits.

Routine SpeechTextRelay::CopyLabelAtStart() {
    // Read before the target is emptied: if both are the same label, the text would be lost
    // otherwise.
    std::string text = source();
    if (delay > 0) {
        EmptyTarget();
        co_await realSeconds(delay);
    }
    // A newer text wins after the wait. If the source is empty, as when it is the target itself,
    // the first text is used.
    if (!source().empty()) text = source();
    txtBuffer = text;
    Give(ZevCommonFunc::CustomTagReplace(text), player());
}

Routine SpeechTextRelay::CopyLabel() {
    std::string text = source();
    const bool isDelayed = delay > 0;  // onStart() may set a delay while this waits for a text
    const bool waits = isDelayed || isWaitTextEnabled;
    if (waits) EmptyTarget();
    if (isDelayed) co_await realSeconds(delay);
    // Looks again every half second. If there was a text at first, this is skipped, even if the
    // source was also the target and has just been emptied.
    while (!isDelayed && waits && text.empty()) {
        co_await realSeconds(0.5f);
        text = source();
    }
    txtBuffer = text;
    // After either kind of wait the text is handed over without typing, even with animatePlaySet.
    Give(isConversionTagReplace ? withoutTags(text) : text, waits ? nullptr : player());
}

// ---- When it copies

void SpeechTextRelay::onStart() {
    // Has to come first, because the routine started below reads the delay.
    if (isMessageSpeed) delay = 0.3f;
    if (!onenabletime) Tasks::start(speechSet ? CopyLineAtStart() : CopyLabelAtStart(), this);
}

void SpeechTextRelay::onEnabled() {
    if (speechSet) hear(Vek::EventManager::OnSkipSpeech, &SpeechTextRelay::OnSkipSpeech);
    if (onenabletime) startRoutine(speechSet ? CopyLine() : CopyLabel());
}

void SpeechTextRelay::onFrame() {
    const bool follows = updateCheck || (!speechSet && !onenabletime);
    // Until the first copy has set txtBuffer, changes aren't followed, so they can't cut the delay
    // short.
    if (!follows || !txtBuffer || !textToCopyFrom || *txtBuffer == textToCopyFrom->text) return;
    txtBuffer = textToCopyFrom->text;
    Give(*txtBuffer, player());
}

void SpeechTextRelay::OnSkipSpeech(Vek::Speech* /*speech*/, bool justCompletingScroll) {
    if (Typewriter* typewriter = justCompletingScroll ? typewriterOf(this) : nullptr) typewriter->skip();
}

// ---- The others

void TypewriterTextRelay::onEnabled() {
    if (!onenabletime) return;
    // Reads the label only when it runs, so after a delay it shows the text of that moment.
    const auto show = [this] {
        if (Typewriter* typewriter = typewriterOf(this); typewriter && textToCopyFrom)
            typewriter->show(textToCopyFrom->text);
    };
    if (delay > 0)
        callAfter(delay, this, show).unscaled();
    else
        show();
}

void UIController_Overlay::onStart() {
    const bool isLarge = Vek::GlobalVariables::GetBooleanValue(Variable::LargeSubtitles);
    for (SceneObject* text : {tm_subtitle_size.get(), tm_subtitle_nar_size.get()}) Show(text, isLarge);
    for (SceneObject* text : {tm_subtitle_normal.get(), tm_subtitle_nar_normal.get()}) Show(text, !isLarge);
    const Vek::Speech* line = latestLine();
    // A line without a speaking character counts as narration, and so does having no line: the
    // whole object goes off.
    if (!line || !line->GetSpeakingCharacter()) {
        object().setActive(false);
        return;
    }
    Show(panel_narration, false);
    Layouts::rebuild(object());
}
