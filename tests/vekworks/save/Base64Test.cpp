/*
 * Checks that Base64 text matches known pairs both ways, that each byte value survives a round
 * trip, and that malformed text gives a false result.
 */
#include "vekworks/savetext/Base64.h"

#include <gtest/gtest.h>

using namespace Vek;
using namespace std::string_literals;

TEST(Base64Test, FollowsTheStandard) {
    // The last pair needs the s suffix, since its zero byte would otherwise end the string.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"f", "Zg=="},
        {"fo", "Zm8="},
        {"foo", "Zm9v"},
        {"foob", "Zm9vYg=="},
        {"fooba", "Zm9vYmE="},
        {"\xfb\xff\xbf\0"s, "+/+/AA=="},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Base64::encode(bytes), text);
        EXPECT_EQ(Base64::decode(text), bytes);
    }
    std::string all(256, '\0');
    for (int i = 0; i < 256; ++i) all[i] = char(i);
    EXPECT_EQ(Base64::decode(Base64::encode(all)), all);
    for (const char* wrong : {"Z", "Zg=", "Zm9v\n", "Zg==Zm9v", "Z===", "====", "Zm9-", "Zm\xc3\xa9", "Zg=A"})
        EXPECT_FALSE(Base64::decode(wrong)) << wrong;
}
