#include "engine/frame/Job.h"

#include <gtest/gtest.h>

#include "TestGame.h"
#include "engine/frame/Time.h"

using namespace Engine;

namespace {

/// Counts its living copies, to show that what a wait holds is destroyed exactly once.
struct Letter {
    static inline std::atomic<int> count = 0;
    std::string text;
    explicit Letter(std::string text) : text(std::move(text)) { ++count; }
    Letter(const Letter& other) : text(other.text) { ++count; }
    ~Letter() { --count; }
};

struct JobTest : testing::Test {
    TestGame game;
    std::vector<std::string> said;

    Routine deliver(std::string text) {
        const auto here = std::this_thread::get_id();
        const Letter letter(std::move(text));
        Job<Letter> answering = Jobs::start([letter] { return Letter(letter.text + " back"); });
        const Letter answer = co_await answering;
        said.push_back(answer.text + (std::this_thread::get_id() == here ? "" : " elsewhere"));
        Job<int> failing = Jobs::start([]() -> int { throw std::runtime_error("the ink is out"); });
        try {
            co_await failing;
        } catch (const std::exception& error) {
            said.push_back(error.what());
        }
    }
};

}

TEST_F(JobTest, ResultsAndErrorsArriveAfterAFixedFrameCount) {
    const int64_t begun = Time::frame();
    const RoutineHandle delivery = Tasks::start(deliver("there and"));
    EXPECT_TRUE(said.empty());
    while (delivery.isRunning() && Time::frame() < begun + 100) game.frames();
    EXPECT_EQ(Time::frame(), begun + 2 * 2);  // two jobs, two frames each
    EXPECT_EQ(said, (std::vector<std::string>{"there and back", "the ink is out"}));
    game.begin();  // ends the old one
    EXPECT_EQ(Letter::count, 0);
}

TEST_F(JobTest, TakeWaitsAndDiscardedJobsStillRun) {
    std::atomic<int> done = 0;
    std::vector<Job<int>> jobs;
    for (int i = 0; i < 200; ++i) jobs.push_back(Jobs::start([&done, i] { return ++done, i; }));
    EXPECT_EQ(jobs[150].take(), 150);
    EXPECT_FALSE(jobs[150].isValid());
    jobs.clear();
    game.begin();
    EXPECT_EQ(done, 200);
}
