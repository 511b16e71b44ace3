#include <random>

#include "game/PuzzleGame.h"
#include "game/conversation/ConversationNumberInput.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/conversation/SystemWindowUI.h"
#include "game/data/Variables.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

TEST(ConversationNumberScroller, WrapsAroundAtBothEnds) {
    PuzzleGame game(listed({conversation("Porter", {"7", "given up"}), conversation("Girl", {"07", "given up"})}));
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin("Girl");  // her lock has two wheels
    const auto& wheel = game.the<ConversationNumberScroller>("Talk/Lock/Wheel");
    const auto shown = [&] { return wheel.listView->rowAt(wheel.listView->scroll() + 180); };  // half a row
    game.click("Lock/Wheel/Down", 5);
    game.click("Lock/Wheel/Down", 30);  // too early
    EXPECT_EQ(wheel.nowIndex, -1);
    EXPECT_EQ(shown(), 9);
    for (int i = 0; i < 11; ++i) game.click("Lock/Wheel/Up", 30);
    EXPECT_EQ(wheel.nowIndex, 10);
    EXPECT_EQ(shown(), 0);
    game.click("Close");
    game.begin();
    EXPECT_EQ(wheel.nowIndex, 0);

    wheel.listView->snapTo(6);  // as dragging does
    game.frames(30);
    EXPECT_EQ(wheel.nowIndex, 6);
    EXPECT_EQ(game.heard(), "");
    game.click("Lock/Wheel/Up", 30);
    game.click("Lock/Wheel/Up", 30);
    EXPECT_EQ(wheel.nowIndex, 7);  // the lock is open
    game.frames(120);
    EXPECT_EQ(game.heard(), "1");
}

TEST(ConversationNumberInput, HighlightsTheWheelSelectedByKeys) {
    PuzzleGame game(conversation("Porter", {"7", "given up"}));
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin();
    game.changeMap("Menu", "Talk");
    auto& input = game.the<ConversationNumberInput>("Talk/Lock");
    const auto seen = [] {
        std::string names;
        for (const char* name : {"Close", "Frame 1", "Frame 2"})
            if (const SceneObject* one = Scenes::findObject("Talk/Lock"); one->find(name)->isActive())
                names += name + std::string(" ");
        return names;
    };
    EXPECT_EQ(seen(), "Close ");
    game.press("z");
    EXPECT_EQ(seen(), "Frame 1 ");
    input.SetNumber(-1);
    input.SetFocus();
    EXPECT_EQ(seen(), "Frame 1 ");
    input.SetNumber(5);
    input.SetFocus();
    EXPECT_EQ(seen(), "Frame 2 ");
    game.tap({1, 1});
    EXPECT_EQ(seen(), "Close ");
}

TEST(ConversationNumberInput, OpensALockThatNeedsNoTurning) {
    PuzzleGame game(conversation("Porter", {"0", "given up"}), 1, 2);
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin();
    EXPECT_EQ(game.heard(), "");
    game.the<ConversationNumberInput>("Talk/Lock").Type(0);
    game.frames(150);
    EXPECT_EQ(game.heard(), "1");
}

TEST(SystemWindow, SelectsAndCancelsWithTheSecondOption) {
    const struct {
        int options;
        LocalizeLanguage language;
        const char* shown;      // from the left
        const char* selected;   // the button, from the left
        const char* cancelled;  // the option that cancelling picks
    } cases[] = {{2, LocalizeLanguage::Japanese, "ab", "2", "2"},
                 {2, LocalizeLanguage::Arabic, "ba", "1", "2"},
                 {3, LocalizeLanguage::Japanese, "abc", "2", "3"},
                 {1, LocalizeLanguage::Japanese, "a", "1", ""},
                 {1, LocalizeLanguage::Arabic, "a", "1", "1"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::to_string(one.options) + " in " + std::to_string(int(one.language)));
        std::vector<std::string> labels{"a", "b", "c"};
        labels.resize(size_t(one.options));
        PuzzleGame game(conversation("Porter", labels));
        Vek::Options::SetLanguage(int(one.language));
        SetFlag(Variable::ConversationSystemWindowFlag, true);
        GlobalVariables::SetStringValue(ConversationGame::windowMessage, "Board?");
        game.begin();
        std::string shown;
        for (const auto* label : Scenes::findObject("Talk/Window")->getAllBelow<Label>()) shown += label->text;
        EXPECT_EQ(shown, "Board?" + std::string(one.shown));
        EXPECT_EQ(game.selected(), "Talk/Window/" + std::string(one.selected));

        game.the<SystemWindowUI>("Talk/Window").InvokeLastButton();
        game.the<SystemWindowUI>("Talk/Window").InvokeLastButton();
        game.frames(60);
        EXPECT_EQ(game.heard(), one.cancelled);
        EXPECT_EQ(IsSet(Variable::ConversationSystemWindowFlag), !*one.cancelled);
    }
}

TEST(SystemWindow, TakesOneAnswer) {
    for (const bool takesTime : {true, false}) {
        SCOPED_TRACE(takesTime);
        PuzzleGame game(conversation("Porter", {"a", "b"}));
        for (const char* answer : {"Porter/1", "Porter/2"})
            if (!takesTime) game.the<Vek::DialogueOption>(answer).actions.pop_back();
        SetFlag(Variable::ConversationSystemWindowFlag, true);
        game.begin();
        game.click("Window/1", 1);
        game.click("Window/2");  // with another finger
        EXPECT_EQ(game.heard(), "1");
    }
}

TEST(ConversationPuzzles, CloseOnceSolved) {
    for (const bool isLock : {true, false}) {
        SCOPED_TRACE(isLock ? "a lock" : "a sentence");
        const char *last = isLock ? "Lock/Wheel/Up" : "Sentence/Submit", *right = isLock ? "1" : "2";
        PuzzleGame game(conversation("Porter", isLock ? std::vector<std::string>{"1", "given up"}
                                                      : std::vector<std::string>{"A[a|b][b]", "OK", "NG"}),
                        1, 2);
        isLock ? GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1)
               : SetFlag(Variable::ConversationSentenceFlag, true);
        auto& porter = game.the<Vek::Conversation>("Porter");
        porter.isTimed = true;
        porter.timer = 4;
        porter.defaultOption = isLock ? 1 : 0;
        game.begin();
        if (!isLock) game.put(1, "b");
        game.frames(isLock ? 140 : 60);
        game.click(last, 150);  // the time limit would expire before the list starts
        EXPECT_EQ(game.heard(), right);

        // After a list without duration, the solved puzzle must not stay open.
        porter.isTimed = false;
        game.the<Vek::DialogueOption>("Porter/" + std::string(right)).actions.clear();
        game.begin();
        if (!isLock) game.put(1, "b");
        game.click(last, 200);
        EXPECT_TRUE(game.isTalking());
        EXPECT_FALSE(game.controller().isClear() || game.controller().IsUILock());

        // After leaving, an answer no longer counts.
        if (!isLock) game.put(1, "a");
        game.click("Close", 1);
        game.click(last, 200);
        EXPECT_EQ(game.heard(), "");
        EXPECT_FALSE(game.isTalking());
    }
}

TEST(ConversationPuzzles, ALockThatIsTurnedWhileAnotherScreenOpensStillOpens) {
    PuzzleGame game(conversation("Porter", {"1", "given up"}), 1, 2);
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin();
    game.click("Lock/Wheel/Up", 1);
    Vek::Menu& menu = *Vek::PlayerMenus::GetMenuWithName("Conversation");
    menu.TurnOff(false);
    game.frames(60);
    EXPECT_EQ(game.heard(), "");
    menu.TurnOn(false);
    game.frames(150);
    EXPECT_EQ(game.heard(), "1");
}

TEST(ConversationPuzzles, LoadingCancelsTheActionsOfASolvedLock) {
    PuzzleGame game(conversation("Porter", {"1", "given up"}), 1, 2);
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin();
    game.click("Lock/Wheel/Up", 60);  // its list is about to start
    EXPECT_TRUE(game.controller().isClear());
    game.leave();
    game.frames(150);
    EXPECT_EQ(game.heard(), "");
}

TEST(ConversationPuzzles, LoadingClearsEarlierAttempts) {
    PuzzleGame game(conversation("Porter", {"A[a|b]. [a]", "B[c|d]. [d]", "C[e|f]. [e]", "OK", "NG"}));
    SetFlag(Variable::ConversationSentenceFlag, true);
    game.begin();
    for (const auto& [number, word] : {std::pair{1, "b"}, {2, "c"}, {3, "f"}}) game.put(number, word);
    for (int i = 0; i < 3; ++i) game.click("Sentence/Submit", 120);
    EXPECT_EQ(game.marks(), "xxx");
    game.click("Close");
    game.leave();
    game.begin();
    EXPECT_EQ(game.marks(), "---");
    EXPECT_EQ(game.line(1).btn->Word(), "");
    game.click("Sentence/1/Blank");
    EXPECT_EQ(game.offered(), "abcdef") << "no misses are counted";
}

TEST(ConversationNumberScroller, DoesNotUnlockWhileBeingReset) {
    PuzzleGame game(conversation("Porter", {"0", "given up"}));
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1);
    game.begin();
    game.the<ListView>("Talk/Lock/Wheel/List").snapTo(6);
    game.click("Close");
    game.begin();
    game.frames(120);
    EXPECT_FALSE(game.controller().isClear());
    EXPECT_EQ(game.heard(), "");
}

TEST(ConversationPuzzles, CanBeClosedAfterRandomClicks) {
    const struct {
        int variable;
        const char* way;
    } cases[] = {{Variable::ConversationSentenceFlag, "Close"},
                 {Variable::ConversationNumlockFlag, "Lock/Close"},
                 {Variable::ConversationSystemWindowFlag, "Window/1"}};
    for (const auto& [variable, way] : cases) {
        SCOPED_TRACE(way);
        PuzzleGame game(conversation("Porter", {"A[a|b][b]", "B[c|d][c]", "OK", "NG"}), 2, 4);
        const auto talk = [&] {
            if (game.isTalking()) return;
            variable == Variable::ConversationNumlockFlag
                ? GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 1)
                : SetFlag(variable, true);
            game.the<Vek::Conversation>("Porter").Interact();
        };
        std::mt19937 random(25);
        for (int i = 0; i < 600; ++i) {
            talk();
            std::vector<Button*> buttons;
            for (Button* button : Scenes::findObject("Talk") ? Scenes::findObject("Talk")->getAllBelow<Button>()
                                                             : std::vector<Button*>())
                if (button->isActive() && button->isInteractable()) buttons.push_back(button);
            if (!buttons.empty()) buttons[random() % buttons.size()]->click();
            game.frames(int(random() % 12));
        }
        game.frames(200);
        talk();  // a right answer may have ended it
        game.frames(60);
        game.controller().btnClose->click();
        game.frames(100);
        EXPECT_FALSE(game.isTalking());
        talk();
        game.frames(60);
        game.heard();
        game.click(way);
        EXPECT_TRUE(!game.isTalking() || !game.heard().empty());
    }
}
