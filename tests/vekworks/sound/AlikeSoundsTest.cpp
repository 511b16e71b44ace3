#include "vekworks/sound/AlikeSounds.h"

#include "SoundFiles.h"
#include "vekworks/VekGame.h"

using namespace Vek;

TEST(AlikeSounds, NeverRepeatInARow) {
    VekGame game{
        {{"one.wav", silence(1)}, {"two.wav", silence(1)}, {"three.wav", silence(1)}, {"door.wav", silence(1)}},
        R"("alikeSounds": [{"clips": ["one", "two", "three"]}])"};
    auto* one = Engine::Assets::load<Engine::AudioClip>("one");
    auto* two = Engine::Assets::load<Engine::AudioClip>("two");
    const Engine::AudioClip* last = nullptr;
    for (int i = 0; i < 30; ++i) {
        const Engine::AudioClip* heard = AlikeSounds::InPlaceOf(i % 3 == 2 ? two : one);
        ASSERT_NE(heard, nullptr);
        EXPECT_NE(heard, last);
        last = heard;
    }
    auto* door = Engine::Assets::load<Engine::AudioClip>("door");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(AlikeSounds::InPlaceOf(door), door);
    EXPECT_EQ(AlikeSounds::InPlaceOf(nullptr), nullptr);
}
