#include "game/TalkGame.h"

#include <cstdlib>
#include <random>

#include "Watcher.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasGroup.h"
#include "game/finds/FindActions.h"
#include "game/input/MenuState.h"
#include "game/speech/SpeechModes.h"
#include "game/speech/Subtitles.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

struct TalkTest : TalkGame {};

TEST_F(TalkTest, ASecondClickDoesNotStopSkipping) {
    open();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    KickStarter::dialog()->StartDialog(girl(),
                                       "I have something long to tell, so long that nobody would wait for it.");
    for (int click = 0; click < 2; ++click) {
        loop.frames(20);
        window()->buttons.btnSkip->onClick.raise();
        EXPECT_TRUE(SpeechModes::IsSkipping());
    }
    KickStarter::dialog()->SwitchSkip();
}

TEST_F(TalkTest, AWindowThatOpensDuringSkippingShowsIt) {
    const std::string text = "I have something long to tell, so long that nobody would wait for it.";
    SpeechModes::SetAuto(false);
    list({opening(KickStarter::player(), girl()), ActionSpeechZEV::CreateNew(girl(), text),
          opening(KickStarter::player(), porter()), ActionSpeechZEV::CreateNew(porter(), text)})
        .Interact();
    loop.frames(60);
    window()->buttons.btnSkip->onClick.raise();
    for (int frame = 0; !window()->IsRight(porter()) && frame < 600; ++frame) loop.frames(1);
    loop.frames(2);
    const SpeechButtons& buttons = window()->buttons;
    ASSERT_TRUE(SpeechModes::IsSkipping());
    EXPECT_EQ(buttons.skipIcon->sprite, buttons.iconImages[1]);
    EXPECT_FALSE(buttons.logButton->isEnabled());
}

TEST_F(TalkTest, ButtonsWorkAfterAContinueToken) {
    open();
    const auto say = [](Char* speaker, const std::string& text) {
        auto line = Action::CreateNew<ActionSpeechZEV>();
        line->speaker = speaker;
        line->messageText = text;
        return line;
    };
    SpeechModes::SetAuto(false);
    list({say(girl(), "Look[continue], a tram!"), say(KickStarter::player(), "At this hour?")}).Interact();
    loop.frames(200);
    ASSERT_EQ(KickStarter::dialog()->GetSpeakingCharacter(), KickStarter::player());
    ASSERT_FALSE(KickStarter::dialog()->CharacterIsSpeaking(girl()));
    window()->buttons.btnSkip->onClick.raise();
    EXPECT_TRUE(SpeechModes::IsSkipping());
}

TEST_F(TalkTest, ResumesALineAfterAnInterjection) {
    open();
    SpeechModes::SetAuto(false);
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    Dialog& dialog = *KickStarter::dialog();
    const auto shownText = [] {
        std::string text;
        for (const auto* typewriter : Engine::Scenes::findAll<Engine::Typewriter>())
            if (typewriter->label() && typewriter->progress() == 1) text += typewriter->label()->text;
        return text;
    };
    const Engine::Ref<Speech> line = dialog.StartDialog(girl(), "Mind the gap.");
    loop.frames(120);
    ASSERT_NE(shownText().find("Mind the gap."), std::string::npos);
    dialog.StartDialog(porter(), "Tickets, please.", true);
    for (int frame = 0; dialog.CharacterIsSpeaking(porter()) && frame < 900; ++frame) {
        ASSERT_TRUE(dialog.CharacterIsSpeaking(girl()));
        loop.frames(1);
    }
    loop.frames(120);
    ASSERT_EQ(dialog.GetLatestSpeech(), line);
    EXPECT_NE(shownText().find("Mind the gap."), std::string::npos);
}

/// In the original language, another left-to-right one and a right-to-left one.
TEST_F(TalkTest, PlaysToTheEndInAutoMode) {
    SpeechModes::SetAuto(true);
    std::vector<float> shownAt;
    Watcher watcher;
    EventManager::OnSpeechToken_Alt.add(&watcher, [&](Speech*, const std::string&, const std::string&) {
        for (const auto* typewriter : Engine::Scenes::findAll<Engine::Typewriter>())
            shownAt.push_back(typewriter->progress());
    });
    auto& talk = *object("Talk").get<Cutscene>();
    float time = 0;
    for (const int language : {0, 1, 5}) {
        SCOPED_TRACE(language);
        Options::SetLanguage(language);
        KickStarter::runtimeVariables().ClearSpeechLog();
        shownAt.clear();
        time = run(talk);
        EXPECT_GT(time, 8);
        EXPECT_LT(time, 60);
        EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().size(), 5);
        ASSERT_GE(shownAt.size(), 2);
        EXPECT_NEAR(shownAt[0], 0.8f, 0.2f) << "the girl smiles in mid-sentence";
        loop.frames(70);
        EXPECT_EQ(windows(), 0);
    }
    SpeechModes::SetAuto(false);

    // Skip mode is faster, and is switched off when the talk ends.
    KickStarter::dialog()->SwitchSkip();
    EXPECT_LT(run(talk), time / 5);
    EXPECT_EQ(Engine::Time::scale(), 1);
    EXPECT_FALSE(SpeechModes::IsSkipping());
}

TEST_F(TalkTest, SkippingClosesTheWindowAndKeepsTheLog) {
    auto& talk = *object("Talk").get<Cutscene>();
    KickStarter::runtimeVariables().ClearSpeechLog();
    talk.Interact();
    loop.frames(60);
    ASSERT_TRUE(KickStarter::dialog()->IsAnySpeechPlaying());
    talk.Skip();
    loop.frames(120);
    EXPECT_EQ(windows(), 0);
    EXPECT_FALSE(KickStarter::dialog()->IsAnySpeechPlaying());
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().size(), 5);
    EXPECT_EQ(Engine::Scenes::findAll<Subtitles>().size(), 0);
}

/// Whatever the player does, lines that aren't skipped must be readable, and taps must be enough to finish the
/// talk. Use TALKS=200 for a long run.
TEST_F(TalkTest, CanBeFinishedDespiteRandomTaps) {
    const char* asked = std::getenv("TALKS");
    const int talks = asked ? std::atoi(asked) : 6;
    std::mt19937 random(25);
    const auto oneIn = [&](int many) { return int(random() % unsigned(many)) == 0; };
    auto& talk = *object("Talk").get<Cutscene>();
    bool isHurried = false, isTyped = false;
    int lines = 0;
    Watcher watcher;
    EventManager::OnStartSpeech_Alt.add(&watcher, [&](Speech*) { isTyped = isHurried = false, ++lines; });
    EventManager::OnCompleteSpeechScroll_Alt.add(&watcher, [&](Speech*) { isTyped = true; });
    EventManager::OnStopSpeech_Alt.add(&watcher, [&](Speech* line) {
        EXPECT_TRUE(isTyped || isHurried || SpeechModes::IsSkipping())
            << line->FullText() << " went before it was there";
    });
    const auto tap = [&](Engine::Vector2 place) {
        isHurried = true;
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Began, place);
        loop.frames(2);
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Ended, place);
        loop.frames(2);
    };
    for (int i = 0; i < talks; ++i) {
        SCOPED_TRACE("talk " + std::to_string(i));
        SpeechModes::SetAuto(oneIn(3));
        talk.Interact();
        for (int frame = 0; talk.IsRunning() && frame < 900; ++frame) {
            loop.frames(1);
            if (oneIn(200)) Options::SetLanguage(int(random() % 13));
            if (oneIn(60)) tap({float(random() % 64), float(random() % 36)});
            Engine::Button* button =
                window() && oneIn(150) ? (oneIn(2) ? window()->buttons.btnSkip : window()->buttons.autoButton).get()
                                       : nullptr;
            if (button && button->isEnabled()) {
                isHurried = true;
                button->click();
            }
        }
        for (int taps = 0; talk.IsRunning() && taps < 120; ++taps) {
            if (IsMenuOn("SpeechLog"))  // a tap may have opened it
                object("SpeechLog/All/Close").get<Engine::Button>()->click();
            else
                tap({32, 8});
            loop.frames(26);
        }
        ASSERT_FALSE(talk.IsRunning());
        if (IsMenuOn("SpeechLog")) object("SpeechLog/All/Close").get<Engine::Button>()->click();
        loop.frames(90);
        EXPECT_EQ(windows(), 0);
        EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
        EXPECT_EQ(Engine::Time::scale(), 1);
    }
    EXPECT_GE(lines, talks * 5);
}

TEST_F(TalkTest, RestartingClosesTheWindow) {
    object("Talk").get<Cutscene>()->Interact();
    loop.frames(60);
    ASSERT_TRUE(KickStarter::dialog()->IsAnySpeechPlaying());
    KickStarter::RestartGame(true, "talk", true);
    loop.frames(100);
    EXPECT_EQ(windows(), 1) << "that of the scene's own talk, which has begun anew";
    EXPECT_TRUE(IntractIconManager::IsSpeechWindowOn());
}

TEST_F(TalkTest, LoadingClosesTheWindow) {
    for (const bool reloads : {true, false}) {
        KickStarter::settingsManager().reloadSceneWhenLoading = reloads;
        SaveSystem::SaveGame(1);
        loop.frames(5);
        object("Talk").get<Cutscene>()->Interact();
        loop.frames(60);
        KickStarter::stateHandler().setEnforcePauseMode(true);
        loop.frames(5);
        ASSERT_EQ(windows(), 1);
        ASSERT_TRUE(SaveSystem::LoadGame(1));
        loop.frames(30);
        KickStarter::stateHandler().setEnforcePauseMode(false);
        EXPECT_EQ(windows(), 0);
        EXPECT_FALSE(IntractIconManager::IsSpeechWindowOn());
        EXPECT_FALSE(KickStarter::dialog()->IsAnySpeechPlaying());
    }
}

TEST_F(TalkTest, GoesOnAfterLoadingWithWhoeverWasThere) {
    KickStarter::settingsManager().reloadSceneWhenLoading = false;
    Menu* card = PlayerMenus::GetMenuWithName("ItemGet");
    card->TurnOn(false);
    const auto swap = Action::CreateNew<ActionSpeechSwap>();
    swap->chooseLeftRight = ChooseLeftRight::IsRight;
    swap->speaker = porter();
    const auto wait = Action::CreateNew<ActionInventoryMenuWait>();
    wait->stringValue = card->title;
    const auto fade = Action::CreateNew<ActionSpeechFade>();
    fade->fadeType = FadeType::fadeOut;
    ActionList& talk = list({opening(KickStarter::player(), girl()), swap, fade, wait, ActionPause::CreateNew(9)});
    const auto expectBoth = [&] {
        loop.frames(60);
        ASSERT_EQ(windows(), 1);
        EXPECT_TRUE(window()->IsRight(porter()));
        EXPECT_TRUE(window()->IsLeft(KickStarter::player()));
        EXPECT_EQ(window()->get<Engine::CanvasGroup>()->alpha, 0);
    };
    talk.Interact();
    loop.frames(90);
    SaveSystem::SaveGame(1);
    loop.frames(5);
    card->TurnOff(false);
    for (int times = 0; times < 2; ++times) {  // the second time, while it goes on
        ASSERT_TRUE(SaveSystem::LoadGame(1));
        expectBoth();
    }

    // Older saves don't tell who was there.
    ASSERT_TRUE(SaveSystem::LoadGame(1));
    ActionListManager& lists = *KickStarter::actionListManager();
    lists.LoadData("/" + talk.object().path() + ":3:0:0:1::");
    lists.resumption.GoOn();
    expectBoth();
}

TEST_F(TalkTest, GoesOnByItselfAfterLoading) {
    KickStarter::settingsManager().reloadSceneWhenLoading = false;
    SpeechModes::SetAuto(false);
    const auto setting = Action::CreateNew<ActionSpeechSetting>();
    setting->isChangeSpeechAuto = true;
    Menu* card = PlayerMenus::GetMenuWithName("ItemGet");
    card->TurnOn(false);
    const auto wait = Action::CreateNew<ActionInventoryMenuWait>();
    wait->stringValue = card->title;
    list({setting, wait, ActionPause::CreateNew(9)}).Interact();
    loop.frames(30);
    SaveSystem::SaveGame(1);
    loop.frames(5);
    card->TurnOff(false);
    SpeechModes::ApplyAuto(false);  // as when the game has just begun
    ASSERT_TRUE(SaveSystem::LoadGame(1));
    loop.frames(60);
    EXPECT_FALSE(KickStarter::speechManager().displayForever);
}

TEST_F(TalkTest, SettingsDecideWhetherLinesWait) {
    const SpeechManager& settings = KickStarter::speechManager();
    const struct {
        bool isEvent, isMessageAuto, changes, waits;
    } cases[] = {{false, false, false, true}, {false, false, true, false}, {true, false, false, true},
                 {false, true, false, true},  {true, true, false, false},  {true, true, true, false}};
    for (const auto& one : cases) {
        GlobalVariables::GetVariable("IsAutoEvent")->setBooleanValue(one.isEvent);
        GlobalVariables::GetVariable("IsMessageAuto")->setBooleanValue(one.isMessageAuto);
        const auto setting = Action::CreateNew<ActionSpeechSetting>();
        setting->isChangeSpeechAuto = one.changes;
        setting->minimumDisplayTime = 2;
        run(setting);
        EXPECT_EQ(settings.displayForever, one.waits) << &one - cases;
        EXPECT_EQ(settings.allowSpeechSkipping, one.waits);
        EXPECT_EQ(settings.minimumDisplayTime, 2);
        EXPECT_EQ(GlobalVariables::GetVariable("IsAutoEvent")->BooleanValue(), one.changes);
    }
}

/// The general lists take priority over a character's own sound.
TEST(Subtitles, GiveEachSpeakerASound) {
    Subtitles subtitles;
    subtitles.voices.audioMerelLabel = {"Ada", "Bo"};
    subtitles.voices.audioDoppelLabel = {"Cleo", "Bo"};
    subtitles.voices.audioWomanLabel = {"Ada"};
    subtitles.voices.audioManLabel2 = {"Ada", "Dan"};
    EXPECT_EQ(subtitles.voices.SoundsOf("Ada"), &subtitles.voices.audioWoman)
        << "the first general list that has it";
    EXPECT_EQ(subtitles.voices.SoundsOf("Bo"), &subtitles.voices.audioMerel);
    EXPECT_EQ(subtitles.voices.SoundsOf("Cleo"), &subtitles.voices.audioDoppel);
    EXPECT_EQ(subtitles.voices.SoundsOf("Eve"), nullptr);
}
