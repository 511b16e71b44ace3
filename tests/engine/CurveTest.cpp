#include "engine/core/ClassOf.h"
#include "engine/core/Curve.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "HeardLog.h"
#include "engine/core/Reader.h"

using namespace Engine;

namespace {

struct Ramp {
    FIELD(Curve, speed, {0, 0.5f}, {10, 1});
};

TEST(Curve, InterpolatesKeysAndHoldsEndValuesOutside) {
    EXPECT_EQ(Curve().at(3), 0);
    EXPECT_EQ(Curve({{2, 7, 5, 5}}).at(-1), 7);

    const Curve curve{{4, 3, -1, 0}, {0, 1, 0, 2}};  // sorted by time, not as given
    const struct { float time, value; } cases[] = {{-9, 1}, {0, 1}, {2, 3.5f}, {4, 3}, {99, 3}};
    for (const auto& [time, value] : cases) EXPECT_FLOAT_EQ(curve.at(time), value) << time;
    EXPECT_NEAR((curve.at(0.001f) - curve.at(0)) / 0.001f, 2, 0.01);
    EXPECT_NEAR((curve.at(4) - curve.at(3.999f)) / 0.001f, -1, 0.01);

    const Curve line = Curve::line({1, 5}, {3, 1});
    for (float t : {1.0f, 1.25f, 2.0f, 2.9f}) EXPECT_FLOAT_EQ(line.at(t), 5 - 2 * (t - 1));

    const Curve jump{{0, 0}, {1, 1}, {1, 5}, {2, 5}};  // two keys at the same time make a step
    EXPECT_FLOAT_EQ(jump.at(0.99999f), 1);
    EXPECT_FLOAT_EQ(jump.at(1), 5);
}

TEST(Curve, CanBeReadFromData) {
    expectWarning("ramp.json: speed: a list of times and values");
    Ramp ramp;
    EXPECT_FLOAT_EQ(ramp.speed.at(5), 0.75f);
    Reader reader("ramp.json");
    const auto read = [&](const char* text) { reader.readFields(&ramp, fieldsOf<Ramp>(), Json::parse(text)); };
    read(R"({"speed": [[0, 1], [1, 2, 3], [2, 4, 5, 6]]})");
    const Curve expected{{0, 1}, {1, 2, 3, 3}, {2, 4, 5, 6}};
    EXPECT_EQ(ramp.speed, expected);
    read(R"({"speed": [[0, 1], [1]]})");
    EXPECT_EQ(ramp.speed, expected);
    read(R"({"speed": []})");
    EXPECT_TRUE(ramp.speed.isEmpty());
}

}
