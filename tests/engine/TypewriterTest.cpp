#include "engine/text/Typewriter.h"

#include "SoundFiles.h"
#include "TestGame.h"
#include "engine/StandardFont.h"
#include "engine/text/SceneLabel.h"
#include "engine/text/TypewriterSound.h"
#include "engine/text/Utf.h"

using namespace Engine;

namespace {

struct TypewriterTest : testing::Test {
    StandardFont font;
    TestGame game;
    SceneObject& object = SceneObject::make("line");
    SceneLabel& label = object.add<SceneLabel>();
    Typewriter& typewriter = object.add<Typewriter>();
    std::string heard;

    TypewriterTest() {
        typewriter.secondsPerCharacter = 1 / 30.0f;  // two frames
        typewriter.onStarted.add([this] { heard += "("; });
        typewriter.onCharacter.add([this](char16_t character) { heard += Utf::toUtf8({&character, 1}); });
        typewriter.onShown.add([this](bool skipped) { heard += skipped ? "!" : ")"; });
    }
    int framesUntilShown() {
        int frames = 0;
        while (typewriter.isTyping() && frames < 1000) {
            game.frames();
            ++frames;
        }
        return frames;
    }
};

}

TEST_F(TypewriterTest, TypesTheWholeTextWithoutMovingLetters) {
    const std::pair<const char*, const char*> texts[] = {
        {"ja",
         "<ruby=\u3057\u3085\u3046\u3067\u3093>\u7D42\u96FB</"
         "ruby>\u306F\u51FA\u305F\u3002\u3082\u3046\u7121\u3044"},
        {"ar", "\u0642\u0627\u0644 <color=red>\u0627\u0644\u062A\u0631</color>\u0627\u0645 24 \u0644\u0627"},
        {"hi", "\u0906\u0916\u093C\u093F\u0930\u0940 \u091F\u094D\u0930\u093E\u092E"},
        {"en", "The last <b>tram</b><br>leaves \U0001F68B now "},
    };
    label.box = {0, 0, 200, 200};
    for (const auto& [language, text] : texts) {
        label.language = language;
        label.showsRuby = true;
        label.text = text;
        game.frames();
        ASSERT_TRUE(typewriter.isTyping()) << language;
        const auto lines = label.layout().lines().size();
        const auto glyphs = label.layout().glyphs();
        for (float before = 0; typewriter.isTyping(); before = typewriter.progress()) {
            game.frames();
            EXPECT_GE(typewriter.progress(), before);
            const int shown = label.shownCount();
            EXPECT_TRUE(shown == label.count() || label.layout().unitStart(shown) == shown) << "never half a unit";
        }
        EXPECT_EQ(typewriter.progress(), 1) << language;
        EXPECT_EQ(label.layout().lines().size(), lines);
        for (size_t i = 0; i < glyphs.size(); ++i) EXPECT_EQ(label.layout().glyphs()[i].x, glyphs[i].x);
    }
}

TEST_F(TypewriterTest, ReportsStartEachLetterAndEnd) {
    typewriter.type("ab c");
    EXPECT_EQ(heard, "(");
    game.frames();
    EXPECT_EQ(heard, "(a");
    EXPECT_EQ(framesUntilShown(), 6);
    EXPECT_EQ(heard, "(abc)");

    heard.clear();
    typewriter.type("ab c");  // the same text again
    game.frames(2);
    typewriter.canSkip = false;
    typewriter.skip();
    EXPECT_EQ(heard, "(a");
    typewriter.canSkip = true;
    typewriter.skip();
    EXPECT_EQ(heard, "(a!");
    EXPECT_EQ(typewriter.progress(), 1);
    game.frames(20);
    EXPECT_EQ(heard, "(a!");

    heard.clear();
    typewriter.secondsPerCharacter = 0;
    typewriter.type("ab c");
    game.frames();
    EXPECT_EQ(heard, "(abc)");
    typewriter.type("");
    game.frames();
    EXPECT_EQ(heard, "(abc)()") << "an empty line ends too";

    heard.clear();
    typewriter.secondsPerCharacter = 1;
    typewriter.type("ab c");
    game.frames();
    label.shown = -1;
    game.frames(2);
    EXPECT_EQ(heard, "(a)") << "somebody has shown the rest";

    heard.clear();
    label.text.clear();
    game.frames();
    typewriter.show("whole");
    game.frames(3);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(typewriter.progress(), 1);
}

TEST_F(TypewriterTest, FollowsWaitAndFadeTags) {
    typewriter.type("<waitfor=0.5>{fade}a{/fade}b<waitfor=0.2>");
    game.frames(28);
    EXPECT_EQ(heard, "(");
    game.frames(4);
    EXPECT_EQ(heard, "(a");
    EXPECT_LT(label.look(0).opacity, 0.5f);
    game.frames(10);
    EXPECT_EQ(heard, "(ab");
    game.frames(20);
    EXPECT_EQ(label.look(0).opacity, 1);
    EXPECT_EQ(heard, "(ab)");
}

TEST_F(TypewriterTest, TypesIntoTheActiveLabelOfAPair) {
    SceneObject& pair = SceneObject::make("pair");
    Typewriter& both = pair.add<Typewriter>();
    SceneObject &left = SceneObject::make("left", &pair), &right = SceneObject::make("right", &pair);
    both.leftToRight = &left;
    both.rightToLeft = &right;
    auto &leftLabel = left.add<SceneLabel>(), &rightLabel = right.add<SceneLabel>();
    right.setActive(false);
    both.type("one");
    EXPECT_EQ(leftLabel.text, "one");
    left.setActive(false);
    right.setActive(true);
    rightLabel.text = "\u0648\u0627\u062D\u062F";
    game.frames(2);
    EXPECT_EQ(both.label(), &rightLabel);
    EXPECT_TRUE(both.isTyping());
    EXPECT_EQ(rightLabel.shown, 1);
}

TEST_F(TypewriterTest, SurvivesListenersThatRestartOrDestroyIt) {
    typewriter.secondsPerCharacter = 0;
    bool again = true;
    typewriter.onCharacter.add([&](char16_t) {
        if (std::exchange(again, false)) typewriter.type("xyz");
    });
    typewriter.type("abc");
    game.frames(2);
    EXPECT_EQ(heard, "(a(xyz)");
    typewriter.onCharacter.add([&](char16_t) { destroy(&object); });
    typewriter.type("gone");
    game.frames(3);
}

TEST_F(TypewriterTest, PlaysTypingSoundUnlessSilent) {
    game.write("blip.wav", soundOf(std::string(1024, '\x40')));
    game.begin();
    SceneObject& speaker = SceneObject::make("speaker");
    speaker.add<SceneLabel>();
    auto& types = speaker.add<Typewriter>();
    speaker.add<AudioSource>();
    auto& sound = speaker.add<TypewriterSound>();
    sound.clips = {Assets::load<AudioClip>("blip")};
    const auto isHeard = [&] {
        types.type("a");
        game.frames(2);
        return speaker.get<AudioSource>()->isPlaying();
    };
    EXPECT_TRUE(isHeard());
    game.frames(10);
    sound.silent = true;
    EXPECT_FALSE(isHeard());
}
