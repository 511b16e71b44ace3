#include "engine/sound/AudioClip.h"
#include "vekworks/SpeechGame.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

TEST(Dialog, CharacterSpeaksOneLineAtATime) {
    SpeechGame game;
    bool isListed = true;  // subtitles remove those of earlier lines, which must not include their own
    EventManager::OnStartSpeech_Alt.add(&game.dialog(),
                                        [&](Speech* line) { isListed = game.dialog().GetLatestSpeech() == line; });
    game.say("First", game.ada);
    EXPECT_FALSE(isListed);
    game.say("Other", game.bo);
    game.say("Second", game.ada);
    EXPECT_EQ(game.took(), "start, start, end, start");
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(game.bo));
    EXPECT_EQ(game.dialog().GetSpeaker(), "Ada");
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().size(), 3u);

    // If a listener starts a new line when one ends, that line ends too, and the game continues.
    EventManager::OnStopSpeech_Alt.add(&game.dialog(), [&](Speech*) { game.say("Again", game.ada); });
    game.dialog().KillDialog(true, true);
    EXPECT_TRUE(game.dialog().CharacterIsSpeaking(game.ada));
    EXPECT_FALSE(game.dialog().CharacterIsSpeaking(game.bo));
}

TEST(Dialog, LinesDuringGameplayAreInTheBackground) {
    SpeechGame game;
    KickStarter::stateHandler().setEnforceCutsceneMode(false);
    EXPECT_TRUE(game.dialog().StartDialog(game.ada, "By the way")->isBackground);
    EXPECT_FALSE(game.say("Listen", game.ada)->isBackground);
}

TEST(Dialog, LineFadesAndEndsOnce) {
    SpeechGame game;
    game.settings().displayForever = true;
    const auto fade = [&] {
        game.dialog().EndSpeechByCharacter(
            game.ada, true, [&] { game.messages.push_back("fades"); }, [&] { game.messages.push_back("gone"); });
    };
    game.say("Bye", game.ada);
    game.seconds(0.2f);
    fade();
    Engine::Time::setScale(0);  // pausing must not keep it
    game.seconds(0.35f);
    EXPECT_EQ(game.took(), "start, rest, complete");
    game.seconds(0.1f);
    EXPECT_EQ(game.took(), "end");
    EXPECT_EQ(game.heard(), "fades gone");
    Engine::Time::setScale(1);

    // Lines that ended on the way don't end again, but waiting code is notified even when the dialog has been
    // destroyed.
    game.say("Bye", game.ada);
    fade();
    game.dialog().KillDialog(true, true);
    game.seconds(0.5f);
    EXPECT_EQ(game.took(), "start, end");
    game.say("Bye", game.ada);
    fade();
    game.heard();
    Engine::destroy(&game.dialog().object());
    game.seconds(0.5f);
    EXPECT_EQ(game.heard(), "gone");
}

TEST(Dialog, SkipModeEndsWithTheActionList) {
    const std::string list = Written::pause("1");
    SpeechGame game(R"("displayForever": true)", {{"Scene", list}, {"Bell", Written::pause("0.1")}});
    Dialog::IsSoundCue = [](const std::string& name) { return name == "Bell"; };
    int switched = 0;
    EventManager::OnSkipSwitch.add(&game.dialog(), [&] { ++switched; });
    game.list("Scene").Interact();
    game.dialog().SwitchSkip();
    game.frames(2);
    EXPECT_EQ(Engine::Time::scale(), 5);
    game.say("Ten letters");
    game.list("Bell").Interact();
    game.seconds(0.15f);
    EXPECT_EQ(game.took(), "start, rest, complete, end") << "0.44 s of text";
    EXPECT_EQ(Engine::Time::scale(), 5);
    game.seconds(0.1f);
    EXPECT_EQ(Engine::Time::scale(), 1);
    EXPECT_EQ(switched, 1);

    KickStarter::playerInput()->SetTimeScale(0.5f);
    for (int i = 0; i < 2; ++i) game.dialog().SwitchSkip();
    EXPECT_EQ(Engine::Time::scale(), 0.5f) << "a list has slowed the game down";
    KickStarter::playerInput()->SetTimeScale(1);

    game.dialog().SwitchSkip();
    for (const bool isPaused : {true, false}) {
        KickStarter::stateHandler().setEnforcePauseMode(isPaused);
        game.frames(3);
        EXPECT_FALSE(game.dialog().isSkip);
        if (!isPaused) continue;
        game.dialog().SwitchSkip();
        game.frames(3);
        EXPECT_EQ(Engine::Time::scale(), 0);
    }
    EXPECT_EQ(Engine::Time::scale(), 1);

    game.dialog().SwitchSkip();
    game.open("Room");  // this scene has its own dialog
    EXPECT_EQ(Engine::Time::scale(), 1);
    Dialog::IsSoundCue = nullptr;
}

TEST(Dialog, LineOfANumberIsSpokenInThePlayersLanguage) {
    SpeechGame game(R"("languages": [{"name": "en"}, {"name": "de"}], "lines": [
        {"lineID": 7, "text": "[token:1] nights", "translationText": ["[token:1] Nächte"]}])");
    KickStarter::runtimeVariables().SetCustomToken(1, "1001");
    Options::SetLanguage(1);
    EXPECT_EQ(game.dialog().StartDialog(game.ada, 7)->FullText(), "1001 Nächte");
}

TEST(Dialog, LinesCanBeLimitedToOncePerGame) {
    SpeechGame game(R"("lines": [{"lineID": 7, "text": "Only once", "onlyPlaySpeechOnce": true}])");
    EXPECT_TRUE(game.dialog().StartDialog(game.ada, 7));
    MainData saved;
    KickStarter::runtimeLanguages().SaveMainData(saved);
    KickStarter::runtimeLanguages().LoadMainData(MainData());
    KickStarter::runtimeLanguages().LoadMainData(saved);
    EXPECT_FALSE(game.say("Only once", game.ada, 7));
    EXPECT_TRUE(game.dialog().LineIsPlaying(7)) << "the first goes on";
    EXPECT_FALSE(game.dialog().StartDialog(game.ada, 8));
    EXPECT_NE(game.said("the line ID 8 was not found"), "");
}
