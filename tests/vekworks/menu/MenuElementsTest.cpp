/*
 * Runs menu elements inside small games that are described in JSON and checks what the player
 * would see and what the game would store. A test gives menus, canvases, managers and scene
 * objects to a MenusGame, brings a menu on, lets frames pass, then acts through clicks, typed
 * text, the wheel, action lists or direct calls. Labels, controls, variables, options and saves
 * are compared afterwards. Frames matter because many changes reach the canvas, the disk or the
 * selection only in a later update. The helpers at the top build canvases whose constant IDs must
 * agree with the linkedUiID values in the menus, and read texts back from the runtime canvas.
 */
#include "vekworks/Finger.h"
#include "vekworks/MenusGame.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/text/SceneLabel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/MenuLink.h"
#include "vekworks/menu/elements/MenuCycle.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/menu/elements/MenuInput.h"
#include "vekworks/menu/elements/MenuJournal.h"
#include "vekworks/menu/elements/MenuSlider.h"
#include "vekworks/menu/elements/MenuTimer.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

/// A canvas with this many buttons below object 103, each with a label.
std::string rowsOf(int count) {
    // Grows by one entry per turn, each time joining the list so far with the next row, so the
    // children keep their order from top to bottom.
    std::string rows;
    // Rows are 40 high and 50 apart, which leaves a gap of 10: for a count of 3 they stand at 0,
    // -50 and -100. The label does not catch the pointer, so that a press on the text still
    // belongs to the button under it.
    for (int i = 0; i < count; ++i)
        rows = listed({rows, filled(R"({"name": "Row $1", "components": [
            {"class": "RectTransform", "sizeDelta": [300, 40], "anchoredPosition": [0, $2]},
            {"class": "Image"}, {"class": "Button"}], "children": [{"name": "Text", "components": [
                {"class": "Label", "catchesPointer": false}]}]})",
                                    i, -50 * i)});
    // The ID 103 is on the parent of the rows, and menus use it both as their rectTransformID and
    // as the link of their list. The wheel component finds its element by the title "Options", so
    // a menu that should scroll needs an element with exactly that title.
    return filled(R"({"class": "Template", "object": {"name": "Rows", "components": [{"class": "Canvas"},
        {"class": "GraphicRaycaster"}, {"class": "MousewheelScrollingUI", "elementToScroll": "Options"}],
        "children": [{"name": "Edge", "components": [
            {"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "ConstantID", "constantID": 103}],
            "children": [$1]}]}})",
                  rows);
}

/// A canvas with one control of each kind, with ids from 200, each with a label.
std::string controlsOf(const std::vector<std::string>& kinds) {
    // The order of the kinds decides the IDs: {"Button", "Dropdown"} gives the button 200 and the
    // dropdown 201. Putting a kind in front shifts the others, and the linkedUiID values in the
    // menus have to move with them.
    std::string controls;
    // One string serves as the object's name and as its component class, so a kind must be the
    // exact class name of a UI component.
    for (size_t i = 0; i < kinds.size(); ++i)
        controls = listed({controls, filled(R"({"name": "$1", "components": [
            {"class": "$1"}, {"class": "ConstantID", "constantID": $2}], "children": [
                {"name": "Text", "components": [{"class": "Label"}]}]})",
                                            kinds[i], 200 + i)});
    return filled(R"({"class": "Template", "object": {"name": "Controls", "components": [{"class": "Canvas"}],
               "children": [$1]}})",
                  controls);
}

// Looks through the whole runtime canvas, so with several controls a search for a Label gives the
// one of the first control. The result is dereferenced unchecked: the menu must have its canvas
// and the canvas must contain a T.
template <class T>
T& controlOf(const Menu& menu) {
    return *menu.runtimeCanvas->object().getBelow<T>(true);
}

/// The texts of the visible rows, separated by "|".
std::string seen(const Menu& menu) {
    // Rows that the menu has switched off are skipped, so the result also tells how many rows are
    // in use. Two active rows "a" and "b" give "a|b". The separator depends on the text gathered
    // so far, not on the row number.
    std::string all;
    for (const Engine::SceneObject* row : menu.rectTransform->object().children())
        if (row->isActive()) all += (all.empty() ? "" : "|") + row->getBelow<Engine::Label>(true)->text;
    return all;
}

// The menu comes on by itself once the player input has an active conversation, so the tests that
// use it never call TurnOn. The index numbers put "1. " and so on in front of the labels, which
// the expected texts include.
constexpr const char* talkMenu = R"({"class": "Menu", "id": 1, "title": "Talk", "menuSource": "CanvasTemplate",
    "canvas": "rows", "rectTransformID": 103, "appearType": "DuringConversation", "elements": [
        {"class": "MenuDialogList", "title": "Options", "linkedUiID": 103, "showIndexNumbers": true}]})";

// Option 2 is off, so a list offers three options, with the IDs 1, 3 and 4. Inside this raw string
// the doubled backslash survives the JSON reader as a backslash and an n, and the list has to turn
// these into a real line break.
constexpr const char* talk = R"({"name": "Talk", "components": [{"class": "Conversation", "options": [
    {"ID": 1, "label": "Who are you?"}, {"ID": 2, "label": "Never", "isOn": false}, {"ID": 3, "label": "Where is\\nit?"},
    {"ID": 4, "label": "It is [var:1]."}]}]})";

}

// Covers scrolling with more options than rows, the way back when options disappear, and the rule
// that one conversation takes one choice however many clicks follow.
TEST(MenuElements, DialogListShowsOptionsAndTakesOneChoice) {
    // Two rows for three available options leave room for a single step of scrolling, to offset 1.
    MenusGame game(talkMenu, R"("inputMethod": "TouchScreen")", {{"rows.json", rowsOf(2)}}, talk);
    auto& conversation = *Engine::Scenes::findObject("Talk")->get<Conversation>();
    PlayerInput& input = *KickStarter::playerInput();
    // This is what makes the menu appear. The frames after it let the menu notice the conversation
    // and fill its rows.
    input.activeConversation = &conversation;
    game.frames(3);
    ASSERT_EQ(game.state("Talk"), "on");
    EXPECT_EQ(seen(game.menu("Talk")), "1. Who are you?|2. Where is\nit?");

    // There are only two rows for three options.
    MenuDialogList& list = *conversation.LinkedDialogList();
    EXPECT_FALSE(list.CanBeShifted(Vek_ShiftInventory::ShiftPrevious));
    // Asks for five steps although one is possible. The offset has to stop at 3 - 2 = 1, where the
    // last option is in the last row and no further shift is allowed.
    list.Shift(Vek_ShiftInventory::ShiftNext, 5);
    EXPECT_FALSE(list.CanBeShifted(Vek_ShiftInventory::ShiftNext));
    game.frames();
    // The numbers count rows and not options: the option with ID 3 was "2." before and is "1."
    // now. The first 15 characters are exactly this label, with its line break.
    EXPECT_EQ(seen(game.menu("Talk")).substr(0, 15), "1. Where is\nit?");

    // Index 3 is the option with ID 4. Without it two options remain for two rows, so the old
    // offset of 1 would leave a row empty, and the list has to go back to 0.
    conversation.options[3].isOn = false;
    PlayerMenus::RefreshDialogueOptions();
    game.frames();
    EXPECT_EQ(seen(game.menu("Talk")), "1. Who are you?|2. Where is\nit?");

    // The listener writes to these locals by reference, so it must be removed before the test
    // ends.
    int chosen = 0, choices = 0;
    const int listener = EventManager::OnClickConversation.add([&](Conversation*, int optionID) {
        chosen = optionID;
        ++choices;
    });
    // Three clicks arrive with no frame between them. Slot 1 holds the option with ID 3, and the
    // click on slot 0 afterwards must neither replace that choice nor add a second one, although
    // the menu has not yet had a frame to turn off.
    list.ProcessClick(&game.menu("Talk"), 1, MouseState::RightClick);
    list.ProcessClickUI(&game.menu("Talk"), 1, MouseState::SingleClick);
    list.ProcessClickUI(&game.menu("Talk"), 0, MouseState::SingleClick);
    game.frames(2);
    EXPECT_EQ(game.state("Talk"), "off");
    // The listener stays for these extra frames, so that a choice reported late would still be
    // counted.
    game.frames(20);
    EventManager::OnClickConversation.remove(listener);
    EXPECT_EQ(chosen, 3);
    EXPECT_EQ(choices, 1);
}

// The same slot number can mean the visible row or the place in the whole list, depending on
// slotAccountsForOffset. With the list scrolled by one the two readings give different texts.
TEST(MenuElements, ActionCopiesTheTextOfASlotInAScrolledList) {
    // Makes a scene object with a one-action list. The flag is written as a JSON word because the
    // text is pasted into the template as it is.
    const auto copy = [](const char* name, bool fromStart) {
        return filled(R"({"name": "$1", "components": [{"class": "Cutscene", "actions": [{"class": "ActionVarSet",
            "variableID": 1, "setVarMethodString": "SetAsMenuElementText", "menuName": "Talk", "elementName": "Options",
            "slotNumber": 0, "slotAccountsForOffset": $2}]}]})",
                      name, fromStart ? "true" : "false");
    };
    // Variable 1 is declared as a String here, since the action needs somewhere to put the text it
    // copies.
    MenusGame game(
        talkMenu, "",
        {{"rows.json", rowsOf(2)},
         {"managers/variables.json", R"({"class": "VariablesManager", "vars": [{"id": 1, "type": "String"}]})"}},
        listed({talk, copy("Copy seen", false), copy("Copy first", true)}));
    auto& conversation = *Engine::Scenes::findObject("Talk")->get<Conversation>();
    KickStarter::playerInput()->activeConversation = &conversation;
    game.frames(3);
    // After this step slot 0 shows the option with ID 3, while the first option of the list is
    // still the one with ID 1.
    conversation.LinkedDialogList()->Shift(Vek_ShiftInventory::ShiftNext, 1);
    // The variable is read straight after Interact, without a frame, so this relies on the action
    // finishing within the call.
    const auto copied = [&](const char* list) {
        Engine::Scenes::findObject(list)->get<Cutscene>()->Interact();
        return GlobalVariables::GetStringValue(1);
    };
    EXPECT_EQ(copied("Copy seen"), "1. Where is\nit?");
    EXPECT_EQ(copied("Copy first"), "1. Who are you?");
    // Reading a text from the start of the list must not scroll it: the visible rows are still
    // shifted by one.
    game.frames();
    EXPECT_EQ(seen(game.menu("Talk")).substr(0, 15), "1. Where is\nit?");
}

// Here the conversation is sent to an element chosen by menu and element name. The menu has
// neither the appear type for conversations nor index numbers, so the labels come without a
// prefix.
TEST(MenuElements, ActionSelectsTheElementForAConversation) {
    const auto ask = [](const std::string& element) {
        return filled(
            R"({"class": "ActionConversation", "conversation": "Talk", "setElement": true, "menuName": "Side",
                "containerElementName": "$1"})",
            element);
    };
    // The two lists differ only in the element they name: "Options" is in the menu, "Answers" is
    // not. Three rows are enough for the three available options, so nothing scrolls.
    MenusGame game(
        R"({"class": "Menu", "id": 1, "title": "Side", "menuSource": "CanvasTemplate", "canvas": "rows", "rectTransformID": 103,
            "elements": [{"class": "MenuDialogList", "title": "Options", "linkedUiID": 103}]})",
        "", {{"rows.json", rowsOf(3)}},
        listed({talk, filled(
                          R"({"name": "Ask", "components": [{"class": "Cutscene", "actions": [$1]}]},
                     {"name": "Guess", "components": [{"class": "Cutscene", "actions": [$2]}]})",
                          ask("Options"), ask("Answers"))}));
    // A few frames follow the action, because the conversation and its menu are updated over time.
    const auto run = [&](const char* list) {
        Engine::Scenes::findObject(list)->get<Cutscene>()->Interact();
        game.frames(3);
    };
    run("Ask");
    // This game declares no variable 1, so the token in the last option stays in the text as it
    // was written.
    EXPECT_EQ(seen(game.menu("Side")), "Who are you?|Where is\nit?|It is [var:1].");
    EXPECT_EQ(KickStarter::playerInput()->activeConversation,
              Engine::Scenes::findObject("Talk")->get<Conversation>());
    // An unknown element name has to be reported with both the element and the menu in the
    // message, so that the faulty action can be found.
    run("Guess");
    EXPECT_NE(game.said("Cannot find DialogList element Answers inside Menu Side"), "");
}

// Both timers read the same contest. One shows the remaining part directly, the other shows its
// inverse and moves towards it with smoothing.
TEST(MenuElements, TimerFollowsItsValueAtOnceOrSmoothly) {
    // With nothing to add, the pasted text leaves a comma before the closing brace, which the JSON
    // reader has to accept.
    const auto timer = [](const std::string& more) {
        return filled(R"({"class": "MenuTimer", "timerType": "QuickTimeEventRemaining", "linkedUiID": 104, $1})",
                      more);
    };
    MenusGame game(
        filled(R"({"class": "Menu", "title": "Race", "menuSource": "CanvasTemplate", "canvas": "race",
                       "rectTransformID": 104, "elements": [$1, $2]})",
               timer(""), timer(R"("doInvert": true, "smoothingFactor": 1)")),
        "", {{"race.json", R"({"class": "Template", "object": {"name": "Race", "components": [{"class": "Canvas"}],
                            "children": [{"name": "Bar", "components": [{"class": "Slider"}, {"class": "ConstantID", "constantID": 104}]}]}})"}});
    Menu& menu = game.menu("Race");
    auto& atOnce = dynamic_cast<MenuTimer&>(*menu.elements[0]);
    auto& slowly = dynamic_cast<MenuTimer&>(*menu.elements[1]);
    PlayerQTE& contest = *KickStarter::playerQTE();
    // The contest starts before the menu comes on, so the timers have a value to show from their
    // first update. It lasts ten seconds.
    contest.StartSinglePressQTE("InteractionA", 10, nullptr, false);
    menu.TurnOn(false);
    // The slider only displays the time. If it stayed interactable, the player could drag the bar.
    EXPECT_FALSE(menu.runtimeCanvas->object().getBelow<Engine::Slider>()->interactable);
    game.frames(5);
    EXPECT_FLOAT_EQ(atOnce.Progress(), contest.GetRemainingTimeFactor());
    // With the five frames before, 300 have passed. At 60 frames a second that is five of ten
    // seconds, so the remaining part is 0.5.
    game.frames(295);
    EXPECT_NEAR(atOnce.Progress(), 0.5f, 0.01f);
    // The inverted value is also 0.5 at this point. A smoothed timer is still on its way there
    // from below, so it must have moved but not arrived.
    EXPECT_GT(slowly.Progress(), 0.1f);
    EXPECT_LT(slowly.Progress(), 0.45f);
}

// Four cycles share one list of three options: one on a button, one per variable of a fitting and
// an unfitting type, and one on a dropdown.
TEST(MenuElements, CycleWrapsAroundItsOptions) {
    const auto cycle = [](const std::string& more, const std::string& label = "Hour") {
        return filled(R"({"class": "MenuCycle", "optionsArray": ["one", "two", "three"], "label": "$1", $2})",
                      label, more);
    };
    MenusGame game(
        filled(
            R"({"class": "Menu", "title": "Clock", "menuSource": "CanvasTemplate", "canvas": "controls",
                "elements": [$1]})",
            listed(
                {cycle(
                     R"("cycleType": "CustomScript", "selected": 2, "linkedUiID": 200, "rightClickGoesBack": true)"),
                 cycle(R"("cycleType": "Variable", "varID": 1)", ""),
                 cycle(R"("cycleType": "Variable", "varID": 2)"),
                 cycle(R"("cycleType": "CustomScript", "cycleUIBasis": "Dropdown", "linkedUiID": 201)")})),
        "",
        {{"controls.json", controlsOf({"Button", "Dropdown"})},
         {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                            {"id": 1, "label": "Hour", "type": "Integer", "val": 7},
                            {"id": 2, "label": "Name", "type": "String"}]})"}});
    Menu& menu = game.menu("Clock");
    // A reference cast, so an element of another type throws at once instead of giving a null
    // pointer to the checks.
    const auto of = [&](int index) -> MenuCycle& {
        return dynamic_cast<MenuCycle&>(*menu.elements[size_t(index)]);
    };
    menu.TurnOn(false);
    game.frames(2);
    EXPECT_EQ(controlOf<Engine::Label>(menu).text, "Hour : three");
    // The cycle starts at index 2, the last one, so going on wraps to 0. With rightClickGoesBack
    // the right click then wraps the other way, from 0 to 2.
    controlOf<Engine::Button>(menu).click();
    EXPECT_EQ(of(0).selected, 0);
    EXPECT_TRUE(of(0).ProcessClick(&menu, 0, MouseState::RightClick));
    EXPECT_EQ(of(0).selected, 2);
    // A click must count once. Another frame would show a second step if the linked button passed
    // the same click on again.
    game.frames();
    EXPECT_EQ(of(0).selected, 2);

    // A variable controls the value, and is updated.
    EXPECT_EQ(of(1).GetLabel(0, 0), "three");
    of(1).ProcessClick(&menu, 0, MouseState::RightClick);  // moves on like any other click
    EXPECT_EQ(GlobalVariables::GetIntegerValue(1), 0);
    // A value below the range is limited as well: -1 becomes index 0.
    GlobalVariables::SetIntegerValue(1, -1);
    menu.Recalculate();
    EXPECT_EQ(of(1).selected, 0);
    // Variable 2 is a String and cannot hold an index, so the third cycle has to report it by its
    // label.
    EXPECT_NE(game.said("Cannot link the variable 'Name'"), "");

    // A dropdown gets its entries from the cycle. Updating it must not count as a click.
    auto& dropdown = controlOf<Engine::Dropdown>(menu);
    // The canvas gives the dropdown no entries, so three of them can only come from optionsArray.
    // The assertion protects the index on the next line.
    ASSERT_EQ(dropdown.options.size(), 3u);
    EXPECT_EQ(dropdown.options[1].text, "two");
    dropdown.change(1);
    // If refreshing the dropdown were taken for a click, the cycle would move on from 1 to 2
    // during these frames.
    game.frames(3);
    EXPECT_EQ(of(3).selected, 1);
    // The menu's own switch is enough to make a cycle refuse a click, and the return value says
    // so.
    menu.ignoreMouseClicks = true;
    EXPECT_FALSE(of(0).ProcessClick(&menu, 0, MouseState::SingleClick));
}

// Checks both directions between controls and options: changes through a control reach the
// options, and changes made elsewhere reach the controls, whether the menu is on or off at the
// time.
TEST(MenuElements, ControlsShowAndSetThePlayersOptions) {
    MenusGame game(
        R"({"class": "Menu", "title": "Options", "menuSource": "CanvasTemplate", "canvas": "controls", "elements": [
            {"class": "MenuCycle", "title": "Language", "linkedUiID": 200, "label": "Language", "lineID": 5},
            {"class": "MenuToggle", "title": "Subtitles", "linkedUiID": 201, "label": "Subtitles", "appendState": true},
            {"class": "MenuSlider", "title": "Music", "linkedUiID": 202, "sliderType": "Music", "numberOfSteps": 4}]})",
        "",
        {{"controls.json", controlsOf({"Button", "Toggle", "Slider"})},
         {"managers/speech.json", R"({"class": "SpeechManager", "translatableTextTypes": 32,
                            "languages": [{"name": "English"}, {"name": "None", "isDisabled": true}, {"name": "Deutsch"}],
                            "lines": [{"lineID": 5, "text": "Language", "textType": "MenuElement", "translationText": ["", "Sprache"]}]})"}});
    Menu& menu = game.menu("Options");
    // Set before the menu comes on, so the controls must pick these up rather than keep defaults.
    // With four steps a volume of 0.5 is slider value 2.
    Options::SetMusicVolume(0.5f);
    Options::SetSubtitles(true);
    menu.TurnOn(false);
    game.frames(2);
    auto& toggle = controlOf<Engine::Toggle>(menu);
    auto& slider = controlOf<Engine::Slider>(menu);
    EXPECT_EQ(toggle.object().getBelow<Engine::Label>()->text, "Subtitles : On");
    EXPECT_EQ(slider.value, 2);

    // The click goes from language 0 straight to 2, because "None" at index 1 is disabled. The
    // slider value 3 of 4 steps becomes a volume of 0.75.
    controlOf<Engine::Button>(menu).click();
    toggle.change(false);
    slider.change(3);
    game.frames(2);
    EXPECT_EQ(controlOf<Engine::Label>(menu).text, "Sprache : Deutsch");
    EXPECT_EQ(toggle.object().getBelow<Engine::Label>()->text, "Subtitles : Off");
    EXPECT_EQ(Options::GetLanguage(), 2);
    EXPECT_FALSE(Options::AreSubtitlesOn());
    EXPECT_FLOAT_EQ(Options::GetMusicVolume(), 0.75f);

    Options::SetLanguage(0);  // as a list does while the menu is on
    game.frames();
    EXPECT_EQ(controlOf<Engine::Label>(menu).text, "Language : English");
    // Back to the other language, so that setting 0 while the menu is off is a real change that
    // the control has to catch up with.
    Options::SetLanguage(2);

    // Nothing updates the controls while the menu is off, so turning it on has to read the options
    // again.
    menu.TurnOff(false);
    Options::SetLanguage(0);
    Options::SetSubtitles(true);
    Options::SetMusicVolume(0);
    menu.TurnOn(false);
    game.frames();
    EXPECT_EQ(controlOf<Engine::Label>(menu).text, "Language : English");
    EXPECT_TRUE(toggle.isOn);
    EXPECT_EQ(slider.value, 0);
}

// The right journal has no pages of its own: it shows those of the left one, one page further on,
// and so has to follow whatever happens there.
TEST(MenuElements, JournalsShowTwoPagesSideBySide) {
    MenusGame game(R"({"class": "Menu", "title": "Notes", "elements": [
        {"class": "MenuJournal", "title": "Left", "pages": [{"text": "One"}, {"text": "Two"}, {"text": "Three"}]},
        {"class": "MenuJournal", "title": "Right", "journalType": "DisplayExistingJournal", "otherJournalTitle": "Left", "pageOffset": 1},
        {"class": "MenuButton", "title": "On", "buttonClickType": "OffsetJournal", "inventoryBoxTitle": "Left",
         "shiftInventory": "ShiftNext", "loopJournal": true}]})");
    Menu& menu = game.menu("Notes");
    menu.TurnOn(false);
    auto& left = dynamic_cast<MenuJournal&>(*menu.elements[0]);
    MenuElement& right = *menu.elements[1];
    // Without looping, five steps stop at the last of three pages. The right side would then show
    // a fourth page, which does not exist, so it adds nothing to the joined text.
    left.TurnPages(Vek_ShiftInventory::ShiftNext, 5, false);
    EXPECT_EQ(left.GetLabel(0, 0) + right.GetLabel(0, 0), "Three");
    // The button is allowed to loop, so one step from the last page leads to the first, and the
    // right side shows the second.
    menu.elements[2]->ProcessClick(&menu, 0, MouseState::SingleClick);
    EXPECT_EQ(left.GetLabel(0, 0) + right.GetLabel(0, 0), "OneTwo");
    // The first round turns to "Two" and finds it again after reopening. The second turns on to
    // "Three", but startFromPage takes the journal back to "One".
    for (const bool startsAgain : {false, true}) {
        left.startFromPage = startsAgain;
        left.TurnPages(Vek_ShiftInventory::ShiftNext, 1, false);
        menu.TurnOff(false);
        menu.TurnOn(false);
        EXPECT_EQ(left.GetLabel(0, 0), startsAgain ? "One" : "Two");
    }
    // "One" is open at index 0 at this point, so removing it lets "Two" move up into its place.
    left.RemovePage(0);
    EXPECT_EQ(left.GetLabel(0, 0), "Two") << "the same page stays open";
    // Now "Three" is open, at index 1 of two pages.
    left.TurnPages(Vek_ShiftInventory::ShiftNext, 1, false);
    // Inserting at 0 moves "Three" from index 1 to 2, and inserting at 2 moves it on to 3. The
    // open index has to grow both times, also when the new page takes the very index that is open.
    for (const int place : {0, 2}) {  // also right before it
        left.AddPage({-1, "New"}, false, place);
        EXPECT_EQ(left.GetLabel(0, 0), "Three") << "the same page stays open";
    }

    // Code can put in a page as soon as there is none.
    const int listener = EventManager::OnJournalPageRemove.add([](MenuJournal* journal, JournalPage*, int) {
        // The event comes after the page has left the list, so the last removal finds it empty.
        // The listener then adds a page while RemoveAllPages is still running, and that page has
        // to survive.
        if (journal->pages.empty()) journal->AddPage({-1, "Nothing yet"});
    });
    left.RemoveAllPages();
    EventManager::OnJournalPageRemove.remove(listener);
    EXPECT_EQ(left.GetLabel(0, 0), "Nothing yet");
}

// Nine small games: three pointer states, each with a hidden button, an unclickable one and a
// normal one. The normal one must give exactly one click, which proves that the tap reaches the
// button at all.
TEST(MenuElements, ButtonsThatAreOffTakeNoClicks) {
    for (const char* state : {"PointerClick", "PointerDown", "PointerEnter"})
        for (const char* off : {R"("isVisible": false, "uiSelectableHideStyle": "DisableInteractability")",
                                R"("isClickable": false)", ""}) {
            MenusGame game(
                filled(R"({"class": "Menu", "title": "Desk", "menuSource": "CanvasTemplate", "canvas": "board",
                "elements": [{"class": "MenuButton", "linkedUiID": 101, "buttonClickType": "CustomScript",
                    "uiPointerState": "$1", $2}]})",
                       state, off),
                R"("inputMethod": "TouchScreen")");
            game.menu("Desk").TurnOn(false);
            game.frames(3);
            // Counter and listener belong to one round of the loop. The listener holds a reference
            // to the counter, so it has to go before the round ends.
            int clicks = 0;
            const int listener =
                EventManager::OnMenuElementClick.add([&](Menu*, MenuElement*, int, int) { ++clicks; });
            Finger(game).tap({640, 360}, 8);
            EventManager::OnMenuElementClick.remove(listener);
            EXPECT_EQ(clicks, *off ? 0 : 1) << state << off;
        }
}

// With keyboard or controller, the automatic selection passes over the label, which cannot be
// operated, and takes the slider.
TEST(MenuElements, KeysSelectAndMoveASlider) {
    MenusGame game(
        R"({"class": "Menu", "title": "Sound", "pauseWhenEnabled": true, "autoSelectFirstVisibleElement": true,
        "elements": [{"class": "MenuLabel", "title": "Head", "label": "Sound"},
            {"class": "MenuSlider", "title": "Loud", "sizeType": "AbsolutePixels", "slotSize": [200, 40], "numberOfSteps": 2,
             "amount": 0}]})",
        R"("inputMethod": "KeyboardOrController")");
    KickStarter::playerInput()->SetSimulatedCursorPosition({5, 5});
    Menu& menu = game.menu("Sound");
    menu.TurnOn(false);
    game.frames(3);
    // An assertion and not an expectation, since the loop below dereferences the selected element.
    ASSERT_EQ(menu.selected_element, menu.GetElementWithName("Loud"));
    // Two steps over the range from 0 to 1 are 0.5 each. Clicks go up through 0.5 and 1, and the
    // third starts over at 0.
    for (const float amount : {0.5f, 1.0f, 0.0f}) {
        PlayerMenus::SimulateClick("Sound", "Loud");
        EXPECT_EQ(dynamic_cast<MenuSlider&>(*menu.selected_element).amount, amount);
    }
}

// The selection must never stay on something that has gone. It moves to a slot that is left in the
// same element, then to the next element, and to an earlier one if nothing follows.
TEST(MenuElements, KeysGoOnFromTheNextOneWhenTheSelectedOneGoes) {
    const std::string size = R"("sizeType": "AbsolutePixels", "slotSize": [200, 40])";
    MenusGame game(filled(R"({"class": "Menu", "title": "Bag", "pauseWhenEnabled": true,
        "autoSelectFirstVisibleElement": true, "elements": [{"class": "MenuButton", "title": "Close", $1},
            {"class": "MenuInventoryBox", "title": "Things", $1}, {"class": "MenuButton", "title": "Help", $1}]})",
                          size),
                   R"("inputMethod": "KeyboardOrController")",
                   {{"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                        {"id": 1, "label": "key", "carryOnStart": true}, {"id": 2, "label": "lamp", "carryOnStart": true}]})"}});
    Menu& menu = game.menu("Bag");
    menu.TurnOn(false);
    // The box holds the key in slot 0 and the lamp in slot 1, so this selects the lamp.
    menu.Select("Things", 1);
    // Waits before it looks, because the selection is corrected during the menu update and not
    // inside the call that removes something. With no selected element it gives "none" instead of
    // reading a null pointer.
    const auto selected = [&] {
        game.frames(2);
        const MenuElement* element = game.all().MouseOverMenuElement();
        return element ? element->title + " " + std::to_string(game.all().MouseOverElementSlot()) : "none";
    };
    EXPECT_EQ(selected(), "Things 1");
    // Taking the lamp leaves slot 0 in the same box. Taking the key empties the box, so "Help"
    // behind it is next. Once that is hidden nothing follows, and the selection goes back to
    // "Close".
    KickStarter::runtimeInventory().Remove(2);
    EXPECT_EQ(selected(), "Things 0");
    KickStarter::runtimeInventory().Remove(1);
    EXPECT_EQ(selected(), "Help 0");
    menu.GetElementWithName("Help")->setIsVisible(false);
    EXPECT_EQ(selected(), "Close 0");
}

// A cycle without options and a label for a variable that is not declared are told once, and the
// menu carries on.
TEST(MenuElements, WhatIsMissingIsntToldInEachFrame) {
    MenusGame game(
        R"({"class": "Menu", "title": "Desk", "elements": [{"class": "MenuCycle", "cycleType": "CustomScript"},
        {"class": "MenuLabel", "labelType": "GlobalVariable", "variableID": 99}]})");
    game.menu("Desk").TurnOn(false);
    game.frames(5);
    EXPECT_NE(game.said("Could not gather options"), "");
    EXPECT_NE(game.said("as it does not exist"), "");
    // Only what is said from here on counts, so 60 more frames must add nothing to the first
    // reports.
    game.messages.clear();
    game.frames(60);
    EXPECT_TRUE(game.messages.empty());
}

// The open page belongs to the document and not to the element that shows it. One document
// remembers its page and the other has just a single page.
TEST(MenuElements, JournalBeginsAnotherDocumentAtItsFirstPage) {
    MenusGame game(R"({"class": "Menu", "title": "Paper", "appearType": "OnViewDocument", "elements": [
        {"class": "MenuJournal", "title": "Text", "journalType": "DisplayActiveDocument"},
        {"class": "MenuJournal", "title": "Next", "journalType": "DisplayExistingJournal", "otherJournalTitle": "Text", "pageOffset": 1}]})",
                   "", {{"managers/inventory.json", R"({"class": "InventoryManager", "documents": [
        {"ID": 1, "title": "Diary", "rememberLastOpenPage": true, "pages": [{"text": "one"}, {"text": "two"}]},
        {"ID": 2, "title": "Letter", "pages": [{"text": "Dear Mara"}]}]})"}});
    auto& text = dynamic_cast<MenuJournal&>(*game.menu("Paper").GetElementWithName("Text"));
    // Opening a document is what brings the menu on, by its appear type. The frames let the
    // journal take over the pages.
    const auto open = [&](int document) {
        KickStarter::runtimeDocuments().OpenDocument(document);
        game.frames(3);
        return text.GetLabel(0, 0);
    };
    EXPECT_EQ(open(1), "one");
    EXPECT_EQ(game.menu("Paper").GetElementWithName("Next")->GetLabel(0, 0), "two");
    // Leaves the diary at index 1. Carried over to the letter, that index would lie behind its
    // only page, so the letter has to begin at 0.
    text.TurnPages(Vek_ShiftInventory::ShiftNext, 1, false);
    EXPECT_EQ(open(2), "Dear Mara");
    EXPECT_EQ(open(1), "two") << "this one remembers its page";
}

// Tries the same kind of typing in a linked text control and in a menu without a canvas, and what
// the return key does in each.
TEST(MenuElements, InputBoxTakesAllowedCharacters) {
    MenusGame game(
        R"({"class": "Menu", "title": "Form", "menuSource": "CanvasTemplate", "canvas": "controls", "elements": [
            {"class": "Vek.MenuInput", "title": "Name", "linkedUiID": 200, "characterLimit": 4, "linkedButton": "Sign"},
            {"class": "MenuButton", "title": "Sign", "buttonClickType": "TurnOffMenu"}]},
            {"class": "Menu", "title": "Plain", "elements": [{"class": "Vek.MenuInput", "title": "Number", "inputType": "NumbericOnly"}]})",
        "", {{"controls.json", controlsOf({"TextInput"})}});
    Menu& menu = game.menu("Form");
    menu.TurnOn(false);
    // The return key is held for a frame and then released, so that a press is seen once and the
    // next call can press it again.
    const auto type = [&](const std::string& text) {
        Engine::Input::feedText(text);
        game.frames();
        Engine::Input::feedKey("return", true);
        game.frames();
        Engine::Input::feedKey("return", false);
        game.frames(2);
    };
    auto& name = dynamic_cast<MenuInput&>(*menu.elements[0]);
    // A text set by code has to reach the linked control in the next update, and typing then goes
    // on behind it.
    name.SetLabel("M");
    game.frames();
    EXPECT_EQ(controlOf<Engine::TextInput>(menu).text, "M");
    name.ProcessClick(&menu, 0, MouseState::SingleClick);
    // The space is refused, otherwise it would use up the fourth place and the last letter would
    // not fit. "M" and "ara" fill the limit of 4, so nothing more goes in.
    type("ar a!");
    EXPECT_EQ(name.GetContents(), "Mara");
    EXPECT_TRUE(menu.IsOff()) << "the return key clicked the button";

    // The same in a menu that the framework draws itself.
    Menu& plain = game.menu("Plain");
    plain.TurnOn(false);
    plain.elements[0]->ProcessClick(&plain, 0, MouseState::SingleClick);
    // The box takes digits only, so the x is dropped and "25" remains. The return key ends the
    // input, which is why the 7 typed afterwards goes nowhere.
    type("2x5");
    type("7");
    EXPECT_EQ(plain.elements[0]->GetLabel(0, 0), "25");
}

// The given height of 7 pixels is too small for a line of text, so a label that adjusts itself has
// to grow, while one with autoAdjustHeight off keeps the 7.
TEST(MenuElements, LabelHeightFitsItsText) {
    const auto label = [](const std::string& title, const std::string& text, const std::string& more = "") {
        return filled(
            R"({"class": "MenuLabel", "title": "$1", "label": "$2", "sizeType": "AbsolutePixels",
                "slotSize": [200, 7], $3})",
            title, text, more);
    };
    MenusGame game(filled(R"({"class": "Menu", "title": "Note", "elements": [$1]})",
                          listed({label("One", "a"), label("Three", "a\\na\\na"),
                                  label("Given", "a", R"("autoAdjustHeight": false)")})));
    // Recalculating is enough to get the sizes. The menu is never turned on here.
    game.menu("Note").Recalculate();
    const auto height = [](const char* title) {
        return PlayerMenus::GetElementWithName("Note", title)->GetSlotRectRelative(0).height;
    };
    EXPECT_GT(height("One"), 7);
    // Here the escapes become real line breaks, so the text has three lines. One pixel of
    // tolerance allows for rounding.
    EXPECT_NEAR(height("Three"), 3 * height("One"), 1);
    EXPECT_EQ(height("Given"), 7);
}

// One row and three options allow the offsets 0 to 2. Turning the wheel in one go counts as one
// step, however many frames it takes.
TEST(MenuElements, MouseWheelScrollsAListByOneRow) {
    // The wheel has to be bound to the "Mouse ScrollWheel" action for its movement to arrive as
    // input.
    MenusGame game(talkMenu, "",
                   {{"rows.json", rowsOf(1)}, {"input/buttons.json", R"({"class": "InputMaps", "maps": [
                        {"controller": "Mouse", "bindings": [{"action": "Mouse ScrollWheel", "input": "wheel"}]}]})"}},
                   talk);
    KickStarter::playerInput()->activeConversation = Engine::Scenes::findObject("Talk")->get<Conversation>();
    game.frames(3);
    const MenuElement& list = *game.menu("Talk").elements[0];
    // Takes one wheel value per frame. A 0 feeds nothing but still runs a frame, and this pause
    // lets the next turn count as a new one.
    const auto turn = [&](const std::vector<float>& notches) {
        for (const float notch : notches) {
            if (notch != 0) Engine::Input::feedWheel({0, notch});
            game.frames();
        }
        return list.offset;
    };
    EXPECT_EQ(turn({-1, -1, -1, 0}), 1);  // however long it is held
    EXPECT_EQ(turn({-1, 0}), 2);
    EXPECT_EQ(turn({1, 0}), 1);
    // Thirty parts of -0.04 add up to -1.2 notches, enough for one row, from 1 to 2. Single parts
    // are too small to count alone, so they have to be summed up.
    EXPECT_EQ(turn(std::vector<float>(30, -0.04f)), 2) << "a touchpad turns it by parts of a notch";
}

// A load that fails must be visible in the list itself, and the mark goes away when the menu is
// opened again.
TEST(MenuElements, SavesListMarksSavesThatFailToLoad) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Load", "elements": [
        {"class": "MenuSavesList", "ID": 0, "title": "Saves", "saveListType": "Load"}]})");
    SaveSystem::SaveGame(2, true, "The last tram");
    game.frames(5);
    Menu& menu = game.menu("Load");
    menu.TurnOn(false);
    game.frames(2);
    MenuElement& list = *menu.elements[0];
    EXPECT_EQ(list.GetLabel(0, 0), "The last tram");
    const std::string file = KickStarter::saveSystem().foundSaveFiles.at(0).fileName;
    // Replaces the save with a single character. The temporary stream closes at the end of the
    // statement, so the content is on disk before the click tries to load it.
    std::ofstream(file) << "x";
    // The click counts as handled even though loading fails. The result shows in the label and in
    // the complaint, which names the file.
    EXPECT_TRUE(list.ProcessClick(&menu, 0, MouseState::SingleClick));
    EXPECT_EQ(list.GetLabel(0, 0), "This save can't be loaded");
    EXPECT_NE(game.complaints.back().find(file + ": it is damaged"), std::string::npos);
    menu.TurnOff(false);
    menu.TurnOn(false);
    EXPECT_EQ(list.GetLabel(0, 0), "The last tram");
    // The complaint was expected, so none is left when the game ends.
    game.complaints.clear();
}

// The three saves take the places 0, 1 and 2, but their IDs are 0, 1 and 12. Only the one in the
// middle is the player's own and may be overwritten.
TEST(MenuElements, SavesListDoesNotOverwriteAutomaticSaves) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Save", "elements": [
        {"class": "MenuSavesList", "ID": 0, "title": "Saves"}]})");
    for (const int slot : {0, 1, 12}) SaveSystem::SaveGame(slot, true, std::to_string(slot));
    game.frames(5);
    Menu& menu = game.menu("Save");
    menu.TurnOn(false);
    game.frames(2);
    const auto isTaken = [&](int slot) {
        return menu.elements[0]->ProcessClick(&menu, slot, MouseState::SingleClick);
    };
    // The refused clicks come first, as the accepted one starts a save and could change the list.
    EXPECT_FALSE(isTaken(0));
    EXPECT_FALSE(isTaken(2)) << "how an episode began";
    EXPECT_TRUE(isTaken(1));
}

// The slot has its own object for the question, with a label inside. The question appears there,
// and the label of the save keeps its text.
TEST(MenuElements, SavesListAsksBesideASingleLabel) {
    MenusGame game(
        R"({"class": "Menu", "id": 3, "title": "Save", "menuSource": "CanvasTemplate", "canvas": "slots", "rectTransformID": 103,
            "elements": [{"class": "MenuSavesList", "title": "Saves", "linkedUiID": 103, "overwriteText": "Replace it?"}]})",
        "",
        {{"slots.json",
          R"({"class": "Template", "object": {"name": "Slots", "components": [{"class": "Canvas"}], "children": [
            {"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 103}], "children": [
                {"name": "Slot", "components": [{"class": "Image"}, {"class": "Button"}], "children": [
                    {"name": "Text", "components": [{"class": "Label"}]},
                    {"name": "Asked", "active": false, "children": [{"name": "Question", "components": [{"class": "Label"}]}]}
                ]}]}]}})"}});
    SaveSystem::SaveGame(1, true, "The last tram");
    game.frames(5);
    Menu& menu = game.menu("Save");
    menu.TurnOn(false);
    game.frames(2);
    menu.elements[0]->ProcessClick(&menu, 0, MouseState::SingleClick);
    game.frames(2);
    std::vector<std::string> texts;
    // The object with the question is inactive in the template, so the second text is found only
    // after the click has activated it.
    for (const auto* label : menu.runtimeCanvas->object().getAllBelow<Engine::Label>())
        texts.push_back(label->text);
    EXPECT_EQ(texts, (std::vector<std::string>{"The last tram", "Replace it?"}));
    // Scrolling away and back withdraws the question. Otherwise the next click on this slot would
    // overwrite the save without asking anew.
    menu.elements[0]->Shift(Vek_ShiftInventory::ShiftNext, 1);
    game.seconds(0.6f);
    menu.elements[0]->Shift(Vek_ShiftInventory::ShiftPrevious, 1);
    game.frames(2);
    texts.clear();
    for (const auto* label : menu.runtimeCanvas->object().getAllBelow<Engine::Label>())
        texts.push_back(label->text);
    EXPECT_EQ(texts, std::vector<std::string>{"The last tram"}) << "the question has been scrolled away";
}

// A pending question has to follow its save when the list changes order. If it stayed with the
// slot, the second click would overwrite a save the player was never asked about.
TEST(MenuElements, SavesListAsksAboutASaveAndNotItsPlace) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Save", "elements": [{"class": "MenuSavesList",
        "title": "Saves", "newestFirst": true, "overwriteText": "Replace it?"}]})",
                   R"("maxSaves": 9)");
    for (const int slot : {1, 2}) SaveSystem::SaveGame(slot, true, std::to_string(slot));
    game.frames(5);
    Menu& menu = game.menu("Save");
    menu.TurnOn(false);
    game.frames(2);
    MenuElement& list = *menu.elements[0];
    // One entry stands ahead of the saves and the newest comes first, so slot 1 is save 2 and slot
    // 2 is save 1, which the question is about.
    list.ProcessClick(&menu, 2, MouseState::SingleClick);
    EXPECT_EQ(list.GetLabel(2, 0), "Replace it?");
    // The new save pushes the others down by one: save 2 is now in slot 2, and save 1 with its
    // question in slot 3.
    SaveSystem::SaveGame(3, true, "3");  // another device can send one, too
    game.frames(5);
    EXPECT_EQ(list.GetLabel(2, 0), "2");
    EXPECT_EQ(list.GetLabel(3, 0), "Replace it?");
    // This click meets save 2 for the first time, so it only asks. The question moves there and
    // save 1 gets its label back.
    list.ProcessClick(&menu, 2, MouseState::SingleClick);
    game.frames(5);
    EXPECT_EQ(list.GetLabel(2, 0), "Replace it?");
    EXPECT_EQ(list.GetLabel(3, 0), "1");
}

/// When the player saves, an autosave may still be on its way to a slow disk.
TEST(MenuElements, SavesListMarksThePlayersSaveAsTheNewOne) {
    // With threaded saving, the click below happens while the autosave may be unfinished. There is
    // one slot, and its "New" object is the mark.
    MenusGame game(
        R"({"class": "Menu", "id": 3, "title": "Save", "menuSource": "CanvasTemplate", "canvas": "slots", "rectTransformID": 103,
            "elements": [{"class": "MenuSavesList", "title": "Saves", "linkedUiID": 103, "onlyOverwritable": true}]})",
        R"("saveWithThreading": true)",
        {{"slots.json",
          R"({"class": "Template", "object": {"name": "Slots", "components": [{"class": "Canvas"}], "children": [
            {"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 103}], "children": [
                {"name": "Slot", "components": [{"class": "Image"}, {"class": "Button"}], "children": [
                    {"name": "Text", "components": [{"class": "Label"}]}, {"name": "New"}]}]}]}})"}});
    Menu& menu = game.menu("Save");
    menu.TurnOn(false);
    game.frames(2);
    // No frame passes between the autosave and the click, so both saves are under way together and
    // either could be finished first.
    SaveSystem::SaveAutoSave();
    EXPECT_TRUE(menu.elements[0]->ProcessClick(&menu, 0, MouseState::SingleClick));
    game.frames(20);
    std::string marked;
    // A label and its mark are children of the same slot, so the mark is found through the label's
    // parent. Every slot with a text needs a "New" object, as the result of find is dereferenced.
    for (const auto* label : menu.runtimeCanvas->object().getAllBelow<Engine::Label>())
        if (label->object().parent()->find("New")->isActive()) marked += label->text + ";";
    EXPECT_TRUE(marked.starts_with("Save 1")) << marked;
}

// The order on screen differs from the order of the IDs, so clicks and actions that name a place
// must use the order on screen.
TEST(MenuElements, SavesListCanBeginWithTheNewest) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Save", "elements": [
        {"class": "MenuSavesList", "ID": 0, "title": "Saves", "onlyOverwritable": true, "newestFirst": true}]},
        {"class": "Menu", "id": 4, "title": "Load", "elements": [
        {"class": "MenuSavesList", "ID": 0, "title": "Saves", "saveListType": "Load", "newestFirst": true}]})",
                   R"("maxSaves": 9)");
    for (const int slot : {0, 1, 2, 12}) SaveSystem::SaveGame(slot, true, std::to_string(slot));
    game.frames(5);
    // Goes through all entries and not just the visible ones. It works on menus that have never
    // been turned on, which the first two checks rely on.
    const auto labels = [&](const char* menu) {
        std::vector<std::string> all;
        auto& list = dynamic_cast<MenuSlots&>(*game.menu(menu).elements[0]);
        for (int i = 0; i < list.MaxSlotsForOffset(); ++i) all.push_back(list.GetLabel(i, 0));
        return all;
    };
    using Labels = std::vector<std::string>;
    // The autosave 0 and the episode start 12 cannot be overwritten, so this list drops them and
    // puts the entry for a new save first. The loading list keeps both, with the autosave at the
    // top.
    EXPECT_EQ(labels("Save"), (Labels{"New save", "2", "1"}));
    EXPECT_EQ(labels("Load"), (Labels{"0", "2", "1", "12"})) << "the start of an episode comes last";

    Menu& menu = game.menu("Save");
    menu.TurnOn(false);
    game.frames(2);
    // Slot 0 is the entry for a new save, so this adds one and the list grows from three to four
    // entries.
    menu.elements[0]->ProcessClick(&menu, 0, MouseState::SingleClick);
    game.frames(5);
    EXPECT_EQ(labels("Save").size(), 4u);
    // The save just made stands at index 1 of the loading list, behind the autosave. So index 2,
    // which was save 1 before, is now save 2.
    ActionManageSaves::CreateNew_DeleteSave("Load", "Saves", 2)->Run();
    EXPECT_FALSE(std::ranges::count(labels("Load"), "2")) << "the third in the list, not the third that was found";
    // Four saves are left, so index 7 matches none of them and is used as the ID of a new save.
    // The second run follows before any frame has passed and must not disturb the first.
    const auto saving = ActionSaveHandle::CreateNew_SaveInSlot("Load", "Saves", 7);  // behind the last one
    saving->Run();
    saving->Run();
    game.frames(5);
    EXPECT_TRUE(KickStarter::saveSystem().GetSaveFile(7));
}

TEST(MenuElements, ProfilesListSwitchesToTheClickedProfile) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Players", "elements": [
        {"class": "MenuProfilesList", "ID": 0, "title": "All"}]})",
                   R"("useProfiles": true)");
    const int ida = Options::CreateProfile("Ida");
    // Starts from profile 0, so that only the click can make the new profile the active one.
    EXPECT_TRUE(Options::SwitchProfileID(0));
    Menu& menu = game.menu("Players");
    menu.TurnOn(false);
    game.frames(2);
    MenuElement& list = *menu.elements[0];
    EXPECT_EQ(list.GetLabel(1, 0), "Ida");
    EXPECT_FALSE(list.ProcessClick(&menu, 2, MouseState::SingleClick)) << "there is no third";
    EXPECT_TRUE(list.ProcessClick(&menu, 1, MouseState::SingleClick));
    EXPECT_EQ(Options::GetActiveProfileID(), ida);
}

// When a list leaves profiles out, its slots no longer match the profile numbers. Clicking the
// last slot shows whether it is still led to the right profile.
TEST(MenuElements, ProfilesListCanLeaveSomeOut) {
    const struct {
        const char* options;
        std::vector<std::string> names;
        const char* clicked;  // the last one
    } cases[] = {
        {"", {"Profile 1", "Ida", "Jon"}, "Jon"},
        {R"("showActive": false)", {"Profile 1", "Jon"}, "Jon"},
        {R"("fixedOption": true, "optionToShow": 0)", {"Profile 1"}, "Profile 1"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options);
        MenusGame game(filled(R"({"class": "Menu", "title": "Players", "elements": [
            {"class": "MenuProfilesList", "title": "Others", $1}]})",
                              one.options),
                       R"("useProfiles": true)");
        const int ida = Options::CreateProfile("Ida");
        Options::CreateProfile("Jon");
        // Makes the profile in the middle the active one. Hidden by showActive, it leaves two
        // slots, and slot 1 then has to mean the third profile.
        Options::SwitchProfileID(ida);
        Menu& menu = game.menu("Players");
        menu.TurnOn(false);
        MenuElement& list = *menu.elements[0];
        std::vector<std::string> names;
        for (int slot = 0; slot < list.numSlots; ++slot) names.push_back(list.GetLabel(slot, 0));
        EXPECT_EQ(names, one.names);
        // The last slot is 2, 1 or 0 in the three cases, and in the first two it has to lead to
        // the same profile.
        list.ProcessClick(&menu, list.numSlots - 1, MouseState::SingleClick);
        EXPECT_EQ(Options::GetProfileName(), one.clicked);
    }
}

// Like the options, variables are followed in both directions, here with a range that does not
// begin at 0.
TEST(MenuElements, ControlsShowAndSetVariables) {
    MenusGame game(
        R"({"class": "Menu", "title": "Lamp", "menuSource": "CanvasTemplate", "canvas": "controls", "elements": [
            {"class": "MenuSlider", "title": "Light", "linkedUiID": 200, "sliderType": "FloatVariable", "varID": 1,
             "minValue": 10, "maxValue": 20, "numberOfSteps": 5},
            {"class": "MenuToggle", "title": "Lamp", "linkedUiID": 201, "label": "Lamp", "toggleType": "Variable",
             "varID": 2, "onText": "lit", "offText": "dark"}]})",
        "",
        {{"controls.json", controlsOf({"Slider", "Toggle"})},
         {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                        {"id": 1, "label": "Light", "type": "Float", "floatVal": 12}, {"id": 2, "label": "Lit", "val": 1}]})"}});
    Menu& menu = game.menu("Lamp");
    menu.TurnOn(false);
    game.frames(2);
    auto& slider = controlOf<Engine::Slider>(menu);
    auto& toggle = controlOf<Engine::Toggle>(menu);
    // Five steps over 10 to 20 are 2 each, so 12 is step 1. In the other direction step 4 is 10 +
    // 4 * 2 = 18.
    EXPECT_EQ(slider.value, 1) << "the first of five steps";
    EXPECT_EQ(toggle.object().getBelow<Engine::Label>()->text, "Lamp : lit");
    slider.change(4);
    toggle.change(false);
    game.frames(2);
    EXPECT_EQ(GlobalVariables::GetFloatValue(1), 18);
    EXPECT_FALSE(GlobalVariables::GetBooleanValue(2));
    EXPECT_EQ(toggle.object().getBelow<Engine::Label>()->text, "Lamp : dark");

    // A list changes them while the menu is on.
    GlobalVariables::SetFloatValue(1, 14);
    // The toggle was switched off above, so it has to take over this change first. Only then is
    // the next change(false) a real one that must be written to the variable again.
    GlobalVariables::SetBooleanValue(2, true);
    game.frames(2);
    // (14 - 10) / 2 gives step 2.
    EXPECT_EQ(slider.value, 2);
    toggle.change(false);
    game.frames(2);
    EXPECT_FALSE(GlobalVariables::GetBooleanValue(2));
}

// The link works both ways: the object's text follows the label of the element, and using the
// object clicks the element.
TEST(MenuElements, SceneObjectCanActAsAMenuElement) {
    MenusGame game(R"({"class": "Menu", "id": 3, "title": "Desk", "appearType": "DuringGameplay", "elements": [
        {"class": "MenuButton", "ID": 0, "title": "Ring", "label": "Ring [token:1]"}]})",
                   "", {}, R"({"name": "Bell", "components": [{"class": "SceneLabel"},
        {"class": "MenuLink", "menuName": "Desk", "elementName": "Ring", "setTextLabels": true}]})");
    KickStarter::runtimeVariables().SetCustomToken(1, "me");
    // Names are appended and not assigned, so a click reported twice would show up as a doubled
    // text.
    std::string clicked;
    const int listener = EventManager::OnMenuElementClick.add(
        [&](Menu* menu, MenuElement* element, int, int) { clicked += menu->title + " " + element->title; });
    // The menu comes on by itself during gameplay, and the link needs some frames to take over the
    // label, in which the token has been replaced by "me".
    game.frames(10);
    Engine::SceneObject& bell = *Engine::Scenes::findObject("Bell");
    EXPECT_EQ(bell.get<Engine::SceneLabel>()->text, "Ring me");
    bell.get<MenuLink>()->Interact();
    game.frames(2);
    EXPECT_EQ(clicked, "Desk Ring");
    EventManager::OnMenuElementClick.remove(listener);
}
