#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <numeric>
#include <set>

#include "OwnFolder.h"
#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/loop/Loop.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Audio.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Recording.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/debug/Ready.h"
#include "game/glasses/PlayerSense.h"
#include "game/online/SocialService.h"
#include "game/settings/SettingManager.h"
#include "vekworks/Classes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"
#include "vekworks/play/PlaySteps.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/sound/Soundtrack.h"

using Vek::SoundType;

namespace {

const std::string content = std::filesystem::absolute(SOURCE_DIR "/content");  // links in a copy lead there

/// Plays the whole sample case and reports the sounds of each frame.
template <class Heard>
void walk(const std::string& from, const OwnFolder& own, std::optional<SoundType> silent, Heard heard) {
    Vek::addPlaySteps();
    AddReady();
    Vek::registerClasses();
    registerGame();
    Engine::Play play(SOURCE_DIR "/tests/plays/road/one-night.play");
    Engine::Loop loop({.content = from, .data = own.path + "/data", .headless = true});
    Qarn::SocialService::setup();
    SettingManager::followsDeviceLanguage = false;
    Qarn::Bootup::Bootup::PassBy();
    Engine::GraphicsDevice::fillsPixels = false;
    ASSERT_TRUE(Engine::Scenes::open("0_Logo"));
    loop.frame();
    if (silent) Vek::Options::SetVolume(*silent, 0);
    loop.frame();                                       // sounds that have begun fade to their new volume
    const int log = Vek::EventManager::OnDebugLog.add(  // the play waits for this
        [](const std::string& message, Vek::DebugLogType, Engine::Object*, bool) {
            Engine::Log::info(message);
            return message;
        });
    play.start();
    while (!play.isOver()) {
        loop.frame();
        heard(Engine::Audio::lastFrame());
    }
    Vek::EventManager::OnDebugLog.remove(log);
    EXPECT_EQ(play.failure(), "");
    Engine::GraphicsDevice::fillsPixels = true;
    SettingManager::followsDeviceLanguage = true;
}

SoundType kindOf(const std::string& sound) {
    if (sound.starts_with("music")) return SoundType::Music;
    return sound.starts_with("letter") || sound.starts_with("murmur") ? SoundType::Speech : SoundType::SFX;
}

/// A copy of the sample case in which all other kinds of sounds are silent.
void copyWithOnly(SoundType kind, const std::filesystem::path& to) {
    std::filesystem::create_directories(to);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content)) {
        const auto copy = to / entry.path().lexically_relative(content);
        entry.is_directory() ? void(std::filesystem::create_directories(copy))
                             : std::filesystem::create_symlink(entry.path(), copy);
    }
    for (const auto& file : std::filesystem::directory_iterator(content + "/sounds")) {
        const std::string name = file.path().stem();
        if (kindOf(name) == kind) continue;
        Engine::AudioClip clip;
        clip.decode(file.path());
        std::filesystem::remove(to / "sounds" / file.path().filename());
        Engine::Recording(to / "sounds" / (name + ".wav"))
            .add(std::vector<float>(2 * size_t(clip.seconds() * Engine::Mixing::rate)));
    }
}

class Silenced : public testing::TestWithParam<SoundType> {};

}

TEST_P(Silenced, PlaysNoSoundOfThatType) {
    const OwnFolder own;
    copyWithOnly(GetParam(), own.path + "/content");
    std::string first;
    walk(own.path + "/content", own, GetParam(), [&](std::span<const float> frame) {
        if (GetParam() != SoundType::SFX && Vek::SceneChanger::CurrentSceneName() == "0_Logo") return;  // a film
        if (first.empty() && std::ranges::any_of(frame, [](float sample) { return sample != 0; }))
            first = std::to_string(Engine::Time::unscaled()) + " s in " + Vek::SceneChanger::CurrentSceneName();
    });
    EXPECT_EQ(first, "");
}
INSTANTIATE_TEST_SUITE_P(Road, Silenced, testing::Values(SoundType::Music, SoundType::SFX, SoundType::Speech));

TEST(Road, MusicIsThereByItsFirstNoteAndPausesForBellTicketAndClock) {
    const OwnFolder own;
    copyWithOnly(SoundType::Music, own.path + "/content");
    std::set<std::string> awaited{"bell", "ticketWhole", "clockOne"};
    std::vector<double> loud;              // of each frame
    std::map<std::string, size_t> begins;  // the frame in which a piece has faded in
    bool isFading = false;
    walk(own.path + "/content", own, {}, [&](std::span<const float> frame) {
        loud.push_back(std::inner_product(frame.begin(), frame.end(), frame.begin(), 1e-6));
        Vek::Music& music = *Vek::KickStarter::music();
        const Engine::AudioClip* piece = music.audioSource()->clip;
        const bool wasFading = std::exchange(isFading, music.IsFading() && !music.IsFadingOut());
        if (piece && wasFading && !isFading && music.audioSource()->position() < 1.2 * piece->rate())
            begins[piece->name()] = loud.size();
        for (const Engine::AudioSource* source : Engine::Scenes::findAll<Engine::AudioSource>()) {
            if (!source->clip || !source->isPlaying() || !awaited.erase(source->clip->name())) continue;
            EXPECT_TRUE(std::ranges::all_of(frame, [](float sample) { return sample == 0; }))
                << source->clip->name();
        }
    });
    EXPECT_TRUE(awaited.empty());
    EXPECT_EQ(begins.size(), 6);
    const auto loudest = [&](size_t from, size_t to) { return *std::max_element(&loud[from], &loud[to]); };
    for (const auto& [piece, at] : begins) EXPECT_GT(loudest(at, at + 12), 4 * loudest(at - 6, at)) << piece;
}

TEST(Road, GlassesMuffleTheWindAndAddASound) {
    const OwnFolder own;
    copyWithOnly(SoundType::SFX, own.path + "/content");
    std::vector<double> loud[2], bright[2];  // of each frame in the street, without the glasses and with them
    walk(own.path + "/content", own, {}, [&](std::span<const float> frame) {
        if (Vek::SceneChanger::CurrentSceneName() != "1_1_EndOfTheLine_Search") return;
        const auto wearers = Engine::Scenes::findAll<PlayerSense>();
        if (wearers.empty()) return;
        double all = 0, edges = 0;
        for (size_t i = 2; i < frame.size(); ++i) {
            all += std::pow(frame[i], 2);
            edges += std::pow(frame[i] - frame[i - 2], 2);
        }
        loud[wearers[0]->nowSense].push_back(all);
        bright[wearers[0]->nowSense].push_back(edges);
    });
    const auto usual = [](std::vector<double>& frames) {
        EXPECT_GT(frames.size(), 200);
        const auto middle = frames.begin() + int(frames.size() / 2);
        std::ranges::nth_element(frames, middle);
        return 10 * std::log10(*middle);
    };
    EXPECT_LT(usual(bright[1]), usual(bright[0]) - 8);
    EXPECT_GT(usual(loud[1]), usual(loud[0]) - 8);
}

TEST(Road, SoundIsBalancedAndNeverClips) {
    const OwnFolder own;
    double sides[2] = {0, 0};
    float peak = 0;
    int samples = 0;
    walk(content, own, {}, [&](std::span<const float> frame) {
        for (size_t i = 0; i < frame.size(); ++i) {
            sides[i % 2] += double(frame[i]) * frame[i];
            peak = std::max(peak, std::abs(frame[i]));
        }
        samples += int(frame.size() / 2);
        if (samples < Engine::Mixing::rate) return;  // a single note may come from one side
        const bool isSilence = sides[0] + sides[1] < 0.1;
        EXPECT_LT(isSilence ? 0 : std::abs(10 * std::log10(sides[0] / sides[1])), 6)
            << Engine::Time::unscaled() << " s";
        sides[0] = sides[1] = 0;
        samples = 0;
    });
    EXPECT_LT(20 * std::log10(peak), -1);
}
