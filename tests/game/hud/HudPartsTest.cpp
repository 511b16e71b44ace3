#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/ui/EventSystem.h"
#include "game/Classes.h"
#include "game/LanguageRoom.h"
#include "game/effects/Stages.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/FooterControl.h"
#include "game/hud/ObjectManager.h"
#include "game/ui/AnimationPresets.h"
#include "game/ui/PanelMoves.h"
#include "game/ui/Pictures.h"
#include "game/ui/UIArrow.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

TEST(Rym_FrameFlip, FollowsItsFigureButNotWhenItTurnsItsBack) {
    registerGame();
    Vek::FiguresGame game;
    auto& flip = SceneObject::make("Bag").add<Rym_FrameFlip>();
    flip.character = &game.ida;
    flip.transformToFlip = &flip.transform();
    flip.topAngleFreedom = 10;
    using enum Vek::Vek_2DFrameFlipping;
    const struct {
        Vek::Vek_2DFrameFlipping flipping;
        float angle, before, after;
    } cases[] = {{LeftMirrorsRight, 90, 2, -2}, {LeftMirrorsRight, 270, -2, 2},  {RightMirrorsLeft, 270, 2, -2},
                 {RightMirrorsLeft, 90, -2, 2}, {LeftMirrorsRight, 5, 2, 2},     {LeftMirrorsRight, 355, -2, -2},
                 {LeftMirrorsRight, 175, 2, 2}, {LeftMirrorsRight, 185, -2, -2}, {None, 90, 2, 2}};
    for (const auto& one : cases) {
        flip.frameFlipping = one.flipping;
        game.ida.spriteAngle = one.angle;
        flip.transform().setLocalScale({one.before, 1, 1});
        flip.onFrame();
        EXPECT_EQ(flip.transform().localScale().x, one.after) << one.angle;
    }
}

TEST(ObjectManager, SomebodyStandsInTheCrowdUntilTheyCanBeTouched) {
    registerGame();
    Vek::FiguresGame game(
        "",
        R"({"name": "Porter", "components": [{"class": "Animator", "controller": "porter"}, {"class": "ObjectManager",
              "isChar": true, "hotspot": "Porter/Touch", "staging": "Porter/Icon", "unknown": "Porter/Mark"}],
            "children": [{"name": "Touch", "components": [{"class": "Hotspot"}]}, {"name": "Icon", "position": [3, 1, 5]}, {"name": "Mark"}]})",
        {{"porter.json", R"({"class": "AnimationController", "layers": [{"states": [
            {"name": "rest"}, {"name": "mob"}, {"name": "idle_L"}]}]})"},
         {"game.json", R"({"layers": ["Default", "Ignore Raycast"]})"}});
    auto& porter = *Scenes::findObject("Porter")->get<ObjectManager>();
    auto& hotspot = *porter.hotspot->get<Vek::Hotspot>();
    const auto& animator = *porter.get<Animator>();
    EXPECT_FALSE(porter.staging->isActiveSelf());
    EXPECT_EQ(porter.unknown->transform().localPosition(), Vector3(3, 175, 0));
    EXPECT_EQ(animator.present().name, "idle_L");
    hotspot.TurnOff();
    porter.onStart();
    game.frames();
    EXPECT_EQ(animator.present().name, "mob");
    hotspot.TurnOn();
    game.frames();
    EXPECT_EQ(animator.present().name, "idle_L");
}

TEST(UIArrow, PointsAtWhatIsSelected) {
    LanguageRoom game(R"({"name": "Near", "components": [{"class": "Button"}]},
        {"name": "Far", "components": [{"class": "RectTransform", "anchoredPosition": [300, 0]}, {"class": "Button"}]},
        {"name": "Arrow", "components": [{"class": "RectTransform"}, {"class": "UIArrow", "arrowOffset": [0, 40],
            "wavingAnimation": false, "arrowImage": "Page/Arrow/Tip"}], "children": [{"name": "Tip", "components": [{"class": "Image"}]}]},
        {"name": "Events", "components": [{"class": "EventSystem"}]})");
    const auto& arrow = game.the<UIArrow>("Arrow");
    const auto select = [&](const char* name, int frames) {
        EventSystem::current()->select(name ? Scenes::findObject(name) : nullptr);
        game.frames(frames);
        return name ? arrow.transform().position() - Scenes::findObject(name)->transform().position() : Vector3(0);
    };
    EXPECT_FALSE(arrow.arrowImage->isEnabled());
    EXPECT_EQ(select("Near", 1), Vector3(0, 40, 0));  // at once, as there was none
    EXPECT_TRUE(arrow.arrowImage->isEnabled());
    EXPECT_LT(select("Far", 2).x, -1);
    EXPECT_EQ(select("Far", 10), Vector3(0, 40, 0));
    select(nullptr, 1);
    EXPECT_FALSE(arrow.arrowImage->isEnabled());
}

TEST(CardTurnAnimation, ShowsItsOtherFaceFromTheMiddleOfItsWay) {
    LanguageRoom game(R"({"name": "Card", "components": [{"class": "Image", "sprite": "front"},
        {"class": "CardTurnAnimation", "_image": "Page/Card", "_transform": "Page/Card", "_turnEndSprite": "back"}]})",
                      {{"front.json", R"({"class": "Sprite"})"}, {"back.json", R"({"class": "Sprite"})"}});
    auto& card = game.the<CardTurnAnimation>("Card");
    card.CardTurn();
    game.frames(12);
    EXPECT_EQ(card._image->sprite->name(), "front");
    game.frames(6);
    card.CardTurnCancel();
    const float there = card._transform->localEuler().y;
    EXPECT_EQ(card._image->sprite->name(), "back");
    EXPECT_GT(std::abs(there), 90);
    game.frames(30);
    EXPECT_EQ(card._transform->localEuler().y, there);
    card.CardTurn();
    game.frames(40);
    EXPECT_NEAR(card._transform->right().x, -1, 0.001f);
}

TEST(CarEmotion, TheLaterOfTwoPicturesCounts) {
    LanguageRoom game(
        R"({"name": "Face", "components": [{"class": "Image", "sprite": "c"}, {"class": "CarEmotion", "spriteList": [
        {"key": "smile", "value": "a"}, {"key": "smile", "value": "b"}]}]})",
        {{"a.json", R"({"class": "Sprite"})"},
         {"b.json", R"({"class": "Sprite"})"},
         {"c.json", R"({"class": "Sprite"})"}});
    auto& face = game.the<CarEmotion>("Face");
    const auto shown = [&] { return face.get<Image>()->sprite->name(); };
    face.Change("angry");
    EXPECT_EQ(shown(), "c");
    face.Change("smile");
    EXPECT_EQ(shown(), "b");
}

TEST(CanvasGroupAlphaTrack, MixesItsClips) {
    LanguageRoom game(
        R"({"name": "Group", "components": [{"class": "CanvasGroup"}, {"class": "TimelinePlayer", "playsOnStart": false,
            "timeline": "fade", "bindings": [{"name": "Group", "object": "Page/Group"}]}]})",
        {{"fade.json",
          R"({"class": "Timeline", "length": 4, "tracks": [{"class": "CanvasGroupAlphaTrack", "name": "Group", "clips": [
            {"class": "CanvasGroupAlphaClip", "length": 2}, {"class": "CanvasGroupAlphaClip", "start": 1, "length": 2, "alpha": 0.5}]}]})"}});
    auto& player = game.the<TimelinePlayer>("Group");
    const auto& group = game.the<CanvasGroup>("Group");
    player.play();
    for (const auto& [time, alpha] : {std::pair(0.5, 1.0f), {1.5, 0.75f}, {2.5, 0.5f}, {3.5, 0.0f}}) {
        while (player.time() < time - 0.001) game.frames();
        EXPECT_NEAR(group.alpha, alpha, 0.02f) << time;
    }
}

TEST(AnimationPresets, BeginAnewEachTime) {
    LanguageRoom game(R"({"name": "Thing", "components": [{"class": "Image"}]})");
    auto& image = game.the<Image>("Thing");
    RectTransform& rect = image.rectTransform();
    FadeAnimation fade;
    fade.EndAlpha = 0.5f;
    fade.Duration = 1;
    MoveAnimation move;
    move.EndPos = {100, 0};
    move.Duration = 1;
    move.Delay = 0.5f;
    move.IsIndependentUpdate = true;
    RotateAnimation rotate;
    rotate.Speed = 90;
    const auto play = [&] {
        fade.Animate(&image);
        move.Animate(&rect);
        rotate.Animate(&rect);
    };
    play();
    game.frames(60);
    EXPECT_NEAR(image.colour.a, 0.5f, 0.02f);
    EXPECT_NEAR(rect.anchoredPosition().x, 50, 4);
    EXPECT_NEAR(rect.localEuler().z, 90, 3);
    Time::setScale(0);
    play();
    EXPECT_EQ(image.colour.a, 0);
    game.frames(60);
    Time::setScale(1);
    EXPECT_EQ(image.colour.a, 0);
    EXPECT_NEAR(rect.anchoredPosition().x, 50, 4);
    game.frames(60 * 5);
    EXPECT_NEAR(rect.localEuler().z, 90, 3);  // once round, and on
    EXPECT_EQ(rect.anchoredPosition().x, 100);
}

// ---- The two stages

TEST(SpecificManager, ThreeCutsLeadToTheEnd) {
    const auto part = [](const char* name, const std::string& more = "") {
        return R"({"name": ")" + std::string(name) +
               R"(", "components": [{"class": "RectTransform", "anchoredPosition": [0, -100]}, {"class": "CanvasGroup"})" +
               more + "]}";
    };
    LanguageRoom game(
        part("Text", R"(, {"class": "Label"}, {"class": "TextBarabara"})") + "," + part("Left") + "," +
            part("Right") + "," + part("Roof") + "," + part("Girl") + "," + part("Mark") +
            R"(, {"name": "End", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "IncreaseByValue", "intValue": 1}]}]},
        {"name": "Stage", "components": [{"class": "SpecificManager", "barabara": "Page/Text", "pillar_left": "Page/Left", "pillar_right": "Page/Right",
            "piramid": "Page/Roof", "cg_darsk": "Page/Girl", "_triangle1": "Page/Mark", "tokute_cut": "Page/End"}]})",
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

TEST(DisassemblyManager, TheCandleGoesWhereItWasSentLast) {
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
    stage.StartNegative();
    EXPECT_EQ(stage.negativeMat->number("_Distortion"), 1);
    stage.EndNegative();
    game.frames(20);
    EXPECT_EQ(stage.negativeMat->number("_Distortion"), 0);
}

TEST(FooterControl, GivesWayToWhatCoversIt) {
    LanguageRoom game(
        R"({"name": "Foot", "components": [{"class": "FooterControl", "_footerBand": "Page/Foot/Keys"}], "children": [{"name": "Keys"}]})");
    const SceneObject& keys = *Scenes::findObject("Page/Foot/Keys");
    const struct {
        const char* menu;
        bool isOn, isShown;
    } steps[] = {{"SubtitlesBG", true, false},  {"Pause", false, false}, {"Conversation", true, false},
                 {"Conversation", false, true}, {"Pause", true, true},   {"ItemGet", true, false},
                 {"ItemGet", false, true}};
    for (const auto& one : steps) {
        Vek::Menu menu;
        menu.title = one.menu;
        one.isOn ? Vek::EventManager::Call_OnMenuTurnOn(&menu, true)
                 : Vek::EventManager::Call_OnMenuTurnOff(&menu, true);
        EXPECT_EQ(keys.isActiveSelf(), one.isShown) << one.menu;
    }
}
