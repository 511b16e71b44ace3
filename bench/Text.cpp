// The cost of text, compared with plain HarfBuzz shaping the same letters.
#include <benchmark/benchmark.h>
#include <hb.h>

#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Typewriter.h"

using namespace Engine;

namespace {

// Each sentence keeps its own layout between calls, so an update can be compared with the one
// before.
struct Sentence {
    std::string text;
    TextStyle style;
    TextLayout layout;
};

/// The sentences of the sample page "languages", with their tags.
struct LanguagePage {
    OwnFolder own;
    Loop loop{{.content = SOURCE_DIR "/content", .data = own.path, .headless = true}};
    std::vector<Sentence> sentences;

    LanguagePage() {
        Scenes::open("languages");
        loop.frame();
        // Takes copies of the text and style, so the benchmarks lay out sentences without changing
        // the labels in the scene.
        for (const Typewriter* one : Scenes::findAll<Typewriter>())
            sentences.push_back({one->label()->text, *one->label(), {}});
    }

    // The arguments decide what differs from the previous call: a different end changes the text,
    // a different width only the space for it, and the defaults nothing.
    void lay(const char* end = "", float width = 990) {
        for (Sentence& one : sentences) one.layout.update(one.text + end, one.style, {0, 0, width, 50});
    }
};

void layOutThirteenLanguages(benchmark::State& state) {
    LanguagePage page;
    // Adds a space in the first iteration, none in the second, and so on, so the text never equals
    // that of the previous iteration.
    for (bool odd = false; auto _ : state) page.lay((odd = !odd) ? " " : "");
}
BENCHMARK(layOutThirteenLanguages)->Unit(benchmark::kMicrosecond);

void layOutThirteenLanguagesYardstick(benchmark::State& state) {
    LanguagePage page;
    // Fills the layouts first, because the markup read below comes from them.
    page.lay();
    hb_buffer_t* buffer = hb_buffer_create();
    // Points into the layouts of the page, so they must not be updated while the parts are in use.
    struct Part {
        const Markup* markup;
        int start, end;
        hb_font_t* font;
        hb_language_t language;
    };
    std::vector<Part> parts;
    for (const Sentence& one : page.sentences) {
        const Markup& markup = one.layout.markup();
        const FontFaces& faces = *Font::standard().faces(one.style.language);
        const auto add = [&](int start, int end) {
            // The first letter of a part chooses the font for the whole part.
            hb_font_t* face = faces.cut(faces.kind(markup.text[start]), false).face->shaper();
            parts.push_back({&markup, start, end, face, hb_language_from_string(one.style.language.c_str(), -1)});
        };
        add(0, markup.count);
        // The readings are ranges of their own in the same text, so they are shaped separately
        // from the main text.
        for (const Markup::Ruby& ruby : markup.rubies) add(ruby.readingStart, ruby.readingEnd);
    }
    for (auto _ : state) {
        for (const Part& part : parts) {
            // After shaping, the buffer holds glyphs instead of letters, so it must be emptied
            // before the next part. Reusing it keeps its memory.
            hb_buffer_reset(buffer);
            // The -1 says that the text ends with a zero. A part from 40 to 44 is passed as start
            // 40 and length 4.
            hb_buffer_add_utf16(buffer, reinterpret_cast<const uint16_t*>(part.markup->text.data()), -1, part.start,
                                part.end - part.start);
            hb_buffer_set_language(buffer, part.language);
            // Fills in only what is not yet set. Without the language from the line above, it
            // would use that of the process's locale.
            hb_buffer_guess_segment_properties(buffer);
            hb_shape(part.font, buffer, nullptr, 0);
        }
    }
    hb_buffer_destroy(buffer);
}
BENCHMARK(layOutThirteenLanguagesYardstick)->Unit(benchmark::kMicrosecond);

void moveThirteenLanguagesToAnotherWidth(benchmark::State& state) {
    LanguagePage page;
    // The text stays the same while the width changes between 700 and 500, so no iteration finds
    // the previous width.
    for (bool odd = false; auto _ : state) page.lay("", (odd = !odd) ? 700 : 500);
}
BENCHMARK(moveThirteenLanguagesToAnotherWidth)->Unit(benchmark::kMicrosecond);

void askThirteenUnchangedLanguages(benchmark::State& state) {
    LanguagePage page;
    // Only the first iteration has something to lay out; the others ask for the same again.
    for (auto _ : state) page.lay();
}
BENCHMARK(askThirteenUnchangedLanguages)->Unit(benchmark::kMicrosecond);

}
