#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/actions/OptionActions.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

using namespace Vek;

TEST(OptionActions, SetThePlayersOptions) {
    VekGame game(VekGame::Content{{"managers/speech.json", R"({"class": "SpeechManager", "translateAudio": true,
                       "languages": [{"name": "en"}, {"name": "de"}, {"name": "fr"}]})"}});
    game.open("Room");
    enum { tooLoud, on, french, count };  // the parameters' IDs
    ActionParameters parameters(count);
    for (int i = 0; i < count; ++i) parameters[i].ID = i;
    parameters[tooLoud].parameterType = ParameterType::Float;
    parameters[tooLoud].floatValue = 1.5f;
    parameters[on].parameterType = ParameterType::Boolean;
    parameters[on].intValue = 1;
    parameters[french].parameterType = ParameterType::Integer;
    parameters[french].intValue = 2;
    const auto run = [&](const std::shared_ptr<ActionOptionSet>& action) {
        action->AssignValues(&parameters);
        action->Run();
    };

    run(ActionOptionSet::CreateNew_SFXVolume(-1));
    run(ActionOptionSet::CreateNew_SpeechVolume(0.25f));
    auto louder = ActionOptionSet::CreateNew_MusicVolume(0.5f);
    louder->volumeParameterID = tooLoud;
    run(louder);
    EXPECT_EQ(Options::GetSFXVolume(), 0);
    EXPECT_EQ(Options::GetSpeechVolume(), 0.25f);
    EXPECT_EQ(Options::GetMusicVolume(), 1);

    run(ActionOptionSet::CreateNew_Subtitles(true));
    EXPECT_TRUE(Options::AreSubtitlesOn());
    auto subtitles = ActionOptionSet::CreateNew_Subtitles(false);
    run(subtitles);
    EXPECT_FALSE(Options::AreSubtitlesOn());
    subtitles->indexParameterID = on;
    run(subtitles);
    EXPECT_TRUE(Options::AreSubtitlesOn());

    auto language = ActionOptionSet::CreateNew_Language(1);
    run(language);
    EXPECT_EQ(Options::GetLanguage(), 1);
    language->indexParameterID = french;
    run(language);
    EXPECT_EQ(Options::GetLanguage(), 2);
    run(ActionOptionSet::CreateNew_Language(3));
    EXPECT_EQ(Options::GetLanguage(), 2);
    EXPECT_NE(game.said("Could not set language to index: 3 - does this language exist?"), "");

    KickStarter::speechManager().separateVoiceAndTextLanguages = true;
    const std::tuple<SplitLanguageType, int, int, int> split[] = {{SplitLanguageType::TextAndVoice, 0, 0, 0},
                                                                  {SplitLanguageType::TextOnly, 1, 1, 0},
                                                                  {SplitLanguageType::VoiceOnly, 2, 1, 2}};
    for (const auto& [type, index, text, voice] : split) {
        run(ActionOptionSet::CreateNew_Language(index, type));
        EXPECT_EQ(Options::GetLanguage(), text);
        EXPECT_EQ(Options::GetVoiceLanguage(), voice);
    }
}
