/*
 * Tests the talk window from single actions up to whole talks that are read, skipped, restarted or
 * interrupted by a load. The fixture opens the scene "talk", stops its lists and collects
 * warnings; tests then run their own actions, start lines directly through the dialog, or play the
 * scene's list "Talk". Time passes only through loop.frames, with 60 frames taken as a second, so
 * waits and durations are exact counts. Modes and options changed by a test are partly static,
 * which is why the fixture resets the options and some tests switch their modes off again.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "OwnFolder.h"
#include "engine/core/ClassOf.h"
#include "engine/frame/Loop.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasGroup.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/hud/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "game/speech/SpeechModes.h"
#include "game/speech/SpeechWindowActions.h"
#include "game/speech/Subtitles.h"
#include "game/speech/TextRelays.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

// Has no behaviour of its own: it is the owner passed to add(&watcher, ...) for handlers that
// capture a test's local variables.
struct Watcher : Engine::Object {
    OBJECT_CLASS(Watcher)
};

/// The sample case's scene "talk", where Mara stands on the left and the girl on the right. Its list "Talk" is
/// stopped before its first line, with the window open.
struct TalkTest : testing::Test {
    // Must stay above the loop: members are destroyed in reverse order, and the loop uses this
    // folder.
    const OwnFolder data;
    Engine::Loop loop{
        {.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true}};
    std::vector<std::string> warnings;
    int listener = 0;

    TalkTest() {
        registerClasses();
        registerGame();
        // The options are static, so a language or setting chosen by the test before would
        // otherwise still be held in memory.
        Options::optionsData.reset();
        Qarn::Bootup::Bootup::passBy();
        Engine::Scenes::open("talk");
        loop.frames(5);
        // The scene's own talk has started within the five frames. Stopping it leaves its window
        // open and nothing running that could disturb a test.
        KickStarter::actionListManager()->KillAllLists();
        // The handler is removed in the destructor because it captures this. Info messages are
        // passed on but not counted.
        listener = EventManager::OnDebugLog.add(
            [this](const std::string& message, DebugLogType type, Engine::Object*, bool) {
                if (type != DebugLogType::Info) warnings.push_back(message);
                return message;
            });
    }
    ~TalkTest() { EventManager::OnDebugLog.remove(listener); }

    static Engine::SceneObject& object(const char* name) { return *Engine::Scenes::findObject(name); }
    static Char* girl() { return object("Girl").get<Char>(); }
    static Char* porter() { return object("Porter").get<Char>(); }
    // Gives the window that the game currently regards as its speech window, or null if there is
    // none. One that is closing may still exist and then appears only in windows().
    static SubtitlesBG* window() {
        const Menu* menu = IntractIconManager::SpeechWindow();
        return menu ? menu->runtimeCanvas->get<SubtitlesBG>() : nullptr;
    }
    // Counts every window object found in the scenes, so it also shows one that was left behind or
    // has not finished closing.
    static size_t windows() { return Engine::Scenes::findAll<SubtitlesBG>().size(); }

    static Cutscene& list(std::vector<std::shared_ptr<Action>> actions) {
        auto& made = Engine::SceneObject::make("List").add<Cutscene>();
        // The actions are shared, not copied: a test can run the same action again in another
        // list, or change it between two runs.
        made.actions = std::move(actions);
        return made;
    }
    /// Seconds that the list takes.
    float run(Cutscene& list, float most = 90) {
        list.Interact();
        int frames = 0;
        // A list that never ends stops counting after the given number of seconds, so a duration
        // near 90 means that it hung.
        for (; list.IsRunning() && float(frames) < most * 60; ++frames) loop.frames(1);
        return float(frames) / 60;
    }
    float run(std::shared_ptr<Action> action) { return run(list({std::move(action)})); }
    static std::shared_ptr<ActionSpeechStart> opening(Char* left, Char* right) {
        auto start = Action::CreateNew<ActionSpeechStart>();
        start->L_speaker = left;
        start->R_speaker = right;
        return start;
    }
    void open() { run(opening(KickStarter::player(), girl())); }
};

}

TEST_F(TalkTest, TheyStandAsInTheRoom) {
    Char* mara = KickStarter::player();
    Char* other = girl();
    const Engine::Vector3 left(-1, 0, 0), right(1, 0, 0);
    // With two speakers, their places in the room decide, not the order in the action: the second
    // case names them the wrong way round and still expects Mara on the left. With one speaker,
    // her look decides: looking left she is shown on the right, looking right on the left, so that
    // she faces the middle. The side named in the action does not matter there either.
    const struct {
        Char *left, *right;
        Engine::Vector3 looks;
        Char *shownLeft, *shownRight;
    } cases[] = {{mara, other, right, mara, other},         {other, mara, right, mara, other},
                 {mara, nullptr, left, nullptr, mara},      {mara, nullptr, right, mara, nullptr},
                 {nullptr, mara, right, mara, nullptr},     {nullptr, mara, left, nullptr, mara},
                 {nullptr, nullptr, left, nullptr, nullptr}};
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        mara->SetLookDirection(one.looks, true);
        loop.frames(2);
        const auto start = opening(one.left, one.right);
        // Turns on the placing by position and look that the table describes.
        start->isCharTransformCheck = true;
        EXPECT_NEAR(run(start), 0.4f, 0.05f);
        ASSERT_TRUE(window());
        EXPECT_EQ(windows(), 1) << "a new window takes the old one's place";
        // A null in the table means that this side is not checked.
        if (one.shownLeft) EXPECT_TRUE(window()->IsLeft(one.shownLeft));
        if (one.shownRight) EXPECT_TRUE(window()->IsRight(one.shownRight));
    }
}

TEST_F(TalkTest, EachActionTakesItsTimeWithOrWithoutAWindow) {
    // Pairs an action with its title, after fill has set what this kind of action needs. The title
    // names the action in failure messages and singles out "Speech Good" below.
    const auto make = [&](auto action, auto fill) {
        fill(*action);
        return std::pair<std::string, std::shared_ptr<Action>>(action->Title(), action);
    };
    const auto nothing = [](auto&) {};
    using Type = CenterImageType;
    // The order counts: the last action closes the window, and the second loop below depends on
    // its being gone. The numbers are the expected seconds.
    const std::pair<std::pair<std::string, std::shared_ptr<Action>>, float> all[] = {
        {make(Action::CreateNew<ActionSpeechSwap>(), [&](auto& a) { a.speaker = porter(); }), 0.6f},
        {make(Action::CreateNew<ActionSpeechAdd>(), [&](auto& a) { a.speaker = porter(); }), 0.6f},
        {make(Action::CreateNew<ActionSpeechAnimation>(), [&](auto& a) { a.triggerName = "smile"; }), 0.1f},
        {make(Action::CreateNew<ActionSpeechCenterImage>(), [&](auto& a) { a.speaker = porter(); }), 1.0f},
        {make(Action::CreateNew<ActionSpeechCenterImage>(),
              [&](auto& a) {
                  a.centerImageType = Type::Inventory;
                  a.item1 = 5;
              }),
         1.0f},
        {make(Action::CreateNew<ActionSpeechImage>(), [&](auto& a) { a.invID = 5; }), 0.6f},
        {make(Action::CreateNew<ActionSpeechLoadImageVertical>(), [&](auto& a) { a.path = "pictures/items/pencil"; }), 0.6f},
        {make(Action::CreateNew<ActionSpeechCloseImage>(), nothing), 0.6f},
        {make(Action::CreateNew<ActionSpeechMove>(), [&](auto& a) { a.duration = 0.8f; }), 0.8f},
        {make(Action::CreateNew<ActionSpeechGood>(), nothing), 0.7f},
        {make(Action::CreateNew<ActionSpeechEnd>(), nothing), 0.5f}};
    open();
    loop.frames(30);
    warnings.clear();
    for (const auto& [action, time] : all) {
        warnings.clear();
        const float took = run(action.second);
        if (action.first == "Speech Good")
            EXPECT_GT(took, time + 0.3f) << "it plays an animation";
        else
            EXPECT_NEAR(took, time, 0.05f) << action.first;
        // The streamed text is only evaluated when the check fails, so front() is never called on
        // an empty vector.
        EXPECT_TRUE(warnings.empty()) << action.first << ": " << warnings.front();
    }
    EXPECT_FALSE(window());
    // window() is null as soon as the action ends, but the object needs some more time to
    // disappear, hence the wait before counting.
    loop.frames(70);
    EXPECT_EQ(windows(), 0);
    // Without a window each action still takes its time, so the rest of a list keeps its pace, and
    // it warns exactly once.
    for (const auto& [action, time] : all) {
        warnings.clear();
        EXPECT_NEAR(run(action.second), time, 0.05f) << action.first;
        EXPECT_EQ(warnings.size(), 1) << action.first;
        // Skipping must add no warning, so the count stays at the one from the run before.
        list({action.second}).Skip();
        EXPECT_EQ(warnings.size(), 1) << action.first << " warns although it is skipped";
    }
}

TEST_F(TalkTest, TheWindowFadesAndComesBack) {
    open();
    // The reference is kept through both fades, which act on the window that is already open.
    const auto& group = *window()->get<Engine::CanvasGroup>();
    const auto fade = Action::CreateNew<ActionSpeechFade>();
    fade->fadeType = FadeType::fadeOut;
    fade->fadeSpeed = 0.5f;
    EXPECT_NEAR(run(fade), 0.5f, 0.05f);
    EXPECT_EQ(group.alpha, 0);
    fade->fadeType = FadeType::fadeIn;
    // Skip runs no frames, so the window has to be fully visible at once rather than after half a
    // second.
    list({fade}).Skip();
    EXPECT_EQ(group.alpha, 1);
}

TEST_F(TalkTest, TheSpeakerIsLit) {
    open();
    SubtitlesBG& shown = *window();
    // The lines here are started directly and no list is running, so the mark of a cutscene is set
    // by hand.
    KickStarter::stateHandler()->inScriptedCutscene = true;
    // The tint of the picture's own material shows who speaks: about 1 for the speaker, 0.3 for
    // the others. Red stands for all three channels.
    const auto brightness = [](Engine::Image* picture) { return picture->ownMaterial().tint.r; };
    const auto speak = [&](Char* speaker) {
        KickStarter::dialog()->StartDialog(speaker, "Here I am.");
        // One second is enough for the change of light to finish before it is measured.
        loop.frames(60);
    };
    speak(girl());
    EXPECT_NEAR(brightness(shown.sp_char_right), 1, 0.01f);
    EXPECT_NEAR(brightness(shown.sp_char_left), 0.3f, 0.01f);
    EXPECT_FALSE(shown.sp_left->object().isActive());
    speak(KickStarter::player());
    EXPECT_NEAR(brightness(shown.sp_char_left), 1, 0.01f);
    EXPECT_NEAR(brightness(shown.sp_char_right), 0.3f, 0.01f);

    // Somebody takes the girl's place: after that both are grey, until one speaks.
    const auto swap = Action::CreateNew<ActionSpeechSwap>();
    swap->speaker = porter();
    swap->chooseLeftRight = ChooseLeftRight::IsRight;
    run(swap);
    // Mara spoke last and was lit until now, so this shows that the swap itself dims her.
    EXPECT_NEAR(brightness(shown.sp_char_left), 0.3f, 0.01f);
    EXPECT_TRUE(shown.IsRight(porter()));
    speak(porter());
    // The newcomer is drawn by the second picture of that side, not by the one that showed the
    // girl.
    EXPECT_NEAR(brightness(shown.sp_char_right_swap), 1, 0.01f);
    EXPECT_EQ(shown.sp_right->fukiname->text, "Night porter");
}

TEST_F(TalkTest, OthersComeBesideTheLeftOne) {
    open();
    loop.frames(30);
    SubtitlesBG& shown = *window();
    KickStarter::stateHandler()->inScriptedCutscene = true;
    const auto isLit = [](Engine::Image* picture) { return picture->ownMaterial().tint.r > 0.9f; };
    const auto speak = [&](Char* speaker) {
        KickStarter::dialog()->StartDialog(speaker, "Here I am.");
        loop.frames(60);
    };
    // Adds somebody on the left and waits half a second, so that light and places have settled
    // before they are checked.
    const auto comes = [&](Char* who) {
        shown.Add(ChooseLeftRight::IsLeft, who, "normal");
        loop.frames(30);
    };
    speak(KickStarter::player());
    comes(porter());
    // Mara spoke last, yet the one who has just come is lit and she turns grey, before he has said
    // anything.
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.sp_char_left));
    speak(girl());
    EXPECT_FALSE(isLit(shown.left_chars[0]));
    speak(porter());
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.sp_char_left));
    shown.SetAnimation(porter(), "surprise");
    loop.frames(2);
    // Only the porter's portrait may change; Mara stands on the same side and has to keep hers.
    EXPECT_EQ(shown.left_chars[0]->sprite->address(), "pictures/portraits/watchman_surprise");
    EXPECT_EQ(shown.sp_char_left->sprite->address(), "pictures/portraits/mara_normal");

    // Whoever is called again stays in the row, where no one hides another.
    comes(KickStarter::player());
    comes(girl());
    const auto places = [&] {
        std::vector<float> all;
        // The first three are the left row in order of arrival: porter, Mara, girl. The right
        // picture is included only to show that it does not move when somebody is called again.
        for (Engine::Image* picture : {shown.left_chars[0].get(), shown.left_chars[1].get(),
                                       shown.left_chars[2].get(), shown.sp_char_right.get()})
            all.push_back(picture->rectTransform().anchoredPosition().x);
        return all;
    };
    const std::vector<float> before = places();
    EXPECT_LT(before[0], before[1]);
    EXPECT_LT(before[1], before[2]);
    // The porter already has the first place. Calling him again must light him there, not move him
    // to the end or shift the others.
    comes(porter());
    EXPECT_EQ(places(), before);
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.left_chars[2]));
}

TEST_F(TalkTest, NobodyIsSeenInAnothersPlace) {
    open();
    // A character without any portrait, which leaves the window with nothing to draw for her.
    Char& faceless = Engine::SceneObject::make("Faceless").add<NPC>();
    // Two swaps are needed: the first shows the porter in the second picture, the next returns to
    // sp_char_right, which still held the girl from the opening.
    for (Char* comes : {porter(), &faceless}) {
        window()->Swap(ChooseLeftRight::IsRight, comes, "");
        loop.frames(30);
    }
    EXPECT_FALSE(window()->sp_char_right->sprite) << "the girl was there before";
    EXPECT_FALSE(window()->sp_char_right->isActive()) << "a block of colour";
    // The opening names nobody for the left, so the picture there must be off, not drawn without a
    // sprite.
    run(opening(nullptr, girl()));
    EXPECT_FALSE(window()->sp_char_left->isActive());
}

TEST_F(TalkTest, TwoClicksSkipOnce) {
    open();
    KickStarter::stateHandler()->inScriptedCutscene = true;
    // The text is long so that the same line is still being written when the clicks come.
    KickStarter::dialog()->StartDialog(girl(), "I have something long to tell, so long that nobody would wait for it.");
    for (int click = 0; click < 2; ++click) {
        loop.frames(20);
        window()->btnSkip->onClick.raise();
        // The button must not act as a toggle: the second click, 20 frames after the first, has to
        // leave skipping on.
        EXPECT_TRUE(SpeechModes::isSkipping());
    }
    KickStarter::dialog()->SwitchSkip();
}

TEST_F(TalkTest, ABubbleGoesWithItsLine) {
    open();
    // Each line asks for its bubble to be hidden afterwards. Whether that happens depends on who
    // speaks next, which is what the list below varies: the girl twice, nobody, the girl again.
    const auto line = [&](Char* speaker) {
        auto action = Action::CreateNew<ActionSpeech>();
        action->speaker = speaker;
        action->messageText = "Here I am.";
        action->isHideFukidashi = true;
        return action;
    };
    // The last of the four lines gets no tap. Auto mode lets it end by itself; otherwise the wait
    // for the list, which has no limit, would not return.
    SpeechModes::applyAuto(true);
    const auto alpha = [&] { return window()->sp_right->canvasGroup->alpha; };
    auto& lines = list({line(girl()), line(girl()), line(nullptr), line(girl())});
    lines.Interact();
    // Ends the current line and returns once another has taken its place. The old pointer is only
    // compared after that, not used.
    const auto next = [&] {
        loop.frames(45);
        Speech* said = KickStarter::dialog()->GetLatestSpeech();
        said->EndMessage(true);  // as a tap does
        while (KickStarter::dialog()->GetLatestSpeech() == said) loop.frames(1);
    };
    next();
    // Checked in every frame, as a bubble that vanished briefly between her two lines would be
    // missed by a single look at the end.
    for (int i = 0; i < 30; ++i, loop.frames(1)) EXPECT_EQ(alpha(), 1) << "she speaks on";
    next();
    loop.frames(15);
    EXPECT_EQ(alpha(), 0) << "nobody speaks this line";
    next();
    loop.frames(15);
    // She speaks again after the narration, so a bubble that was hidden has to come back.
    EXPECT_EQ(alpha(), 1);
    while (lines.IsRunning()) loop.frames(1);
    loop.frames(15);
    EXPECT_EQ(alpha(), 0);
}

TEST_F(TalkTest, TextsAreAsLargeAsThePlayerWants) {
    KickStarter::stateHandler()->inScriptedCutscene = true;
    for (const bool isLarge : {false, true})
        for (const bool isNarration : {false, true}) {
            GlobalVariables::GetVariable("LargeSubtitles")->setBooleanValue(isLarge);
            // Clears the line of the round before, so that the page finds only the one started
            // next.
            KickStarter::dialog()->KillDialog(true, true);
            KickStarter::dialog()->StartDialog(isNarration ? nullptr : girl(), "Here I am.");
            // A page built by hand with just the three objects it switches. It is made after the
            // line has started and gets two frames to look at the setting and the speaker.
            auto& page = Engine::SceneObject::make("Page").add<UIController_Overlay>();
            page.tm_subtitle_size = &Engine::SceneObject::make("Large");
            page.tm_subtitle_normal = &Engine::SceneObject::make("Normal");
            page.panel_narration = &Engine::SceneObject::make("Narration");
            loop.frames(2);
            EXPECT_EQ(page.tm_subtitle_size->isActive(), isLarge);
            EXPECT_EQ(page.tm_subtitle_normal->isActive(), !isLarge);
            // For a narration the page turns itself off and the narration panel on; with a speaker
            // it is the other way round.
            EXPECT_EQ(page.object().isActive(), !isNarration);
            EXPECT_EQ(page.panel_narration->isActive(), isNarration);
            // Narration has a label of its own, so the size is checked there as well as in the
            // speaker's bubble.
            const auto& line = object(isNarration ? "Alone/Line/Text" : "Talk/Right/Text");
            EXPECT_EQ(line.get<Engine::Label>()->size > 50, isLarge);
        }
}

/// In the first language, in one that is read from the left, and in one that is read from the right.
TEST_F(TalkTest, PlaysToItsEndByItself) {
    SpeechModes::setAuto(true);
    std::vector<float> shownAt;
    Watcher watcher;
    // Notes how far the text has been written each time a token in a line is reached. It looks at
    // all typewriters in the scenes, so one token may add several entries.
    EventManager::OnSpeechToken_Alt.add(&watcher, [&](Speech*, const std::string&, const std::string&) {
        for (const auto* typewriter : Engine::Scenes::findAll<Engine::Typewriter>())
            shownAt.push_back(typewriter->progress());
    });
    auto& talk = *object("Talk").get<Cutscene>();
    float time = 0;
    for (const int language : {0, 1, 5}) {
        SCOPED_TRACE(language);
        Options::SetLanguage(language);
        // Without this the log would grow to 10 and 15 lines in the later rounds, and the count of
        // five would fail.
        KickStarter::runtimeVariables()->ClearSpeechLog();
        shownAt.clear();
        time = run(talk);
        EXPECT_GT(time, 8);
        // run gives up after 90 seconds, so a talk that hangs also fails here.
        EXPECT_LT(time, 60);
        EXPECT_EQ(KickStarter::runtimeVariables()->GetSpeechLog().size(), 5);
        // Stops the test before the next line reads from an empty vector.
        ASSERT_GE(shownAt.size(), 2);
        EXPECT_NEAR(shownAt[0], 0.8f, 0.2f) << "the girl smiles in mid-sentence";
        loop.frames(70);
        EXPECT_EQ(windows(), 0);
    }
    // Auto mode goes off first, so that what follows measures skipping alone.
    SpeechModes::setAuto(false);

    // Skip mode is faster, and ends with the talk.
    KickStarter::dialog()->SwitchSkip();
    // Compared with the last round of the loop: if that took 20 seconds, skipping must stay below
    // 4.
    EXPECT_LT(run(talk), time / 5);
    // Skipping must leave the game at normal speed, or everything after the talk would run too
    // fast.
    EXPECT_EQ(Engine::Time::scale(), 1);
    EXPECT_FALSE(SpeechModes::isSkipping());
}

TEST_F(TalkTest, ASkippedTalkLeavesNothingButItsLines) {
    auto& talk = *object("Talk").get<Cutscene>();
    KickStarter::runtimeVariables()->ClearSpeechLog();
    talk.Interact();
    loop.frames(60);
    // The talk has to be skipped in the middle of a line; without one playing, the checks below
    // would prove little.
    ASSERT_TRUE(KickStarter::dialog()->IsAnySpeechPlaying());
    talk.Skip();
    loop.frames(120);
    EXPECT_EQ(windows(), 0);
    EXPECT_FALSE(KickStarter::dialog()->IsAnySpeechPlaying());
    // All five lines are in the log, including those that were never shown, so the player can
    // still read what was skipped.
    EXPECT_EQ(KickStarter::runtimeVariables()->GetSpeechLog().size(), 5);
    EXPECT_EQ(Engine::Scenes::findAll<Subtitles>().size(), 0);
}

/// Whatever a player does meanwhile, what they don't skip can be read, and taps alone lead out. TALKS=200 for a long run.
TEST_F(TalkTest, CanBeReadAndLeftWhateverIsTapped) {
    const char* asked = std::getenv("TALKS");
    const int talks = asked ? std::atoi(asked) : 6;
    // The fixed seed makes a failure repeatable with the same number of talks.
    std::mt19937 random(25);
    const auto oneIn = [&](int many) { return int(random() % unsigned(many)) == 0; };
    auto& talk = *object("Talk").get<Cutscene>();
    // Two facts about the current line: whether the player has tapped or clicked since it began,
    // and whether its text is complete. Both start anew with each line.
    bool isHurried = false, isTyped = false;
    int lines = 0;
    Watcher watcher;
    EventManager::OnStartSpeech_Alt.add(&watcher, [&](Speech*) { isTyped = isHurried = false, ++lines; });
    EventManager::OnCompleteSpeechScroll_Alt.add(&watcher, [&](Speech*) { isTyped = true; });
    // A line may stop only when it was fully written, when the player hurried it, or in skip mode.
    // Anything else means that it was taken away unread.
    EventManager::OnStopSpeech_Alt.add(&watcher, [&](Speech* line) {
        EXPECT_TRUE(isTyped || isHurried || SpeechModes::isSkipping()) << line->FullText() << " went before it was there";
    });
    const auto tap = [&](Engine::Vector2 place) {
        // Set before the touch, because the line may already stop during the frames that follow.
        isHurried = true;
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Began, place);
        loop.frames(2);
        Engine::Input::feedTouch(1, Engine::Touch::Phase::Ended, place);
        loop.frames(2);
    };
    for (int i = 0; i < talks; ++i) {
        SCOPED_TRACE("talk " + std::to_string(i));
        SpeechModes::setAuto(oneIn(3));
        talk.Interact();
        // The first phase lasts up to 900 frames, 15 seconds, in which language changes, taps and
        // buttons come at random. The talk may end within it.
        for (int frame = 0; talk.IsRunning() && frame < 900; ++frame) {
            loop.frames(1);
            if (oneIn(200)) Options::SetLanguage(int(random() % 13));
            if (oneIn(60)) tap({float(random() % 64), float(random() % 36)});
            // About once in 150 frames, and only while a window is there, one of its two buttons
            // is picked with equal chance.
            Engine::Button* button = window() && oneIn(150) ? (oneIn(2) ? window()->btnSkip : window()->autoButton).get() : nullptr;
            if (button && button->isEnabled()) {
                isHurried = true;
                button->click();
            }
        }
        // The second phase uses taps alone. Each round takes 4 + 26 = 30 frames, so the talk has
        // at most about a minute to end.
        for (int taps = 0; talk.IsRunning() && taps < 120; ++taps) {
            // An open log lies over the talk, so it has to be closed before taps can lead on.
            if (IsMenuOn("SpeechLog"))  // a tap may have opened it
                object("SpeechLog/All/Close").get<Engine::Button>()->click();
            else
                tap({32, 8});
            loop.frames(26);
        }
        // A talk that still runs would disturb the next one, so the test ends here instead of
        // going on.
        ASSERT_FALSE(talk.IsRunning());
        if (IsMenuOn("SpeechLog")) object("SpeechLog/All/Close").get<Engine::Button>()->click();
        loop.frames(90);
        EXPECT_EQ(windows(), 0);
        EXPECT_EQ(KickStarter::stateHandler()->gameState(), GameState::Normal);
        EXPECT_EQ(Engine::Time::scale(), 1);
    }
    // Each talk has at least five lines, so this also shows that the handlers were called and the
    // check above really took place.
    EXPECT_GE(lines, talks * 5);
}

TEST_F(TalkTest, ARestartTakesTheWindowAlong) {
    object("Talk").get<Cutscene>()->Interact();
    loop.frames(60);
    ASSERT_TRUE(KickStarter::dialog()->IsAnySpeechPlaying());
    KickStarter::RestartGame(true, "talk", true);
    loop.frames(100);
    // A window left over from the interrupted talk would make this two.
    EXPECT_EQ(windows(), 1) << "that of the scene's own talk, which has begun anew";
    EXPECT_TRUE(IntractIconManager::IsSpeechWindowOn());
}

TEST_F(TalkTest, ALoadTakesTheWindowAlong) {
    // Loading works in two ways, with the scene opened again and with the scene kept; the window
    // has to go in both.
    for (const bool reloads : {true, false}) {
        KickStarter::settingsManager()->reloadSceneWhenLoading = reloads;
        // Saved before the talk begins, so the state that is loaded contains no talk.
        SaveSystem::SaveGame(1);
        loop.frames(5);
        object("Talk").get<Cutscene>()->Interact();
        loop.frames(60);
        KickStarter::stateHandler()->setEnforcePauseMode(true);
        loop.frames(5);
        ASSERT_EQ(windows(), 1);
        ASSERT_TRUE(SaveSystem::LoadGame(1));
        loop.frames(30);
        // No frame runs between the end of the pause and the checks, so the window must already
        // have gone while the game was paused.
        KickStarter::stateHandler()->setEnforcePauseMode(false);
        EXPECT_EQ(windows(), 0);
        EXPECT_FALSE(IntractIconManager::IsSpeechWindowOn());
        EXPECT_FALSE(KickStarter::dialog()->IsAnySpeechPlaying());
    }
}

TEST_F(TalkTest, SettingsSayWhetherLinesWait) {
    // A reference to the live settings: what each action changes below is seen through it at once.
    const SpeechManager& settings = *KickStarter::speechManager();
    // Lines stop waiting if the action asks for automatic speech, or if both variables were
    // already set: the fifth case, true and true without a change, gives false. One variable alone
    // is not enough, as the third and fourth cases show.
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
        // Skipping by the player is allowed exactly when the lines wait for them.
        EXPECT_EQ(settings.allowSpeechSkipping, one.waits);
        EXPECT_EQ(settings.minimumDisplayTime, 2);
        // The action also stores its own choice in the variable, so in the fifth case it goes from
        // true to false although the lines do not wait.
        EXPECT_EQ(GlobalVariables::GetVariable("IsAutoEvent")->BooleanValue(), one.changes);
    }
}

/// A label in a general list counts more than a person's own.
TEST(Subtitles, GiveEachSpeakerASound) {
    Subtitles subtitles;
    subtitles.audioMerelLabel = {"Ada", "Bo"};
    subtitles.audioDoppelLabel = {"Cleo", "Bo"};
    subtitles.audioWomanLabel = {"Ada"};
    // Ada is in two general lists and in one of the others, which tests both the rank of the
    // general lists and the order among them.
    subtitles.audioManLabel2 = {"Ada", "Dan"};
    EXPECT_EQ(subtitles.SoundsOf("Ada"), &subtitles.audioWoman) << "the first general list that has it";
    // Bo is in two personal lists; the sounds of the Merel list are expected.
    EXPECT_EQ(subtitles.SoundsOf("Bo"), &subtitles.audioMerel);
    EXPECT_EQ(subtitles.SoundsOf("Cleo"), &subtitles.audioDoppel);
    // An unknown name has no sounds, so callers have to expect null.
    EXPECT_EQ(subtitles.SoundsOf("Eve"), nullptr);
}
