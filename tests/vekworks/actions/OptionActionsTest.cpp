#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/actions/OptionActions.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

using namespace Vek;

namespace {

struct OptionActions : testing::Test {
    VekGame game{VekGame::Content{{"managers/speech.json", R"({"class": "SpeechManager", "translateAudio": true,
                       "languages": [{"name": "en"}, {"name": "de"}, {"name": "fr"}]})"}}};
    ActionParameters parameters{ActionParameter(0)};

    void SetUp() override { game.open("Room"); }
    ActionParameter& parameter(ParameterType type) {
        parameters[0].parameterType = type;
        return parameters[0];
    }
    void run(const std::shared_ptr<ActionOptionSet>& action) {
        action->AssignValues(&parameters);
        action->Run();
    }
};

}

TEST_F(OptionActions, VolumesAreLimitedToTheirRange) {
    run(ActionOptionSet::CreateNew_SFXVolume(-1));
    run(ActionOptionSet::CreateNew_SpeechVolume(0.25f));
    auto louder = ActionOptionSet::CreateNew_MusicVolume(0.5f);
    parameter(ParameterType::Float).floatValue = 1.5f;
    louder->volumeParameterID = 0;
    run(louder);
    EXPECT_EQ(Options::GetSFXVolume(), 0);
    EXPECT_EQ(Options::GetSpeechVolume(), 0.25f);
    EXPECT_EQ(Options::GetMusicVolume(), 1);
}

TEST_F(OptionActions, SubtitlesCanBeTurnedOnByAParameter) {
    run(ActionOptionSet::CreateNew_Subtitles(true));
    EXPECT_TRUE(Options::AreSubtitlesOn());
    auto subtitles = ActionOptionSet::CreateNew_Subtitles(false);
    run(subtitles);
    EXPECT_FALSE(Options::AreSubtitlesOn());
    parameter(ParameterType::Boolean).intValue = 1;
    subtitles->indexParameterID = 0;
    run(subtitles);
    EXPECT_TRUE(Options::AreSubtitlesOn());
}

TEST_F(OptionActions, UnknownLanguageChangesNothing) {
    auto language = ActionOptionSet::CreateNew_Language(1);
    run(language);
    EXPECT_EQ(Options::GetLanguage(), 1);
    parameter(ParameterType::Integer).intValue = 2;
    language->indexParameterID = 0;
    run(language);
    EXPECT_EQ(Options::GetLanguage(), 2);
    run(ActionOptionSet::CreateNew_Language(3));
    EXPECT_EQ(Options::GetLanguage(), 2);
    EXPECT_NE(game.said("Could not set language to index: 3 - does this language exist?"), "");
}

TEST_F(OptionActions, TextAndVoiceCanHaveDifferentLanguages) {
    KickStarter::speechManager().separateVoiceAndTextLanguages = true;
    const struct {
        SplitLanguageType type;
        int index, text, voice;
    } cases[] = {{SplitLanguageType::TextAndVoice, 0, 0, 0},
                 {SplitLanguageType::TextOnly, 1, 1, 0},
                 {SplitLanguageType::VoiceOnly, 2, 1, 2}};
    for (const auto& one : cases) {
        run(ActionOptionSet::CreateNew_Language(one.index, one.type));
        EXPECT_EQ(Options::GetLanguage(), one.text);
        EXPECT_EQ(Options::GetVoiceLanguage(), one.voice);
    }
}
