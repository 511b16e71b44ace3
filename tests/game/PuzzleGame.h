/*
 * Builds talks that can lead to sentences with blanks, a number lock or a message window, and
 * steers them through their buttons. One function writes the whole screen as a template text,
 * another writes a talk object, and the class feeds both to the base game. Tests begin a talk,
 * click or choose words, and then read which options spoke, which words are on offer and which
 * blanks are marked wrong. The parts refer to each other by paths under Talk, so renaming an
 * object means changing each path through it.
 */
#pragma once
#include <algorithm>

#include "ConversationGame.h"
#include "ScreenInputsGame.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/speech/Conversation.h"

// The same structure as `content/menus/conversation`, without pictures.
inline std::string puzzleCanvas(int lines, int words) {
    // Repeats a form, with $1 as the number from 1 on and $2 as 100 times it: a count of 3 gives
    // 100, 200 and 300. This happens before the result goes into the big template, where $1 and $2
    // mean something else.
    const auto each = [](int count, const std::string& form) {
        std::string all;
        for (int i = 1; i <= count; ++i) all = listed({all, filled(form, i, 100 * i)});
        return all;
    };
    // Quoted paths for the component fields. They have to match the names that the line and word
    // objects get from the same counts further down.
    const std::string pool = each(words, R"("Talk/Sentence/Pool/$1")"),
                      slots = each(lines, R"("Talk/Sentence/$1")");
    // $1 takes the paths of the lines, $2 those of the words, $3 and $4 the line and word objects,
    // and $5 the three window buttons. Lines sit at y -100, -200 and so on; a tenth would reach
    // -1000, where Submit is. Words lie side by side from x 100.
    return filled(
        R"({"class": "Template", "object": {"name": "Talk",
    "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"}, {"class": "ConstantID", "constantID": 1},
        {"class": "ConversationManager_Modify", "panel_Sentence": "Talk/Sentence", "panel_NumberLock": "Talk/Lock", "panel_SystemWindow": "Talk/Window",
         "btnClose": "Talk/Close", "btnCloseNumlock": "Talk/Lock/Close", "numberScroller": ["Talk/Lock/Wheel"], "_systemWindowUI": "Talk/Window",
         "_sentenceFocus": "Talk/Sentence", "sentenceSelectPanel": "Talk/Sentence/Pool", "sentenceSubmit": "Talk/Sentence/Submit",
         "returnSentenceButton": "Talk/Sentence/Back", "sentenceLines": [$1]}],
    "children": [
        {"name": "Close", "components": [{"class": "Button"}]},
        {"name": "Sentence", "components": [
            {"class": "ConversationSentenceFocus", "_conversationSentenceSelectPanel": "Talk/Sentence/Pool", "_sentenceSubmit": "Talk/Sentence/Submit",
             "_returnSentenceButton": "Talk/Sentence/Back"},
            {"class": "ConversationSentenceInput", "manager": "Talk", "_returnSentenceButton": "Talk/Sentence/Back"}],
         "children": [$3, {"name": "Pool", "components": [{"class": "CanvasGroup"},
         {"class": "ConversationSentenceSelectPanel", "_sentenceSelects": [$2]}], "children": [$4]},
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
         "children": [{"name": "Text", "components": [{"class": "RubyLabel"}]},
         {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}, $5]}]}})",
        slots, pool,
        each(lines, R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [0, -$2]},
                {"class": "ConversationSentenceLine", "btn": "Talk/Sentence/$1/Blank", "txtBefore": "Talk/Sentence/$1/Before", "txtAfter": "Talk/Sentence/$1/After",
                "txtBeforeAR": "Talk/Sentence/$1/BeforeAR", "txtAfterAR": "Talk/Sentence/$1/AfterAR"}], "children": [
                {"name": "Before", "components": [{"class": "RubyLabel"}]}, {"name": "After", "components": [{"class": "RubyLabel"}]},
                {"name": "BeforeAR", "components": [{"class": "RightToLeftLabel"}]}, {"name": "AfterAR", "components": [{"class": "RightToLeftLabel"}]},
                {"name": "Blank", "components": [{"class": "Image"}, {"class": "Button"},
                    {"class": "ConversationSentenceButton", "bodyButton": "Talk/Sentence/$1/Blank", "_sentenceFocus": "Talk/Sentence",
                     "label": "Talk/Sentence/$1/Blank/Text", "labelAR": "Talk/Sentence/$1/Blank/AR"}], "children": [
                    {"name": "Text", "components": [{"class": "RubyLabel"}]}, {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}]}]})"),
        each(
            words,
            R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [$2, 0]}, {"class": "CanvasGroup"}, {"class": "Image"}, {"class": "Button"},
                {"class": "ConversationSentenceSelectButton", "_bodyButton": "Talk/Sentence/Pool/$1", "_canvasGroup": "Talk/Sentence/Pool/$1", "_sentenceFocus": "Talk/Sentence"}]})"),
        each(3, R"({"name": "$1", "components": [{"class": "Image"}, {"class": "Button"},
                {"class": "SystemWindowButton", "_button": "Talk/Window/$1", "_label": "Talk/Window/$1/Text", "_labelAR": "Talk/Window/$1/AR"}],
                "children": [{"name": "Text", "components": [{"class": "Label"}]}, {"name": "AR", "components": [{"class": "RightToLeftLabel"}]}]})"));
}

/// A conversation in which each option says its number.
inline std::string conversation(const std::string& name, const std::vector<std::string>& labels) {
    std::string options, answers;
    for (size_t i = 0; i < labels.size(); ++i) {
        // Counted from 1, so in a talk named Porter the first label gets ID 1 and its actions are
        // at Porter/1.
        const std::string number = std::to_string(i + 1);
        // Options with these two labels start switched off, the others switched on.
        const bool isHidden = labels[i] == "OK" || labels[i] == "NG";
        // The label goes into the JSON as it is, so the caller has to escape a quote or backslash
        // in it.
        options = listed({options, filled(R"({"ID": $1, "label": "$2", "isOn": $3, "dialogueOption": "$4/$1"})",
                                          number, labels[i], isHidden ? "false" : "true", name)});
        answers = listed({answers, filled(R"({"name": "$1", "components": [
            {"class": "DialogueOption", "actions": [
                {"class": "ActionComment", "commentText": "I hear $1"}, {"class": "ActionPause", "timeToPause": 0.1}]}]})",
                                          number)});
    }
    return filled(R"({"name": "$1", "components": [{"class": "Conversation", "options": [$2]}], "children": [$3]})",
                  name, options, answers);
}

/// Conversations that end with a sentence to complete, a lock to open or a message to answer.
class PuzzleGame : public ScreenInputsGame {
public:
    // The canvas name talk and the id 1 tie the menu to its template: they match talk.json and the
    // ConstantID on its root. The counts set how many lines and words the screen has, whatever the
    // talks make of them.
    explicit PuzzleGame(const std::string& conversations, int lines = 3, int words = 7)
        : ScreenInputsGame(
              R"({"class": "Menu", "id": 1, "title": "Conversation", "menuSource": "CanvasTemplate", "canvas": "talk", "rectTransformID": 1,
                  "appearType": "DuringConversation"})",
              conversations,
              {{"talk.json", puzzleCanvas(lines, words)},
               {"managers/variables.json", ConversationGame::variables},
               {"managers/speech.json", languages},
               {"managers/settings.json", ConversationGame::settings}}) {}

    // The name must be that of a conversation in the text given to the constructor; otherwise the
    // lookup throws.
    void begin(const char* name = "Porter") {
        the<Vek::Conversation>(name).Interact();
        frames(60);
    }
    ConversationManager_Modify& controller() { return the<ConversationManager_Modify>("Talk"); }
    static bool isTalking() { return Vek::KickStarter::playerInput()->activeConversation; }
    // Hides the base's click and puts Talk/ before the path, so buttons elsewhere need
    // ScreenInputsGame::click.
    void click(const std::string& button, int after = 70) { ScreenInputsGame::click("Talk/" + button, after); }
    static void leave() {  // as if another game were loaded
        Vek::EventManager::Call_OnLoad(Vek::FileAccessState::Before, 1);
    }
    // Joins the numbers of the options that spoke since the last call. It empties the whole
    // record, other messages included.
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
    // Leaves out words that can't be chosen at the moment. Single characters are sorted, not whole
    // words, so "ba" and "c" give "abc".
    std::string offered() {  // alphabetically
        std::string words;
        for (const auto* word : pool())
            if (word->IsInteractable()) words += word->Text();
        std::ranges::sort(words);
        return words;
    }
    // Picks the blank of the line, counted from 1, and then the word. Each button with that text
    // is clicked; if there is none, nothing is clicked and no error is raised here.
    void put(int number, const std::string& text) {
        click("Sentence/" + std::to_string(number) + "/Blank", 5);
        for (const auto* word : pool())
            if (word->Text() == text) word->BodyButton()->click();
        frames(70);
    }
    // Tells words apart by index even if their texts are equal. Unlike put, it clicks no blank
    // first.
    void choose(int index) {  // among the words of all lines
        for (const auto* word : pool())
            if (word->Index() == index) word->BodyButton()->click();
        frames(70);
    }
    // One character per blank, with x where isNg holds: "-x-" stands for three blanks of which the
    // second is marked.
    std::string marks() {
        std::string all;
        for (const auto* one :
             Engine::Scenes::findObject("Talk/Sentence")->getAllBelow<ConversationSentenceButton>())
            all += one->isNg() ? "x" : "-";
        return all;
    }

private:
    static constexpr const char* languages =
        R"({"class": "SpeechManager", "languages": [{"name": "ja"}, {"name": "en"}, {"name": "ko"}, {"name": "zs"}, {"name": "zt"},
    {"name": "ar", "isRightToLeft": true}],
    "lines": [{"lineID": 1, "textType": "DialogueOption", "text": "A[a|b][b]", "translationText": ["A[a|b]"]}]})";

    // Searched anew on each call. The buttons belong to the scene, so the pointers must not be
    // kept beyond it.
    static std::vector<ConversationSentenceSelectButton*> pool() {
        return Engine::Scenes::findObject("Talk/Sentence/Pool")->getAllBelow<ConversationSentenceSelectButton>();
    }
};
