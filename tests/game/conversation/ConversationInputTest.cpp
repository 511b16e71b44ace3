/*
 * Checks which calls ConversationInput makes for a key, depending on the state of the
 * conversation. The stub manager, lock, sentence and answers carry nothing out: they append a word
 * to the shared list `said`, and AnyTalk's `mode` decides which of its state queries is true. The
 * fixture puts them on one screen with a real ConversationInput. A test sets `mode`, sends keys
 * through hears() and compares the words, which stand in the order of the calls.
 */
#include "game/conversation/ConversationInput.h"

#include "engine/core/ClassOf.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "game/ScreenInputsGame.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberInput.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/conversation/ConversationSentenceInput.h"

using namespace Engine;
using Words = std::vector<std::string>;

namespace {

// Global, so words outlast the test that caused them. hears() clears the list first, and tests
// that send input in another way and read it clear it themselves.
Words said;

struct AnyAnswer : ConversationQuestionButton {
    COMPONENT(AnyAnswer)
    void OnSelect() override {}
    void OnDeselect() override { said.push_back(object().name() + " left"); }
    void SetButtonDisplayForMouseOrTap() override { said.push_back(object().name() + " plain"); }
};
struct AnyTalk : ConversationManager_Modify {
    COMPONENT(AnyTalk)
    std::string mode = "Wheel";
    std::vector<Ref<ConversationQuestionButton>> answers;
    // At most one of these queries is true. The starting mode, Wheel, matches none of them, and
    // that is how the input is led to the wheel.
    bool IsQuestion() const override { return mode == "Question"; }
    bool IsSentence() const override { return mode == "Sentence"; }
    bool IsNumberLock() const override { return mode == "Lock"; }
    bool IsSystemWindow() const override { return mode == "System"; }
    bool InTransition() const override { return mode == "Transition"; }
    const std::vector<Ref<ConversationQuestionButton>>& QuestionBtns() const override { return answers; }
    void SelectUpChoice() override { said.push_back("up"); }
    void SelectDownChoice() override { said.push_back("down"); }
    void SubmitChoice() override { said.push_back("submit"); }
};
struct AnyLock : ConversationNumberInput {
    COMPONENT(AnyLock)
    void onEnabled() override {}  // it also reacts to input devices by itself
    void onDisabled() override {}
    void PushUp() override { said.push_back("up"); }
    void PushDown() override { said.push_back("down"); }
    // Notes just the sign: a positive number counts as right, zero or a negative one as left.
    void SetNumber(int num) override { said.push_back(num > 0 ? "right" : "left"); }
    void SetFocus() override { said.push_back("focus"); }
    void FocusOFF() override { said.push_back("no focus"); }
    void Close() override { said.push_back("close"); }
    void OpenDoc() override { said.push_back("documents"); }
    void OpenLog() override { said.push_back("log"); }
};
struct AnySentence : ConversationSentenceInput {
    COMPONENT(AnySentence)
    void Cancel() override { said.push_back("cancel"); }
    void OpenDoc() override { said.push_back("documents"); }
    void OpenLog() override { said.push_back("log"); }
};

/// A conversation that only notes what its input calls. Its third answer is hidden.
struct KeysInConversations : testing::Test {
    // The comma expression runs addClasses() before the game is built from `screen`, which names
    // these classes. `game` must also stay declared before `talk`, which is looked up in it.
    ScreenInputsGame game{"", (addClasses(), screen)};
    AnyTalk& talk = game.the<AnyTalk>("Talk");

    KeysInConversations() {
        game.changeMap("Menu", "Talk");
        game.frames();
        // Perhaps is inactive but goes into the list too, so the input itself has to pass over it.
        for (const char* name : {"Yes", "No", "Perhaps"})
            talk.answers.push_back(talk.object().find(name)->get<ConversationQuestionButton>());
    }

    Words hears(std::initializer_list<std::string_view> keys) {
        said.clear();
        game.press(keys);
        return said;
    }

private:
    static void addClasses() {
        Classes& classes = Classes::all();
        classes.add<AnyAnswer>();
        classes.add<AnyTalk>();
        classes.add<AnyLock>();
        classes.add<AnySentence>();
    }
    // Talk carries the manager, the lock and the sentence, so those three references have the same
    // path and differ only in the type they ask for.
    static constexpr const char* screen =
        R"({"name": "Talk", "components": [{"class": "Canvas"}, {"class": "AnyTalk"}, {"class": "AnyLock"}, {"class": "AnySentence"},
            {"class": "ConversationInput", "manager": "Talk", "numberInput": "Talk", "sentenceInput": "Talk", "closeButton": "Talk/Close"}],
        "children": [{"name": "Close", "components": [{"class": "Image"}, {"class": "Button"}]},
            {"name": "Yes", "components": [{"class": "Image"}, {"class": "Button"}, {"class": "AnyAnswer", "bodyButton": "Talk/Yes"}]},
            {"name": "No", "components": [{"class": "Image"}, {"class": "Button"}, {"class": "AnyAnswer", "bodyButton": "Talk/No"}]},
            {"name": "Perhaps", "active": false, "components": [{"class": "Image"}, {"class": "Button"}, {"class": "AnyAnswer", "bodyButton": "Talk/Perhaps"}]}]})";
};

}

TEST_F(KeysInConversations, TurnsTheWheelWithEachPressAndWhileOneIsHeld) {
    EXPECT_EQ(hears({"up"}), Words{"up"});
    EXPECT_EQ(hears({"down"}), Words{"down"});
    EXPECT_EQ(hears({"return"}), Words{"submit"});
    EXPECT_EQ(hears({"return", "left"}), Words{});
    said.clear();
    // Three calls in all for 70 held frames and 70 after the release: a held key repeats slowly,
    // not once per frame.
    game.hold("down");
    game.frames(70);
    game.hold("down", false);
    game.frames(70);
    EXPECT_EQ(said, (Words{"down", "down", "down"}));
}

TEST_F(KeysInConversations, MovesBetweenTheDigitsOfALock) {
    talk.mode = "Lock";
    game.press("z");  // changes from touch to keys
    EXPECT_EQ(hears({"up"}), Words{"up"});
    EXPECT_EQ(hears({"left"}), (Words{"left", "focus"}));
    // The move to the right wins over i, so no documents are opened.
    EXPECT_EQ(hears({"right", "i"}), (Words{"right", "focus"}));
}

TEST_F(KeysInConversations, OpensOneScreenAtATimeFromASentence) {
    talk.mode = "Sentence";
    // Escape has to follow at once to fall into the wait after the documents open. It is dropped,
    // not kept for later, since the next press gives log alone.
    EXPECT_EQ(hears({"i"}), Words{"documents"});
    EXPECT_EQ(hears({"escape"}), Words{});  // too early
    EXPECT_EQ(hears({"l"}), Words{"log"});
    game.frames(60);
    EXPECT_EQ(hears({"escape"}), Words{"cancel"});
}

TEST_F(KeysInConversations, IgnoresKeysDuringATransition) {
    Pressed pressed;
    talk.mode = "Transition";
    // These keys do act in other modes: up and return on the wheel, escape in a sentence.
    EXPECT_EQ(hears({"up", "escape", "return"}), Words{});
    EXPECT_EQ(pressed.take(), Words{});
}

TEST_F(KeysInConversations, SelectsTheFirstOrLastShownAnswer) {
    talk.mode = "Question";
    // Clears the selection first, so each key starts from nothing. Up takes the first answer; down
    // takes the last one, which is No because Perhaps is hidden.
    const auto selectsAfter = [&](const char* key) {
        EventSystem::current()->select(nullptr);
        game.hold(key);
        game.frames(15);
        game.hold(key, false);
        game.frames(30);
        return game.selected();
    };
    EXPECT_EQ(selectsAfter("up"), "Talk/Yes");
    EXPECT_EQ(selectsAfter("down"), "Talk/No");
}

TEST_F(KeysInConversations, MarksAnAnswerOnlyForKeys) {
    talk.mode = "Question";
    game.press("z");  // a key without a function here
    said.clear();
    game.tap({1, 1});
    // The tap changes from keys to touch, and the visible answers go back to their plain look. The
    // hidden Perhaps gets no call.
    EXPECT_EQ(said, (Words{"Yes plain", "No plain"}));
    said.clear();
    game.press("z");
    // Back on keys, Yes is selected and No is told to drop its mark, so one answer stays marked.
    EXPECT_EQ(said, Words{"No left"});
    EXPECT_EQ(game.selected(), "Talk/Yes");
}
