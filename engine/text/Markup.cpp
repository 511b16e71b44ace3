/*
 * Turns tagged source into plain UTF-16 text and lists of what the tags say about it.
 * `Markup::read` clears the old results and lets a `MarkupReader` walk the source once. Opening
 * and closing tags change the list `open`, and after each change `restyle` computes the style anew
 * from the whole list, which is what lets tags overlap. Ruby readings are set aside on the way and
 * appended at the end, behind the displayed characters. The reader keeps views into the source, so
 * the source must outlive it.
 */
#include "engine/text/Markup.h"

#include <algorithm>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/text/Utf.h"

namespace Engine {

namespace {

constexpr int longest = 100'000;  // characters: far more than any box shows

enum class Tag {
    Colour,
    Size,
    Bold,
    Italic,
    Underlined,
    Struck,
    Sub,
    Super,
    Link,
    Align,
    Ruby,
    Fade,
    Wait,
    Break,
    None
};

constexpr std::pair<std::string_view, Tag> names[] = {
    {"color", Tag::Colour}, {"size", Tag::Size},   {"b", Tag::Bold},    {"i", Tag::Italic},
    {"u", Tag::Underlined}, {"s", Tag::Struck},    {"sub", Tag::Sub},   {"sup", Tag::Super},
    {"link", Tag::Link},    {"align", Tag::Align}, {"ruby", Tag::Ruby}, {"br", Tag::Break},
    {"waitfor", Tag::Wait},
};

Tag tagOf(std::string_view name) {
    for (const auto& [known, tag] : names)
        if (known == name) return tag;
    return Tag::None;
}

struct NamedColour {
    std::string_view name;
    Colour colour;
};
constexpr NamedColour colours[] = {
    {"black", {0, 0, 0}},    {"white", {1, 1, 1}},     {"grey", {0.5f, 0.5f, 0.5f}},
    {"red", {1, 0, 0}},      {"orange", {1, 0.5f, 0}}, {"yellow", {1, 0.92f, 0}},
    {"green", {0, 0.5f, 0}}, {"blue", {0, 0, 1}},      {"purple", {0.63f, 0.13f, 0.94f}},
};

std::optional<Colour> colourOfTag(std::string_view text) {
    // The names above take precedence; any other text is left to `colourOf`.
    const auto named = std::ranges::find(colours, text, &NamedColour::name);
    return named == std::end(colours) ? colourOf(text) : named->colour;
}

/// Parses the source in one pass. Tags may overlap: a closing tag ends the last open one of its kind.
class MarkupReader {
public:
    // Without tags `beginnings` is empty, so the search in `read` finds nothing and the whole
    // source is appended in one piece.
    MarkupReader(Markup& to, std::string_view source, bool withRuby, bool withTags)
        : to(to), source(source), withRuby(withRuby), beginnings(withTags ? "<{" : "") {}

    void read() {
        while (at < source.size()) {
            const size_t next = std::min(source.find_first_of(beginnings, at), source.size());
            append(source.substr(at, next - at));
            at = next;
            // The length is checked between pieces, so the text may overshoot before it is cut.
            // The cut can split a surrogate pair, and then the leading half left at the end has to
            // go as well.
            if (static_cast<int>(to.text.size()) > longest) {
                warn("only the first " + std::to_string(longest) + " characters are shown");
                to.text.resize(longest);
                if (isLead(to.text.back())) to.text.pop_back();
                break;
            }
            // Both readers leave `at` alone when they return false. The `<` or `{` is then
            // appended as an ordinary character and passed, without which the loop would stand
            // still.
            if (at < source.size() && !(source[at] == '<' ? readTag() : readFade())) append(source.substr(at++, 1));
        }
        // Must be set before the readings are appended, since it separates them from the displayed
        // characters.
        to.count = position();
        // Tags still open reach to the end of the text. An open `<align>` is accepted without a
        // warning.
        while (!open.empty()) {
            const Open last = open.back();
            if (last.tag != Tag::Align) warn("<" + std::string(last.name) + "> is never closed");
            close(open.size() - 1);
        }
        // All tags are closed by now, so the last span is plain and the readings take no style
        // from the text. Tags inside a reading are not parsed.
        for (size_t i = 0; i < to.rubies.size(); ++i) {
            to.rubies[i].readingStart = position();
            append(readings[i]);
            to.rubies[i].readingEnd = position();
        }
    }

private:
    struct Open {
        Tag tag;
        std::string_view name, value;
        int start;
    };

    static bool isLead(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
    int position() const { return static_cast<int>(to.text.size()); }

    // Converts UTF-8 to UTF-16. A character beyond U+FFFF adds two units, so positions are not a
    // count of letters.
    void append(std::string_view part) {
        for (size_t offset = 0; offset < part.size();) {
            const auto byte = static_cast<unsigned char>(part[offset]);
            if (byte < 0x80) {
                to.text += byte == '\t' ? u' ' : static_cast<char16_t>(byte);
                ++offset;
            } else {
                Utf::append(to.text, Utf::next(part, offset));
            }
        }
    }

    /// An unknown tag stays in the text, since it may not be a tag at all, as in "2 < 3".
    bool readTag() {
        const size_t end = source.find('>', at);
        if (end == source.npos) return false;
        std::string_view inside = source.substr(at + 1, end - at - 1);
        const bool isClosing = inside.starts_with('/');
        if (isClosing) inside.remove_prefix(1);
        const size_t equals = inside.find('=');
        const std::string_view name = inside.substr(0, equals);
        std::string_view value = equals == inside.npos ? "" : inside.substr(equals + 1);
        // Quotes are removed only as a matching pair, so `"red"` gives `red`, while a single quote
        // character stays as it is.
        if (value.size() > 1 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
            value = value.substr(1, value.size() - 2);
        const Tag tag = tagOf(name);
        if (tag == Tag::None) {
            // Setting bit 32 makes a capital letter small. `<colour=red>` causes a warning, but "2
            // < 3 > 1" does not, because its name starts with a space.
            const bool looksMeant =
                !name.empty() && ((name[0] | 32) >= 'a' && (name[0] | 32) <= 'z') && name.size() < 16;
            if (looksMeant) warn("there is no tag <" + std::string(name) + ">");
            return false;
        }
        // Moves on only once the tag is known, since a false result must leave `at` on the `<`.
        at = end + 1;
        if (tag == Tag::Break) {
            to.text += u'\n';
        } else if (tag == Tag::Wait) {
            // A wait is a point in the text and has no end, so its closing tag is dropped
            // silently.
            if (isClosing) return true;
            const auto seconds = numberOfText<float>(value);
            if (seconds && *seconds >= 0)
                to.waits.push_back({position(), *seconds});
            else
                warn("<waitfor> needs seconds, not \"" + std::string(value) + "\"");
        } else if (isClosing) {
            closeLast(tag, name);
        } else {
            begin({tag, name, value, position()});
        }
        return true;
    }

    bool readFade() {
        const std::string_view rest = source.substr(at);
        if (rest.starts_with("{fade}")) {
            at += 6;
            begin({Tag::Fade, "fade", "", position()});
        } else if (rest.starts_with("{/fade}")) {
            at += 7;
            closeLast(Tag::Fade, "fade");
        } else {
            return false;
        }
        return true;
    }

    void begin(const Open& one) {
        open.push_back(one);
        restyle();
    }

    // Searches from the innermost tag outwards and leaves the others open. In `<b>x<i>y</b>z</i>`,
    // x is bold, y is both and z is italic.
    void closeLast(Tag tag, std::string_view name) {
        for (size_t i = open.size(); i-- > 0;)
            if (open[i].tag == tag) return close(i);
        warn("</" + std::string(name) + "> has no opening tag");
    }

    void close(size_t index) {
        // A copy, because erasing the element would invalidate a reference to it.
        const Open one = open[index];
        open.erase(open.begin() + static_cast<ptrdiff_t>(index));
        const int end = position();
        if (one.tag == Tag::Link) to.links.push_back({one.start, end, std::string(one.value)});
        if (one.tag == Tag::Fade && end > one.start) to.fades.push_back({one.start, end});
        if (one.tag == Tag::Ruby && withRuby && end > one.start && !one.value.empty()) {
            // Added when the tag closes, so the rubies are sorted by their ends, which
            // `ShapedText::findBreaks` relies on. `readings` must grow in step, as both lists
            // share their indices.
            to.rubies.push_back({one.start, end, 0, 0});
            readings.push_back(one.value);
        }
        restyle();
    }

    // Appends a span for the style from here on, unless it would change nothing. Tags are applied
    // in the order in which they were opened, so a later one overrides an earlier one.
    void restyle() {
        Markup::Span span;
        for (const Open& one : open) apply(one, span);
        span.start = position();
        // Several tags at one position leave one span, that of the last state. In `a<b></b>c` the
        // bold span is removed again, and the plain one before it simply goes on.
        if (to.spans.back().start == span.start) to.spans.pop_back();
        const auto same = [&] {
            Markup::Span last = to.spans.back();
            last.start = span.start;
            return last == span;
        };
        // The list is empty here if the first span has just been removed, so this has to be tested
        // before `same` looks at the last one.
        if (to.spans.empty() || !same()) to.spans.push_back(span);
    }

    void apply(const Open& one, Markup::Span& span) {
        switch (one.tag) {
            case Tag::Colour:
                if (const auto colour = colourOfTag(one.value)) {
                    span.colour = *colour;
                    span.isColoured = true;
                } else {
                    warn("there is no colour \"" + std::string(one.value) + "\"");
                }
                break;
            case Tag::Size: {
                const bool isPart = one.value.ends_with('%');
                // `isPart` counts as 1 and cuts off the percent sign: "150%" is read as 150 and
                // gives a scale of 1.5.
                const auto number = numberOfText<float>(one.value.substr(0, one.value.size() - isPart));
                // Written as a negation so that a value that is not a number is refused too.
                if (!number || !(*number > 0) || *number > 10'000) {
                    warn("<size> needs a size or a part of one, not \"" + std::string(one.value) + "\"");
                } else if (isPart) {
                    span.scale = *number / 100;
                    span.size = 0;
                } else {
                    span.scale = 1;
                    span.size = *number;
                }
                break;
            }
            case Tag::Sub:
            case Tag::Super:
                // Rises add up and sizes multiply, so a `<sup>` within another rises by 0.7 em at
                // a scale of 0.36. Both kinds of size are reduced, since either may be in use.
                // `<size=20><sup>` gives 12, but `<sup><size=20>` gives 20, because the inner tag
                // replaces the size.
                span.rise += one.tag == Tag::Sub ? -0.15f : 0.35f;
                span.scale *= 0.6f;
                span.size *= 0.6f;
                break;
            case Tag::Align:
                // An unknown value falls back to the alignment of the whole text, even inside
                // another `<align>`.
                span.alignment = -1;
                if (one.value == "left")
                    span.alignment = int(TextAlignment::Left);
                else if (one.value == "center")
                    span.alignment = int(TextAlignment::Centre);
                else if (one.value == "right")
                    span.alignment = int(TextAlignment::Right);
                else
                    warn("<align> takes left, center or right");
                break;
            case Tag::Bold:
                span.isBold = true;
                break;
            case Tag::Italic:
                span.isItalic = true;
                break;
            case Tag::Underlined:
                span.isUnderlined = true;
                break;
            case Tag::Struck:
                span.isStruck = true;
                break;
            // Links, rubies and fades don't change the style; `close` records their ranges.
            default:
                break;
        }
    }

    /// Warns once per text, however often it is set.
    void warn(const std::string& what) {
        // `restyle` applies all open tags again at each change, so one bad colour would otherwise
        // be reported many times. Once 1000 warnings have been given, further ones are dropped,
        // which bounds the memory.
        static std::set<size_t> told;
        const std::string text = "Text \"" + Utf::part(source.substr(0, 400), 0, 60) + "\": " + what;
        if (told.size() < 1000 && told.insert(std::hash<std::string>()(text)).second) Log::warning(text);
    }

    Markup& to;
    std::string_view source;
    bool withRuby;
    std::string_view beginnings;  // of tags
    size_t at = 0;
    std::vector<Open> open;
    std::vector<std::string_view> readings;
};

}

void Markup::read(std::string_view source, bool withRuby, bool withTags) {
    text.clear();
    // One plain span from position 0, so that `restyle` and `spanAt` find at least one.
    spans.assign(1, {});
    rubies.clear();
    waits.clear();
    fades.clear();
    links.clear();
    MarkupReader(*this, source, withRuby, withTags).read();
}

const Markup::Span& Markup::spanAt(int position) const {
    // Finds the last span that starts at or before the position. The search begins at the second
    // span, so that stepping back is valid even when it stops at once.
    return *std::prev(std::upper_bound(spans.begin() + 1, spans.end(), position,
                                       [](int at, const Span& span) { return at < span.start; }));
}

}
