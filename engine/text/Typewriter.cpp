/*
 * Reveals a label's text over time by raising its `shown` count, where -1 means everything. Each
 * frame onAfterFrame() finds the label in use, begins again if its text or object is no longer the
 * one begun with, ages the fades, then lets advance() spend the frame's time on pauses and
 * characters. Listeners may call back into type(), show() or skip(), so events are raised after
 * the state has been updated.
 */
#include "engine/text/Typewriter.h"

#include "engine/frame/Time.h"

namespace Engine {

SceneObject& Typewriter::inUse() const {
    if (rightToLeft && rightToLeft->isActive()) return *rightToLeft;
    if (leftToRight) return *leftToRight;
    return object();
}

RichText* Typewriter::label() const {
    return inUse().get<RichText>();
}

float Typewriter::progress() const {
    const RichText* one = label();
    return !one || one->count() == 0 ? 1.0f
                                     : static_cast<float>(one->shownCount()) / static_cast<float>(one->count());
}

bool Typewriter::isStopped() const {
    const RichText* one = label();
    return typing && one && stopsAt >= 0 && one->shown >= stopsAt;
}

void Typewriter::begin(RichText& label, const std::string& newText) {
    // Ends a loop in advance() that is still running for the text before.
    ++text;
    written = newText;
    driven = &inUse();
    label.text = newText;
    label.shown = 0;
    label.resetLooks();
    latest_ = -1;
    nextWait = 0;
    isWaiting = false;
    due = 0;
    fading.clear();
    typing = true;
}

void Typewriter::type(const std::string& newText) {
    RichText* one = label();
    if (!one) return;
    begin(*one, newText);
    onStarted.raise();
}

void Typewriter::show(const std::string& newText) {
    RichText* one = label();
    if (!one) return;
    begin(*one, newText);
    one->shown = -1;
    typing = false;
}

void Typewriter::skip() {
    RichText* one = label();
    if (!one || !typing || !canSkip) return;
    one->shown = -1;
    // Letters still fading have a lowered opacity, and with `fading` emptied nothing would raise
    // it again.
    one->resetLooks();
    fading.clear();
    finish(true);
}

void Typewriter::finish(bool skipped) {
    typing = false;
    onShown.raise(skipped);
}

float Typewriter::delta() const {
    return unscaled ? Time::unscaledDelta() : Time::delta();
}

void Typewriter::onAfterFrame() {
    RichText* one = label();
    if (!one) return;
    if (one->text != written || driven != &inUse()) {
        if (one->text.empty())
            show({});
        else
            type(std::string(one->text));
    }
    // Fading goes on after typing has ended. It comes before typing so that a new character starts
    // at opacity 0 and ages from the next frame on.
    if (!fading.empty()) fade(*one);
    if (typing) advance(*one);
}

void Typewriter::advance(RichText& label) {
    if (label.shown < 0) return finish(false);  // somebody has shown it all
    const int current = text;
    // A pause before the first character leaves `shown` at 0, so `nextWait` tells that time must
    // run.
    if (label.shown > 0 || nextWait > 0) due -= delta();  // the first character appears at once
    constexpr float almostNothing = 0.0001f;
    // A long frame reveals several characters: with 0.05 seconds each, `due` at 0.05 and a delta
    // of 0.1, `due` falls to -0.05 and two appear.
    while (typing && text == current) {
        if (isWaiting && due > almostNothing) return;
        const auto& waits = label.layout().markup().waits;
        const bool waitsHere = nextWait < waits.size() && waits[nextWait].position <= label.shown;
        // A pause at the end of the text is served before this, but the last character's own delay
        // is not awaited.
        if (!waitsHere && label.shown >= label.count()) return finish(false);
        if (isStopped()) {
            // Time spent stopped must not pile up: after 2 seconds at 0.05 per character, about 40
            // would appear at once.
            due = std::max(due, 0.0f);
            return;
        }
        if (due > almostNothing) return;
        isWaiting = waitsHere;
        if (waitsHere)
            due += waits[nextWait++].seconds;
        else
            reveal(label);
    }
}

void Typewriter::reveal(RichText& label) {
    const TextLayout& layout = label.layout();
    const int character = label.shown;
    label.shown = layout.unitEnd(character);
    due += std::max(0.0f, secondsPerCharacter);
    for (const Markup::Fade& range : layout.markup().fades) {
        if (character < range.start || character >= range.end) continue;
        RichText::Look look = label.look(character);
        look.opacity = 0;
        label.setLook(character, look);
        fading.push_back({character, 0});
    }
    // Blanks have taken their time above, but they change neither `latest_` nor raise the event.
    if (layout.isBlank(character)) return;
    latest_ = character;
    onCharacter.raise(layout.markup().text[character]);
}

void Typewriter::fade(RichText& label) {
    for (Fading& one : fading) {
        one.age += delta();
        RichText::Look look = label.look(one.character);
        look.opacity = fadeTime > 0 ? std::min(1.0f, one.age / fadeTime) : 1;
        label.setLook(one.character, look);
    }
    std::erase_if(fading, [&](const Fading& one) { return one.age >= fadeTime; });
}

}
