#include <algorithm>
#include <cmath>

#include "engine/core/Split.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Markup.h"
#include "game/sns/SNSPostViews.h"
#include "game/text/GameLanguage.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/options/Options.h"

// The hidden words of a post: how they are found in its text, shake, and turn gold.

using namespace Engine;

namespace {

constexpr std::string_view opening = "<word1>", closing = "</word1>";
// Private-use characters that mark the words while other tags are converted and characters counted.
constexpr std::string_view begin = "\uE000", end = "\uE001";

/// Letters that are joined would be torn apart if each moved on its own.
bool areLettersJoined() {
    const auto language = GameLanguage::Of(Vek::Options::GetLanguage());
    return language == LocalizeLanguage::Arabic || language == LocalizeLanguage::Hindi;
}

/// Shakes the letters of a word alike. Stretching them only upwards keeps them joined.
template <auto part>
Tween shakeWord(Label& label, int first, int last, Vector2 strength) {
    const auto set = [&label, first, last](Vector2 value) {
        for (int letter = first; letter <= last; ++letter) {
            RichText::Look look = label.look(letter);
            look.*part = value;
            label.setLook(letter, look);
        }
    };
    return tween(
               &label, [&label, first] { return label.look(first).*part; }, set, strength, 1)
        .shake();
}

/// A light that runs slowly across a word.
Sequence glint(Label& label, int first, int last, Colour light) {
    const Sequence all;
    constexpr float crosses = 0.8f, rises = 0.4f, fades = 0.8f;
    const float step = crosses / float(std::max(last - first + 1, 1));
    for (int letter = first; letter <= last; ++letter) {
        const float at = float(letter - first) * step;
        all.insert(at, characterColourTo(label, letter, light, rises).ease(Ease::InOutSine));
        all.insert(at + rises, characterColourTo(label, letter, label.colour, fades).ease(Ease::InOutSine));
    }
    return all;
}

}

// ---- In the text

std::string SNSPostLayout::ParseTaggedWordsPositions(std::string textStr, bool glassAleadyRead) {
    wordPositions.clear();
    marked.clear();
    if (glassAleadyRead) return textStr;
    std::string text = textStr;
    for (size_t from = 0;;) {
        const size_t open = text.find(opening, from), close = text.find(closing, open);
        if (open == text.npos || close == text.npos) break;
        text.replace(close, closing.size(), end);
        text.replace(open, opening.size(), begin);
        from = text.find(end, open);
    }
    for (std::string* one : {&text, &textStr}) {
        replaceAll(*one, opening, "");
        replaceAll(*one, closing, "");
    }
    if (text.size() == textStr.size()) return textStr;

    marked = ZevCommonFunc::CustomTagReplace(text);
    Markup markup;
    markup.read(marked, false);
    int place = 0;
    for (const char16_t letter : std::u16string_view(markup.text).substr(0, size_t(markup.count))) {
        if (letter == u'\uE000')
            wordPositions.emplace_back(place, place - 1);
        else if (letter == u'\uE001')
            wordPositions.back().second = place - 1;
        else
            ++place;
    }
    return textStr;
}

/// Colours all words at once, since setting a text resets the colours of its letters.
void SNSPostLayout::InsertColorTags(Label& text, Colour colour) const {
    if (text.text.find("<color=") != text.text.npos && text.text.find("</color>") != text.text.npos) return;
    char tag[16];
    const auto part = [](float value) { return int(std::lround(value * 255)); };
    std::snprintf(tag, sizeof tag, "<color=#%02X%02X%02X>", part(colour.r), part(colour.g), part(colour.b));
    std::string coloured = marked;
    replaceAll(coloured, begin, tag);
    replaceAll(coloured, end, "</color>");
    text.text = coloured;
}

// ---- Moving

void SNSPostLayout::ApplyShakeEffect() {
    StopEffect();
    Label* label = body();
    if (!label) return;
    for (const auto& [first, last] : wordPositions) {
        shakeTween.push_back(glint(*label, first, last, gold).loops(Tween::endless).boundTo(this));
        if (areLettersJoined()) {
            const Sequence shake;
            shake.append(shakeWord<&RichText::Look::scale>(*label, first, last, {0, 0.3f}))
                .join(shakeWord<&RichText::Look::offset>(*label, first, last, {2, 2}));
            shakeTween.push_back(shake.loops(Tween::endless).boundTo(this));
            continue;
        }
        for (int letter = first; letter <= last; ++letter) {
            const Sequence shake;
            shake.append(characterTo<&RichText::Look::scale>(*label, letter, {0.3f, 0.3f}, 1).shake())
                .join(characterTo<&RichText::Look::offset>(*label, letter, {2, 2}, 1).shake());
            shakeTween.push_back(shake.loops(Tween::endless).boundTo(this));
        }
    }
}

/// Leaves letters alone that the glasses have turned gold.
void SNSPostLayout::StopEffect() {
    if (shakeTween.empty()) return;
    for (const Tween& shake : shakeTween) shake.kill();
    shakeTween.clear();
    for (Label* label : {bodyText.get(), bodyText_AR.get()}) {
        if (!label) continue;
        Tweens::kill(label);
        label->resetLooks();
    }
}

void SNSPostLayout::GlassSubmit() {
    StopEffect();
    Label* label = body();
    if (!label || wordPositions.empty()) return;
    // The pause before each letter is longer than the one before. More than six letters share the time of six, or some
    // words would take ten seconds.
    constexpr float step = 0.07f, longest = 15 * step;
    float whole = 0;
    for (const auto& [first, last] : wordPositions) whole += step * float((last - first) * (last - first + 1)) / 2;
    const float pace = whole > longest ? longest / whole : 1;
    const Sequence all;
    float at = 0;
    for (const auto& [first, last] : wordPositions)
        for (int letter = first; letter <= last; ++letter) {
            at += float(letter - first) * step * pace;
            all.insert(at, characterColourTo(*label, letter, gold, 1.2f));
            if (areLettersJoined()) continue;
            all.insert(at, characterTo<&RichText::Look::offset>(*label, letter, {0, 30}, 0.4f)
                               .relative()
                               .ease(Ease::OutFlash, 2));
            all.insert(at, characterTo<&RichText::Look::scale>(*label, letter, {1, 1}, 0.4f).ease(Ease::OutBack));
        }
    all.boundTo(this).onEnd([this, label] { InsertColorTags(*label, gold); });
    reveal = all;
}
