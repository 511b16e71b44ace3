#include <gtest/gtest.h>

#include <random>

#include "engine/core/ClassOf.h"
#include "engine/play/VirtualPad.h"
#include "engine/ui/LayoutGroups.h"
#include "game/ConversationGame.h"
#include "game/ScreenInputsGame.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationChoiceView.h"
#include "game/conversation/ConversationIndicator.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

// Paths connect the parts of this template, so renaming an object means changing the paths that
// name it. On the wheel, two margins of 140 and a row of 120 fill the 400 of the view, so the
// first and last rows can stand in the middle too. A question has two buttons and a lock two
// digits, whatever the number of options. There is no documents button, and one test relies on
// that.
constexpr const char* canvas = R"({"class": "Template", "object": {"name": "Talk",
    "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"}, {"class": "ConstantID", "constantID": 1},
        {"class": "ConversationInput", "menuName": "Conversation", "manager": "Talk/All", "closeButton": "Talk/Close"}],
    "children": [
        {"name": "All", "components": [{"class": "CanvasGroup"},
        {"class": "ConversationManager_Modify", "panel_Normal": "Talk/Wheel", "panel_Question": "Talk/Question", "panel_NumberLock": "Talk/Lock",
         "scroller": "Talk/Wheel", "btnClose": "Talk/Close", "btnCloseNumlock": "Talk/Lock/Give up",
         "question_Text": "Talk/Question/Text", "questionBtns": ["Talk/Question/1", "Talk/Question/2"],
         "numberScroller": ["Talk/Lock/1", "Talk/Lock/2"]}]},
        {"name": "Cursor", "components": [{"class": "RectTransform"}, {"class": "CanvasGroup"},
            {"class": "ConversationQuestionCursor", "rectTr": "Talk/Cursor", "group": "Talk/Cursor"}]},
        {"name": "Wheel", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]},
            {"class": "ConversationChoiceScroller", "listView": "Talk/Wheel/List", "viewTemplate": "Talk/Wheel/Choice"}], "children": [
            {"name": "Choice", "active": false, "components": [{"class": "RectTransform", "sizeDelta": [400, 120]}, {"class": "Image"}, {"class": "CanvasGroup"},
                {"class": "Button", "navigation": {"mode": "None"}},
                {"class": "ConversationChoiceView", "choiceButton": "Talk/Wheel/Choice", "labelText": "Talk/Wheel/Choice/Text"}], "children": [
                {"name": "Text", "components": [{"class": "Label", "catchesPointer": false}]}]},
            {"name": "List", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "Image"},
                {"class": "ListView", "snaps": true, "margins": [140, 140]}]}]},
        {"name": "Question", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]}], "children": [
            {"name": "Text", "components": [{"class": "RubyLabel", "catchesPointer": false}]},
            {"name": "1", "components": [{"class": "RectTransform", "sizeDelta": [300, 80], "anchoredPosition": [0, 60]}, {"class": "Image"}, {"class": "Button"},
                {"class": "ConversationQuestionButton", "manager": "Talk/All", "cursor": "Talk/Cursor"}]},
            {"name": "2", "components": [{"class": "RectTransform", "sizeDelta": [300, 80], "anchoredPosition": [0, -60]}, {"class": "Image"}, {"class": "Button"},
                {"class": "ConversationQuestionButton", "manager": "Talk/All", "cursor": "Talk/Cursor"}]}]},
        {"name": "Lock", "components": [{"class": "RectTransform"}], "children": [
            {"name": "1", "components": [{"class": "RectTransform"}, {"class": "ConversationNumberScroller"}]},
            {"name": "2", "components": [{"class": "RectTransform"}, {"class": "ConversationNumberScroller"}]},
            {"name": "Give up", "components": [{"class": "RectTransform"}, {"class": "Button"}]}]},
        {"name": "Close", "components": [{"class": "RectTransform", "sizeDelta": [60, 60], "anchoredPosition": [300, 0]}, {"class": "Image"}, {"class": "Button"}]}
    ]}})";

// Places on the screen
constexpr Vector2 wheelMiddle{640, 360}, wheelBelow{640, 240};    // the selected option, and the next one
// The buttons lie 60 above and 60 below the middle of the screen at height 360, hence 420 and 300;
// heights grow upwards.
constexpr Vector2 firstAnswer{640, 420}, secondAnswer{640, 300};  // to a question

// Passed as `more`, this keeps an answer's list running for a moment after its number was said, so
// the answer isn't over at once.
constexpr const char* shortPause = R"({"class": "ActionPause", "timeToPause": 0.1})";

/// A conversation with the porter. The list of each option says its number, and then runs the actions in `more`.
class TalkMenuGame : public ScreenInputsGame {
public:
    // The names have to agree across these texts: the menu's canvas "talk" belongs to talk.json,
    // and its rectTransformID equals the constantID on Talk. The speech file holds one line with a
    // placeholder and its German text, for the test that changes the language.
    explicit TalkMenuGame(const std::vector<std::string>& labels, const std::string& more = "")
        : ScreenInputsGame(
              R"({"class": "Menu", "id": 1, "title": "Conversation", "menuSource": "CanvasTemplate", "canvas": "talk", "rectTransformID": 1,
                  "appearType": "DuringConversation"})",
              listed({porter(labels, more), bell}),
              {{"talk.json", canvas},
               {"managers/variables.json", ConversationGame::variables},
               {"managers/speech.json",
                R"({"class": "SpeechManager", "languages": [{"name": "en"}, {"name": "de"}], "lines": [
                    {"lineID": 1, "textType": "Variable", "text": "Is it [var:24]?", "translationText": ["Ist es [var:24]?"]}]})"},
               {"managers/settings.json", ConversationGame::settings}}) {}

    Vek::Conversation& porter() { return the<Vek::Conversation>("Porter"); }
    ConversationManager_Modify& menu() { return the<ConversationManager_Modify>("Talk/All"); }
    ConversationChoiceScroller& wheel() { return the<ConversationChoiceScroller>("Talk/Wheel"); }
    // Interact() starts the conversation, and the 60 frames give the menu time to appear, so that
    // taps and choice() find it ready.
    void begin() {
        porter().Interact();
        frames(60);
    }
    static bool isTalking() { return Vek::KickStarter::playerInput()->activeConversation; }
    // Empty while no option is selected, as during a drag.
    std::string choice() {
        const ConversationChoiceView* choice = wheel().CurrentSelectedChoice();
        return choice ? choice->labelText->text : "";
    }
    // Takes a member function so that a test can pass either direction, and waits for the wheel to
    // come to rest before reading the label.
    std::string turn(void (ConversationChoiceScroller::*way)()) {
        (wheel().*way)();
        frames(40);
        return choice();
    }
    // Submits the selected option without a tap. The 120 frames let its list finish and the menu
    // settle before the next step.
    void say() {
        wheel().SubmitChoice();
        frames(120);
    }
    /// The answers given since the last call.
    std::string heard() {
        std::string words;
        for (const std::string& message : std::exchange(messages, {}))
            if (message.starts_with("I say "))
                words += (words.empty() ? "" : " ") + message.substr(6, message.find('\n') - 6);
        return words;
    }

private:
    // Says its word and then keeps its list running for a second, so that a test can have another
    // list active while the menu is open.
    static constexpr const char* bell = R"({"name": "Bell", "components": [{"class": "Cutscene", "actions": [
        {"class": "ActionComment", "commentText": "I say ding"}, {"class": "ActionPause", "timeToPause": 1}]}]})";
    static std::string porter(const std::vector<std::string>& labels, const std::string& more) {
        std::string options, answers;
        for (size_t i = 0; i < labels.size(); ++i) {
            const std::string name = std::to_string(i + 1);
            options = listed(
                {options, filled(R"({"ID": $1, "label": "$2", "dialogueOption": "Porter/$1"})", name, labels[i])});
            answers =
                listed({answers, filled(R"({"name": "$1", "components": [{"class": "DialogueOption", "actions": [
                {"class": "ActionComment", "commentText": "I say $1"}, $2]}]})",
                                        name, more)});
        }
        return filled(
            R"({"name": "Porter", "components": [{"class": "Conversation", "options": [$1]}], "children": [$2]})",
            options, answers);
    }
};

}

TEST(ConversationMenu, ListsNewOptionsFirstAndClosesAfterTheLast) {
    for (const char* answer :
         {"", R"({"class": "ActionPause", "timeToPause": 0.5})"}) {  // the menu closes or stays
        SCOPED_TRACE(answer);
        TalkMenuGame game({"a", "b", "c"}, answer);
        game.begin();
        EXPECT_EQ(game.choice(), "a");
        // The wheel is a ring, so up from the first option leads to the last.
        EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToUp), "c");
        EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToDown), "a");
        EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToDown), "b");

        game.say();
        EXPECT_EQ(game.heard(), "2");
        // b has been read and now stands behind the new options. The order is a, c, b, so up from
        // a wraps round to b, whose label is grey.
        EXPECT_EQ(game.choice(), "a");
        EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToUp), "b");
        EXPECT_NEAR(game.wheel().CurrentSelectedChoice()->labelText->colour.r, 0.5, 0.01);
        game.say();  // the same option again, so it isn't new
        EXPECT_TRUE(IsSet(Variable::WasReadBefore));

        game.say();
        EXPECT_FALSE(IsSet(Variable::WasReadBefore));
        EXPECT_TRUE(game.isTalking());
        // c is the last unread option, and choosing it ends the conversation. The 2 expected below
        // is b's second answer, since heard() already took the first.
        game.say();
        EXPECT_EQ(game.heard(), "2 1 3");
        EXPECT_FALSE(game.isTalking());

        game.begin();  // the player can ask everything again after coming back
        EXPECT_TRUE(game.isTalking());
        // All three were read before the end, yet they are listed again, beginning with a.
        EXPECT_EQ(game.wheel().DataCount(), 3);
        EXPECT_EQ(game.choice(), "a");
    }
}

TEST(ConversationMenu, CanRestartAfterItsLastNewOptionEndsIt) {
    for (const bool isLoaded : {false, true}) {
        // The answer ends the conversation by its own action just as the last new option is used
        // up, so two reasons to end meet. The next begin() has to work after that, with or without
        // a load event in between.
        TalkMenuGame game({"a"}, R"({"class": "ActionDialogueEndConversation"})");
        game.begin();
        game.say();
        EXPECT_FALSE(game.isTalking());
        if (isLoaded) Vek::EventManager::Call_OnLoad(Vek::FileAccessState::Before, 1);
        game.begin();
        EXPECT_TRUE(game.isTalking()) << isLoaded;
        EXPECT_EQ(game.choice(), "a");
    }
}

TEST(ConversationMenu, TheWheelCanBeDragged) {
    TalkMenuGame game({"a", "b", "c", "d"});
    game.begin();
    const auto touch = [&](Touch::Phase phase, float height) {
        // Feeds one event per frame for the same finger, on the vertical line through the middle
        // of the wheel.
        Input::feedTouch(1, phase, {640, height});
        game.frames();
    };
    for (const char* next : {"d", "c", "b", "a"}) {  // drag by slightly more than a row, and let it snap
        touch(Touch::Phase::Began, 300);
        // Eleven moves take the finger from 300 down to 170. That is 130, a little over the 120 of
        // a row, so the wheel snaps to the option before: from a round to d, then c, b and a.
        for (float way = 0; way <= 130; way += 13) touch(Touch::Phase::Moved, 300 - way);
        EXPECT_EQ(game.choice(), "");
        game.porter().SetOptionState(1, true, false);  // options that change wait for the finger
        game.frames(20);
        touch(Touch::Phase::Ended, 170);
        game.frames(60);
        EXPECT_EQ(game.choice(), next);
    }
    // None of the four drags may count as a tap, so nothing was asked.
    EXPECT_EQ(game.heard(), "");
}

TEST(ConversationMenu, SelectsEitherOfTwoOptions) {
    TalkMenuGame game({"a", "b"});
    game.begin();
    EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToDown), "b");
    EXPECT_EQ(game.turn(&ConversationChoiceScroller::JumpToDown), "a");
    game.tap(wheelBelow);  // the other one
    game.frames(40);
    EXPECT_EQ(game.choice(), "b");
    EXPECT_EQ(game.heard(), "");
    // Two taps in a row on the selected option ask it once.
    game.tap(wheelMiddle);
    game.tap(wheelMiddle);
    game.frames(120);
    EXPECT_EQ(game.heard(), "2");
}

TEST(ConversationMenu, ASecondTapInTheSamePlaceAsksWhatWasTapped) {
    // The first tap brings b to the middle without asking it. The second comes 20 frames later on
    // the same spot and must still mean b, so 2 is heard even where c has moved under the finger.
    for (const std::vector<std::string>& labels : {std::vector<std::string>{"a", "b"}, {"a", "b", "c"}}) {
        TalkMenuGame game(labels);
        game.begin();
        game.tap(wheelBelow);
        game.frames(20);
        EXPECT_EQ(game.choice(), "b");
        EXPECT_EQ(game.heard(), "");
        game.tap(wheelBelow);  // where another option lies now, or none
        game.frames(120);
        EXPECT_EQ(game.heard(), "2");
    }

    TalkMenuGame game({"a", "b", "c"});
    game.begin();
    // After 100 frames a tap no longer belongs to the one before. It selects the option that lies
    // there now and asks nothing.
    for (const char* next : {"b", "c"}) {  // slow taps turn the wheel further
        game.tap(wheelBelow);
        game.frames(100);
        EXPECT_EQ(game.choice(), next);
        game.wheel().listView->snapTime = 0;  // at once, too
    }
    EXPECT_EQ(game.heard(), "");
}

TEST(ConversationMenu, TheWheelShowsEachOptionOnce) {
    for (const std::vector<std::string>& labels : {std::vector<std::string>{"a", "b", "c"}, {"a", "b", "c", "d"}}) {
        TalkMenuGame game(labels);
        game.begin();
        std::vector<std::string> seen;
        // A cell can be null or fully transparent, and neither counts as shown. The labels are
        // sorted because the cells needn't be in the order of the options.
        for (const auto& cell : game.wheel().listView->cells())
            if (cell && cell->get<CanvasGroup>()->alpha > 0)
                seen.push_back(static_cast<ConversationChoiceView&>(*cell).labelText->text);
        std::ranges::sort(seen);
        EXPECT_EQ(seen, labels);
    }
}

TEST(ConversationMenu, AQuestionTakesOneAnswer) {
    // Three options meet two buttons, so perhaps has none. The flag and the text are set before
    // begin(), and the word1 markup comes out as a colour.
    TalkMenuGame game({"yes", "no", "perhaps"});
    SetFlag(Variable::ConversationQuestionFlag, true);
    GlobalVariables::SetStringValue(ConversationGame::question, "<word1>When</word1>?");
    game.begin();
    EXPECT_EQ(game.the<RubyLabel>("Talk/Question/Text").text, "<color=#ffc926>When</color>?");
    EXPECT_FALSE(Scenes::findObject("Talk/Wheel"));

    // With this flag, answers need the documents button. It is missing here, so the click is ignored.
    SetFlag("InGameDocButtonFlag", true);
    game.tap(secondAnswer);
    game.frames(120);
    EXPECT_EQ(game.heard(), "");
    // An ignored click must not leave the menu in transition, because it has to take answers again
    // below.
    EXPECT_FALSE(game.menu().InTransition());

    SetFlag("InGameDocButtonFlag", false);
    for (const bool wasReadBefore : {false, true}) {
        // The second tap follows directly and must not count, so 2 is heard and not 1. The
        // question stays open, and in the second round the same answer has been read before.
        game.tap(secondAnswer);
        game.tap(firstAnswer);
        game.frames(120);
        EXPECT_EQ(game.heard(), "2");
        EXPECT_EQ(IsSet(Variable::WasReadBefore), wasReadBefore);
        EXPECT_FALSE(game.menu().InTransition());
    }
    game.the<Button>("Talk/Close").click();
    EXPECT_FALSE(game.isTalking());
}

TEST(ConversationMenu, AnOpenQuestionFollowsTheLanguage) {
    TalkMenuGame game({"yes", "no"});
    SetFlag(Variable::ConversationQuestionFlag, true);
    // The 1 is the lineID of the speech line, which leads to the translation. The German text
    // contains [var:24], so the placeholder has to be filled in again, here with True, when the
    // language changes.
    GlobalVariables::GetVariable(ConversationGame::question)->SetStringValue("Is it True?", 1);
    game.begin();
    // German comes first, so that the return to English is a change on the open question too.
    for (const auto& [language, question] : {std::pair(1, "Ist es True?"), {0, "Is it True?"}}) {
        Vek::Options::SetLanguage(language);
        EXPECT_EQ(game.the<RubyLabel>("Talk/Question/Text").text, question);
    }
}

TEST(ConversationMenu, EndsWhenAllOneTimeOptionsAreUsed) {
    for (const bool isQuestion : {true, false}) {
        SCOPED_TRACE(isQuestion);
        TalkMenuGame game({"yes", "no"});
        if (isQuestion) {
            SetFlag(Variable::ConversationQuestionFlag, true);
            GlobalVariables::SetStringValue(ConversationGame::question, "When?");
        }
        // autoTurnOff switches an option off once it is used. GetCount() therefore goes from 2 to
        // 1 to 0, and at 0 the conversation has to end by itself.
        for (Vek::ButtonDialog& option : game.porter().options) option.autoTurnOff = true;
        game.begin();
        const auto say = [&] {
            if (!isQuestion) return game.say();
            // The same place is tapped both times: once yes is gone, no moves up to it.
            game.tap(firstAnswer);
            game.frames(120);
        };
        say();
        EXPECT_TRUE(game.isTalking());
        EXPECT_EQ(game.porter().GetCount(), 1);
        say();
        EXPECT_EQ(game.porter().GetCount(), 0);
        EXPECT_FALSE(game.isTalking());
        EXPECT_EQ(Vek::KickStarter::stateHandler().gameState(), Vek::GameState::Normal);
    }
}

TEST(ConversationMenu, UpdatesOptionsThatChangeWhileOpen) {
    for (const bool isQuestion : {true, false}) {
        SCOPED_TRACE(isQuestion);
        TalkMenuGame game({"yes", "no"});
        SetFlag(Variable::ConversationQuestionFlag, isQuestion);
        const auto sayFirst = [&] {
            isQuestion ? game.tap(firstAnswer) : game.wheel().SubmitChoice();
            game.frames(120);
            return game.heard();
        };
        game.begin();
        game.porter().SetOptionState(1, false, false);
        game.frames(30);
        EXPECT_EQ(sayFirst(), "2");

        game.porter().TurnOff();
        game.begin();
        // Option 1 is still off from above, so between these two calls no option is on at all. No
        // frame passes there, and the menu must not take that moment for the end.
        game.porter().SetOptionState(2, false, false);  // one replaces the other, so an option remains
        game.porter().SetOptionState(1, true, false);
        game.frames(30);
        ASSERT_TRUE(game.isTalking());
        EXPECT_EQ(sayFirst(), "1");
    }
}

TEST(ConversationMenu, KeepsTheChoiceWhileOptionsOrTheLanguageChange) {
    for (const bool isQuestion : {true, false}) {
        SCOPED_TRACE(isQuestion);
        TalkMenuGame game({"yes", "no", "perhaps"});
        SetFlag(Variable::ConversationQuestionFlag, isQuestion);
        // With option 1 off, the places hold no and perhaps. The second button, or one step down
        // on the wheel, therefore picks perhaps.
        game.porter().options[0].isOn = false;
        game.begin();
        if (isQuestion)
            game.the<Button>("Talk/Question/2").select();
        else
            game.turn(&ConversationChoiceScroller::JumpToDown);
        // Gives the menu 30 frames to take up a change. It then reads the label from the selected
        // answer button, or from the wheel if no such button is selected.
        const auto choice = [&] {
            game.frames(30);
            const SceneObject* selected = EventSystem::current()->selected();
            const auto* answer = selected ? selected->get<ConversationQuestionButton>() : nullptr;
            return answer ? answer->Answer().Label() : game.choice();
        };
        EXPECT_EQ(choice(), "perhaps");
        Vek::Options::SetLanguage(1);
        EXPECT_EQ(choice(), "perhaps");
        // The options become yes and perhaps, and later yes alone. The selection has to stay with
        // perhaps as long as that is on, and then pass to yes.
        game.porter().SetOptionState(2, false, false);
        game.porter().SetOptionState(1, true, false);
        EXPECT_EQ(choice(), "perhaps");
        game.porter().SetOptionState(3, false, false);
        EXPECT_EQ(choice(), "yes");
    }
}

TEST(ConversationMenu, ShowsTheAnswerCursorOnlyForKeys) {
    TalkMenuGame game({"yes", "no"});
    SetFlag(Variable::ConversationQuestionFlag, true);
    game.begin();
    const CanvasGroup& cursor = game.the<CanvasGroup>("Talk/Cursor");
    const auto& place = game.the<RectTransform>("Talk/Cursor");
    EXPECT_EQ(cursor.alpha, 0);
    // This press changes from touch to keys, which shows the cursor on the first answer without
    // moving it on.
    game.press("z");  // a key without a function here
    game.frames(20);
    EXPECT_EQ(cursor.alpha, 1);
    EXPECT_EQ(place.position(), game.the<RectTransform>("Talk/Question/1").position());
    game.press("down");
    game.frames(20);
    EXPECT_EQ(place.position(), game.the<RectTransform>("Talk/Question/2").position());
    // The corner holds no answer, so this tap does nothing but change back to touch, and the
    // cursor has to vanish without further waiting.
    game.tap({1, 1});
    EXPECT_EQ(cursor.alpha, 0);
}

TEST(ConversationMenu, CanBeCompletedWithAGamepad) {
    TalkMenuGame game({"a", "b", "c"});
    VirtualPad pad;
    const auto press = [&](SDL_GameControllerButton button) {
        // The button is down for one frame. The long wait afterwards lets an answer finish before
        // the next press.
        pad.press(button, true);
        game.frames();
        pad.press(button, false);
        game.frames(130);
    };
    game.begin();
    press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
    // Down has selected b. After it a and c are still new, so the same button gives 2, 1 and 3,
    // and the last one ends the conversation.
    for (int i = 0; i < 3; ++i) press(SDL_CONTROLLER_BUTTON_A);
    EXPECT_EQ(game.heard(), "2 1 3");
    EXPECT_FALSE(game.isTalking());

    SetFlag(Variable::ConversationQuestionFlag, true);
    game.begin();
    press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
    press(SDL_CONTROLLER_BUTTON_A);
    EXPECT_EQ(game.heard(), "2");
    press(SDL_CONTROLLER_BUTTON_B);
    EXPECT_FALSE(game.isTalking());
}

TEST(ConversationMenu, AnswersCanOpenAQuestion) {
    // `more` is put inside the brackets of an option's action list, so its two actions are joined
    // by a comma and have no brackets of their own. The first sets variable 24, after which the
    // menu opens as a question; the second starts the porter's conversation again from within an
    // answer.
    TalkMenuGame game({"a", "b", "c"}, R"({"class": "ActionVarSet", "variableID": 24, "boolValue": "True"},
                                            {"class": "ActionConversation", "conversation": "Porter"})");
    game.begin();
    game.say();
    EXPECT_EQ(game.heard(), "1");
    EXPECT_TRUE(game.menu().IsQuestion());
    EXPECT_FALSE(game.menu().InTransition());
    game.tap(secondAnswer);
    game.frames(120);
    EXPECT_EQ(game.heard(), "2");
}

TEST(ConversationMenu, KeepsAChoiceMadeJustBeforeTimeout) {
    for (const bool asks : {false, true}) {
        TalkMenuGame game({"a", "b"});
        game.porter().isTimed = true;
        // If a frame lasts 1/60 second, begin() uses up one second, and the time runs out 12
        // frames later, within the 40 waited below. This must neither replace the tapped answer
        // nor add the default one to it.
        game.porter().timer = 1.2f;
        game.porter().defaultOption = 1;
        SetFlag(Variable::ConversationQuestionFlag, asks);
        game.begin();
        game.tap(asks ? firstAnswer : wheelMiddle);
        game.frames(40);
        EXPECT_EQ(game.heard(), "1");
    }
}

TEST(ConversationMenu, AChoiceWaitsForAListThatBeginsMeanwhile) {
    for (const bool asks : {false, true}) {
        TalkMenuGame game({"a", "b"}, shortPause);
        SetFlag(Variable::ConversationQuestionFlag, asks);
        game.begin();
        game.tap(asks ? firstAnswer : wheelMiddle);
        // The bell starts right after the tap, before the answer is said, and its list lasts a
        // second. The answer has to wait for it and not get lost, hence ding and then 1.
        game.the<Vek::ActionList>("Bell").Interact();
        game.frames(120);
        EXPECT_EQ(game.heard(), "ding 1");
    }
}

TEST(ConversationMenu, AcceptsLockDigitsTurnedEitherWay) {
    // The label 07 is the code. An index may have been turned past either end, so it counts modulo
    // 10 and without a sign: -10 and 20 are 0, -3 and 17 are 7, where % alone would give -3. But
    // -7 is 3, and 7 followed by 0 is 70, so these two don't open the lock.
    const struct {
        int first, second;
        bool opens;
    } cases[] = {{0, 7, true}, {-10, -3, true}, {20, 17, true}, {0, -7, false}, {7, 0, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::to_string(one.first) + " " + std::to_string(one.second));
        TalkMenuGame game({"07", "given up"});
        GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
        game.begin();
        game.the<ConversationNumberScroller>("Talk/Lock/1").nowIndex = one.first;
        game.the<ConversationNumberScroller>("Talk/Lock/2").nowIndex = one.second;
        // Checking twice must still give one answer. If the lock opens, Close is clicked a frame
        // later, and the answer 1 has to be heard all the same.
        game.menu().CheckNumLock();
        game.menu().CheckNumLock();
        game.frames();
        game.the<Button>(one.opens ? "Talk/Close" : "Talk/Lock/Give up").click();  // at once
        game.frames(120);
        EXPECT_FALSE(game.isTalking());
        EXPECT_EQ(game.heard(), one.opens ? "1" : "2");
    }
}

TEST(ConversationMenu, CanBeClosedAfterRandomTaps) {
    // The odd ways ask a question, and ways 2 and 3 add the pause to each answer.
    for (const int way : {0, 1, 2, 3}) {  // on the wheel or as a question, instantly or not
        SCOPED_TRACE(way);
        TalkMenuGame game({"a", "b", "c", "d"}, way < 2 ? "" : shortPause);
        SetFlag(Variable::ConversationQuestionFlag, way % 2);
        game.begin();
        // A fixed seed gives mt19937 the same numbers everywhere, and braces evaluate x before y,
        // so a failing run can be repeated.
        std::mt19937 random(25);
        const auto below = [&](unsigned most) { return float(random() % most); };
        for (int i = 0; i < 400; ++i) {
            if (!game.isTalking()) game.porter().Interact();
            if (i % 25 == 0) game.the<Vek::ActionList>("Bell").Interact();
            // Taps fall between 480 and 799 across and between 180 and 539 up, around the wheel
            // and the answers. Close covers 910 to 970 across, so a tap can't hit it by chance.
            game.tap({480 + below(320), 180 + below(360)});
            game.frames(int(below(12)));
        }
        game.frames(120);
        if (!game.isTalking()) game.begin();
        // Lists have had 120 frames to finish, so a transition still open here would be one that
        // doesn't end.
        EXPECT_FALSE(game.menu().InTransition());
        game.the<Button>("Talk/Close").click();
        EXPECT_FALSE(game.isTalking());
    }
}

TEST(ConversationIndicator, DrawsManyDotsCloserTogether) {
    ScreenInputsGame game("", R"({"name": "Dots", "components": [{"class": "Canvas"}, {"class": "VerticalLayout"},
            {"class": "ConversationIndicator", "dotTemplate": "Dots/Dot", "dotParent": "Dots"}], "children": [
        {"name": "Dot", "active": false, "components": [{"class": "Image"}, {"class": "ConversationIndicatorDot"}]}]})");
    auto& dots = game.the<ConversationIndicator>("Dots");
    const auto spacing = [&](int count) {
        // The number of models matches `count`. The same indicator is used throughout, so each
        // call starts from the dots that the calls before it made.
        dots.SetIndcatorDisplay(1, count, std::vector<ConversationChoiceModel>(size_t(count)), true);
        return game.the<VerticalLayout>("Dots").spacing;
    };
    // The order of the counts matters: the 5 expected for 3 dots is left over from the 14 dots
    // before.
    EXPECT_EQ(spacing(8), 50);
    EXPECT_EQ(spacing(9), 42);
    EXPECT_EQ(spacing(14), 5);
    EXPECT_EQ(spacing(3), 5);  // the existing ones stay
}
