#include "engine/core/Numbers.h"

#include <gtest/gtest.h>

#include <bit>
#include <clocale>
#include <random>

using namespace Engine;

TEST(NumbersTest, WritesDecimalsThatReadBackExactly) {
    const char* region = std::setlocale(LC_ALL, nullptr);
    const std::string before = region ? region : "C";
    std::setlocale(LC_ALL, "de_DE.UTF-8");  // does nothing on machines without this locale

    EXPECT_EQ(textOfNumber(0.1f), "0.1");
    EXPECT_EQ(textOfNumber(-2.0f), "-2");
    EXPECT_EQ(textOfNumber(1e-10f), "0.0000000001");
    EXPECT_EQ(textOfNumber(1e21), "1000000000000000000000");
    EXPECT_EQ(textOfNumber(INT64_MIN), "-9223372036854775808");
    std::mt19937 random(1);
    for (int i = 0; i < 100'000; ++i) {
        const auto number = std::bit_cast<float>(uint32_t(random()));
        if (!std::isfinite(number)) continue;
        ASSERT_EQ(numberOfText<float>(textOfNumber(number)), number);
    }
    for (const double number : {std::numeric_limits<double>::max(), -std::numeric_limits<double>::denorm_min()})
        EXPECT_EQ(numberOfText<double>(textOfNumber(number)), number);
    std::setlocale(LC_ALL, before.c_str());
}

TEST(NumbersTest, ParsesOnlyIfTheWholeTextIsANumber) {
    EXPECT_EQ(numberOfText<float>(" 1.5e-3\t"), 1.5e-3f);
    EXPECT_EQ(numberOfText<int>("+7"), 7);
    for (const char* wrong : {"", " ", "+", "+-1", "1 2", "1.5x", "0x10", "1e", "inf", "nan", "1e99", "1,5"})
        EXPECT_FALSE(numberOfText<float>(wrong)) << wrong;
    for (const char* wrong : {"1.0", "1e3", "2147483648", "1:"}) EXPECT_FALSE(numberOfText<int>(wrong)) << wrong;
    EXPECT_EQ(loneNumberOfText<float>("-1,5"), -1.5f);
    EXPECT_EQ(loneNumberOfText<float>("1.5"), 1.5f);
    for (const char* wrong : {"1,2,3", "1.234,5", ","}) EXPECT_FALSE(loneNumberOfText<float>(wrong)) << wrong;
}
