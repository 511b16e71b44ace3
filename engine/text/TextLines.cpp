/*
 * Fills lines greedily and stacks them downwards from height 0, so heights fall from line to line.
 * breakLines() walks the possible breaks in order, remembers the last ones that fitted, and hands
 * each finished range to a LineStack, which measures it and widens the extent. The stack's cursors
 * into spans and rubies only move forward, so lines must be added in text order.
 */
#include "engine/text/TextLines.h"

#include <algorithm>

namespace Engine {

namespace {

/// Stacks the lines of a text from top to bottom.
class LineStack {
public:
    LineStack(const ShapedText& text, const TextStyle& style, float size, std::vector<TextLine>* lines)
        : text(text), style(style), size(size), lines(lines) {}

    void add(int start, int end, bool endsParagraph) {
        const float largest = largestSize(start, end);
        const float ascender = text.ascender() * largest, descender = text.descender() * largest;
        float above = ascender;
        // On the first line the ruby needs only its own height. On later ones the negative
        // descender is added, so the ruby may use part of the space below the letters above.
        if (hasRuby(start, end))
            above = std::max(above, isFirst ? rubyTop * largest : rubyRoom * largest + descender);
        const float baseline = top - above, width = text.widthOf(start, text.trimmedEnd(start, end), size);
        if (lines) lines->push_back({start, end, 0, width, baseline + ascender, baseline, baseline + descender});
        extent.width = std::max(extent.width, width);
        // Overwritten by each line, so the spacing taken off `top` below doesn't count after the
        // last one.
        extent.height = -(baseline + descender);
        top = baseline + descender - style.lineSpacing / 100 * size;
        if (endsParagraph) top -= style.paragraphSpacing / 100 * size;
        isFirst = false;
    }

    TextExtent extent;

private:
    static constexpr float rubyTop = ShapedText::rubyRise + ShapedText::rubyScale * 0.9f;
    static constexpr float rubyRoom = rubyTop + 0.1f;  // it must not touch the line above

    float largestSize(int start, int end) {
        const auto& spans = text.markup().spans;
        while (span + 1 < spans.size() && spans[span + 1].start <= start) ++span;
        float largest = 0;
        // The span at `start` counts even if the line is empty, which gives the blank line after a
        // final line feed its height.
        for (size_t s = span; s < spans.size() && (s == span || spans[s].start < end); ++s)
            largest = std::max(largest, spans[s].sizeIn(size));
        return largest;
    }
    bool hasRuby(int start, int end) {
        const auto& rubies = text.markup().rubies;
        while (ruby < rubies.size() && rubies[ruby].end <= start) ++ruby;
        return ruby < rubies.size() && rubies[ruby].start < end;
    }

    const ShapedText& text;
    const TextStyle& style;
    const float size;
    std::vector<TextLine>* lines;
    size_t span = 0, ruby = 0;  // those of the line before
    float top = 0;
    bool isFirst = true;
};

}

TextExtent breakLines(const ShapedText& text, const TextStyle& style, float size, float width,
                      std::vector<TextLine>* lines) {
    constexpr float tolerance = 0.01f;  // a text must fit into its own preferred size
    if (lines) lines->clear();
    if (!text.count()) return {};
    const auto fits = [&](int start, int end) {
        return !style.wraps || width <= 0 || text.widthOf(start, end, size) <= width + tolerance;
    };
    LineStack stack(text, style, size, lines);
    int start = 0;
    int fitting = 0, fittingInPhrase = 0;  // the last places where this line can end
    bool endsParagraph = false;
    for (const Utf::LineBreak& next : text.breaks()) {
        const int visible = text.trimmedEnd(start, next.position);
        // Repeats because what is left after a cut can still be too wide.
        while (!fits(start, std::max(start, visible))) {
            // Places at or before `start` belong to lines already added. With `start` 5, `fitting`
            // 5 and `fittingInPhrase` 8, the cut is 8.
            int cut = fitting > start ? fitting : fittingInPhrase;
            if (cut <= start) {  // a word that is longer than a line ends between its letters
                // At least one unit goes on the line, however narrow it is, or `start` would not
                // move on.
                cut = text.unitEnd(start);
                while (cut < visible && fits(start, text.unitEnd(cut))) cut = text.unitEnd(cut);
                if (cut >= visible) break;
                stack.extent.hasBrokenWord = true;
            }
            stack.add(start, cut, false);
            start = cut;
        }
        (next.inPhrase ? fittingInPhrase : fitting) = next.position;
        endsParagraph = next.mandatory;
        if (endsParagraph) {
            stack.add(start, next.position, true);
            start = next.position;
        }
    }
    // Text that ends with a mandatory break gets an empty last line: a letter and a line feed give
    // the ranges 0 to 2 and 2 to 2.
    if (start < text.count() || endsParagraph) stack.add(start, text.count(), false);
    return stack.extent;
}

}
