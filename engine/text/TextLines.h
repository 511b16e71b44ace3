#pragma once
#include "engine/text/ShapedText.h"

namespace Engine {

struct TextLine {
    int start, end;  // characters, including trailing blanks
    float left, width;
    float ascender, baseline, descender;  // heights; from breakLines() they count from the top of the text
};

struct TextExtent {
    float width = 0, height = 0;
    bool hasBrokenWord = false;
};

/// Breaks a text into lines for this font size. A width of 0 means no limit. Without `lines`, only the extent is found.
TextExtent breakLines(const ShapedText& text, const TextStyle& style, float size, float width,
                      std::vector<TextLine>* lines = nullptr);

}
