#include <random>

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/ui/EventSystem.h"
#include "game/HudGame.h"
#include "game/ScreenInputsGame.h"
#include "game/data/Variables.h"
#include "game/options/OptionsInput.h"
#include "game/options/OptionsManager.h"
#include "game/options/OptionsTab.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "game/settings/SettingManager.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Qarn::SafeAreas::SafeAreaFillerFeature;
using Vek::GlobalVariables;

namespace {

constexpr int messageSpeed = 68;
constexpr int vibrationStrength = 70;

/// The case's own options, on a display of 2400 by 1080.
class OptionsGame : public ScreenInputsGame {
public:
    explicit OptionsGame(float secondsALetter = 0.03f)
        : ScreenInputsGame(
              R"({"class": "Menu", "title": "Options_InGame_Mobile", "menuSource": "CanvasTemplate", "canvas": "menus/options",
                "rectTransformID": 18200, "uiTransitionType": "CanvasGroupFade", "fadeSpeed": 0.2, "elements": [
                {"class": "MenuButton", "title": "Language back", "linkedUiID": 18210, "label": "", "buttonClickType": "CustomScript"},
                {"class": "MenuCycle", "title": "Language", "linkedUiID": 18211, "cycleType": "CustomScript", "label": "", "labelSuffix": "", "optionsArray": [""]},
                {"class": "MenuButton", "title": "Language on", "linkedUiID": 18212, "label": "", "buttonClickType": "CustomScript"},
                {"class": "MenuButton", "title": "Go on", "linkedUiID": 18221, "label": "Go on", "doFade": true}]},
                {"class": "Menu", "id": 1, "title": "UnsavedAtEnd", "menuSource": "CanvasTemplate", "canvas": "menus/unsaved",
                "rectTransformID": 19410, "appearType": "Manual", "elements": [
                {"class": "MenuButton", "title": "Stay", "linkedUiID": 19413, "label": "Stay"}]},
                {"class": "Menu", "id": 2, "title": "Resque", "menuSource": "CanvasTemplate", "canvas": "menus/resque",
                "rectTransformID": 18300, "appearType": "Manual", "pauseWhenEnabled": true},
                {"class": "Menu", "id": 3, "title": "Pause", "menuSource": "CanvasTemplate", "canvas": "menus/unsaved",
                "rectTransformID": 19410, "appearType": "Manual", "pauseWhenEnabled": true})",
              "", files(secondsALetter)) {
        Screen::setSize(2400, 1080);
    }
    ~OptionsGame() { Screen::setFullScreen(false); }

    void open() {
        menu("Options_InGame_Mobile").TurnOn();
        seconds(0.5f);
    }
    void enterRowWithTwoChoices() {
        open();
        tap("Options/All/Tabs/Play");
        for (const char* key : {"down", "down", "down", "return"}) press(key);
    }
    void press(std::string_view key) {  // and wait until the next key is accepted
        ScreenInputsGame::press(key);
        seconds(0.4f);
    }
    void tap(std::string_view path) {
        ScreenInputsGame::tap(Look::placeOnScreen(*Scenes::findObject(path)).value());
        frames(2);
    }
    OptionsManager& manager() { return the<OptionsManager>("Options"); }
    static std::string selected() {
        return ScreenInputsGame::selected().substr(std::string("Options/All/").size());
    }
    std::string language() { return the<Label>("Language/Content/Steps/Value/Text").text; }
    bool isGrey(const std::string& row) { return Scenes::findObject(row + "/Cover") != nullptr; }
    /// From the middle of the frame to that of the selected control, in pixels.
    static float distanceOfFrame() {
        const auto middle = [](const SceneObject& object) { return Look::placeOnScreen(object).value(); };
        return glm::length(middle(*Scenes::findObject("Options/All/Frame")) -
                           middle(*EventSystem::current()->selected()));
    }

private:
    static Content files(float secondsALetter) {
        Content content{
            {"managers/variables.json", filled(R"({"class": "VariablesManager", "vars": [
                {"id": 54, "type": "Integer"}, {"id": 65, "type": "Boolean", "label": "IsPlayerRun"},
                {"id": 70, "type": "Float", "label": "VibrationStrength", "floatVal": 1, "link": "CustomScript"},
                {"id": 68, "type": "Float", "label": "MessageSpeed", "floatVal": $1}]})",
                                               secondsALetter)},
            {"managers/speech.json",
             R"({"class": "SpeechManager", "languages": [{"name": "0"}, {"name": "1"}, {"name": "2"}, {"name": "3"},
                {"name": "4"}, {"name": "5", "isRightToLeft": true}, {"name": "6"}, {"name": "7", "isDisabled": true}, {"name": "8"},
                {"name": "9"}, {"name": "10"}, {"name": "11"}, {"name": "12"}]})"},
            {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
            {"menus/options.json", fileOfTheCase("menus/options.json")},
            {"menus/resque.json", fileOfTheCase("menus/resque.json")},
            {"menus/unsaved.json", fileOfTheCase("menus/unsaved.json")}};
        for (const char* folder : {"menus/options", "animations/options", "controls", "pictures/ui", "sounds"})
            for (auto& file : folderOfTheCase(folder)) content.push_back(std::move(file));
        return content;
    }
};

}

TEST(Options, SavesASliderOnceItStopsMoving) {
    OptionsGame game;
    SettingManager::OnAfterSceneLoadRuntimeMethod();
    game.open();
    int stored = 0;
    Vek::EventManager::OnUploadVariable.add(&game.manager(), [&](Vek::GVar*, Vek::Variables*) { ++stored; });
    auto& slider = game.the<Slider>("Vibration/Content/Slider");
    for (const float value : {0.8f, 0.6f, 0.4f}) {
        slider.change(value);
        game.seconds(0.1f);
        EXPECT_NEAR(GlobalVariables::GetFloatValue(vibrationStrength), value, 1e-5);
        EXPECT_EQ(stored, 0);
    }
    game.seconds(0.5f);
    EXPECT_EQ(stored, 1);
    slider.change(0.2f);
    game.menu("Options_InGame_Mobile").TurnOff();
    EXPECT_EQ(stored, 2);  // also saved when the player leaves at once
    EXPECT_FALSE(SettingManager::s_Instance()->isLibraryDataDirty()) << "the game may end before it saves";
}

TEST(Options, FrameFollowsTheSelectionByKeys) {
    OptionsGame game;
    game.open();
    EXPECT_FALSE(Scenes::findObject("Options/All/Frame"));  // opened by touch
    game.press("down");
    EXPECT_EQ(game.selected(), "Panel/Sound/Music/Name");
    EXPECT_LT(game.distanceOfFrame(), 1);
    game.hold("down");
    game.frames();
    EXPECT_GT(game.distanceOfFrame(), 1);  // still moving
    game.hold("down", false);
    game.seconds(0.1f);
    EXPECT_EQ(game.selected(), "Panel/Sound/Sounds/Name");
    EXPECT_LT(game.distanceOfFrame(), 1);
    Transform& row = EventSystem::current()->selected()->parent()->transform();
    row.setLocalPosition(row.localPosition() + Vector3(0, 40, 0));
    game.seconds(0.1f);
    EXPECT_LT(game.distanceOfFrame(), 1);
}

/// Such a canvas has a position and size in the world.
TEST(Options, FrameFollowsTheSelectionOnACanvasShownByACamera) {
    OptionsGame game;
    game.open();
    auto& camera = SceneObject::make("Other camera").add<Camera>();
    camera.transform().setPosition({500, 300, -20});
    auto& canvas = game.the<Canvas>("Options");
    canvas.mode = Canvas::Mode::Camera;
    canvas.camera = &camera;
    game.frames(2);
    game.press("down");
    game.press("down");
    EXPECT_EQ(game.selected(), "Panel/Sound/Sounds/Name");
    EXPECT_LT(game.distanceOfFrame(), 1);
}

TEST(Options, FrameDisappearsWithATouchAndReturnsOnTheVisibleTab) {
    OptionsGame game;
    game.open();
    game.press("down");
    game.tap("Options/All/Tabs/Play");
    game.seconds(0.2f);  // the page has appeared
    EXPECT_EQ(game.the<CanvasGroup>("Options/All/Frame").alpha, 0);
    EventSystem::current()->select(Scenes::findObject("Mara/Name"));
    game.frames(2);
    EXPECT_EQ(game.the<CanvasGroup>("Options/All/Frame").alpha, 0);
    game.hold("down");
    EXPECT_EQ(game.selected(), "Panel/Play/Language/Name");
    EXPECT_LT(game.distanceOfFrame(), 1);  // at once
}

TEST(Options, KeysEnterChangeAndLeaveARow) {
    OptionsGame game;
    game.open();
    game.tap("Options/All/Tabs/Play");
    game.press("down");
    game.press("right");  // changes it at once
    EXPECT_EQ(game.language(), "3");
    EXPECT_FALSE(game.manager().Submitted());
    game.press("left");
    EXPECT_EQ(game.language(), "0");
    game.press("return");
    EXPECT_EQ(game.selected(), "Panel/Play/Language/Content/Steps");
    EXPECT_TRUE(game.isGrey("Speed") && game.isGrey("GoOn"));
    EXPECT_FALSE(game.isGrey("Language"));
    game.press("right");
    EXPECT_EQ(game.language(), "3");
    game.press("e");  // tabs can't change meanwhile
    EXPECT_EQ(game.the<OptionsTab>("Options").currentIndex(), 1);
    game.press("escape");
    EXPECT_EQ(game.selected(), "Panel/Play/Language/Name");
    EXPECT_FALSE(game.isGrey("Speed"));
    EXPECT_EQ(Vek::Options::GetLanguage(), int(LocalizeLanguage::SimplifiedChinese));
}

TEST(Options, KeysMoveBetweenTwoChoices) {
    OptionsGame game;
    game.enterRowWithTwoChoices();
    EXPECT_EQ(game.selected(), "Panel/Play/Mara/Content/First");
    game.press("right");
    EXPECT_TRUE(IsSet("IsPlayerRun"));
    EXPECT_TRUE(game.the<Toggle>("Mara/Content/Second").isOn && !game.the<Toggle>("Mara/Content/First").isOn);
    game.press("right");
    EXPECT_EQ(game.selected(), "Panel/Play/Mara/Content/Second");  // there is no third
    game.press("escape");
    game.press("left");  // without entering the row
    EXPECT_FALSE(IsSet("IsPlayerRun"));
    EXPECT_EQ(game.selected(), "Panel/Play/Mara/Name");
}

/// Until then nothing shows what it would change.
TEST(Options, TheFirstKeyAfterATouchOnlyShowsWhereItIs) {
    for (const char* key : {"left", "right", "return"}) {
        OptionsGame game;
        game.open();
        game.tap("Options/All/Tabs/Play");
        game.press(key);
        EXPECT_EQ(game.selected(), "Panel/Play/Language/Name") << key;
        EXPECT_EQ(game.language(), "0") << key;
    }
}

/// After a touch the row is still entered, but doesn't look so.
TEST(Options, TheFirstKeyAfterATouchLeavesTheRow) {
    OptionsGame game;
    game.enterRowWithTwoChoices();
    game.tap("Options/All/Tabs/Play");
    EXPECT_TRUE(game.manager().Submitted());
    EXPECT_FALSE(game.isGrey("Speed"));
    game.press("down");
    EXPECT_FALSE(game.manager().Submitted());
}

TEST(Options, AQuestionInFrontKeepsItsKeysToItself) {
    OptionsGame game;
    game.open();
    game.press("down");
    game.menu("UnsavedAtEnd").TurnOn();
    game.seconds(0.5f);
    game.press("e");
    EXPECT_EQ(game.the<OptionsTab>("Options").currentIndex(), 0);
    game.press("escape");
    EXPECT_EQ(game.state("UnsavedAtEnd"), "off");
    EXPECT_EQ(game.state("Options_InGame_Mobile"), "on");
}

TEST(Options, SavedChaptersCanBeClosedTwiceInAPause) {
    OptionsGame game;
    game.menu("Pause").TurnOn();
    for (int round = 0; round < 2; ++round) {
        game.menu("Resque").TurnOn();
        game.seconds(1);
        game.press("escape");
        game.seconds(1);
        EXPECT_EQ(game.state("Resque"), "off") << round;
        EXPECT_EQ(Time::scale(), 0);
    }
    game.menu("Pause").TurnOff();
    game.frames(2);
}

TEST(Options, RowsKeepTheirLookWhileTheScreenFades) {
    OptionsGame game;
    game.enterRowWithTwoChoices();
    game.menu("Options_InGame_Mobile").TurnOff();
    game.manager().ToggleGrayOutElements(false);
    EXPECT_TRUE(game.isGrey("Speed"));
    game.seconds(0.3f);
    game.open();
    EXPECT_FALSE(game.isGrey("Speed"));
}

TEST(Options, RowsWorkAgainIfTheScreenComesBackWhileItFades) {
    OptionsGame game;
    game.enterRowWithTwoChoices();
    game.menu("Options_InGame_Mobile").TurnOff();
    game.frames(4);
    game.menu("Options_InGame_Mobile").TurnOn();
    game.seconds(1);
    game.press("escape");  // leaves the row
    EXPECT_EQ(game.state("Options_InGame_Mobile"), "on");
    EXPECT_FALSE(game.isGrey("Speed"));
}

TEST(Options, WhatIsPressedWaitsForTheTabThatOpens) {
    OptionsGame game;
    game.open();
    game.press("down");
    const auto& music = game.the<Slider>("Music/Content/Slider");
    const float loudness = music.value;
    const auto pressAtOnce = [&](const char* tab, const char* key) {
        game.ScreenInputsGame::press(tab);
        game.ScreenInputsGame::press(key);
        game.seconds(0.5f);
    };
    pressAtOnce("e", "right");
    EXPECT_EQ(game.language(), "3");
    EXPECT_EQ(music.value, loudness);
    for (int tab = 0; tab < 2; ++tab) game.press("e");
    EXPECT_EQ(game.selected(), "Panel/More/Licences/Button");
    bool isOpened = false;
    game.the<Button>("Licences/Button").onClick.add(&game.manager(), [&] { isOpened = true; });
    pressAtOnce("i", "return");
    EXPECT_FALSE(isOpened);
    EXPECT_TRUE(game.manager().Submitted());
    EXPECT_EQ(game.selected(), "Panel/Picture/Border/Content/Steps");
}

/// A second later, the rows must look as they can be used.
TEST(Options, CanBeUsedAsTheyLookWhateverIsPressed) {
    constexpr const char* keys[] = {"up", "down", "down", "left", "right", "return", "return", "escape", "i", "e"};
    constexpr const char* tabs[] = {"Options/All/Tabs/Sound", "Options/All/Tabs/Play", "Options/All/Tabs/Picture"};
    for (unsigned seed = 0; seed < 4; ++seed) {
        OptionsGame game;
        game.open();
        const Vek::Menu& menu = game.menu("Options_InGame_Mobile");
        std::mt19937 random(seed);
        for (int round = 0; round < 12; ++round) {
            std::string pressed;
            for (int step = 0; step < 6; ++step) {
                if (menu.IsOff()) game.open();
                const char* key = keys[random() % std::size(keys)];
                if (menu.IsOn() && random() % 24 == 0)
                    game.tap(tabs[random() % std::size(tabs)]);
                else
                    game.ScreenInputsGame::press(key);
                pressed += std::string(" ") + key;
                if (random() % 3 == 0) game.frames(int(random() % 12));
            }
            game.seconds(1);
            if (menu.IsOff()) game.open();
            const bool isByKeys = !InputSourceSeeker::DuringPointerInput();
            ASSERT_EQ(game.isGrey("GoOn"), isByKeys && game.manager().Submitted()) << pressed;
            ASSERT_TRUE(!isByKeys || EventSystem::current()->selected()) << pressed;
        }
    }
}

TEST(Options, ListsEnabledLanguagesInOrder) {
    OptionsGame game;
    game.open();
    game.tap("Options/All/Tabs/Play");
    game.seconds(0.2f);
    std::string order;
    for (int step = 0; step < 12; ++step) {
        game.tap("Language/Content/Steps/Later");
        if (Vek::Options::GetLanguage() == int(LocalizeLanguage::Arabic)) {  // right-to-left text has its own label
            EXPECT_FALSE(Scenes::findObject("Language/Content/Steps/Value/Text"));
            order += game.the<Label>("Language/Content/Steps/Value/Arabic").text + " ";
        } else {
            order += game.language() + " ";
        }
    }
    EXPECT_EQ(order, "3 4 2 1 6 8 12 11 10 9 5 0 ");
    game.tap("Language/Content/Steps/Earlier");
    EXPECT_EQ(Vek::Options::GetLanguage(), int(LocalizeLanguage::Arabic));
}

TEST(Options, ShowsTheNearestTextSpeedAndItsSample) {
    constexpr std::pair<float, int> cases[] = {{0.045f, 1}, {1, 0}, {0, 4}};
    for (const auto& [speed, position] : cases) {
        OptionsGame game(speed);
        game.open();
        game.tap("Options/All/Tabs/Play");
        EXPECT_EQ(game.the<Slider>("Speed/Content/Slider").value, float(position)) << speed;
    }
    OptionsGame game;
    game.open();
    game.tap("Options/All/Tabs/Play");
    Time::setScale(0);  // the game is paused
    game.the<Slider>("Speed/Content/Slider").change(1);
    EXPECT_FLOAT_EQ(GlobalVariables::GetFloatValue(messageSpeed), 0.05f);
    game.seconds(0.25f);
    EXPECT_NEAR(game.the<Label>("Sample/Words/Text").shown, 6, 1);
    Time::setScale(1);
}

TEST(Options, RowsShowWhatWasSetElsewhere) {
    OptionsGame game;
    game.open();
    game.menu("Options_InGame_Mobile").TurnOff();
    game.seconds(1);
    SetFlag("IsPlayerRun", true);
    GlobalVariables::SetFloatValue(messageSpeed, 0.09f, true);
    GlobalVariables::SetFloatValue(vibrationStrength, 0.2f, true);
    game.open();
    EXPECT_EQ(game.the<Slider>("Vibration/Content/Slider").value, 0.2f);
    game.tap("Options/All/Tabs/Play");
    EXPECT_TRUE(game.the<Toggle>("Mara/Content/Second").isOn);
    EXPECT_EQ(game.the<Slider>("Speed/Content/Slider").value, 0);
    game.tap("Options/All/Tabs/Picture");
    Screen::setSize(1600, 900);  // at its edge
    game.frames();
    EXPECT_EQ(game.the<Label>("Size/Content/Steps/Value/Text").text, "1600x900");
    game.the<OptionsElement>("Size").ChangePrevNext(true);
    EXPECT_EQ(Screen::width(), 1920);
}

TEST(Options, DoesNotRepeatThatABorderHasNoName) {
    SafeAreaFillerFeature border;
    border.settings.passList.resize(1);
    border.settings.passList[0].visible = true;
    border.settings.passList[0].lineId = 999;
    SafeAreaFillerFeature::lastCreated_g = &border;
    OptionsGame game;
    Vek::KickStarter::runtimeLanguages().LoadAssetBundle(0);
    game.open();
    EXPECT_EQ(std::ranges::count(game.complaints, "No translation for line ID 999 could be found"), 1);
}

TEST(Options, OffersWindowSizesThatFitTheDisplay) {
    OptionsGame game;
    game.open();
    game.tap("Options/All/Tabs/Picture");
    const auto size = [&] { return game.the<Label>("Size/Content/Steps/Value/Text").text; };
    EXPECT_EQ(size(), "2400x1080");
    game.press("down");
    game.press("down");
    game.press("down");
    game.press("return");
    game.press("left");
    EXPECT_EQ(size(), "1600x900");
    EXPECT_EQ(Screen::width(), 1600);
    game.press("right");
    EXPECT_EQ(size(), "1920x1080");
    game.press("right");
    EXPECT_EQ(size(), "960x540");
    game.press("return");

    Screen::setSize(2400, 1080);  // simulates the display
    game.tap("Screen/Content/First");
    EXPECT_TRUE(Screen::isFullScreen());
    EXPECT_EQ(size(), "1920x1080");
    game.tap("Screen/Content/Second");
    EXPECT_FALSE(Screen::isFullScreen());
    EXPECT_EQ(size(), "2400x1080");  // the window's own
}

/// A phone, for example, has no window to choose the size of.
TEST(Options, KeysBeginWithTheFirstRowThatIsThere) {
    OptionsGame game;
    game.open();
    game.tap("Options/All/Tabs/Play");
    const Selectable& hidden = *game.the<OptionsInput>("Options").firstFrameSelectables[1];
    const std::string next = hidden.navigation.down->object().path();
    hidden.object().parent()->setActive(false);
    game.press("left");
    EXPECT_EQ("Options/All/" + game.selected(), next);
}

TEST(Options, ATabMayHaveNoRows) {
    OptionsGame game;
    game.open();
    auto& input = game.the<OptionsInput>("Options");
    Selectable* first = nullptr;
    for (Selectable* row = input.lastFrameSelectables[0]; row; row = row->navigation.up) {
        row->object().parent()->setActive(false);
        first = row;
    }
    first->navigation.up = input.lastFrameSelectables[0];  // the way leads round
    input.OnTabChange();
    EXPECT_FALSE(input.exitSelectables.front()->navigation.up);
}

/// Only the first object of a name counts, even if it has no list.
TEST(Options, TellsIfAButtonFindsNoList) {
    for (const bool isHidden : {false, true}) {
        HudGame game(filled(R"({"name": "$1", "components": [{"class": "SpriteRenderer"}]},
            {"name": "Lists", "children": [{"name": "Reset", "components": [{"class": "Interaction", "actionListType": "RunInBackground",
                "actions": [{"class": "ActionPauseCustom"}]}]}]},
            {"name": "Page", "components": [{"class": "Canvas"}, {"class": "OptionsManager", "resetOption": "Page/Row"}], "children": [
                {"name": "Row", "components": [{"class": "Image"}, {"class": "Button"}, {"class": "OptionsElement", "elementHeaderButton": "Page/Row"}]}]})",
                            isHidden ? "Reset" : "Lettering"));
        int runs = 0;
        Vek::EventManager::OnBeginActionList.add(&game.the<Button>("Page/Row"), [&](auto...) { ++runs; });
        game.complaints.clear();
        game.the<Button>("Page/Row").click();
        EXPECT_EQ(runs, isHidden ? 0 : 1);
        EXPECT_EQ(game.complaints.empty(), !isHidden);
    }
}

TEST(Options, TabsStopAtEndsAndIgnoreDoublePresses) {
    OptionsGame game;
    game.open();
    auto& tabs = game.the<OptionsTab>("Options");
    game.press("i");
    EXPECT_EQ(tabs.currentIndex(), 0);
    for (int step = 0; step < 5; ++step) game.press("e");
    EXPECT_EQ(tabs.currentIndex(), 3);
    EXPECT_EQ(game.selected(), "Panel/More/Licences/Button");
    game.ScreenInputsGame::press("i");
    game.ScreenInputsGame::press("i");
    game.seconds(0.4f);
    EXPECT_EQ(tabs.currentIndex(), 2);
    EXPECT_EQ(game.selected(), "Panel/Picture/Border/Name");

    // The close button is below all tabs. Moving up from there leads to the visible tab.
    for (int step = 0; step < 3; ++step) game.press("down");
    EXPECT_EQ(game.selected(), "GoOn/Button");
    game.press("up");
    EXPECT_EQ(game.selected(), "Panel/Picture/Size/Name");

    // Change the tab by touch, then continue with keys: the focus must be on something visible.
    game.tap("Options/All/Tabs/Play");
    game.press("escape");
    game.open();
    EXPECT_EQ(game.selected(), "Panel/Play/Language/Name");
}
