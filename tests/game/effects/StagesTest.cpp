#include "engine/ui/CanvasGroup.h"
#include "game/LanguageRoom.h"
#include "game/effects/MireloreTextView.h"
#include "game/effects/Stages.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

TEST(SpecificManager, RunsTheEndingAfterThreeCuts) {
    const auto part = [](const std::string& name, const std::string& components = "") {
        return filled(
            R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [0, -100]},
                {"class": "CanvasGroup"}, $2]})",
            name, components);
    };
    LanguageRoom game(
        listed({part("Text", R"({"class": "Label"}, {"class": "TextBarabara"})"), part("Left"), part("Right"),
                part("Roof"), part("Girl"), part("Mark"),
                R"({"name": "End", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "IncreaseByValue", "intValue": 1}]}]},
        {"name": "Stage", "components": [{"class": "SpecificManager", "barabara": "Page/Text", "pillar_left": "Page/Left", "pillar_right": "Page/Right",
            "piramid": "Page/Roof", "cg_darsk": "Page/Girl", "_triangle1": "Page/Mark",
            "tokute_cut": "Page/End"}]})"}),
        {{"managers/variables.json",
          R"({"class": "VariablesManager", "vars": [{"id": 1, "type": "Integer"}, {"id": 8, "type": "String", "textVal": "It has a roof."}]})"}});
    auto& stage = game.the<SpecificManager>("Stage");
    auto& text = game.the<CanvasGroup>("Text");
    const auto ends = [] { return Vek::GlobalVariables::GetIntegerValue(1); };
    EXPECT_EQ(text.alpha, 0);
    for (const int round : {1, 2}) {
        for (const int clear : {1, 2, 3}) {
            text.alpha = 0;
            stage.QuestClear();
            game.frames(30);
            EXPECT_EQ(text.alpha, clear < 3 ? 1 : 0);
            EXPECT_EQ(ends(), clear < 3 ? round - 1 : round);
        }
        stage.Restart();
        game.frames(2);
    }

    const auto heights = [&] {
        std::string all;
        for (const char* piece : {"Left", "Right", "Roof"})
            all += std::to_string(int(game.the<RectTransform>(piece).anchoredPosition().y)) + " ";
        return all;
    };
    stage.TokuteiEffect(2);
    game.frames(120);
    EXPECT_TRUE(stage._triangle1->isActive());
    EXPECT_EQ(game.the<CanvasGroup>("Girl").alpha, 0);
    game.frames(200);
    EXPECT_EQ(heights(), "-100 0 -100 ");
    EXPECT_FALSE(stage._triangle1->isActiveSelf());
    EXPECT_EQ(game.the<CanvasGroup>("Girl").alpha, 1);
    stage.TokuteiEffect(4);
    game.frames(300);
    EXPECT_EQ(heights(), "-100 0 -100 ");
}

TEST(DisassemblyManager, CandleFollowsItsLatestCommand) {
    LanguageRoom game(
        R"({"name": "Candle", "components": [{"class": "RectTransform", "anchoredPosition": [0, 40], "sizeDelta": [100, 200]},
        {"class": "DisassemblyManager", "panelCandle": "Page/Candle", "negativeMat": "negative"}]})",
        {{"negative.json", R"({"class": "Material", "shader": "Distortion"})"}});
    auto& stage = game.the<DisassemblyManager>("Candle");
    const auto y = [&] { return stage.panelCandle->anchoredPosition().y; };
    EXPECT_EQ(y(), -200);
    stage.StartCandle();
    game.frames(40);
    EXPECT_EQ(y(), 40);
    stage.CloseCandle();
    game.frames(40);
    stage.StartCandle();
    stage.CloseCandle();
    game.frames(40);
    EXPECT_EQ(y(), -200);
    for (int flash = 0; flash < 2; ++flash) {
        stage.StartNegative();
        EXPECT_EQ(stage.negativeMat->number("_Distortion"), 1);
        game.frames(20);
        EXPECT_EQ(stage.negativeMat->number("_Distortion"), 1);
        stage.EndNegative();
        game.frames(5);
    }
    game.frames(20);
    EXPECT_EQ(stage.negativeMat->number("_Distortion"), 0);

    stage.StartNegative();
    game.open("Room");
    EXPECT_EQ(game.the<DisassemblyManager>("Candle").negativeMat->number("_Distortion"), 0);
}

TEST(MireloreTextView, HidesFourSecondsAfterItsLastCall) {
    LanguageRoom game(
        R"({"name": "Caption", "components": [{"class": "CanvasGroup", "alpha": 0}, {"class": "MireloreTextView"}]})");
    Vek::Options::SetLanguage(1);
    auto& caption = game.the<MireloreTextView>("Caption");
    const auto& group = game.the<CanvasGroup>("Caption");
    caption.TextView();
    game.seconds(3);
    caption.TextView();
    game.seconds(3);
    EXPECT_EQ(group.alpha, 1);
    game.seconds(2);
    EXPECT_EQ(group.alpha, 0);
    caption.TextView();
    game.seconds(0.1f);
    caption.TextViewAll();
    game.seconds(6);
    EXPECT_EQ(group.alpha, 1) << "this one is to stay";
    Vek::Options::SetLanguage(0);
}
