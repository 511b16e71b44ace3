/*
 * Checks which audio clip is found for a speech line, and what a playing voice does to subtitles
 * and to a jaw bone. The lookup tests share one set of lines and sound files, and change the way
 * of reference, the language or the profile before asking voiceOf() again. The later tests play
 * real clips of known length and let the game clock run past their end.
 */
#include "SoundFiles.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/SpeechGame.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/AutoLipSync.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Vek;

namespace {

const char* const voices = R"("translateAudio": true, "minimumDisplayTime": 0, "scrollNarration": false,
    "languages": [{"name": "en", "audioAssetBundle": "bundles/en"}, {"name": "de", "audioAssetBundle": "bundles/de"}],
    "lines": [{"lineID": 3, "text": "Ah", "owner": "O'Ada", "customAudioClip": "a", "customTranslationAudioClips": ["b"]},
              {"lineID": 4, "text": "Oh", "customAudioClip": "a", "customFilename": "sigh"}])";

// Each way of finding a voice has files here that it alone should pick. Some combinations are left
// out on purpose, such as speech/de/O_Ada3, to show that nothing is found then.
const SpeechGame::Content files{{"a.wav", silence(1)},
                                {"b.wav", silence(2)},
                                {"speech/O_Ada3.wav", silence(1)},
                                {"speech/de/sigh.wav", silence(1)},
                                {"bundles/de/sigh.wav", silence(1)},
                                {"bundles/en/cough.wav", silence(1)},
                                {"O_Ada3.wav", silence(1)},
                                {"O_Ada3_de.wav", silence(1)}};

// An empty result means that the line has no voice, which lets the table below state missing clips
// as text.
std::string voiceOf(int lineID) {
    const Engine::AudioClip* clip = KickStarter::runtimeLanguages().GetSpeechAudioClip(lineID, nullptr);
    return clip ? clip->address() : "";
}

}

TEST(Voices, AreFoundByReferenceNameAndBundle) {
    SpeechGame game(voices, {}, files);
    using enum ReferenceSpeechFiles;
    const struct {
        ReferenceSpeechFiles reference;
        int language;
        const char *ofThree, *ofFour;
    } cases[] = {
        {ByDirectReference, 0, "a", "a"},
        {ByDirectReference, 1, "b", ""},
        {ByNamingConvention, 0, "speech/O_Ada3", ""},
        {ByNamingConvention, 1, "", "speech/de/sigh"},
        {ByAssetBundle, 1, "", "bundles/de/sigh"},
        {ByAddress, 0, "a", "a"},
    };
    for (const auto& one : cases) {
        game.settings().referenceSpeechFiles = one.reference;
        Options::SetLanguage(one.language);
        game.seconds(0.2f);  // asset bundles take a moment to load
        EXPECT_EQ(voiceOf(3), one.ofThree) << int(one.reference) << one.language;
        EXPECT_EQ(voiceOf(4), one.ofFour) << int(one.reference) << one.language;
    }
    game.settings().referenceSpeechFiles = ByAddress;
    EXPECT_EQ(game.settings().GetLine(3)->GetFilename(), "O_Ada3");
    Options::SetLanguage(1);
    EXPECT_EQ(game.settings().GetLine(3)->GetFilename(), "O_Ada3_de");
}

TEST(Voices, SpeakTheLanguageOfTheProfile) {
    SpeechGame game(voices, {}, files);
    game.settings().referenceSpeechFiles = ReferenceSpeechFiles::ByAssetBundle;
    KickStarter::settingsManager().useProfiles = true;
    Options::SetLanguage(1);
    Options::CreateProfile("Ada");
    // This belongs to the new profile, so the first one keeps German.
    Options::SetLanguage(0);
    game.seconds(0.2f);
    // The English bundle contains only cough.
    EXPECT_EQ(voiceOf(4), "");
    Options::SwitchProfileID(0);
    game.seconds(0.2f);
    EXPECT_EQ(voiceOf(4), "bundles/de/sigh");
}

TEST(Voices, LineLastsAsLongAsItsVoice) {
    SpeechGame game(voices, {}, files);
    game.settings().syncSubtitlesToAudio = true;
    const Speech* speech = game.say("Ah", nullptr, 3);
    ASSERT_TRUE(speech && speech->hasAudio);
    EXPECT_TRUE(game.dialog().AudioIsPlaying());
    // The clip lasts 1 s and minimumDisplayTime is 0, so only the voice can keep the line up until
    // now.
    game.seconds(1);
    EXPECT_EQ(game.took(), "start");
    game.seconds(0.2f);
    EXPECT_EQ(game.took(), "end");

    // It must not be heard during the next line, which may have no voice.
    game.say("Ah", nullptr, 3);
    const Engine::AudioSource* voice = game.dialog().GetNarratorAudioSource();
    EXPECT_TRUE(voice->isPlaying());
    game.say("And then");
    EXPECT_FALSE(voice->isPlaying());

    game.say("Ah", game.ada, 3);
    EXPECT_NE(game.said("Ada has no audio source component!"), "");
}

TEST(Voices, MoveTheJawBone) {
    // The sound repeats a single value, so its loudness is constant and one fixed angle can be
    // expected.
    SpeechGame game("", {}, {{"hum.wav", soundOf(std::string(16000, 0x30))}});
    Engine::SceneObject& jaw = Engine::SceneObject::make("Jaw", &game.ada->object());
    auto& voice = game.ada->object().add<Engine::AudioSource>();
    auto& mouth = game.ada->object().add<AutoLipSync>();
    mouth.jawBone = &jaw.transform();
    mouth.coordinateToAffect = Coord::Z;
    mouth.isAdditive = false;
    game.frames(2);
    EXPECT_EQ(jaw.transform().localRotation().z, 0);
    voice.clip = Engine::Assets::load<Engine::AudioClip>("hum");
    voice.play();
    // The clip has to be still playing when the angle is read.
    game.seconds(0.5f);
    EXPECT_NEAR(jaw.transform().localRotation().z, -0.22f, 0.01f);
    voice.stop();
    game.frames(2);
    EXPECT_EQ(jaw.transform().localRotation().z, 0) << "it closes again";
}
