#include "engine/ui/CanvasGroup.h"
#include "game/ScreenInputsGame.h"
#include "game/actions/OptionMenuActions.h"
#include "game/actions/SmallActions.h"
#include "game/finds/FindActions.h"
#include "game/finds/InGameCountUpManager.h"
#include "game/finds/ItemGetUIManage.h"
#include "game/hud/SceneTitleManager.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

constexpr int details = 34;  // a variable

/// The pop-ups with nothing but what they need, and things to find.
struct Finds : ScreenInputsGame {
    Finds()
        : ScreenInputsGame(
              menu("ItemGet", 0.1f) + menu("DocGet", 0) + menu("SceneTitle", 0.2f) + menu("Options_InGame", 0.1f) +
                  menu("Options_InGame_Mobile", 0.3f) +
                  menu("Options_Title_Mobile", 0).substr(0, menu("Options_Title_Mobile", 0).size() - 2),
              "",
              {{"ItemGet.json",
                canvas(
                    R"(, {"class": "ItemGetUIManage", "button": "Canvas/Edge", "canvasInfo": "Canvas/Full", "canvasEasy": "Canvas/Short",
                    "txtEasy": "Canvas/Short", "txtInfo": "Canvas/Full", "txtInfoUI": "Canvas/Words",
                    "imgInfo": "Canvas/Picture", "thingsBinID": 0})",
                    R"(, {"name": "Full", "components": [{"class": "Label"}, {"class": "CanvasGroup"}]},
                          {"name": "Short", "components": [{"class": "Label"}, {"class": "CanvasGroup"}]},
                          {"name": "Picture", "components": [{"class": "Image"}]},
                          {"name": "Words", "components": [{"class": "Label", "text": "from the menu"}]})")},
               {"dot.png", Bitmap{1, 1, {255, 255, 255, 255}}.png()},
               {"DocGet.json",
                canvas(
                    R"(, {"class": "DocGetUIManager", "_panel": "Canvas/Strip"})",
                    R"(, {"name": "Strip", "components": [{"class": "RectTransform", "anchoredPosition": [0, 200]}]})")},
               {"SceneTitle.json", canvas(R"(, {"class": "SceneTitleManager", "rtext": "Canvas/Title"})",
                                          R"(, {"name": "Title", "components": [{"class": "Label"}]})")},
               {"Options_InGame.json", canvas("", "")},
               {"Options_InGame_Mobile.json", canvas("", "")},
               {"Options_Title_Mobile.json", canvas("", "")},
               {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
               {"managers/variables.json",
                R"({"class": "VariablesManager", "vars": [{"id": 34, "type": "String", "textVal": "-"},
                    {"id": 3, "type": "String"}, {"id": 4, "type": "Float", "floatVal": 0.5},
                    {"id": 6, "type": "Integer", "label": "QuestID", "val": 1}, {"id": 61, "type": "Integer", "label": "LastQuestCount"},
                    {"id": 62, "type": "Integer", "label": "LastQuestID", "val": 1}]})"},
               {"managers/inventory.json",
                R"({"class": "InventoryManager", "objectives": [{"ID": 1, "title": "Stop"}], "invVars": [
                    {"id": 2, "type": "Integer", "label": "quest"}, {"id": 11, "type": "Boolean", "label": "counts"},
                    {"id": 21, "type": "Boolean", "label": "popUp"}, {"id": 24, "type": "Boolean", "label": "shortPopUp"},
                    {"id": 25, "type": "Boolean", "label": "banner"}, {"id": 30, "type": "String", "label": "details"}], "items": [
                    {"id": 1, "label": "lamp", "tex": "dot", "binID": 0, "vars": {"quest": 1, "counts": true, "popUp": true, "details": "Out."}},
                    {"id": 2, "label": "ticket", "tex": "dot", "binID": 1, "vars": {"quest": 1, "counts": true, "popUp": true, "shortPopUp": true, "details": "Half."}},
                    {"id": 3, "label": "rubbing", "vars": {"quest": 1, "counts": true, "banner": true}},
                    {"id": 4, "label": "porter", "vars": {"quest": 998, "popUp": true, "banner": true}},
                    {"id": 5, "label": "token", "vars": {"quest": 1}}]})"}}) {}

    static std::string menu(const std::string& title, float fade) {
        return R"({"class": "Menu", "title": ")" + title + R"(", "menuSource": "CanvasTemplate", "canvas": ")" +
               title + R"(", "rectTransformID": 100, "uiTransitionType": "CanvasGroupFade", "fadeSpeed": )" +
               std::to_string(fade) + "}, ";
    }
    using ScreenInputsGame::menu;
    static std::string canvas(const std::string& components, const std::string& children) {
        return R"({"class": "Template", "object": {"name": "Canvas", "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"})" +
               components +
               R"(], "children": [{"name": "Edge", "components": [{"class": "Image"}, {"class": "Button"}, {"class": "ConstantID", "constantID": 100}]})" +
               children + "]}}";
    }

    template <class Action>
    Vek::Cutscene& run(std::shared_ptr<Action> action) {
        auto& list = SceneObject::make("List").add<Vek::Cutscene>();
        list.actions = {action};
        list.Interact();
        return list;
    }
    Vek::Cutscene& take(int item) { return run(Vek::ActionInventoryCheckAdd::CreateNew_Add(item)); }
    bool isOn(const char* title) { return menu(title).IsEnabled(); }
    static std::string words() { return GlobalVariables::GetStringValue(details); }
};

template <class Action>
std::shared_ptr<Action> make(const std::function<void(Action&)>& set = {}) {
    auto made = std::make_shared<Action>();
    if (set) set(*made);
    return made;
}

}

TEST(ActionInventoryCheckAdd, ShowsAFindAsItsPropertiesSay) {
    const struct {
        int item;
        bool popsUp, hasBanner, beginsQuest;
        const char* details;
    } cases[] = {{1, true, false, true, "Out."},
                 {2, true, false, true, "-"},
                 {3, false, true, true, "-"},
                 {4, false, false, false, "-"},
                 {5, false, false, true, "-"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.item);
        Finds game;
        game.take(one.item);
        EXPECT_EQ(game.isOn("ItemGet"), one.popsUp);
        EXPECT_EQ(game.words(), one.details);
        EXPECT_EQ(Vek::KickStarter::runtimeInventory()->GetCount(one.item), 1);
        EXPECT_EQ(Vek::KickStarter::runtimeObjectives()->GetObjective(1) != nullptr, one.beginsQuest);
        game.frames(25);
        EXPECT_FALSE(game.isOn("DocGet"));
        game.frames(10);
        EXPECT_EQ(game.isOn("DocGet"), one.hasBanner);

        game.menu("ItemGet").TurnOff(false);
        game.frames(200);
        Vek::KickStarter::runtimeObjectives()->CancelObjective(1);
        game.take(one.item);  // held already: nothing at all
        game.frames(40);
        EXPECT_FALSE(game.isOn("ItemGet") || game.isOn("DocGet"));
        EXPECT_FALSE(Vek::KickStarter::runtimeObjectives()->GetObjective(1));
        EXPECT_EQ(Vek::KickStarter::runtimeInventory()->GetCount(one.item), 1);
        EXPECT_TRUE(game.complaints.empty()) << game.complaints.front();
    }
}

TEST(ItemGetUIManage, CanBeClosedOnceItStands) {
    Finds game;
    game.take(1);
    const auto alpha = [&](const char* form) { return game.the<CanvasGroup>(std::string("Canvas/") + form).alpha; };
    const auto close = [&] { game.the<Button>("Canvas/Edge").click(); };
    game.frames(20);
    close();
    EXPECT_GT(alpha("Full"), 0);
    EXPECT_EQ(game.the<Label>("Canvas/Full").text, "");
    game.frames(30);
    close();
    EXPECT_EQ(game.the<Label>("Canvas/Full").text, "from the menu");

    game.menu("ItemGet").TurnOff(false);
    game.frames(2);
    Vek::KickStarter::runtimeInventory()->Remove(1);
    game.take(1);
    game.frames(10);
    game.take(2);  // while the other one comes
    const auto& wait =
        game.run(make<Vek::ActionInventoryMenuWait>([](auto& action) { action.stringValue = "ItemGet"; }));
    game.frames(40);
    EXPECT_EQ(alpha("Full"), 0);
    EXPECT_EQ(alpha("Short"), 1);
    EXPECT_EQ(game.the<Label>("Canvas/Short").text, "Half.");
    close();
    EXPECT_TRUE(game.isOn("ItemGet"));
    game.frames(30);
    EXPECT_TRUE(wait.IsRunning());
    close();
    game.frames(10);
    EXPECT_FALSE(game.isOn("ItemGet"));
    EXPECT_FALSE(wait.IsRunning());
}

/// Nothing could be seen in it, and nothing close it.
TEST(ItemGetUIManage, StaysOffInAGameThatWasSavedWithIt) {
    Finds game;
    game.take(1);
    Vek::MainData saved;
    Vek::KickStarter::playerMenus()->SaveMainData(saved);
    game.menu("ItemGet").TurnOff(false);
    game.frames(2);
    Vek::KickStarter::playerMenus()->LoadMainData(saved);
    Vek::EventManager::OnFinishLoading.raise();
    EXPECT_FALSE(game.isOn("ItemGet"));
}

TEST(ItemGetUIManage, ShowsTheThingItself) {
    Finds game;
    const auto picture = [&]() -> Image& { return game.the<Image>("Canvas/Picture"); };
    game.take(1);
    ASSERT_TRUE(picture().stateSprite);
    EXPECT_TRUE(picture().stateSprite->texture);
    game.take(2);  // of another category
    EXPECT_FALSE(picture().stateSprite);
}

TEST(DocGetUIManager, TheStripComesAnewForEachFind) {
    Finds game;
    game.menu("DocGet").TurnOn();
    auto& banner = *Scenes::findFirst<DocGetUIManager>();
    const auto place = [&] { return banner._panel->anchoredPosition().y; };
    banner.SetCanvas(nullptr, ItemGetUIManage::UIType::Info);
    game.frames(60);
    EXPECT_EQ(place(), -14);
    banner.SetCanvas(nullptr, ItemGetUIManage::UIType::Info);
    game.frames(2);
    EXPECT_GT(place(), 150);
    game.frames(170);
    EXPECT_TRUE(game.isOn("DocGet"));
    game.frames(15);
    EXPECT_FALSE(game.isOn("DocGet"));
    EXPECT_EQ(place(), 200);
}

TEST(ActionSceneTitle, StaysForThreeSecondsAndASkipLeavesNone) {
    Finds game;
    const auto title = [] {
        return make<Vek::ActionSceneTitle>([](auto& action) { action.sceneTitle = "One lamp"; });
    };
    auto& list = game.run(title());
    game.frames(175);
    EXPECT_TRUE(game.isOn("SceneTitle"));
    EXPECT_EQ(game.the<Label>("Canvas/Title").text, "One lamp");
    game.frames(30);
    EXPECT_FALSE(game.isOn("SceneTitle"));
    EXPECT_FALSE(list.IsRunning());

    for (const int frames : {0, 60}) {
        auto& skipped = game.run(title());
        game.frames(frames);
        skipped.Skip();
        game.frames(3);
        EXPECT_FALSE(game.isOn("SceneTitle")) << frames;
    }
}

TEST(InGameCountUpManager, CountsWhatIsHeldAndFlashesForOneMore) {
    Finds game;
    game.take(2);
    auto& counter = SceneObject::make("Counter").add<InGameCountUpManager>();
    counter.object().setActive(false);
    for (const char* name : {"total_count", "current_count"})
        SceneObject::make(name, &counter.object()).add<Label>();
    counter.targetSize = 60;
    counter.originalSize = 40;
    counter.duration = 0.5f;
    const auto& total = *counter.object().find("total_count")->get<Label>();
    const auto& current = *counter.object().find("current_count")->get<Label>();
    const auto shown = [&] { return current.text + total.text; };
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "");  // one more than last time, so it waits a moment
    game.frames(14);
    EXPECT_EQ(shown(), "1/3");
    EXPECT_GT(current.size, 50);
    game.frames(40);
    EXPECT_EQ(current.size, 40);

    GlobalVariables::SetIntegerValue(61, 2);
    counter.object().setActive(false);
    game.take(3);
    game.take(5);  // doesn't count
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "2/3");
    GlobalVariables::SetIntegerValue(6, 7);  // which nobody has begun
    counter.object().setActive(false);
    counter.object().setActive(true);
    EXPECT_EQ(shown(), "0/0");
}

TEST(OptionActions, OpenTheOnesOfThisSceneAndCloseAll) {
    Finds game;
    using Vek::ActionOptionOpen;
    game.run(make<ActionOptionOpen>());
    EXPECT_TRUE(game.isOn("Options_InGame_Mobile"));
    EXPECT_FALSE(game.isOn("Options_Title_Mobile"));
    game.menu("Options_InGame").TurnOn(false);
    auto& closing =
        game.run(make<Vek::ActionOptionClose>([](auto& action) { action.doFade = action.willWait = true; }));
    game.frames(12);
    EXPECT_TRUE(closing.IsRunning());
    game.frames(12);
    EXPECT_FALSE(closing.IsRunning() || game.isOn("Options_InGame") || game.isOn("Options_InGame_Mobile"));
    EXPECT_TRUE(ActionOptionOpen::IsTitleOptionTitle("Options_Title_Switch"));
    EXPECT_FALSE(ActionOptionOpen::IsTitleOptionTitle("Options_InGame"));
    EXPECT_TRUE(ActionOptionOpen::IsAnyOptionTitle("Options_InGame_Switch"));
    EXPECT_FALSE(ActionOptionOpen::IsAnyOptionTitle("Options"));
}

TEST(SmallActions, WaitChooseAndCheck) {
    Finds game;
    auto& pause = game.run(make<Vek::ActionPauseCustom>([](auto& action) { action.variableID = 4; }));
    game.frames(25);
    EXPECT_TRUE(pause.IsRunning());
    game.frames(10);
    EXPECT_FALSE(pause.IsRunning());

    std::string heard;
    for (int i = 0; i < 40; ++i) {
        game.run(make<Vek::ActionHintRandomSpeech>([](auto& action) {
            action.line_buffer = "a\nb";
            action.var_number = 3;
        }));
        heard += GlobalVariables::GetStringValue(3);
        game.frames(2);
    }
    EXPECT_EQ(heard.size(), 40u);
    EXPECT_NE(heard.find('a'), heard.npos);
    EXPECT_NE(heard.find('b'), heard.npos);

    for (const auto& [name, holds] : {std::pair("ANDROID_BUILD", true),
                                      {"1", true},
                                      {"IOS_BUILD", false},
                                      {"android_build", false},
                                      {"", false}}) {
        Vek::ActionDefineCheck check;
        check.defineName = name;
        EXPECT_EQ(check.CheckCondition(), holds) << name;
    }
}
