#include "engine/core/ClassOf.h"
#include "engine/frame/Stream.h"

#include <gtest/gtest.h>

#include "TestGame.h"

using namespace Engine;

namespace {

struct StreamTest : testing::Test {
    TestGame game;
    Event<int> event;
    std::vector<int> heard;
    std::function<void(int)> hear = [this](int value) { heard.push_back(value); };
    using Values = std::vector<int>;

    Values heardOf(const Stream<int>& stream, const Values& sent) {
        heard.clear();
        const Listening listening = stream.listen(nullptr, hear);
        for (int value : sent) event.raise(value);
        listening.stop();
        listening.stop();
        event.raise(99);
        return heard;
    }
};

class Owner : public Object {
public:
    OBJECT_CLASS(Owner)
};

TEST_F(StreamTest, FiltersByItsConditions) {
    const Stream stream(event);
    const auto isOdd = [](int value) { return value % 2 != 0; };
    const Values sent{1, 1, 2, 3, 3, 5, 4};
    EXPECT_EQ(heardOf(stream, sent), sent);
    EXPECT_EQ(heardOf(stream.filter(isOdd), sent), (Values{1, 1, 3, 3, 5}));
    EXPECT_EQ(heardOf(stream.filter([] { return false; }), sent), Values());
    EXPECT_EQ(heardOf(stream.distinct(), sent), (Values{1, 2, 3, 5, 4}));
    EXPECT_EQ(heardOf(stream.skip(2), sent), (Values{2, 3, 3, 5, 4}));
    EXPECT_EQ(heardOf(stream.first(), sent), (Values{1}));
    EXPECT_EQ(heardOf(stream.skip(2).filter(isOdd).first(), sent), (Values{3}));
    EXPECT_EQ(heardOf(stream.skip(1), sent), (Values{1, 2, 3, 3, 5, 4}));  // each listener counts separately
}

TEST_F(StreamTest, ThrottleCountsFromTheLastPassedValue) {
    const struct {
        Stream<int> stream;
        Values passed;
    } cases[] = {
        {Stream(event).throttle(0.1), {1, 7, 13, 19}},
        {Stream(event).throttle(0.1, Time::real), {1, 7, 13, 19}},
        {Stream(event).throttleFrames(4), {1, 5, 9, 13, 17, 21}},
        {Stream(event).filter([](int frame) { return frame > 3; }).throttle(0.2), {4, 16}},
    };
    for (const auto& [stream, passed] : cases) {
        heard.clear();
        const Listening listening = stream.listen(nullptr, hear);
        for (int frame = 1; frame <= 21; ++frame) {
            game.frames();
            event.raise(frame);
        }
        listening.stop();
        EXPECT_EQ(heard, passed);
    }
    Time::setScale(0.5f);
    heard.clear();
    Stream(event).throttle(0.1).listen(nullptr, hear);
    for (int frame = 1; frame <= 21; ++frame) {
        game.frames();
        event.raise(frame);
    }
    EXPECT_EQ(heard, (Values{1, 13}));
}

TEST_F(StreamTest, ValuesReplayAndReportOnlyChanges) {
    Value<int> selected(3);
    const Listening listening = selected.stream().listen(nullptr, hear);
    selected = 3;
    selected = 4;
    selected.stream().skip(1).listen(nullptr, [this](int value) { hear(-value); });
    selected.stream().first().listen(nullptr, [this](int value) { hear(value * 100); });
    selected = 5;
    listening.stop();
    selected = 6;
    EXPECT_EQ(heard, (Values{3, 4, 400, 5, -5, -6}));
    EXPECT_EQ(selected, 6);

    heard.clear();
    Value<int> volume(5);
    volume.stream().listen(nullptr, [&](int value) { volume = std::min(value, 10); });
    volume.stream().listen(nullptr, hear);
    volume = 11;
    EXPECT_EQ(heard, (Values{5, 11, 10})) << "all values, in their order";
}

TEST_F(StreamTest, EndsWithItsOwnerAndOutlivesItsSource) {
    auto owner = std::make_unique<Owner>();
    int frames = 0;
    Stream(everyFrame()).listen(owner.get(), [&] { ++frames; });
    game.frames(3);
    owner.reset();
    game.frames(3);
    EXPECT_EQ(frames, 3);

    auto shortLived = std::make_unique<Event<>>();
    const Listening listening = Stream(*shortLived).listen(nullptr, [] {});
    shortLived.reset();
    listening.stop();
    Listening().stop();
}

TEST_F(StreamTest, WhoListensAnewEachTimeLeavesNothingBehind) {
    const auto held = std::make_shared<int>();
    int number = 0;
    std::function<void()> again = [&] {
        event.remove(number);
        number = event.add([&again, held](int) { again(); });
    };
    again();
    for (int i = 0; i < 9; ++i) event.raise(i);
    EXPECT_EQ(held.use_count(), 2);
    event.remove(number);
    number = event.add([&, held](int) { event.remove(number); });
    event.raise(9);
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(StreamTest, TheNextValueCanBeAwaited) {
    std::optional<int> got = -1, late = -1;
    const auto await = [](const Stream<int> stream, float limit, std::optional<int>& result) -> Routine {
        result = co_await next(stream, limit);
    };
    Tasks::start(await(Stream(event).filter([](int v) { return v > 5; }), 10, got));
    Tasks::start(await(event, 0.5f, late));
    RoutineHandle stopped = Tasks::start(await(event, -1, late));
    stopped.stop();
    game.frames(31);
    EXPECT_EQ(late, std::nullopt);
    event.raise(5);
    event.raise(6);
    event.raise(7);
    game.frames(1);
    EXPECT_EQ(got, 6);
}

}
