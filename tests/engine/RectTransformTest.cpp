#include "TestGame.h"
#include "engine/ui/RectTransform.h"

using namespace Engine;

namespace {

RectTransform& rectAt(std::string_view path) {
    return dynamic_cast<RectTransform&>(Scenes::findObject(path)->transform());
}

constexpr const char* scene =
    R"({"objects": [{"name": "Page", "components": [{"class": "RectTransform", "sizeDelta": [400, 200]}],
    "children": [
        {"name": "Bar", "components": [{"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1],
                                        "pivot": [0.5, 1], "sizeDelta": [-20, 50]}],
         "children": [{"name": "Corner", "components": [{"class": "RectTransform", "anchorMin": [1, 0],
                       "anchorMax": [1, 0], "pivot": [1, 0], "anchoredPosition": [-5, 5], "sizeDelta": [10, 10]}]}]},
        {"name": "Placed", "position": [30, 40, 7], "components": [{"class": "RectTransform"}]}]}]})";

}

TEST(RectTransform, FollowsItsParentsAnchors) {
    TestGame game(TestGame::Content{{"scenes/Main.json", scene}});
    game.open("Main");
    EXPECT_EQ(game.log, std::vector<std::string>());
    EXPECT_EQ(rectAt("Page/Bar").rect(), (Rect{-190, -50, 380, 50}));
    EXPECT_EQ(rectAt("Page/Bar").localPosition(), Vector3(0, 100, 0));
    EXPECT_EQ(rectAt("Page/Bar/Corner").position(), Vector3(185, 55, 0));
    EXPECT_EQ(rectAt("Page/Placed").anchoredPosition(), Vector2(30, 40));
    EXPECT_EQ(rectAt("Page/Placed").position(), Vector3(30, 40, 7));
}

TEST(RectTransform, KeepsItsPositionWhenReparented) {
    TestGame game(TestGame::Content{{"scenes/Main.json", scene}});
    game.open("Main");
    SceneObject& page = *Scenes::findObject("Page");
    RectTransform& corner = rectAt("Page/Bar/Corner");
    corner.object().setParent(&page);
    EXPECT_EQ(corner.position(), Vector3(185, 55, 0));
    EXPECT_EQ(corner.anchoredPosition(), Vector2(-15, 155));
    rectAt("Page").setSize({500, 200});
    EXPECT_EQ(corner.position(), Vector3(235, 55, 0));
    EXPECT_EQ(rectAt("Page/Bar").size(), Vector2(480, 50));

    SceneObject& copy = SceneObject::copy(page);
    copy.transform().setLocalScale({2, 2, 2});
    EXPECT_EQ(rectAt("Page").scale(), Vector3(1, 1, 1));
    EXPECT_EQ(copy.find("Corner")->transform().position(), Vector3(470, 110, 0));
}

TEST(RectTransform, ReplacesAPlainTransform) {
    TestGame game;
    SceneObject& object = SceneObject::make("panel");
    SceneObject& child = SceneObject::make("child", &object);
    child.transform().setLocalPosition({1, 2, 3});
    object.transform().setLocalScale({2, 2, 2});
    EXPECT_EQ(child.transform().position(), Vector3(2, 4, 6));
    auto& rect = object.add<RectTransform>();
    EXPECT_EQ(&object.transform(), &rect);
    EXPECT_EQ(object.getAll<Transform>().size(), 1u);
    game.frames(2);
    rect.setAnchoredPosition({10, 0});
    EXPECT_EQ(child.transform().position(), Vector3(12, 4, 6));
}
