/*
 * Plays small conversations on a canvas written as JSON and checks sentences with blanks, a number
 * lock and a system window. canvasOf() writes the screen and conversation() the options, each with
 * a list that says its number. PuzzleGame puts both into a game and gives the tests short ways to
 * click, wait and listen. A typical test sets the variable that picks the puzzle, calls begin(),
 * clicks, and learns from heard() which options were taken. The order matters: the variable must
 * be set before the conversation begins.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <random>

#include "ConversationGame.h"
#include "ScreenInputsGame.h"
#include "engine/core/ClassOf.h"
#include "engine/play/VirtualPad.h"
#include "engine/ui/EventSystem.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberInput.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceInput.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/SystemWindowUI.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

// The tests choose a language by its place in this list: 0 is "ja" and 5 is "ar", the only one
// read from the right.
constexpr const char* languages =
    R"({"class": "SpeechManager", "languages": [{"name": "ja"}, {"name": "en"}, {"name": "ko"}, {"name": "zs"}, {"name": "zt"},
    {"name": "ar", "isRightToLeft": true}]})";

// The screen stands in `content/menus/conversation`, without its looks.
std::string canvasOf(int lines, int words) {
    // Repeats a form with commas between, putting the number for # and a hundred times the number
    // for @. For 2 and "Talk/Sentence/#" in quotes it gives "Talk/Sentence/1", "Talk/Sentence/2".
    const auto each = [](int count, const std::string& form) {
        std::string all;
        for (int i = 1; i <= count; ++i) {
            std::string one = form;
            // Comes to an end because the digits put in contain no further #.
            for (size_t at; (at = one.find('#')) != one.npos;) one.replace(at, 1, std::to_string(i));
            // Places the lines at -100, -200 and so on, and the words at 100, 200 and so on. Keys
            // and pads need such distinct places to move down the lines and along the words.
            for (size_t at; (at = one.find('@')) != one.npos;) one.replace(at, 1, std::to_string(100 * i));
            all += (i > 1 ? ", " : "") + one;
        }
        return all;
    };
    // These lists of paths go into several components below, which must agree on the same blanks,
    // words and lines.
    const std::string blanks = each(lines, R"("Talk/Sentence/#/Blank")"),
                      pool = each(words, R"("Talk/Sentence/Pool/#")"), slots = each(lines, R"("Talk/Sentence/#")");
    // Components find each other by path, and the tests use the same paths. An object that is
    // renamed here must be renamed in all of them. Submit lies at -1000, below the lines, so that
    // moving down from the last blank reaches it.
    return R"({"class": "Template", "object": {"name": "Talk",
    "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"}, {"class": "ConstantID", "constantID": 1},
        {"class": "ConversationManager_Modify", "panel_Sentence": "Talk/Sentence", "panel_NumberLock": "Talk/Lock", "panel_SystemWindow": "Talk/Window",
         "btnClose": "Talk/Close", "btnCloseNumlock": "Talk/Lock/Close", "numberScroller": ["Talk/Lock/Wheel"], "_systemWindowUI": "Talk/Window",
         "_sentenceFocus": "Talk/Sentence", "sentenceSelectPanel": "Talk/Sentence/Pool", "sentenceSubmit": "Talk/Sentence/Submit",
         "returnSentenceButton": "Talk/Sentence/Back", "sentenceLines": [)" +
           slots + R"(], "sentenceSelects": [)" + pool + R"(]}],
    "children": [
        {"name": "Close", "components": [{"class": "Button"}]},
        {"name": "Sentence", "components": [
            {"class": "ConversationSentenceFocus", "_conversationSentenceSelectPanel": "Talk/Sentence/Pool", "_sentenceSubmit": "Talk/Sentence/Submit",
             "_returnSentenceButton": "Talk/Sentence/Back", "_sentenceLines": [)" +
           slots + R"(]},
            {"class": "ConversationSentenceInput", "manager": "Talk", "_returnSentenceButton": "Talk/Sentence/Back", "_sentenceButtons": [)" +
           blanks + R"(], "_selectButtons": [)" + pool + R"(]}],
         "children": [)" +
           each(lines, R"({"name": "#", "components": [{"class": "RectTransform", "anchoredPosition": [0, -@]},
                {"class": "ConversationSentenceLine", "btn": "Talk/Sentence/#/Blank", "txtBefore": "Talk/Sentence/#/Before", "txtAfter": "Talk/Sentence/#/After",
                 "txtBeforeAR": "Talk/Sentence/#/BeforeAR", "txtAfterAR": "Talk/Sentence/#/AfterAR"}], "children": [
                {"name": "Before", "components": [{"class": "RubyLabel"}]}, {"name": "After", "components": [{"class": "RubyLabel"}]},
                {"name": "BeforeAR", "components": [{"class": "RightToLeftLabel"}]}, {"name": "AfterAR", "components": [{"class": "RightToLeftLabel"}]},
                {"name": "Blank", "components": [{"class": "Image"}, {"class": "Button"},
                    {"class": "ConversationSentenceButton", "bodyButton": "Talk/Sentence/#/Blank", "_sentenceFocus": "Talk/Sentence",
                     "label": "Talk/Sentence/#/Blank/Text", "labelAR": "Talk/Sentence/#/Blank/AR"}], "children": [
                    {"name": "Text", "components": [{"class": "RubyLabel"}]}, {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}]}]})") +
           R"(, {"name": "Pool", "components": [{"class": "CanvasGroup"}, {"class": "ConversationSentenceSelectPanel", "_sentenceSelects": [)" +
           pool + R"(]}], "children": [)" +
           each(
               words,
               R"({"name": "#", "components": [{"class": "RectTransform", "anchoredPosition": [@, 0]}, {"class": "CanvasGroup"}, {"class": "Image"}, {"class": "Button"},
                {"class": "ConversationSentenceSelectButton", "_bodyButton": "Talk/Sentence/Pool/#", "_canvasGroup": "Talk/Sentence/Pool/#", "_sentenceFocus": "Talk/Sentence"}]})") +
           R"(]},
            {"name": "Submit", "components": [{"class": "RectTransform", "anchoredPosition": [0, -1000]}, {"class": "Button"}, {"class": "ConversationSentenceSubmit", "_button": "Talk/Sentence/Submit"}]},
            {"name": "Back", "components": [{"class": "Button"}]}]},
        {"name": "Lock", "components": [{"class": "ConversationNumberInput", "manager": "Talk", "_maxNum": 1, "_closeButton": "Talk/Lock/Close",
                "_focuss": ["Talk/Lock/Frame 1", "Talk/Lock/Frame 2"], "_upButtons": ["Talk/Lock/Wheel/Up"], "_downButtons": ["Talk/Lock/Wheel/Down"]}],
         "children": [
            {"name": "Wheel", "components": [{"class": "RectTransform"}, {"class": "ConversationNumberScroller", "listView": "Talk/Lock/Wheel/List",
                "conversationNumberCell": "Talk/Lock/Wheel/Cell", "btnUp": "Talk/Lock/Wheel/Up", "btnDown": "Talk/Lock/Wheel/Down"}],
             "children": [
                {"name": "Cell", "active": false, "components": [{"class": "RectTransform"}, {"class": "ConversationNumberCell"}]},
                {"name": "List", "components": [{"class": "RectTransform", "sizeDelta": [260, 360]}, {"class": "Image"}, {"class": "ListView", "loops": true, "snaps": true}]},
                {"name": "Up", "components": [{"class": "Button"}]}, {"name": "Down", "components": [{"class": "Button"}]}]},
            {"name": "Close", "components": [{"class": "Button"}]},
            {"name": "Frame 1", "components": [{"class": "Image", "catchesPointer": false}]}, {"name": "Frame 2", "components": [{"class": "Image", "catchesPointer": false}]}]},
        {"name": "Window", "components": [{"class": "SystemWindowUI", "_textMessage": "Talk/Window/Text", "_textMessageAR": "Talk/Window/AR", "_buttons": ["Talk/Window/1", "Talk/Window/2", "Talk/Window/3"]}],
         "children": [{"name": "Text", "components": [{"class": "RubyLabel"}]}, {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}, )" +
           each(3, R"({"name": "#", "components": [{"class": "Image"}, {"class": "Button"},
                {"class": "SystemWindowButton", "_button": "Talk/Window/#", "_label": "Talk/Window/#/Text", "_labelAR": "Talk/Window/#/AR"}],
                "children": [{"name": "Text", "components": [{"class": "Label"}]}, {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}]})") +
           R"(]}]}})";
}

/// A conversation whose options, in their order, run lists that say their numbers.
std::string conversation(const std::string& name, const std::vector<std::string>& labels) {
    // Options and answers are built side by side: option 1 of "Porter" points to the list
    // "Porter/1", which is the first child.
    std::string options, answers;
    for (size_t i = 0; i < labels.size(); ++i) {
        const std::string number = std::to_string(i + 1), comma = i ? ", " : "";
        // OK and NG are outcomes and no choices, so they begin turned off. In {"A[a|b][b]", "OK",
        // "NG"} the right answer is option 2 and the wrong one option 3.
        const bool isHidden = labels[i] == "OK" || labels[i] == "NG";
        options += comma + R"({"ID": )" + number + R"(, "label": ")" + labels[i] + R"(", "isOn": )" +
                   (isHidden ? "false" : "true") + R"(, "dialogueOption": ")" + name + "/" + number + R"("})";
        // The comment is what heard() looks for. The short pause keeps the list running for a
        // while after it has spoken.
        answers +=
            comma + R"({"name": ")" + number +
            R"(", "components": [{"class": "DialogueOption", "actions": [{"class": "ActionComment", "commentText": "I hear )" +
            number + R"("}, {"class": "ActionPause", "timeToPause": 0.1}]}]})";
    }
    return R"({"name": ")" + name + R"(", "components": [{"class": "Conversation", "options": [)" + options +
           R"(]}], "children": [)" + answers + "]}";
}

// A game with one menu, "Conversation", that appears during conversations and shows the canvas
// from canvasOf(). The screen has a fixed number of lines and words, so a test with other
// sentences passes its own.
class PuzzleGame : public ScreenInputsGame {
public:
    explicit PuzzleGame(const std::string& conversations, int lines = 3, int words = 7)
        : ScreenInputsGame(
              R"({"class": "Menu", "id": 1, "title": "Conversation", "menuSource": "CanvasTemplate", "canvas": "talk", "rectTransformID": 1,
                  "appearType": "DuringConversation"})",
              conversations,
              {{"talk.json", canvasOf(lines, words)},
               {"managers/variables.json", ConversationGame::variables},
               {"managers/speech.json", languages},
               {"managers/settings.json", ConversationGame::settings}}) {}

    // Waits 60 frames after the start, so that the menu has appeared before a test looks or
    // clicks.
    void begin(const char* name = "Porter") {
        the<Vek::Conversation>(name).Interact();
        frames(60);
    }
    ConversationManager_Modify& controller() { return the<ConversationManager_Modify>("Talk"); }
    static bool isTalking() { return Vek::KickStarter::playerInput()->activeConversation; }
    // Calls the button itself, without a pointer. The usual 70 frames let the screen take the next
    // click; tests that want to be too early pass fewer.
    void click(const std::string& button, int after = 70) {
        the<Button>("Talk/" + button).click();
        frames(after);
    }
    static void leave() {  // for a loaded game
        // Only announces that a load is about to happen and loads no file, so a test sees what the
        // conversation drops at that moment.
        Vek::KickStarter::eventManager()->Call_OnLoad(Vek::FileAccessState::Before, 1);
    }
    // Gives the numbers of the options heard since the last call, joined: options 1 and 5 make
    // "15". The messages are emptied on the way, so each is heard once.
    std::string heard() {
        std::string words;
        for (const std::string& message : std::exchange(messages, {}))
            if (message.starts_with("I hear ")) words += message.substr(7, message.find('\n') - 7);
        return words;
    }

    // ---- Sentences
    ConversationSentenceLine& line(int number) {
        return the<ConversationSentenceLine>("Talk/Sentence/" + std::to_string(number));
    }
    std::string offered() {  // in the order of the alphabet
        std::string words;
        // Counts a word only while it can be clicked, so the result is empty when no blank is
        // chosen.
        for (const auto* word : pool())
            if (word->IsInteractable()) words += word->Text();
        std::ranges::sort(words);
        return words;
    }
    // Chooses a blank, then clicks the word with this text. If no word has it, nothing is clicked
    // and the blank stays chosen.
    void put(int number, const std::string& text) {
        click("Sentence/" + std::to_string(number) + "/Blank", 5);
        for (const auto* word : pool())
            if (word->Text() == text) word->BodyButton()->click();
        frames(70);
    }
    // One sign for each blank, in the order of the lines: "-xx" means that the first is not marked
    // and the other two are wrong.
    std::string marks() {
        std::string all;
        for (const auto* one : Scenes::findObject("Talk/Sentence")->getAllBelow<ConversationSentenceButton>())
            all += one->isNg ? "x" : "-";
        return all;
    }

private:
    static std::vector<ConversationSentenceSelectButton*> pool() {
        return Scenes::findObject("Talk/Sentence/Pool")->getAllBelow<ConversationSentenceSelectButton>();
    }
};

}

// ---- Sentences

TEST(ConversationSentences, SayTheirBlankAndItsWords) {
    // The last bracket ends the label, so the one before it belongs to the answer ".]". Two bars
    // in a row give an empty word, which is kept.
    const auto parts = ConversationManager_Modify::ParseInput("It [comes||goes] at 25[.]]");
    EXPECT_EQ(parts.before, "It ");
    EXPECT_EQ(parts.words, (std::vector<std::string>{"comes", "", "goes"}));
    EXPECT_EQ(parts.after, " at 25");
    EXPECT_EQ(parts.answer, ".]");
    // Each label breaks the form in one way, for instance by having no blank, no answer or one
    // bracket too many. Even a space after the answer is refused.
    for (const char* label : {"", "OK", "a[b]c", "a[b]c[d", "a[b]c[d] ", "a[b]c\n[d]", "[a[b]", "]a[b"})
        EXPECT_THROW(ConversationManager_Modify::ParseInput(label), std::invalid_argument) << label;
}

TEST(ConversationSentences, OfTheCaseCanBeCompletedInEachLanguage) {
    std::ifstream file(SOURCE_DIR "/content/managers/speech.json");
    // The last argument lets the parser pass over comments in the file.
    const auto speech = nlohmann::json::parse(file, nullptr, true, true);
    // The key is the place of the language: 0 for the line's own text, then the translations in
    // their order.
    std::map<size_t, std::vector<std::string>> words;  // of all lines, by language
    int sentences = 0;
    for (const auto& line : speech["lines"]) {
        // Dialogue options without a bracket are ordinary answers and have no blank to fill.
        if (line.value("textType", "") != "DialogueOption" ||
            line["text"].get<std::string>().find('[') == std::string::npos)
            continue;
        ++sentences;
        std::vector<std::string> texts{line["text"]};
        for (const auto& text : line["translationText"]) texts.push_back(text);
        // The own text and its translations together must be as many as the languages.
        EXPECT_EQ(texts.size(), speech["languages"].size()) << line["text"];
        for (size_t i = 0; i < texts.size(); ++i) {
            const auto parts = ConversationManager_Modify::ParseInput(texts[i]);
            // An answer that isn't among the offered words could never be put in.
            EXPECT_TRUE(std::ranges::count(parts.words, parts.answer)) << texts[i];
            for (const std::string& word : parts.words) {
                // Each word is looked up before it is added, so one that stands twice in a single
                // sentence is found too, and not only one shared by two sentences.
                EXPECT_FALSE(std::ranges::count(words[i], word)) << "only the first counts: " << texts[i];
                words[i].push_back(word);
            }
        }
    }
    // Without this the test would also pass if no sentence were found at all.
    EXPECT_GE(sentences, 3);
}

// The right words for Porter are a, d and e. OK is option 4 and NG option 5, so "4" is heard for a
// right answer and "5" for a wrong one.
TEST(ConversationSentences, AreRightOnceAllBlanksAre) {
    const std::string porter = conversation("Porter", {"A[a|b]. [a]", "B[c|d]. [d]", "C[e|f]. [e]", "OK", "NG"});
    const std::string girl = conversation("Girl", {"X[x|y]. [y]", "Y[z]. [z]", "Z[v|w]. [w]", "OK", "NG"});
    PuzzleGame game(porter + ", " + girl);
    // Variable 30 asks for the sentences, 35 for the lock and 39 for the system window.
    GlobalVariables::SetBooleanValue(30, true);
    game.begin();
    EXPECT_EQ(game.offered(), "");
    game.put(1, "a");
    game.put(2, "c");
    // Two of three blanks are filled. Submit can't be used yet, and clicking it all the same
    // brings no answer.
    EXPECT_FALSE(game.the<Button>("Talk/Sentence/Submit").isInteractable());
    game.click("Sentence/Submit");
    EXPECT_EQ(game.heard(), "");
    game.put(3, "f");

    // After each wrong answer the wrong blanks are marked. From the third on they are offered their own words
    // alone.
    for (const char* offered : {"abcdef", "abcdef", "cd"}) {
        // The blanks hold a, c and f. The first is right, so each round marks the other two. The
        // 120 frames leave time for the answering list to run and for the puzzle to come back.
        game.click("Sentence/Submit", 120);
        EXPECT_EQ(game.heard(), "5");
        EXPECT_FALSE(GlobalVariables::GetBooleanValue(33));
        EXPECT_EQ(game.marks(), "-xx");
        game.click("Sentence/2/Blank");
        EXPECT_EQ(game.offered(), offered);
        // Back leaves the choice without changing the word, so the next round gives the same wrong
        // answer again.
        game.click("Sentence/Back");
        game.click("Sentence/1/Blank");
        EXPECT_EQ(game.offered(), "abcdef");
        game.click("Sentence/Back");
    }
    // The word is right now, but the mark still tells of the last answer.
    game.put(2, "d");
    EXPECT_EQ(game.marks(), "-xx");  // until the next answer

    // Another conversation begins with empty blanks.
    game.click("Close");
    game.begin("Girl");
    EXPECT_EQ(game.marks(), "---");
    // -1 means that no word has been chosen for the line.
    EXPECT_EQ(game.line(1).idxSelect, -1);
    // Closes while a blank waits for its word. The next conversation must not begin in the middle
    // of that choice.
    game.click("Sentence/1/Blank", 5);
    game.click("Close");  // while a word is chosen
    game.begin();
    EXPECT_FALSE(game.controller().IsSentenceSelecting());

    // All three words are needed again, since the blanks were emptied when the conversation began
    // anew.
    game.put(1, "a");
    game.put(2, "d");
    game.put(3, "e");
    // Submits twice within a few frames and leaves right after. The right answer must be heard
    // nonetheless, and only once.
    game.click("Sentence/Submit", 5);
    game.click("Sentence/Submit", 5);
    game.click("Close", 120);  // at once
    EXPECT_EQ(game.heard(), "4");
    // Each sentence is joined from the text before the blank, the word and the text after it: "A"
    // + "a" + ". ", and so on.
    EXPECT_EQ(GlobalVariables::GetStringValue(76), "Aa. Bd. Ce. ");
    game.begin();
    EXPECT_EQ(game.line(1).btn->Word(), "");
}

TEST(ConversationSentences, AreReadFromTheRightInArabic) {
    PuzzleGame game(conversation("Porter", {"A[a|b]z[b]", "OK", "NG"}), 1, 2);
    // Language 5 is Arabic, which makes the screen use the labels whose names end in AR.
    Vek::Options::SetLanguage(5);
    GlobalVariables::SetBooleanValue(30, true);
    game.begin();
    // The text after the blank stands in the label before it, because the line runs from the
    // right. The sentence stored in variable 76 keeps its usual order, "Abz".
    EXPECT_EQ(game.the<RightToLeftLabel>("Talk/Sentence/1/BeforeAR").text, "z");
    game.put(1, "b");
    game.click("Sentence/Submit", 120);
    EXPECT_EQ(game.heard(), "2");
    EXPECT_EQ(GlobalVariables::GetStringValue(76), "Abz");
}

TEST(ConversationSentences, OfAWrongFormStayUnseen) {
    // The first conversation has a sentence without an answer. In the second the sentence is well
    // formed, but the option OK is missing.
    for (const auto& labels : {std::vector<std::string>{"A[a]", "OK", "NG"}, {"A[a][a]", "NG"}}) {
        PuzzleGame game(conversation("Porter", labels), 1, 2);
        GlobalVariables::SetBooleanValue(30, true);
        HeardLog errors;
        game.begin();
        // The conversation has begun, but its canvas stays transparent, and the log has a line
        // that starts with the name of the conversation.
        EXPECT_EQ(game.the<CanvasGroup>("Talk").alpha, 0);
        EXPECT_TRUE(std::ranges::any_of(errors.lines, [](const std::string& line) { return line.starts_with("Porter"); }));
    }
}

TEST(ConversationSentences, AreCompletedByAPadAlone) {
    PuzzleGame game(conversation("Porter", {"A[a|b][b]", "B[c|d][c]", "OK", "NG"}), 2, 4);
    VekInputBridge::ChangeMap("Menu");
    VirtualPad pad;
    // Gives the game some frames to notice the new pad before anything is pushed.
    game.frames(5);
    GlobalVariables::SetBooleanValue(30, true);
    game.begin();
    // Holds the button for two frames, so that press and release are seen apart, then waits as
    // long as the step needs.
    const auto push = [&](SDL_GameControllerButton button, int after) {
        pad.press(button, true);
        game.frames(2);
        pad.press(button, false);
        game.frames(after);
    };
    // Gives the path of the selected object, or empty text if nothing is selected.
    const auto focus = [] {
        const SceneObject* selected = EventSystem::current()->selected();
        return selected ? selected->path() : "";
    };
    for (const auto& [blank, word] : {std::pair{"1", "b"}, {"2", "c"}}) {
        EXPECT_EQ(focus(), "Talk/Sentence/" + std::string(blank) + "/Blank");
        push(SDL_CONTROLLER_BUTTON_A, 70);
        // The pool has four words, so three steps to the right reach the last one from the first.
        // The limit ends the search if the word never comes.
        for (int i = 0; i < 3 && game.the<ConversationSentenceSelectButton>(focus()).Text() != word; ++i)
            push(SDL_CONTROLLER_BUTTON_DPAD_RIGHT, 5);
        push(SDL_CONTROLLER_BUTTON_A, 70);
        // Down leads from the first blank to the second, and in the second round on to Submit.
        push(SDL_CONTROLLER_BUTTON_DPAD_DOWN, 5);
    }
    EXPECT_EQ(focus(), "Talk/Sentence/Submit");
    push(SDL_CONTROLLER_BUTTON_A, 120);
    // There are two sentences, so OK is option 3.
    EXPECT_EQ(game.heard(), "3");
}

TEST(ConversationSentences, AreWalkedByKeys) {
    PuzzleGame game(conversation("Porter", {"A[a|b][b]", "B[c|d][c]", "OK", "NG"}), 2, 4);
    VekInputBridge::ChangeMap("Menu");
    GlobalVariables::SetBooleanValue(30, true);
    game.begin();
    const auto focus = [] {
        const SceneObject* selected = EventSystem::current()->selected();
        return selected ? selected->path() : "";
    };
    EXPECT_EQ(focus(), "Talk/Sentence/1/Blank");
    // Return on a blank moves the focus to the first word of the pool. Return on a word takes it
    // and leads back to the blank.
    game.press("return");
    game.frames(5);
    EXPECT_EQ(focus(), "Talk/Sentence/Pool/1");
    game.press("right");
    EXPECT_EQ(focus(), "Talk/Sentence/Pool/2");
    game.press("return");
    game.frames(5);
    EXPECT_EQ(focus(), "Talk/Sentence/1/Blank");
    // Checks only that some word was taken, not which index it has.
    EXPECT_GE(game.line(1).idxSelect, 0);

    // Waits until the choice before is quite over, so that the next blank can be clicked.
    game.frames(70);
    game.click("Sentence/2/Blank", 5);
    // Cancelling gives the focus back to the blank that was being filled and ends the choice.
    game.the<ConversationSentenceInput>("Talk/Sentence").Cancel();
    EXPECT_EQ(focus(), "Talk/Sentence/2/Blank");
    EXPECT_FALSE(game.controller().IsSentenceSelecting());
}

// ---- The lock

TEST(ConversationNumberScroller, TurnsRoundAndRound) {
    // Porter's lock opens at 7. The canvas has a single wheel, so the Girl's two digits can't be
    // set on it, and the wheel can pass 7 without opening anything.
    PuzzleGame game(conversation("Porter", {"7", "given up"}) + ", " + conversation("Girl", {"07", "given up"}));
    GlobalVariables::SetIntegerValue(35, 1);
    game.begin("Girl");  // whose lock has two wheels
    const auto& wheel = game.the<ConversationNumberScroller>("Talk/Lock/Wheel");
    // The list is 360 high, so the row at 180 below its scroll position is the one in the middle.
    const auto shown = [&] { return wheel.listView->rowAt(wheel.listView->scroll() + 180); };
    // One step down from 0 gives -1, which shows the digit 9. The second click comes after only 5
    // frames and doesn't count.
    game.click("Lock/Wheel/Down", 5);
    game.click("Lock/Wheel/Down", 30);  // too early
    EXPECT_EQ(wheel.nowIndex, -1);
    EXPECT_EQ(shown(), 9);
    for (int i = 0; i < 11; ++i) game.click("Lock/Wheel/Up", 30);
    // The index goes on counting beyond one turn: eleven steps up from -1 give 10, which shows 0
    // again.
    EXPECT_EQ(wheel.nowIndex, 10);
    EXPECT_EQ(shown(), 0);
    game.click("Close");
    game.begin();
    // A new conversation sets the wheel back to 0.
    EXPECT_EQ(wheel.nowIndex, 0);

    // Moves the list itself and not the wheel's buttons; the wheel must take over the number at
    // which the list comes to rest.
    wheel.listView->snapTo(6);  // as after a drag
    game.frames(30);
    EXPECT_EQ(wheel.nowIndex, 6);
    EXPECT_EQ(game.heard(), "");
    // The first step reaches 7 and opens the lock, so the second no longer turns the wheel.
    game.click("Lock/Wheel/Up", 30);
    game.click("Lock/Wheel/Up", 30);
    EXPECT_EQ(wheel.nowIndex, 7);  // it is open
    // The answer is not heard at once but some time after the lock has opened.
    game.frames(120);
    EXPECT_EQ(game.heard(), "1");
}

TEST(ConversationNumberInput, FramesTheWheelThatKeysTurn) {
    PuzzleGame game(conversation("Porter", {"7", "given up"}));
    GlobalVariables::SetIntegerValue(35, 1);
    VekInputBridge::ChangeMap("Menu");
    game.begin();
    auto& input = game.the<ConversationNumberInput>("Talk/Lock");
    // Gives the names of those that are active among the close button and the two frames, each
    // with a space behind it.
    const auto seen = [] {
        std::string names;
        for (const char* name : {"Close", "Frame 1", "Frame 2"})
            if (const SceneObject* one = Scenes::findObject("Talk/Lock"); one->find(name)->isActive())
                names += name + std::string(" ");
        return names;
    };
    EXPECT_EQ(seen(), "Close ");
    // A key brings the frame of the first wheel in place of the close button.
    game.press("z");
    EXPECT_EQ(seen(), "Frame 1 ");
    // Numbers outside the wheels are held at the ends: -1 becomes the first. With _maxNum 1, 5
    // becomes the second.
    input.SetNumber(-1);
    input.SetFocus();
    EXPECT_EQ(seen(), "Frame 1 ");
    input.SetNumber(5);
    input.SetFocus();
    EXPECT_EQ(seen(), "Frame 2 ");
    // A touch brings back the close button and hides the frames.
    game.tap({1, 1});
    EXPECT_EQ(seen(), "Close ");
}

// ---- What the game itself says

TEST(SystemWindow, TakesOneAnswer) {
    // Each case gives the number of options and the language, then the labels in the order of the
    // buttons, the name of the button selected first, and the option heard after cancelling. With
    // two options in language 5 the buttons change places: button 1 shows "b" and is selected, but
    // cancelling still takes option 2.
    const struct {
        int options, language;
        const char *shown, *selected, *cancelled;
    } cases[] = {{2, 0, "ab", "2", "2"},
                 {2, 5, "ba", "1", "2"},
                 {3, 0, "abc", "2", "3"},
                 {1, 0, "a", "1", ""},
                 {1, 5, "a", "1", "1"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::to_string(one.options) + " in " + std::to_string(one.language));
        std::vector<std::string> labels{"a", "b", "c"};
        labels.resize(size_t(one.options));
        PuzzleGame game(conversation("Porter", labels));
        Vek::Options::SetLanguage(one.language);
        GlobalVariables::SetBooleanValue(39, true);
        GlobalVariables::SetStringValue(77, "Board?");
        game.begin();
        std::string shown;
        // The message is a label too and comes before the buttons, so "Board?" stands in front of
        // their texts.
        for (const auto* label : Scenes::findObject("Talk/Window")->getAllBelow<Label>()) shown += label->text;
        EXPECT_EQ(shown, "Board?" + std::string(one.shown));
        EXPECT_EQ(EventSystem::current()->selected()->name(), one.selected);

        // Cancels twice in a row. The second call must not bring another answer.
        game.the<SystemWindowUI>("Talk/Window").InvokeLastButton();
        game.the<SystemWindowUI>("Talk/Window").InvokeLastButton();
        game.frames(60);
        EXPECT_EQ(game.heard(), one.cancelled);
        // The variable is cleared once an option is taken. Where cancelling takes none, the
        // expected text is empty and the variable stays true.
        EXPECT_EQ(GlobalVariables::GetBooleanValue(39), !*one.cancelled);
    }

    PuzzleGame game(conversation("Porter", {"a", "b"}));
    GlobalVariables::SetBooleanValue(39, true);
    game.begin();
    // The second button follows a frame later, before the first answer is done, and only the first
    // is heard.
    game.click("Window/1", 1);
    game.click("Window/2");  // with another finger
    EXPECT_EQ(game.heard(), "1");
}

// ---- Right answers

TEST(ConversationPuzzles, AreOverWithTheRightAnswer) {
    for (const bool isLock : {true, false}) {
        SCOPED_TRACE(isLock ? "a lock" : "a sentence");
        // The lock's number is 1, so a single step up opens it and option 1 is heard. For the
        // sentence the right option is OK, the second.
        const char *last = isLock ? "Lock/Wheel/Up" : "Sentence/Submit", *right = isLock ? "1" : "2";
        PuzzleGame game(conversation("Porter", isLock ? std::vector<std::string>{"1", "given up"}
                                                      : std::vector<std::string>{"A[a|b][b]", "OK", "NG"}),
                        1, 2);
        isLock ? GlobalVariables::SetIntegerValue(35, 1) : GlobalVariables::SetBooleanValue(30, true);
        auto& porter = game.the<Vek::Conversation>("Porter");
        porter.isTimed = true;
        porter.timer = 4;
        // Counts from 0 and names an option other than the right one, so a conversation that runs
        // out of time would be heard as a different number.
        porter.defaultOption = isLock ? 1 : 0;
        game.begin();
        if (!isLock) game.put(1, "b");
        // put() has already taken 75 frames, so the sentence waits less here and both puzzles are
        // solved after about the same time.
        game.frames(isLock ? 140 : 60);
        game.click(last, 150);  // the time would be up before the list begins
        EXPECT_EQ(game.heard(), right);

        // A list that takes no time leaves nobody before a solved puzzle.
        porter.isTimed = false;
        // Without actions the list is over as soon as it begins. The conversation must then still
        // go on, with the puzzle neither solved nor locked.
        game.the<Vek::DialogueOption>("Porter/" + std::string(right)).actions.clear();
        game.begin();
        if (!isLock) game.put(1, "b");
        game.click(last, 200);
        EXPECT_TRUE(game.isTalking());
        EXPECT_FALSE(game.controller().isClear || game.controller().IsUILock);

        // Who has left is too late.
        if (!isLock) game.put(1, "a");
        // Leaves, and uses the puzzle one frame later. Nothing may be heard from a conversation
        // that has been closed.
        game.click("Close", 1);
        game.click(last, 200);
        EXPECT_EQ(game.heard(), "");
        EXPECT_FALSE(game.isTalking());
    }
}

TEST(ConversationPuzzles, AnOpenedLockLeadsNowhereInALoadedGame) {
    PuzzleGame game(conversation("Porter", {"1", "given up"}), 1, 2);
    GlobalVariables::SetIntegerValue(35, 1);
    game.begin();
    // After 60 frames the lock counts as open, but its list has not spoken yet. The load announced
    // next must drop this waiting answer.
    game.click("Lock/Wheel/Up", 60);  // its list is about to begin
    EXPECT_TRUE(game.controller().isClear);
    game.leave();
    // Long enough for the answer to be heard if it were still waiting.
    game.frames(150);
    EXPECT_EQ(game.heard(), "");
}

TEST(ConversationPuzzles, ALoadedGameKnowsNothingOfWhatWasTriedBefore) {
    PuzzleGame game(conversation("Porter", {"A[a|b]. [a]", "B[c|d]. [d]", "C[e|f]. [e]", "OK", "NG"}));
    GlobalVariables::SetBooleanValue(30, true);
    game.begin();
    // All three words are wrong, as a, d and e would be right.
    for (const auto& [number, word] : {std::pair{1, "b"}, {2, "c"}, {3, "f"}}) game.put(number, word);
    // Three misses, after which a wrong blank would be offered only its own words. A loaded game
    // must begin this count again.
    for (int i = 0; i < 3; ++i) game.click("Sentence/Submit", 120);
    EXPECT_EQ(game.marks(), "xxx");
    game.click("Close");
    game.leave();
    game.begin();
    EXPECT_EQ(game.marks(), "---");
    // The words are gone as well as the marks.
    EXPECT_EQ(game.line(1).btn->Word(), "");
    game.click("Sentence/1/Blank");
    EXPECT_EQ(game.offered(), "abcdef") << "no misses are counted";
}

TEST(ConversationNumberScroller, OpensNothingWhileItIsSetBack) {
    // The wheel is set to 0 whenever the conversation begins, and 0 is also the number that opens
    // this lock. Being set back must not count as an answer.
    PuzzleGame game(conversation("Porter", {"0", "given up"}));
    GlobalVariables::SetIntegerValue(35, 1);
    game.begin();
    // Moves the list and closes before a frame has passed, so the next conversation begins with a
    // wheel that was still turning.
    game.the<ListView>("Talk/Lock/Wheel/List").snapTo(6);
    game.click("Close");
    game.begin();
    game.frames(120);
    EXPECT_FALSE(game.controller().isClear);
    EXPECT_EQ(game.heard(), "");
}

// ---- Wild taps

TEST(ConversationPuzzles, CanAlwaysBeLeft) {
    // Each puzzle by the variable that asks for it, with the button by which it can be left or
    // answered.
    const struct {
        int variable;
        const char* way;
    } cases[] = {{30, "Close"}, {35, "Lock/Close"}, {39, "Window/1"}};
    for (const auto& [variable, way] : cases) {
        SCOPED_TRACE(way);
        PuzzleGame game(conversation("Porter", {"A[a|b][b]", "B[c|d][c]", "OK", "NG"}), 2, 4);
        // Does nothing while a conversation goes on. The variable is set anew each time, because
        // an answer may have cleared it.
        const auto talk = [&] {
            if (game.isTalking()) return;
            variable == 35 ? GlobalVariables::SetIntegerValue(35, 1)
                           : GlobalVariables::SetBooleanValue(variable, true);
            game.the<Vek::Conversation>("Porter").Interact();
        };
        // A fixed seed, so a failure can be repeated with the same clicks.
        std::mt19937 random(25);
        for (int i = 0; i < 600; ++i) {
            talk();
            std::vector<Button*> buttons;
            // Between two conversations the canvas may not be there, and then there are no buttons
            // to choose from.
            for (Button* button : Scenes::findObject("Talk") ? Scenes::findObject("Talk")->getAllBelow<Button>()
                                                             : std::vector<Button*>())
                if (button->isActive() && button->isInteractable()) buttons.push_back(button);
            // Only buttons that a player could use are clicked. That includes those that leave,
            // after which talk() begins the conversation again.
            if (!buttons.empty()) buttons[random() % buttons.size()]->click();
            // From no frame to eleven, so clicks also come while the screen still changes.
            game.frames(int(random() % 12));
        }
        // Lets answers and movements still under way come to their end before the last close.
        game.frames(200);
        game.controller().btnClose->click();
        game.frames(100);
        EXPECT_FALSE(game.isTalking());
        talk();
        game.frames(60);
        // Throws away what was heard during the wild clicks, so the check below hears only what
        // this last button brings.
        game.heard();
        game.click(way);
        // The button must have an effect: either the conversation is over or an option has
        // answered.
        EXPECT_TRUE(!game.isTalking() || !game.heard().empty());
    }
}
