/*
 * Checks how long a fully shown line of text waits before its progress reaches 1, for several
 * player names, with and without skipping the typing. A panel is read from JSON with typewriter
 * and support on one object; the test types a word, waits for the shown event and counts frames
 * from there.
 */
#include "game/speech/SpeechDialogSupport.h"

#include "game/LanguageRoom.h"

namespace {

struct Panel : LanguageRoom {
    explicit Panel(const std::string& player)
        : LanguageRoom(filled(R"({"name": "Text", "components": [
              {"class": "RectTransform", "sizeDelta": [900, 400]}, {"class": "Label"}, {"class": "Typewriter"},
              {"class": "SpeechDialogSupport", "$1": "Page/Text"}]})",
                              player)) {}
    Engine::Typewriter& typewriter = the<Engine::Typewriter>("Text");
    SpeechDialogSupport& support = the<SpeechDialogSupport>("Text");

    /// Milliseconds between the complete text and the end of the line.
    int end(bool skips) {
        bool isShown = false;
        // The handler refers to a local of this method, so a panel is measured once and then
        // dropped.
        typewriter.onShown.add(&support, [&](bool) { isShown = true; });
        typewriter.type("Midnight");
        frames(2);
        EXPECT_GT(support.preProgress.get(), 0);
        EXPECT_EQ(support.progress.get(), 0);
        if (skips) typewriter.skip();
        for (int i = 0; i < 600 && !isShown; ++i) frames();
        EXPECT_TRUE(isShown);
        int count = 0;
        for (; count < 600 && support.progress.get() < 1; ++count) frames();
        // Takes a frame as a sixtieth of a second: 27 frames give 450 and 33 give 550, the range
        // for mov_normal. A line that never ends stops at 600 frames, gives 10000 and fails the
        // upper limit.
        return count * 1000 / 60;
    }
};

}

TEST(SpeechDialogSupport, EndsALineAfterItsTextIsShown) {
    const struct {
        const char* player;
        bool skips;
        int least, most;
    } cases[] = {{"speech_l", false, 80, 200}, {"speech_r", true, 0, 0},        {"nar_normal", false, 0, 0},
                 {"nar_normal", true, 0, 0},   {"mov_normal", false, 450, 550}, {"mov_normal", true, 450, 550}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.player) + (one.skips ? ", skipped" : ""));
        Panel panel(one.player);
        const int waited = panel.end(one.skips);
        EXPECT_GE(waited, one.least);
        EXPECT_LE(waited, one.most);
    }
}
