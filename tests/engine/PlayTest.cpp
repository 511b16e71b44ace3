#include "engine/play/Play.h"

#include <gtest/gtest.h>

#include "StandardFont.h"
#include "UiGame.h"
#include "engine/input/Pads.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Button.h"

using namespace Engine;

TEST(PlayTest, GameMayEndOnlyDuringTheLastTap) {
    TestGame game;
    const auto failureOf = [&](const std::string& steps) {
        game.write("end.play", steps);
        Play play(game.contentFolder() + "/end.play");
        play.start();
        game.frames(2);
        play.endGame();
        return play.failure();
    };
    EXPECT_EQ(failureOf("frames 1\ntap 10 10"), "");
    EXPECT_NE(failureOf("tap 10 10\nframes 1"), "");
    EXPECT_NE(failureOf("frames 1\nwait 5"), "");
    EXPECT_NE(failureOf("until log \"the end\" 10"), "");
}

TEST(PlayTest, FailsAtAStepThatMakesNoSense) {
    TestGame game;
    for (const auto& [step, problem] : {std::pair("pad a until", "what is expected is missing"),
                                        std::pair("key spcae", "a keyboard has no \"spcae\"")}) {
        game.write("wrong.play", step);
        Play play(game.contentFolder() + "/wrong.play");
        play.start();
        game.frames(2);
        EXPECT_NE(play.failure().find(problem), std::string::npos) << play.failure();
    }
}

TEST(PlayTest, PressesHoldsAndPushesThePad) {
    TestGame game;
    game.write("pad.play",
               "pad a down\npad leftx -0.5\npad lefttrigger 1\npad lefttrigger 0\nframes 5\npad a up\npad b 0.5");
    Play play(game.contentFolder() + "/pad.play");
    play.start();
    const int a = Pad::buttonOf("a"), b = Pad::buttonOf("b");
    int heldA = 0, pressedB = 0, heldB = 0;
    float mostTrigger = 0;
    for (; !play.isOver(); game.frames()) {
        if (Pads::all().empty()) continue;
        const Pad& pad = Pads::all()[0];
        heldA += pad.buttons[a].down;
        pressedB += pad.buttons[b].isPressed();
        heldB += pad.buttons[b].down;
        mostTrigger = std::max(mostTrigger, pad.axes[Pad::axisOf("lefttrigger")]);
    }
    ASSERT_EQ(play.failure(), "");
    const Pad& pad = Pads::all()[0];
    EXPECT_GT(heldA, 10);
    EXPECT_FALSE(pad.buttons[a].down);
    EXPECT_EQ(pressedB, 1);
    EXPECT_GT(heldB, 25);
    EXPECT_NEAR(pad.axes[Pad::axisOf("leftx")], -0.5f, 0.001f);
    EXPECT_EQ(mostTrigger, 1);
    EXPECT_NEAR(pad.axes[Pad::axisOf("lefttrigger")], 0, 0.001f);
}

TEST(PlayTest, ReportsTextsOutsideTheirBoxOrTheScreen) {
    const StandardFont font;
    const auto label = [](const std::string& name, const std::string& text, const std::string& place) {
        return filled(
            R"({"name": "$1", "components": [{"class": "RectTransform", $2}, {"class": "Label", "size": 36,
                "text": "$3"}]})",
            name, place, text);
    };
    UiGame game(
        filled(R"({"name": "Canvas", "components": [{"class": "Canvas"}], "children": [$1]})",
               listed({label("Fits", "Lost", R"("sizeDelta": [200, 60])"),
                       label("Spills", "Lost and found", R"("sizeDelta": [100, 40])"),
                       label("Outside", "Lost", R"("sizeDelta": [200, 60], "anchoredPosition": [700, 0])")})));
    std::string all;
    for (const std::string& fault : Look::unreadable()) all += fault.substr(0, fault.find(':')) + "\n";
    EXPECT_EQ(all, "Canvas/Spills leaves its box\nCanvas/Outside leaves the screen\n");
}

TEST(PlayTest, TapsOnlyOnceTheTargetStopsMoving) {
    UiGame game(R"({"name": "Canvas", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}],
        "children": [{"name": "Door", "components": [
            {"class": "RectTransform", "sizeDelta": [100, 40]}, {"class": "Image"}, {"class": "Button"}]}]})");
    Play::addExpectation("ready", [](const Play::Words&) { return ""; });
    game.write("door.play", "patience 5\ntap Door");
    Play play(game.contentFolder() + "/door.play");
    auto& door = game.the<RectTransform>("Canvas/Door");
    float clickedAt = 0;
    game.the<Button>("Canvas/Door").onClick.add([&] { clickedAt = door.anchoredPosition().x; });
    anchorTo(door, {300, 0}, 1.5f).ease(Ease::Linear);
    play.start();
    while (!play.isOver()) game.frames();
    EXPECT_EQ(play.failure(), "");
    EXPECT_EQ(clickedAt, 300);
}

/// A list and a control that nobody can use have the same name and text as what is meant.
TEST(PlayTest, TapsWhatAFingerCanTouch) {
    const auto button = [](const std::string& name, const std::string& interactable) {
        return filled(
            R"({"name": "$1", "components": [{"class": "RectTransform", "sizeDelta": [100, 40]}, {"class": "Image"},
                {"class": "Button", "interactable": $2}],
            "children": [{"name": "Words", "components": [{"class": "RectTransform"}, {"class": "Label", "text": "Say \"no\"."}]}]})",
            name, interactable);
    };
    const StandardFont font;
    UiGame game(filled(R"({"name": "Porter", "children": [{"name": "Cabinet"}]},
        {"name": "Canvas", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [$1]})",
                       listed({button("Before", "false"), button("Cabinet", "true")})));
    game.write("no.play", R"(tap "Cabinet"
frames 60
tap text "Say \"no\".")");
    Play play(game.contentFolder() + "/no.play");
    int clicks = 0;
    game.the<Button>("Canvas/Cabinet").onClick.add([&] { ++clicks; });
    play.start();
    while (!play.isOver()) game.frames();
    EXPECT_EQ(play.failure(), "");
    EXPECT_EQ(clicks, 2);
}
