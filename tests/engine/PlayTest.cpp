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
    for (const auto& [step, problem] :
         {std::pair("pad a until", "what is expected is missing"),
          std::pair("key spcae", "a keyboard has no \"spcae\""), std::pair("pad LB", "leftshoulder"),
          std::pair("until text \"Good night.\"", "how many seconds"),
          std::pair("disk ful", "means nothing here, but one of these: full, free"),
          std::pair("drag 1 1 9 9 0 dwon", "down"), std::pair("wild 1 1 by finger-tips", "finger, keys, pad")}) {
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
               "\xef\xbb\xbfpad a down\npad leftx -0.5\npad lefttrigger 1\npad lefttrigger 0\nframes 5\npad a "
               "up\npad b 0.5");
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

TEST(PlayTest, TapsThingsInTheRoomUnlessSomethingCoversThem) {
    UiGame game(
        R"({"name": "Camera", "position": [0, 0, -10], "components": [{"class": "Camera", "orthographicSize": 5}]},
        {"name": "Cat", "position": [-5, 0, 0], "components": [{"class": "BoxShape"}]},
        {"name": "Box", "components": [{"class": "BoxShape"}]},
        {"name": "Lock", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [
            {"name": "Wheel", "components": [{"class": "RectTransform", "sizeDelta": [300, 300]}, {"class": "Image"}]}]})");
    Play::addExpectation("ready", [](const Play::Words&) { return ""; });
    const auto failureOf = [&](const std::string& step) {
        game.write("tap.play", "patience 1\n" + step);
        Play play(game.contentFolder() + "/tap.play");
        play.start();
        auto& cat = game.the<Transform>("Cat");
        for (; !play.isOver(); game.frames()) cat.setPosition(cat.position() + Vector3(0.03f, 0, 0));
        return play.failure();
    };
    EXPECT_EQ(failureOf("tap \"Cat\""), "") << "somebody who is always on the way";
    EXPECT_NE(failureOf("tap \"Box\"").find("behind \"Lock/Wheel\""), std::string::npos);
}

TEST(PlayTest, LetsGoWithoutWaiting) {
    TestGame game;
    Play::addExpectation("ready", [](const Play::Words&) { return "Mara walks"; });
    game.write("stop.play", "pad leftx 1\npad a down\npatience 1\npad leftx 0\npad a up");
    Play play(game.contentFolder() + "/stop.play");
    play.start();
    while (!play.isOver()) game.frames();
    EXPECT_EQ(play.failure(), "");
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
