/*
 * Drives the talk window through actions, whole action lists and direct calls, and checks who
 * stands where, who is lit, which picture is shown and when the window goes away. The usual path
 * is to open a window, change it, let frames pass and read positions, tints and alphas. Changes
 * run over several frames, so a value read too early is one from halfway. A new opening replaces
 * the window, which is why tests ask window() again afterwards instead of keeping an older
 * reference.
 */
#include <set>

#include "engine/ui/CanvasGroup.h"
#include "game/TalkGame.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/SpeechModes.h"
#include "game/speech/TextRelays.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/character/NPC.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

struct SpeechWindow : TalkGame {
    // Waits a second after the line starts, so that the change of light is over when the caller
    // reads it.
    void speak(Char* speaker) {
        KickStarter::dialog()->StartDialog(speaker, "Here I am.");
        loop.frames(60);
    }
    /// Adds somebody beside the left speaker.
    void add(Char* character) {
        window()->Add(ChooseLeftRight::IsLeft, character, "normal");
        loop.frames(30);
    }
    // Reads the red part alone, which is enough for a tint that goes between grey and white.
    static float brightness(Engine::Image* picture) { return picture->ownMaterial().tint.r; }
    static bool isLit(Engine::Image* picture) { return brightness(picture) > 0.9f; }
};

TEST_F(SpeechWindow, PlacesSpeakersAsInTheRoom) {
    Char* mara = KickStarter::player();
    Char* other = girl();
    const Engine::Vector3 left(-1, 0, 0), right(1, 0, 0);
    // The side follows from where the player looks, not from the side given to the action. In the
    // second case Mara is given as the right one but looks right, so she is shown on the left and
    // the other one on the right; alone and looking left, she is shown on the right.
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
        // Without this the places given to the action are not checked against the room.
        start->isCharTransformCheck = true;
        EXPECT_NEAR(run(start), 0.4f, 0.05f);
        ASSERT_TRUE(window());
        EXPECT_EQ(windows(), 1) << "a new window takes the old one's place";
        for (Char* somebody : {mara, other}) {
            // Both are asked in every case, so somebody who wasn't named, or whose side is empty,
            // has to be on neither side.
            EXPECT_EQ(window()->IsLeft(somebody), somebody == one.shownLeft);
            EXPECT_EQ(window()->IsRight(somebody), somebody == one.shownRight);
        }
    }
}

TEST_F(SpeechWindow, ActionsTakeEqualTimeWithoutAWindow) {
    struct Case {
        std::shared_ptr<Action> action;
        float time;
        // Filled from the action above it, which works because members are initialised in the
        // order they are declared. The cases below can therefore leave the title out.
        std::string title{action->Title()};
    };
    // Fills the action while its exact type is still known; in the table it becomes a plain
    // Action, whose special fields can't be reached.
    const auto make = [&](auto action, auto fill) {
        fill(*action);
        return action;
    };
    using Type = CenterImageType;
    // The last action closes the window, and the ones before it need it open, so the end has to
    // stay at the end of the table.
    const Case all[] = {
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
        {make(Action::CreateNew<ActionSpeechLoadImageVertical>(),
              [&](auto& a) { a.path = "pictures/items/pencil"; }),
         0.6f},
        {Action::CreateNew<ActionSpeechCloseImage>(), 0.6f},
        {make(Action::CreateNew<ActionSpeechMove>(), [&](auto& a) { a.duration = 0.8f; }), 0.8f},
        {Action::CreateNew<ActionSpeechGood>(), 0.7f},
        {Action::CreateNew<ActionSpeechEnd>(), 0.5f}};
    open();
    loop.frames(30);
    for (const auto& [action, time, title] : all) {
        warnings.clear();
        const float took = run(action);
        if (title == "Speech Good")
            EXPECT_GT(took, time + 0.3f) << "it plays an animation";
        else
            EXPECT_NEAR(took, time, 0.05f) << title;
        // The text after the check is evaluated only if it fails, so front() is never called on an
        // empty list here.
        EXPECT_TRUE(warnings.empty()) << title << ": " << warnings.front();
    }
    EXPECT_FALSE(window());
    loop.frames(70);
    // The window's object may outlast its use while it fades, so it is counted after more than a
    // second.
    EXPECT_EQ(windows(), 0);
    for (const auto& [action, time, title] : all) {
        warnings.clear();
        EXPECT_NEAR(run(action), time, 0.05f) << title;
        EXPECT_EQ(warnings.size(), 1) << title;
        // Skipping the same action adds no second warning: the count stays at the one from the run
        // before.
        list({action}).Skip();
        EXPECT_EQ(warnings.size(), 1) << title << " warns although it is skipped";
    }
}

TEST_F(SpeechWindow, TheWindowFadesAndComesBack) {
    open();
    const auto& group = *window()->get<Engine::CanvasGroup>();
    const auto fade = Action::CreateNew<ActionSpeechFade>();
    fade->fadeType = FadeType::fadeOut;
    fade->fadeSpeed = 0.5f;
    // The fade speed is a duration: 0.5 takes half a second, not twice as long as 1.
    EXPECT_NEAR(run(fade), 0.5f, 0.05f);
    EXPECT_EQ(group.alpha, 0);
    fade->fadeType = FadeType::fadeIn;
    // A skipped fade has to reach its end at once, so the alpha is read without a frame in
    // between.
    list({fade}).Skip();
    EXPECT_EQ(group.alpha, 1);
}

/// "o" opens a picture, "c" closes it, and "." is a tenth of a second.
TEST_F(SpeechWindow, PicturesGiveTheirRoomBack) {
    open();
    loop.frames(30);
    SubtitlesBG& shown = *window();
    const auto face = [&] { return shown.sp_char_right->rectTransform().anchoredPosition().x; };
    // Taken after the opening has come to rest; otherwise home would be a point on the way.
    const float home = face(), away = shown.sp_photo->anchoredPosition().y;
    // The strings close without a picture, in the same frame, while it comes, twice, and open
    // again while it goes. They all use one window, so a portrait that moved by a distance from
    // wherever it happened to be, instead of back to its home, would drift further with each
    // string.
    for (const char* steps : {"c", "oc", "o.c", "o.....c.c", "o.....o.....c", "o.....c.o.....c", "coc"}) {
        for (const char* step = steps; *step; ++step) {
            if (*step == 'o') shown.ImageSwapOnLoad("pictures/items/pencil");
            if (*step == 'c') shown.ImageClose();
            if (*step == '.') loop.frames(6);
        }
        loop.frames(60);
        EXPECT_NEAR(face(), home, 0.1f) << steps;
        EXPECT_EQ(shown.sp_photo->anchoredPosition().y, away) << steps;
    }
    shown.ImageSwapOnLoad("pictures/items/pencil");
    loop.frames(60);
    // This proves that the portrait moves at all: an open picture pushes the right speaker 300 to
    // the side. Without it the checks above would also pass if nothing ever moved.
    EXPECT_NEAR(face(), home + 300, 0.1f);
}

TEST_F(SpeechWindow, ALatePictureDoesNotReplaceALaterOne) {
    open();
    const std::string small = "pictures/items/pencil";
    for (const char* large : {"pictures/stop/background", "pictures/waitingroom/background"}) {
        window()->ImageSwapOnLoad(large);
        // The small picture is asked for while the large one may still be loading. The last
        // request counts, even if the earlier one is ready after it.
        window()->ImageChange(small);
        loop.frames(120);
        EXPECT_EQ(window()->sp_photo_image->sprite->address(), small);
        EXPECT_LT(window()->sp_photo->anchoredPosition().y, 0) << "the frame comes all the same";
        window()->ImageClose();
        loop.frames(30);
    }
}

TEST_F(SpeechWindow, ALatePictureDoesNotReplaceAPhotoOfAThing) {
    open();
    window()->ImageSwapOnLoad("pictures/stop/background");
    // The same rule holds between the two ways to show a picture: the item's photo comes second,
    // so the background must not replace it when it arrives.
    window()->ImageSwapOn(101);
    loop.frames(120);
    EXPECT_EQ(window()->sp_photo_image->sprite->address(), "nightboard/stop");
}

TEST_F(SpeechWindow, ListsWhatIsNamed) {
    open();
    const auto rows = [&](int first, int second) {
        window()->InventorySwap(first, second, 0, 0);
        return std::pair(window()->item1->isActive(), window()->item2->isActive());
    };
    EXPECT_EQ(rows(5, 0), std::pair(true, false));
    // An item number of 0 stands for no item and hides its row. The second call has to bring the
    // hidden row back.
    EXPECT_EQ(rows(5, 6), std::pair(true, true));
}

/// Lists that are skipped or loaded change it in a single frame.
TEST_F(SpeechWindow, ChangesEndInTheSamePlacesHoweverSoonTheyCome) {
    // Opens a new window, makes six changes with the given pauses and describes where the
    // portraits end up. Rounding keeps tiny differences of the animations out of the text: a
    // portrait at -299.9 gives "-300, ", or "-300 hidden, " if it isn't fully opaque.
    const auto places = [&](int framesBefore, int framesBetween) {
        run(list({opening(KickStarter::player(), girl())}), 0);  // not yet seen
        SubtitlesBG& shown = *window();
        loop.frames(framesBefore);
        const std::function<void()> changes[] = {
            [&] { shown.Swap(ChooseLeftRight::IsRight, porter(), ""); },
            [&] { shown.Add(ChooseLeftRight::IsLeft, porter(), ""); },
            [&] { shown.ImageSwapOn(5); },
            [&] { shown.Swap(ChooseLeftRight::IsRight, girl(), ""); },
            [&] { shown.Add(ChooseLeftRight::IsLeft, KickStarter::player(), ""); },
            [&] { shown.Add(ChooseLeftRight::IsLeft, girl(), ""); },
        };
        for (const auto& change : changes) {
            change();
            loop.frames(framesBetween);
        }
        // Whatever the pauses were, all movements get the same time to finish before they are
        // read.
        loop.frames(90);
        std::string all;
        for (Engine::Image* picture :
             {shown.sp_char_left.get(), shown.sp_char_right.get(), shown.sp_char_right_swap.get(),
              shown.left_chars[0].get(), shown.left_chars[1].get(), shown.left_chars[2].get()}) {
            const auto* group = picture->get<Engine::CanvasGroup>();
            all += std::to_string(std::lround(picture->rectTransform().anchoredPosition().x)) +
                   (group && group->alpha < 1 ? " hidden, " : ", ");
        }
        return all;
    };
    const std::string slowly = places(60, 60);
    // The slow run is the measure. This one makes all the changes in one frame after the window
    // has settled, the next one before the window has had a frame of its own.
    EXPECT_EQ(places(60, 0), slowly);
    EXPECT_EQ(places(0, 0), slowly);
}

TEST_F(SpeechWindow, OpensWhereTheSkippingStops) {
    auto& questions = Engine::SceneObject::make("Questions").add<Conversation>();
    ButtonDialog option;
    option.ID = 1;
    option.label = "Why?";
    // The question is where skipping has to stop, so it needs an option that can be chosen.
    option.isOn = true;
    questions.options.push_back(option);
    auto swap = Action::CreateNew<ActionSpeechSwap>();
    swap->speaker = porter();
    swap->chooseLeftRight = ChooseLeftRight::IsRight;
    auto question = Action::CreateNew<ActionConversation>();
    question->conversation = &questions;
    question->willWait = true;
    list({ActionSpeechZEV::CreateNew(girl(), "Ask him."), opening(KickStarter::player(), girl()), swap, question})
        .Interact();
    loop.frames(10);
    // The girl is still speaking, so opening and swap are both skipped. They have to leave their
    // result all the same: a window with the player on the left and the porter in the girl's
    // place.
    KickStarter::actionListManager()->EndCutscene();
    loop.frames(60);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::DialogOptions);
    ASSERT_TRUE(window());
    EXPECT_TRUE(window()->IsLeft(KickStarter::player()));
    EXPECT_TRUE(window()->IsRight(porter()));
}

TEST_F(SpeechWindow, HighlightsTheSpeaker) {
    open();
    SubtitlesBG& shown = *window();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    // The grey comes from the window itself, so the test still holds if another shade is chosen.
    const float grey = shown.setGray.r;
    speak(girl());
    EXPECT_NEAR(brightness(shown.sp_char_right), 1, 0.01f);
    EXPECT_NEAR(brightness(shown.sp_char_left), grey, 0.01f);
    // The bubble of the side that is silent is switched off, not just dimmed.
    EXPECT_FALSE(shown.sp_left->object().isActive());
    speak(KickStarter::player());
    EXPECT_NEAR(brightness(shown.sp_char_left), 1, 0.01f);
    EXPECT_NEAR(brightness(shown.sp_char_right), grey, 0.01f);
}

TEST_F(SpeechWindow, ASwappedCharacterStaysGreyUntilItSpeaks) {
    open();
    SubtitlesBG& shown = *window();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    speak(KickStarter::player());
    const auto swap = Action::CreateNew<ActionSpeechSwap>();
    swap->speaker = porter();
    swap->chooseLeftRight = ChooseLeftRight::IsRight;
    run(swap);
    // The swap turns off Mara's light as well, though she spoke last. The porter comes in on the
    // second picture of the right side, which is the one to look at from here on.
    EXPECT_FALSE(isLit(shown.sp_char_left) || isLit(shown.sp_char_right_swap));
    EXPECT_TRUE(shown.IsRight(porter()));
    speak(porter());
    EXPECT_TRUE(isLit(shown.sp_char_right_swap));
    EXPECT_EQ(shown.sp_right->fukiname->text, "Night porter");
}

TEST_F(SpeechWindow, MovesOnlyTheSpeakersMouthWhileTyping) {
    open();
    loop.frames(30);
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    // Gives the address of the mouth's picture, or "closed" if the mouth is switched off and the
    // portrait's own is seen.
    const auto mouthOf = [](Engine::Image* portrait) {
        const auto* mouth = portrait->object().find("Mouth")->get<Engine::Image>();
        return mouth->isActive() ? mouth->sprite->address() : "closed";
    };
    std::set<std::string> hers;
    KickStarter::dialog()->StartDialog(girl(), "So many words, and so little to say.");
    // The frames have to cover the whole line and its end: the set must hold both open mouths, and
    // the mouth must be closed when the loop is over.
    for (int i = 0; i < 100; ++i) {
        loop.frames(1);
        hers.insert(mouthOf(window()->sp_char_right));
        EXPECT_EQ(mouthOf(window()->sp_char_left), "closed");
    }
    EXPECT_EQ(hers, (std::set<std::string>{"closed", "pictures/portraits/girl_normal_speaks1",
                                           "pictures/portraits/girl_normal_speaks2"}));
    EXPECT_EQ(mouthOf(window()->sp_char_right), "closed") << "all has been said";

    // A line without a speaker must not move the mouth of the girl, who spoke before.
    KickStarter::dialog()->StartDialog(nullptr, "Nobody says this.");
    for (int i = 0; i < 30; ++i) {
        loop.frames(1);
        EXPECT_EQ(mouthOf(window()->sp_char_right), "closed");
    }
}

TEST_F(SpeechWindow, AddsCharactersBesideTheLeftSpeaker) {
    open();
    loop.frames(30);
    SubtitlesBG& shown = *window();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    speak(KickStarter::player());
    add(porter());
    // Who is added gets the light at once, before saying anything, and takes it from the one who
    // spoke.
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.sp_char_left));
    speak(girl());
    EXPECT_FALSE(isLit(shown.left_chars[0]));
    speak(porter());
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.sp_char_left));
    shown.SetAnimation(porter(), "surprise");
    loop.frames(8);  // the face changes with a blink
    EXPECT_EQ(shown.left_chars[0]->sprite->address(), "pictures/portraits/watchman_surprise");
    // The new face goes to the porter alone; Mara, on the same side, keeps hers.
    EXPECT_EQ(shown.sp_char_left->sprite->address(), "pictures/portraits/mara_normal");

    add(KickStarter::player());  // who was there first, and speaks again
    speak(KickStarter::player());
    EXPECT_TRUE(isLit(shown.sp_char_left));
    EXPECT_FALSE(isLit(shown.left_chars[0]));
    EXPECT_EQ(shown.sp_left->fukiname->text, KickStarter::player()->GetName(Options::GetLanguage()));
    EXPECT_EQ(shown.left_chars[1]->get<Engine::CanvasGroup>()->alpha, 0) << "she stands there twice";

    const auto unseen = opening(KickStarter::player(), girl());
    // She belongs to the window but isn't seen, so adding her is no repetition and must show her.
    // This opening also replaces the window, so it is asked for again below.
    unseen->L_isVisible = false;
    run(unseen);
    add(KickStarter::player());
    EXPECT_EQ(window()->left_chars[0]->get<Engine::CanvasGroup>()->alpha, 1) << "she comes in later";
}

TEST_F(SpeechWindow, LightsOnlyWhoSpeaksAmongThree) {
    open();
    SubtitlesBG& shown = *window();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    // Names the lit pictures by their objects: "Left " and "Right " are the two speakers, "1 " is
    // the first added one. A string shows a second light that a check of one picture would miss.
    const auto lit = [&] {
        std::string all;
        for (Engine::Image* picture :
             {shown.sp_char_left.get(), shown.sp_char_right.get(), shown.left_chars[0].get()})
            if (isLit(picture)) all += picture->object().name() + " ";
        return all;
    };
    KickStarter::dialog()->StartDialog(KickStarter::player(), "Here I am.");
    // The porter comes while Mara's light is still rising. That change has to be broken off, or it
    // would end with both of them lit.
    loop.frames(21);  // she is just being lit
    add(porter());
    EXPECT_EQ(lit(), "1 ");
    speak(girl());
    EXPECT_EQ(lit(), "Right ");
    // The porter is there already; adding him again gives him the light, which he has to lose when
    // the girl speaks.
    add(porter());
    speak(girl());
    EXPECT_EQ(lit(), "Right ");
    speak(KickStarter::player());  // without being added again
    // Mara gets her light back in the left speaker's place, although the porter was added beside
    // her after she last spoke.
    EXPECT_EQ(lit(), "Left ");
    EXPECT_EQ(shown.sp_left->fukiname->text, KickStarter::player()->GetName(Options::GetLanguage()));
    shown.SetAnimation(porter(), "surprise");
    loop.frames(8);
    EXPECT_EQ(shown.left_chars[0]->sprite->address(), "pictures/portraits/watchman_surprise");
    EXPECT_EQ(shown.sp_char_right->sprite->address(), "pictures/portraits/girl_normal");
}

TEST_F(SpeechWindow, NobodyStandsThereTwice) {
    open();
    loop.frames(30);
    const SubtitlesBG& shown = *window();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    add(porter());
    window()->Swap(ChooseLeftRight::IsLeft, porter(), "");
    speak(porter());
    // The porter moves from an added place to the main one on the left. His new picture is lit and
    // the old one hidden, so that he isn't seen twice.
    EXPECT_TRUE(isLit(shown.sp_char_left_swap));
    EXPECT_EQ(shown.left_chars[0]->get<Engine::CanvasGroup>()->alpha, 0);
}

TEST_F(SpeechWindow, AddedCharactersKeepTheirPlacesAndHideNobody) {
    run(opening(nullptr, girl()));
    loop.frames(30);
    SubtitlesBG& shown = *window();
    // The cast is needed because a braced list in a loop must have elements of one type. The girl
    // is added on the left although she already stands on the right.
    for (Char* character : {porter(), static_cast<Char*>(KickStarter::player()), girl()}) add(character);
    const auto places = [&] {
        std::vector<float> all;
        for (Engine::Image* picture : {shown.left_chars[0].get(), shown.left_chars[1].get(),
                                       shown.left_chars[2].get(), shown.sp_char_right.get()})
            all.push_back(picture->rectTransform().anchoredPosition().x);
        return all;
    };
    const std::vector<float> before = places();
    EXPECT_LT(before[0], before[1]);
    EXPECT_LT(before[1], before[2]);
    add(porter());
    // Adding somebody again gives the light and moves nobody, the right speaker included. The
    // positions are compared exactly.
    EXPECT_EQ(places(), before);
    EXPECT_TRUE(isLit(shown.left_chars[0]));
    EXPECT_FALSE(isLit(shown.left_chars[2]));
}

TEST_F(SpeechWindow, OnlyWarnsIfItLacksItsParts) {
    warnings.clear();
    // Nothing is assigned to this window, so each of the three calls and the frames after them
    // meet missing parts. Together they may give one warning, not one per call or frame.
    auto& bare = Engine::SceneObject::make("Bare").add<SubtitlesBG>();
    bare.SetCanvas(true, true, KickStarter::player(), girl(), "", "");
    bare.Swap(ChooseLeftRight::IsRight, porter(), "");
    bare.SetSpeech(porter());
    loop.frames(60);
    EXPECT_EQ(warnings.size(), 1);
    // The pictures are there even without assigned parts, since they are dereferenced here, but
    // they have to stay hidden.
    for (const Engine::Image* picture : {bare.sp_char_left.get(), bare.sp_char_right_swap.get()})
        EXPECT_FALSE(picture->isActive());
}

TEST_F(SpeechWindow, HidesCharactersWithoutAPortrait) {
    open();
    Char& faceless = Engine::SceneObject::make("Faceless").add<NPC>();
    // The right side alternates between two pictures: the porter takes the second, so the faceless
    // one comes back to the first, which still held the girl. Her sprite has to be cleared there.
    for (Char* comes : {porter(), &faceless}) {
        window()->Swap(ChooseLeftRight::IsRight, comes, "");
        loop.frames(30);
    }
    EXPECT_FALSE(window()->sp_char_right->sprite) << "the girl was there before";
    EXPECT_FALSE(window()->sp_char_right->isActive()) << "a block of colour";
    run(opening(nullptr, girl()));
    EXPECT_FALSE(window()->sp_char_left->isActive());
    // Having the component without any portraits in it has to count the same as not having it, for
    // added characters and the bust picture too.
    faceless.object().add<CharDialogAnimationItem>();
    window()->Add(ChooseLeftRight::IsLeft, &faceless, "");
    window()->BustupSwap(&faceless);
    EXPECT_FALSE(window()->left_chars[0]->isActive());
    EXPECT_FALSE(window()->sp_Bustup->isActive());
}

TEST_F(SpeechWindow, HidesTheBubbleWhenTheSpeakerChanges) {
    open();
    const auto line = [&](Char* speaker) {
        auto action = Action::CreateNew<ActionSpeech>();
        action->speaker = speaker;
        action->messageText = "Here I am.";
        action->isHideFukidashi = true;
        return action;
    };
    SpeechModes::ApplyAuto(true);
    const auto alpha = [&] { return window()->sp_right->canvasGroup->alpha; };
    // Two lines by the girl, one by nobody and one more by her: the bubble should stay, go and
    // come back in turn.
    auto& lines = list({line(girl()), line(girl()), line(nullptr), line(girl())});
    lines.Interact();
    // Ends the current line and runs on until another one is the latest, so each call moves the
    // list by one line.
    const auto next = [&] {
        loop.frames(45);
        Speech* said = KickStarter::dialog()->GetLatestSpeech();
        said->EndMessage(true);  // as a tap does
        while (KickStarter::dialog()->GetLatestSpeech() == said) loop.frames(1);
    };
    next();
    // The alpha is checked before the first frame passes, so even a flicker in the frame where the
    // second line starts would be found.
    for (int i = 0; i < 30; ++i, loop.frames(1)) EXPECT_EQ(alpha(), 1) << "she speaks on";
    next();
    loop.frames(15);
    EXPECT_EQ(alpha(), 0) << "nobody speaks this line";
    next();
    loop.frames(15);
    EXPECT_EQ(alpha(), 1);
    while (lines.IsRunning()) loop.frames(1);
    // After the last line the bubble has to go too, although no other speaker follows.
    loop.frames(15);
    EXPECT_EQ(alpha(), 0);
}

TEST_F(SpeechWindow, UsesTheChosenTextSize) {
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    for (const bool isLarge : {false, true})
        for (const bool isNarration : {false, true}) {
            GlobalVariables::GetVariable("LargeSubtitles")->setBooleanValue(isLarge);
            // Ends the line of the previous round, so that the page below looks at the speaker of
            // this one.
            KickStarter::dialog()->KillDialog(true, true);
            KickStarter::dialog()->StartDialog(isNarration ? nullptr : girl(), "Here I am.");
            // A page with three bare objects is enough to see which of them it switches. For
            // narration it switches off its own object and leaves the narration panel on.
            auto& page = Engine::SceneObject::make("Page").add<UIController_Overlay>();
            page.tm_subtitle_size = &Engine::SceneObject::make("Large");
            page.tm_subtitle_normal = &Engine::SceneObject::make("Normal");
            page.panel_narration = &Engine::SceneObject::make("Narration");
            loop.frames(2);
            EXPECT_EQ(page.tm_subtitle_size->isActive(), isLarge);
            EXPECT_EQ(page.tm_subtitle_normal->isActive(), !isLarge);
            EXPECT_EQ(page.object().isActive(), !isNarration);
            EXPECT_EQ(page.panel_narration->isActive(), isNarration);
            // Narration has its text in another window than a speaker, so the size is read where
            // this line is shown.
            const auto& line = object(isNarration ? "Alone/Line/Text" : "Talk/Right/Text");
            EXPECT_EQ(line.get<Engine::Label>()->size > 50, isLarge);
        }
}

// ---- Interrupted lists

TEST_F(SpeechWindow, ClosesWhenItsCutsceneIsStopped) {
    auto line = ActionSpeechZEV::CreateNew(girl(), "And then?");
    auto pause = Action::CreateNew<ActionPause>();
    pause->timeToPause = 5;
    // The list is stopped once during a spoken line and once during a pause, when nobody speaks
    // and no speech could take the window along.
    for (const std::shared_ptr<Action>& last : {std::shared_ptr<Action>(line), std::shared_ptr<Action>(pause)}) {
        Cutscene& talk = list({opening(KickStarter::player(), girl()), last});
        talk.Interact();
        // The opening takes about 0.4 seconds or 24 frames, so after 60 the second action is
        // running.
        loop.frames(60);
        ASSERT_TRUE(IntractIconManager::IsSpeechWindowOn());
        talk.Kill();
        // Speech ends with the list at once, while the window may take its time to close.
        EXPECT_FALSE(KickStarter::dialog()->IsAnySpeechPlaying());
        loop.frames(120);
        EXPECT_FALSE(IntractIconManager::IsSpeechWindowOn());
        EXPECT_EQ(windows(), 0);
        EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
    }
    open();
    loop.frames(120);
    EXPECT_EQ(windows(), 1) << "a list that ends leaves it to the next";

    int ends = 0;
    EventManager::OnActionEndSpeech.add(window()->opener, [&] { ++ends; });
    Cutscene& end = list({Action::CreateNew<ActionSpeechEnd>()});
    end.Interact();
    // The closing takes half a second or 30 frames, so after 8 it is under way when the list is
    // stopped.
    loop.frames(8);
    end.Kill();  // while it closes
    loop.frames(120);
    EXPECT_EQ(windows(), 0);
    EXPECT_FALSE(window());
    // The end is announced exactly once: stopping halfway must neither lose the event nor send it
    // twice.
    EXPECT_EQ(ends, 1);
}

TEST_F(SpeechWindow, PraiseEndsWithItsCutscene) {
    open();  // by another list, so it stays
    Cutscene& praise = list({Action::CreateNew<ActionSpeechGood>()});
    praise.Interact();
    // With a window the praise runs for more than a second, so after 40 frames it is still to be
    // seen.
    loop.frames(40);
    praise.Kill();
    loop.frames(5);
    EXPECT_EQ(window()->darsk_good->get<Engine::CanvasGroup>()->alpha, 0);
}

TEST_F(SpeechWindow, ClosesWhenTheSceneChanges) {
    SaveSystem::SaveGame(1);
    // The save has to be finished before the loop loads it.
    KickStarter::saveSystem().FinishSaving();
    for (const bool isLoaded : {true, false}) {
        if (isLoaded)
            ASSERT_TRUE(SaveSystem::LoadGame(1));
        else
            KickStarter::sceneChanger().ChangeScene("lists", true);
        // The list starts before the scene has changed, so it still opens a window. The change
        // that is under way then has to take this window with it, whether it comes from a loaded
        // game or a change of scene.
        list({opening(KickStarter::player(), girl())}).Interact();
        EXPECT_EQ(windows(), 1);
        loop.frames(30);
        EXPECT_EQ(windows(), 0) << isLoaded;
    }
}
