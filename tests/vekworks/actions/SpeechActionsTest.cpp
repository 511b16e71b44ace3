#include "SoundFiles.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/SpeechGame.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

std::string speak(const std::string& text, const std::string& more = "") {
    return filled(R"({"class": "ActionSpeech", "messageText": "$1", $2})", text, more);
}
std::string said(SpeechGame& game) {
    const Speech* speech = game.dialog().GetLatestSpeech();
    return speech ? speech->FullText() : "";
}

}

TEST(SpeechActions, ListContinuesOnceAllPartsAreSpoken) {
    SpeechGame game(
        R"("separateLines": true, "separateLinePause": 1, "waitTimeOffset": 0.5, "minimumDisplayTime": 0,
                       "textScrollSpeed": 1000, "languages": [{"name": "en"}, {"name": "de"}], "lines": [
                       {"lineID": 1, "text": "One", "translationText": ["Eins"]},
                       {"lineID": 2, "text": "Two", "translationText": ["Zwei"]}])",
        {{"List", listed({speak("One\\\\nTwo", R"("lineID": 1, "multiLineIDs": [2], "waitTimeOffset": 0.5)"),
                          Written::say("over")})}});
    game.list("List").Interact();
    game.frames(2);
    EXPECT_EQ(said(game), "One");
    Options::SetLanguage(1);
    game.seconds(1);  // half of it belongs to the line
    EXPECT_EQ(said(game), "") << "a pause lies between them";
    game.seconds(0.7f);
    EXPECT_EQ(said(game), "Zwei");
    game.seconds(1.2f);
    EXPECT_EQ(said(game), "");
    EXPECT_EQ(game.said("over"), "");
    game.seconds(0.5f);
    EXPECT_NE(game.said("over"), "");
}

TEST(SpeechActions, NextPartHasTheVoiceOfThePresentLanguage) {
    SpeechGame game(
        R"("referenceSpeechFiles": "ByAddress", "translateAudio": true, "separateLines": true, "separateLinePause": 1,
           "languages": [{"name": "en"}, {"name": "de"}], "lines": [
               {"lineID": 1, "text": "One", "owner": "Ada", "translationText": ["Eins"]},
               {"lineID": 2, "text": "Two", "owner": "Ada", "translationText": ["Zwei"]}])",
        {{"List", speak("One\\\\nTwo", R"("lineID": 1, "multiLineIDs": [2])")}},
        {{"Ada1.wav", silence(1)}, {"Ada2.wav", silence(1)}, {"Ada2_de.wav", silence(1)}});
    const auto& voice = game.ada->speechAudioSource = &game.ada->object().add<Engine::AudioSource>();
    const auto waitFor = [&](const std::string& text) {
        for (int frame = 0; frame < 300 && said(game) != text; ++frame) game.frames(1);
        EXPECT_EQ(said(game), text);
    };
    dynamic_cast<ActionSpeech&>(*game.list("List").actions[0]).speaker = game.ada;
    game.list("List").Interact();
    waitFor("One");
    waitFor("");
    Options::SetLanguage(1);  // in the pause, when the next voice has been loaded already
    waitFor("Zwei");
    ASSERT_TRUE(voice->clip);
    EXPECT_EQ(voice->clip->address(), "Ada2_de");
}

TEST(SpeechActions, HeldLineDoesNotBlockItsList) {
    SpeechGame game("", {{"List", listed({speak("Wait here[hold]"), Written::say("on"), Written::pause("1"),
                                          R"({"class": "ActionSpeechStop"})", Written::say("over")})}});
    game.list("List").Interact();
    game.seconds(0.9f);
    EXPECT_NE(game.said("on"), "");
    EXPECT_EQ(said(game), "Wait here");
    game.seconds(1);
    EXPECT_NE(game.said("over"), "");
    EXPECT_EQ(said(game), "");
}

TEST(SpeechActions, NextPartNeedNotWaitForTheEndEither) {
    for (const char* token : {"[continue]", "[hold]"}) {
        SpeechGame game(R"("separateLines": true)",
                        {{"List", listed({speak(std::string("One") + token + "\\\\nTwo"), Written::say("over")})}});
        game.list("List").Interact();
        std::string parts;
        for (int i = 0; i < 600 && game.said("over").empty(); ++i) {
            game.frames(1);
            if (!parts.ends_with(said(game))) parts += said(game);
        }
        EXPECT_EQ(parts, "OneTwo") << token;
    }
}

TEST(SpeechActions, WaitForNarrationOrAGivenLine) {
    SpeechGame game("",
                    {{"Narration", listed({R"({"class": "ActionSpeechWait"})", Written::say("quiet")})},
                     {"Line", listed({R"({"class": "ActionSpeechWait", "speechWaitMethod": "LineID", "lineID": 9})",
                                      Written::say("read")})}});
    game.settings().displayForever = true;
    game.say("Night falls", nullptr, 9);
    for (const char* name : {"Narration", "Line"}) game.list(name).Interact();
    game.seconds(1);
    EXPECT_NE(game.said("No speaker set - checking for narration"), "");
    EXPECT_EQ(game.said("quiet") + game.said("read"), "");
    game.dialog().KillDialog(true, true);
    game.frames(2);
    EXPECT_EQ(game.said("quiet") + game.said("read"), "quietread");
}

TEST(SpeechActions, OnlyTheGivenLinesAreStopped) {
    const struct {
        const char *limits, *left;  // of Ada, Bo in the background, and the narrator
    } cases[] = {{"", ""},
                 {R"("speechMenuLimit": "BlockingOnly")", "Bo "},
                 {R"("speechMenuLimit": "BackgroundOnly")", "Ada narrator "},
                 {R"("speechMenuType": "CharactersOnly")", "narrator "},
                 {R"("speechMenuType": "NarrationOnly")", "Ada Bo "},
                 {R"("speechMenuType": "SpecificCharactersOnly", "limitToCharacters": "Bo;Cleo")", "Ada narrator "},
                 {R"("speechMenuType": "AllExceptSpecificCharacters", "limitToCharacters": "Bo")", "Bo narrator "},
                 {R"("speechMenuType": "CharactersOnly", "speechMenuLimit": "BlockingOnly")", "Bo narrator "}};
    for (const auto& one : cases) {
        SpeechGame game("", {{"List", filled(R"({"class": "ActionSpeechStop", $1})", one.limits)}});
        game.settings().displayForever = true;
        game.say("It is late", game.ada);
        game.dialog().StartDialog(game.bo, "Hm, hm", true);
        game.say("Night falls");
        game.list("List").Interact();
        game.frames(2);
        std::string left;
        if (game.dialog().CharacterIsSpeaking(game.ada)) left += "Ada ";
        if (game.dialog().CharacterIsSpeaking(game.bo)) left += "Bo ";
        if (game.dialog().CharacterIsSpeaking(nullptr)) left += "narrator ";
        EXPECT_EQ(left, one.left) << one.limits;
    }
}

TEST(SpeechActions, SkippedLineIsAddedToTheLog) {
    SpeechGame game("", {{"List", listed({speak("Never [var:1] heard", R"("lineID": 4)"), Written::say("over")})}});
    game.say("Me too", game.bo);
    game.list("List").Skip();
    EXPECT_EQ(said(game), "");
    ASSERT_FALSE(KickStarter::runtimeVariables().GetSpeechLog().empty());
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().back().fullText, "Never [var:1] heard");
    EXPECT_NE(game.said("over"), "");
}

TEST(SpeechActions, SkippedLinesAreThoseThatWouldHaveBeenSaid) {
    for (const bool isBackground : {false, true}) {
        SpeechGame game(R"("separateLines": true)",
                        {{"List", speak("One\\\\n\\\\nTwo", isBackground ? R"("isBackground": true)" : "")}});
        game.list("List").Skip();
        std::string log;
        for (const SpeechLog& line : KickStarter::runtimeVariables().GetSpeechLog()) log += line.fullText + " ";
        EXPECT_EQ(log, isBackground ? "One " : "One Two ");
    }
}

TEST(SpeechActions, SkippedLineReadsInTheLogAsIfItHadBeenSaid) {
    SpeechGame game("", {{"List", speak("One\\\\nTwo")}});
    game.ada->SetName("The porter", -1);
    ActionList& list = game.list("List");
    dynamic_cast<ActionSpeech&>(*list.actions[0]).speaker = game.ada;
    for (const bool isSkipped : {false, true}) {
        isSkipped ? list.Skip() : list.Interact();
        const SpeechLog line = KickStarter::runtimeVariables().GetSpeechLog().back();
        EXPECT_EQ(line.TextIn(0), "One\nTwo");
        EXPECT_EQ(line.shownName, "The porter");
    }
}

TEST(SpeechActions, LoadingVoiceIsDroppedWhenTheListIsKilled) {
    const std::string address =
        R"("referenceSpeechFiles": "ByAddress", "lines": [{"lineID": 5, "text": "Hello", "owner": "Ada"}])";
    const SpeechGame::Lists lists{{"List", speak("Hello", R"("lineID": 5)")},
                                  {"Other", speak("Unwritten", R"("lineID": 6)")}};
    SpeechGame game(address, lists, {{"Ada5.json", R"({"class": "SpeechManager"})"}});
    game.list("List").Interact();
    EXPECT_EQ(said(game), "") << "it is still loading";
    game.list("List").Kill();
    game.seconds(0.3f);
    EXPECT_EQ(game.took(), "");
    game.list("List").Interact();
    game.frames(5);
    EXPECT_EQ(said(game), "Hello") << "whatever the file has turned out to be";
    game.list("Other").Interact();
    game.frames(2);
    EXPECT_EQ(said(game), "Unwritten");
}

TEST(SpeechActions, LineEndsWhenItsListBeginsAgain) {
    SpeechGame game("", {},
                    {{"lists/talk.json", filled(R"({"class": "ActionListAsset", "actions": [$1]})",
                                                listed({speak("Waits for a tap"), Written::pause("5")}))}});
    game.settings().displayForever = true;
    game.asset("lists/talk").Interact();
    game.frames(5);
    EXPECT_EQ(said(game), "Waits for a tap");
    game.asset("lists/talk").RunFromIndex(1);
    game.frames(5);
    EXPECT_FALSE(game.dialog().IsAnySpeechPlaying());
}

TEST(SpeechActions, PlayersSpeakWithTheirOwnVoice) {
    SpeechGame game(R"("referenceSpeechFiles": "ByAddress", "usePlayerRealName": true,
        "separateSharedPlayerAudio": true, "lines": [{"lineID": 5, "text": "Hi", "owner": "Player", "isPlayer": true}])",
                    {}, {{"Ada5.wav", silence(1)}});
    KickStarter::settingsManager().playerSwitching = PlayerSwitching::Allow;
    const auto& voice = game.ada->speechAudioSource = &game.ada->object().add<Engine::AudioSource>();
    const auto action = ActionSpeech::CreateNew(game.ada, "Hi", 5);
    action->AssignValues(nullptr);
    for (int frame = 0; frame < 5 && !voice->clip; ++frame) {
        action->Run();
        game.frames(1);
    }
    ASSERT_TRUE(voice->clip);
    EXPECT_EQ(voice->clip->address(), "Ada5");
}

TEST(SpeechActions, BackgroundLinesDoNotBlockTheList) {
    SpeechGame game(R"("displayForever": true)",
                    {{"Aside", listed({speak("Passing", R"("isBackground": true)"), Written::say("on")})},
                     {"Behind", filled(R"("actionListType": "RunInBackground" | $1)", speak("Humming"))},
                     {"Half", listed({speak("First[continue] and then a good deal more"), Written::say("half")})}});
    game.settings().displayForever = true;
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    game.list("Aside").Interact();
    game.frames(2);
    EXPECT_NE(game.said("on"), "");
    EXPECT_TRUE(game.dialog().GetLatestSpeech()->isBackground);
    game.list("Behind").Interact();
    game.frames(2);
    EXPECT_EQ(said(game), "Humming");
    EXPECT_TRUE(game.dialog().GetLatestSpeech()->isBackground);
    game.list("Half").Interact();
    game.seconds(0.5f);
    EXPECT_NE(game.said("half"), "");
    EXPECT_TRUE(game.dialog().GetLatestSpeech()->IsScrolling());
}

TEST(SpeechActions, LineRestartsWhenTheLanguageChanges) {
    SpeechGame game(
        R"("displayForever": true, "languages": [{"name": "en"}, {"name": "de"}], "lines": [
        {"lineID": 1, "text": "One[light:off] night", "translationText": ["Eines[light:off] Nachts"]}])",
        {{"List", speak("One[light:off] night", R"("lineID": 1)")}, {"Value", speak("[var:1]", R"("lineID": 1)")}});
    game.dialog().setSpeechEventTokenKeys({"light"});
    game.list("List").Interact();
    game.seconds(1);
    EXPECT_EQ(game.took(), "start, light=off, rest, complete");
    Options::SetLanguage(1);
    game.seconds(1);
    EXPECT_EQ(said(game), "Eines Nachts");
    EXPECT_EQ(game.took(), "rest, complete") << "the light is off already";
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().back().fullText, "One night");
    game.list("Value").Interact();
    game.frames(2);
    EXPECT_NE(said(game), "Eines Nachts") << "a variable has a translation of its own";
}
