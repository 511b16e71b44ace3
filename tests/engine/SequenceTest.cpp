/*
 * Plays sequences of tweens on a lamp and checks both the values they pass through and the order
 * of their callbacks. glows samples the lamp's glow every 0.1 s, which is six frames, beginning
 * with the value before any frame has run. Callbacks built with say add their text to the string
 * calls, so one comparison checks order and number together. The lamp and that string are shared
 * by the cases of a table, so they must be reset before the next case is built.
 */
#include "TweenGame.h"

using namespace Engine;

namespace {

using SequenceTest = TweenGame;

TEST_F(SequenceTest, RunsTweensInOrder) {
    // glow rises to 10 from 0 to 0.2 s, warmth starts beside it at 0.1 s; pause until 0.4; glow falls to 0 until
    // 0.6
    const auto build = [&] {
        // The joined tween starts with the append before it, at 0, and its delay moves it to 0.1
        // s. It ends at 0.3 s, later than the glow, so the wait counts from there and c runs at
        // 0.4 s.
        return Sequence()
            .append(glowTo(*lamp, 10, 0.2f).onEnd(say("a")))
            .join(tween<&Lamp::warmth, &Lamp::setWarmth>(*lamp, 10, 0.2f)
                      .ease(Ease::Linear)
                      .delay(0.1f)
                      .onEnd(say("b")))
            .wait(0.1f)
            .call(say("c"))
            .append(glowTo(*lamp, 0, 0.2f).onEnd(say("d")))
            .onEnd(say("e "));
    };
    const struct {
        const char* name;
        std::function<Tween(Tween)> change;
        Glows expected;
        const char* calls;
    } cases[] = {
        {"once", [](Tween t) { return t; }, {0, 5, 10, 10, 10, 5, 0, 0, 0}, "abcde "},
        {"eased",
         [](Tween t) {
             // The ease bends the time of the whole sequence: 0.1 s becomes 0.2 s, 0.2 s becomes
             // 0.4 s, and from 0.3 s on it stands at its end, 0.6 s.
             return t.ease(Curve::line({0, 0}, {0.5f, 1}));
         },
         {0, 10, 10, 0, 0, 0, 0, 0, 0},
         "abcde "},
        {"twice", [](Tween t) { return t.loops(2); }, {0, 5, 10, 10, 10, 5, 0, 5, 10}, "abcdabcde "},
        {"yoyo", [](Tween t) { return t.loops(2, Tween::Loop::Yoyo); }, {0, 5, 10, 10, 10, 5, 0, 5, 10}, "abcde "},
    };
    for (const auto& [name, change, expected, expectedCalls] : cases) {
        lamp->glow = 0;
        lamp->setWarmth(0);
        calls.clear();
        const Tween tween = change(build());
        EXPECT_EQ(glows(9), expected) << name;
        // The samples cover 0.8 s and these frames 0.5 s more, enough for two loops of 0.6 s. The
        // yoyo's way back adds no letters.
        game.frames(30);
        EXPECT_EQ(calls, expectedCalls) << name;
        EXPECT_FALSE(tween.isAlive()) << name;
    }
}

TEST_F(SequenceTest, IncrementalLoopsAddUp) {
    const auto climb = [&](float way) { return glowTo(*lamp, way, 0.1f).relative(); };
    // One loop gains 10 - 4 = 6, so the second climbs from 6 to 16 and falls to 12.
    const Tween stairs =
        Sequence().append(climb(10)).append(climb(-4)).loops(Tween::endless, Tween::Loop::Incremental);
    EXPECT_EQ(glows(6), (Glows{0, 10, 6, 16, 12, 22}));
    stairs.rewind();
    EXPECT_FLOAT_EQ(lamp->glow, 0);
    // An endless tween would go on moving the glow under the next sequence.
    stairs.kill();

    const Tween steps = Sequence()
                            .append(glowTo(*lamp, 10, 0.1f).relative())
                            .append(tween<&Lamp::warmth, &Lamp::setWarmth>(*lamp, -5, 0.1f).relative())
                            .loops(Tween::endless, Tween::Loop::Incremental);
    EXPECT_EQ(glows(5), (Glows{0, 10, 10, 20, 20}));
    EXPECT_FLOAT_EQ(lamp->warmth(), -10);
    steps.rewind();
    EXPECT_FLOAT_EQ(lamp->glow, 0);
    EXPECT_FLOAT_EQ(lamp->warmth(), 0);
}

TEST_F(SequenceTest, DelaysOfJoinedTweensAccumulate) {
    const Sequence letters;
    // Delays are 0, 0.1, 0.2 and 0.3 s, each counted from the start of the one joined before, so
    // the last starts at 0.6 s.
    for (int i = 0; i < 4; ++i) letters.join(Sequence().call(say("x")).wait(0.05f).delay(i * 0.1f));
    std::string seen;
    for (int i = 0; i < 8; ++i) {
        seen += char('0' + calls.size());
        game.frames(6);
    }
    EXPECT_EQ(seen, "02233344");  // at 0, 0.1, 0.3 and 0.6 s
}

TEST_F(SequenceTest, UndoesStepsWithoutLength) {
    const Sequence shows = Sequence().append(glowTo(*lamp, 1, 0)).wait(0.2f);
    // The rewind comes at 0.3 s, after the 0.2 s are over, and must still take the glow back.
    shows.keep();
    EXPECT_EQ(glows(4), (Glows{0, 1, 1, 1}));
    shows.rewind();
    EXPECT_EQ(lamp->glow, 0);
    // The nested step sits at 0.1 s of a 0.2 s pass. The way back crosses it at 0.3 s, which has
    // to undo it.
    Sequence().wait(0.1f).append(Sequence().append(glowTo(*lamp, 1, 0))).wait(0.1f).loops(2, Tween::Loop::Yoyo);
    EXPECT_EQ(glows(5), (Glows{0, 1, 1, 0, 0}));
}

TEST_F(SequenceTest, MeasuresSpeedFromWhereTheStepBeforeEnds) {
    // At 50 a second, a way of 10 takes 0.2 s. The last step must measure from the 10 reached
    // before it; from the glow at the time of building, 0, it would have no way to go.
    Sequence()
        .append(glowTo(*lamp, 10, 50).bySpeed())
        .append(glowTo(*lamp, -10, 0.1f).relative())
        .append(glowTo(*lamp, 10, 50).bySpeed())
        .append(glowTo(*lamp, 0, 50).bySpeed());
    EXPECT_EQ(glows(8), (Glows{0, 5, 10, 0, 5, 10, 5, 0}));
}

TEST_F(SequenceTest, AStepEndsBeforeItsSequence) {
    const auto await = [this](Tween tween) -> Routine {
        calls += co_await tween == Outcome::Done ? "done " : "cancelled ";
    };
    const Tween step = glowTo(*lamp, 1, 0.1f);
    const Sequence all = Sequence().append(step).wait(0.5f);
    Tasks::start(await(step));
    game.frames(3);
    EXPECT_TRUE(step.isPlaying());
    all.pause();
    EXPECT_FALSE(step.isPlaying());
    all.resume();
    // Nine frames in all are 0.15 s: past the step's 0.1 s, but well within the 0.6 s of the
    // sequence.
    game.frames(6);
    EXPECT_EQ(calls, "done ");
    EXPECT_FALSE(step.isPlaying());
    EXPECT_TRUE(all.isPlaying());
    // No frame runs after this, so awaiting a finished step has to return at once.
    Tasks::start(await(step));
    EXPECT_EQ(calls, "done done ");
}

TEST_F(SequenceTest, CompletingRunsPendingCallbacksOnce) {
    const auto build = [&](int loops, Tween::Loop loop) {
        return Sequence()
            .append(glowTo(*lamp, 10, 0.1f).onEnd(say("a")))
            .call(say("b"))
            .append(glowTo(*lamp, 20, 0.1f).onEnd(say("c")))
            .loops(loops, loop)
            .onEnd(say("d"));
    };
    // After 9 frames (0.15 s) a and b have already run, so completing may add just c and d,
    // whatever loops remain. The glow ends where the last loop would: 0 after two yoyo passes, 20
    // after three, and 3 * 20 = 60 when loops add up.
    const struct {
        int loops;
        Tween::Loop loop;
        int frames;
        const char* calls;
        float glow;
    } cases[] = {
        {1, Tween::Loop::Restart, 0, "abcd", 20},     {1, Tween::Loop::Restart, 9, "abcd", 20},
        {3, Tween::Loop::Restart, 9, "abcd", 20},     {2, Tween::Loop::Yoyo, 9, "abcd", 0},
        {2, Tween::Loop::Yoyo, 15, "abcd", 0},        {3, Tween::Loop::Yoyo, 9, "abcd", 20},
        {3, Tween::Loop::Incremental, 9, "abcd", 60},
    };
    for (const auto& [loops, loop, frames, expected, glow] : cases) {
        lamp->glow = 0;
        calls.clear();
        const Tween tween = build(loops, loop);
        game.frames(frames);
        tween.complete();
        tween.complete();
        EXPECT_EQ(calls, expected) << loops << " " << int(loop) << " " << frames;
        EXPECT_FLOAT_EQ(lamp->glow, glow) << loops << " " << int(loop) << " " << frames;
        game.frames(20);
        EXPECT_EQ(calls, expected);
    }
    const Tween endless = glowTo(*lamp, 10, 0.1f).loops(Tween::endless).onEnd(say("x"));
    // There is no last loop to jump to, so the tween plays on until it is killed.
    endless.complete();
    EXPECT_TRUE(endless.isPlaying());
    endless.kill(true);
    EXPECT_FALSE(endless.isAlive());
}

}
