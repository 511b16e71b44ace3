#include "vekworks/speech/SpeechText.h"

#include <algorithm>
#include <optional>
#include <ranges>

#include "engine/core/Numbers.h"
#include "engine/text/Utf.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Utf::toUtf16;
using Engine::Utf::toUtf8;

namespace {

int placeAfter(int place, int at, int removed) {
    return place > at ? std::max(place - removed, at) : place;
}

}

/// Adjusts all positions after characters have been removed.
void SpeechText::MovePlaces(int at, int removed) {
    for (SpeechGap& gap : gaps) gap.characterIndex = placeAfter(gap.characterIndex, at, removed);
    continueIndex = placeAfter(continueIndex, at, removed);
}

// ---- Tokens

namespace {

/// The result of a replaced token. If it contains the same token again, that isn't replaced, to avoid an endless
/// loop.
struct Replaced {
    std::u16string key;
    int start, end;
};

/// The value between `opening` and the next "]". Empty if the text doesn't start with a complete token.
std::optional<std::u16string> valueOf(std::u16string_view text, std::u16string_view opening) {
    if (!text.starts_with(opening)) return std::nullopt;
    const size_t end = text.find(u']', opening.size());
    if (end == text.npos) return std::nullopt;
    return std::u16string(text.substr(opening.size(), end - opening.size()));
}

}

/// The text of a line while its tokens, which stand in [ ], are read and removed.
class SpeechText::Tokens {
public:
    Tokens(SpeechText& result, Speech& speech, const std::string& message)
        : text(toUtf16(message)), result(result), speech(speech) {}

    /// A replacement may create a new token, so this starts again after each one.
    std::string Remove() {
        for (size_t at = 0; (at = text.find(u'[', at)) != text.npos;) at = Read(at) ? 0 : at + 1;
        return toUtf8(text);
    }

private:
    /// Reads and removes the token at this place; false if there is none.
    bool Read(size_t at) {
        const std::u16string_view rest = std::u16string_view(text).substr(at);
        const size_t size = rest.find(u']') + 1;
        const int index = int(at);
        if (rest.starts_with(u"[continue]")) {
            result.continueIndex = index;
            Replace(at, size);
        } else if (rest.starts_with(u"[hold]")) {
            if (result.continueIndex == -1) result.continueIndex = index;
            result.isHeld = true;
            Replace(at, size);
        } else if (const auto label = speech.speaker ? valueOf(rest, u"[expression:") : std::nullopt) {
            const std::string name = toUtf8(*label);
            const int expression = speech.speaker->GetExpressionID(name);
            if (expression == -1)
                VekDebug::LogWarning(speech.speaker->object().name() + " has no expression '" + name + "'",
                                     speech.speaker);
            Add(SpeechGap::Expression(index, expression));
            Replace(at, size);
        } else if (rest.starts_with(u"[wait]")) {
            Add(SpeechGap::WaitForPlayer(index));
            Replace(at, size);
        } else if (const auto seconds = valueOf(rest, u"[wait:")) {
            Add(SpeechGap::Wait(index, Engine::numberOfText<float>(toUtf8(*seconds)).value_or(0)));
            Replace(at, size);
        } else {
            return ReadEvent(at);
        }
        return true;
    }

    /// A token that the scene's Dialog names. Listeners may replace it.
    bool ReadEvent(size_t at) {
        const Dialog* dialog = KickStarter::dialog();
        if (!dialog) return false;
        for (const std::string& key : dialog->SpeechEventTokenKeys()) {
            const std::u16string name = toUtf16(key);
            const auto value = valueOf(std::u16string_view(text).substr(at), u"[" + name + u":");
            const auto isWithin = [&](const Replaced& other) {
                return other.key == name && int(at) >= other.start && int(at) < other.end;
            };
            if (key.empty() || !value || std::ranges::any_of(replacements, isWithin)) continue;
            const SpeechGap gap = SpeechGap::Token(int(at), key, toUtf8(*value));
            Add(gap);
            const std::u16string with =
                toUtf16(EventManager::Call_OnRequestSpeechTokenReplacement(&speech, gap.tokenKey, gap.tokenValue));
            Replace(at, name.size() + value->size() + 3, with);  // with the brackets and the colon
            if (!with.empty()) replacements.push_back({name, int(at), int(at + with.size())});
            return true;
        }
        return false;
    }
    void Add(SpeechGap gap) { result.gaps.push_back(std::move(gap)); }
    void Replace(size_t at, size_t count, std::u16string_view with = {}) {
        text.replace(at, count, with);
        const int removed = int(count) - int(with.size());
        result.MovePlaces(int(at), removed);
        for (Replaced& other : replacements) {
            other.start = placeAfter(other.start, int(at), removed);
            other.end = placeAfter(other.end, int(at), removed);
        }
    }

    std::u16string text;
    SpeechText& result;
    Speech& speech;
    std::vector<Replaced> replacements;
};

// ---- Tags

SpeechText::RichTextTag::RichTextTag(std::string_view tagName) : usesParameters(tagName.ends_with('=')) {
    openTag = "<" + std::string(tagName) + (usesParameters ? "" : ">");
    closeTag = "</" + std::string(tagName.substr(0, tagName.size() - usesParameters)) + ">";
}

/// The text of a line while its rich text tags are read and removed.
class SpeechText::Tags {
public:
    explicit Tags(SpeechText& result) : text(toUtf16(result.withTags)), result(result) {
        const Dialog* dialog = KickStarter::dialog();
        for (const std::string& name : dialog ? dialog->richTextTags : std::vector<std::string>()) {
            if (name.empty()) continue;
            const RichTextTag tag(name);
            known.push_back({toUtf16(tag.openTag), toUtf16(tag.closeTag)});
        }
    }

    std::string Remove() {
        for (size_t at = 0; (at = text.find_first_of(u"<{", at)) != text.npos;) at = Read(at) ? 0 : at + 1;
        return toUtf8(text);
    }

private:
    struct Tag {
        std::u16string open, close;
    };

    /// Reads and removes the tag at this place; false if there is none.
    bool Read(size_t at) {
        constexpr std::pair<std::u16string_view, std::u16string_view> marks[] = {
            {u"<br>", u"\n"}, {u"{fade}", u""}, {u"{/fade}", u""}};
        const std::u16string_view rest = std::u16string_view(text).substr(at);
        for (const auto& [mark, letters] : marks)
            if (rest.starts_with(mark)) return Replace(at, mark.size(), letters);
        for (const Tag& tag : known) {
            if (const size_t end = rest.starts_with(tag.open) ? rest.find(u'>') : rest.npos; end != rest.npos) {
                result.tags.push_back({int(at), -1, toUtf8(rest.substr(0, end + 1)), toUtf8(tag.close)});
                return Replace(at, end + 1);
            }
            if (!rest.starts_with(tag.close)) continue;
            Close(toUtf8(tag.close), int(at));
            return Replace(at, tag.close.size());
        }
        return false;
    }

    /// Ends the last open tag of this kind.
    void Close(const std::string& closeText, int at) {
        for (RichTextTagInstance& instance : result.tags | std::views::reverse) {
            if (instance.endIndex >= 0 || instance.closeText != closeText) continue;
            instance.endIndex = at;
            return;
        }
    }
    bool Replace(size_t at, size_t count, std::u16string_view with = {}) {
        text.replace(at, count, with);
        result.MovePlaces(int(at), int(count - with.size()));
        return true;
    }

    std::u16string text;
    SpeechText& result;
    std::vector<Tag> known;
};

// ---- The text

SpeechText::SpeechText(Speech& speech, const std::string& message, bool isScrolling) {
    withTags = Tokens(*this, speech, message).Remove();
    std::ranges::stable_sort(gaps, {}, &SpeechGap::characterIndex);
    plain = isScrolling ? Tags(*this).Remove() : withTags;
}

std::string SpeechText::Portion(int characterIndex) const {
    const std::u16string text = toUtf16(plain);
    int to = std::clamp(characterIndex, 0, int(text.size()));
    const auto isSecondHalf = [](char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; };
    if (to < int(text.size()) && isSecondHalf(text[size_t(to)])) --to;  // only whole letters
    std::u16string portion;
    for (int at = 0; at <= to; ++at) {
        for (auto tag = tags.rbegin(); tag != tags.rend(); ++tag)
            if (tag->IsValid() && tag->startIndex < to && std::min(tag->endIndex, to) == at && at > 0)
                portion += toUtf16(tag->closeText);
        if (at == to) break;
        for (const RichTextTagInstance& tag : tags)
            if (tag.IsValid() && tag.startIndex == at) portion += toUtf16(tag.openText);
        portion += text[size_t(at)];
    }
    return toUtf8(portion);
}

}
