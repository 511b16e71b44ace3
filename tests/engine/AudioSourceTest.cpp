#include "engine/sound/AudioSource.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/frame/Loop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Audio.h"

using namespace Engine;
namespace fs = std::filesystem;

class AudioSourceTest : public testing::Test {
protected:
    void SetUp() override {
        fs::remove_all(folder);
        fs::create_directories(folder / "data");
        sound("steady.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 48000, 1, 3);
        sound("short.flac", SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 44100, 2, 0.5);
        sound("music.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 48000, 2, 1);
        file("broken.ogg", "OggS, or so it says");
        file("mixer.json", R"({"class": "AudioMixer"})");
        file("all.json", R"({"class": "MixerGroup", "mixer": "mixer"})");
        file("day.json", R"({"class": "MixerGroup", "mixer": "mixer", "parent": "all", "parameter": "day"})");
        file("night.json", R"({"class": "MixerGroup", "mixer": "mixer", "parent": "all"})");
        file("atDay.json",
             R"({"class": "MixerSnapshot", "mixer": "mixer", "levels": [{"group": "night", "volume": -80}]})");
        file("atNight.json",
             R"({"class": "MixerSnapshot", "mixer": "mixer", "levels": [{"group": "day", "volume": -80}]})");
        registerSound(Classes::all());
        loop = std::make_unique<Loop>(Settings{.content = folder, .data = folder / "data", .headless = true});
        loop->frame();
    }
    void TearDown() override {
        loop.reset();
        fs::remove_all(folder);
    }

    void file(const char* name, const char* text) { std::ofstream(folder / name) << text; }
    /// Every sample at half of the full scale.
    void sound(const char* name, int format, int rate, int channels, double seconds) {
        SF_INFO info{.samplerate = rate, .channels = channels, .format = format};
        SNDFILE* opened = sf_open((folder / name).c_str(), SFM_WRITE, &info);
        const std::vector<float> samples(static_cast<size_t>(rate * seconds * channels), 0.5f);
        sf_write_float(opened, samples.data(), static_cast<sf_count_t>(samples.size()));
        sf_close(opened);
    }
    AudioSource& source(const char* clip) {
        auto& made = SceneObject::make("source").add<AudioSource>();
        made.clip = Assets::load<AudioClip>(clip);
        return made;
    }
    static float heard() { return Audio::lastFrame().back(); }

    fs::path folder = fs::temp_directory_path() / ("sound-test-" + std::to_string(::getpid()));
    std::unique_ptr<Loop> loop;
};

TEST_F(AudioSourceTest, PlaysByTheGamesClockWhateverItsTimeScale) {
    AudioSource& one = source("short");
    EXPECT_NEAR(one.clip->seconds(), 0.5f, 1e-5f);
    EXPECT_EQ(one.clip->samples(), 22050);
    one.setPosition(11025);
    one.play();
    Time::setScale(0);
    loop->frames(10);
    EXPECT_TRUE(one.isPlaying());
    EXPECT_NEAR(one.position(), 11025 + 7350, 1);
    one.pause();
    loop->frames(30);
    EXPECT_FALSE(one.isPlaying());
    EXPECT_NEAR(one.position(), 11025 + 7350, 1);
    one.play();
    loop->frames(4);
    EXPECT_TRUE(one.isPlaying());
    loop->frames(2);
    EXPECT_FALSE(one.isPlaying());
    EXPECT_EQ(one.position(), 0);
}

TEST_F(AudioSourceTest, PausedListenerHoldsAllButThoseThatIgnoreIt) {
    AudioSource &held = source("steady"), &free = source("steady");
    free.ignoresPause = true;
    held.play();
    free.play();
    loop->frames(2);
    Audio::setPaused(true);
    loop->frames(5);
    EXPECT_TRUE(held.isPlaying());
    EXPECT_EQ(held.position(), 1600);
    EXPECT_EQ(free.position(), 5600);
    Audio::setPaused(false);
    loop->frame();
    EXPECT_EQ(held.position(), 2400);
}

TEST_F(AudioSourceTest, OneShotsOverlapAtTheirOwnVolumeAndStopWithTheSource) {
    AudioSource& one = source("steady");
    one.volume = 0.5f;
    auto* clip = Assets::load<AudioClip>("short");
    one.playOnce(clip, 0.4f);
    one.playOnce(clip);
    loop->frames(2);
    EXPECT_NEAR(heard(), 0.5f * 0.5f * 1.4f, 1e-3f);
    std::vector<float> last(64);
    one.lastSamples(last);
    EXPECT_NEAR(last[0], heard(), 1e-3f);
    EXPECT_TRUE(one.isPlaying());
    one.stop();
    loop->frames(2);
    EXPECT_EQ(heard(), 0);

    Ref<AudioSource> atPoint = AudioSource::playAtPoint(clip, {3, 0, 0});
    loop->frames(29);
    EXPECT_TRUE(atPoint);
    loop->frames(3);
    EXPECT_FALSE(atPoint);
}

TEST_F(AudioSourceTest, IsHeardFromWhereItIs) {
    auto& listener = SceneObject::make("camera").add<AudioListener>();
    listener.transform().setEuler({0, 90, 0});
    AudioSource& one = source("steady");
    one.spatialBlend = 1;
    one.transform().setPosition({0, 0, 4});  // to the left of someone who looks along x
    one.play();
    loop->frames(3);
    const auto frame = Audio::lastFrame();
    EXPECT_NEAR(frame[frame.size() - 2], 0.5f / 4, 1e-3f);
    EXPECT_NEAR(frame.back(), 0, 1e-3f);
    one.spatialBlend = 0;
    loop->frames(2);
    EXPECT_NEAR(heard(), 0.5f, 1e-3f);
}

TEST_F(AudioSourceTest, SnapshotsAreReachedOverTheirTime) {
    AudioSource& day = source("steady");
    day.group = Assets::load<MixerGroup>("day");
    day.loops = true;
    day.play();
    auto* mixer = Assets::load<AudioMixer>("mixer");
    auto* atDay = Assets::load<MixerSnapshot>("atDay");
    auto* atNight = Assets::load<MixerSnapshot>("atNight");
    const auto decibels = [&] { return 20 * std::log10(heard() / 0.5f); };
    atDay->changeTo(0);
    loop->frames(2);
    EXPECT_NEAR(decibels(), 0, 0.01);
    atNight->changeTo(2);
    for (const float wanted : {-20.0f, -40.0f, -60.0f}) {
        loop->frames(30);
        EXPECT_NEAR(decibels(), wanted, 0.5);
    }
    loop->frames(32);
    EXPECT_EQ(heard(), 0);
    mixer->changeTo({{atDay, 3}, {atNight, 1}}, 0);
    mixer->setParameter("day", -6);
    loop->frames(2);
    EXPECT_NEAR(decibels(), -26, 0.01);
}

TEST_F(AudioSourceTest, BrokenFileFailsAndAnOggPlays) {
    const AssetLoad broken = Assets::loadAsync("broken"), music = Assets::loadAsync("music");
    for (int i = 0; i < 10 && !(broken.isDone() && music.isDone()); ++i) loop->frame();
    EXPECT_EQ(broken.status(), AssetLoad::Status::Failed);
    ASSERT_TRUE(music.result<AudioClip>());
    EXPECT_EQ(music.result<AudioClip>()->samples(), 48000);
    AudioSource& one = source("music");
    one.play();
    loop->frames(20);
    EXPECT_NEAR(heard(), 0.5f, 0.05f);
    one.clip = nullptr;
    loop->frames(2);
    EXPECT_FALSE(one.isPlaying());
    EXPECT_EQ(heard(), 0);
}
