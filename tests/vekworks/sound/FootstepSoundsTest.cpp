#include "vekworks/sound/FootstepSounds.h"

#include "SoundFiles.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/VekGame.h"

using namespace Vek;

TEST(FootstepSounds, PlayAtEachStepWithoutRepeatingIfPossible) {
    VekGame game{{{"stone.wav", silence(1)}, {"wood.wav", silence(1)}}};
    game.open("Room");
    auto& figure = Engine::SceneObject::make("Mara");
    figure.add<Engine::AudioSource>();
    auto& steps = figure.add<FootstepSounds>();
    const Engine::Ref<Engine::AudioClip> stone = Engine::Assets::load<Engine::AudioClip>("stone");
    const Engine::Ref<Engine::AudioClip> wood = Engine::Assets::load<Engine::AudioClip>("wood"), gone;

    std::vector<const Engine::AudioClip*> heard;
    const int listener =
        EventManager::OnPlayFootstepSound.add([&](Char*, FootstepSounds*, bool, Engine::AudioSource*,
                                                  Engine::AudioClip* clip) { heard.push_back(clip); });
    for (const auto& sounds : {std::vector{stone, wood}, {stone, stone}, {stone, gone}}) {
        steps.footstepSounds = sounds;
        heard.clear();
        for (int i = 0; i < 10; ++i) steps.PlaySound();
        EXPECT_EQ(heard.size(), 10u);
        if (sounds[1] == wood) {
            EXPECT_EQ(std::ranges::adjacent_find(heard), heard.end());
        }
    }
    EventManager::OnPlayFootstepSound.remove(listener);
}
