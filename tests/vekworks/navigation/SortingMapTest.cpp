#include "engine/picture/Renderer.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;
using Engine::Vector3;

namespace {

constexpr const char* map = R"({"name": "Map", "rotation": [-90, 0, 0], "components": [{"class": "SortingMap",
    "affectScale": true, "sortingAreas": [{"z": 2, "order": 30, "scale": 50}, {"z": 4, "order": 20, "scale": 20}]}]})";

std::string follower(const std::string& name) {
    return FiguresGame::figure(name, "", R"(, {"class": "SpriteRenderer"}, {"class": "FollowSortingMap"})");
}

}

TEST(SortingMaps, ScaleByDepth) {
    FiguresGame game("", map);
    SortingMap& sorting = *Engine::Scenes::findObject("Map")->get<SortingMap>();
    for (const auto& [y, scale] : {std::pair{-1, 100}, {0, 100}, {1, 75}, {2, 50}, {3, 35}, {4, 20}, {9, 20}})
        EXPECT_NEAR(sorting.GetScale({7, y, 3}), scale, 0.01f) << y;
    sorting.sortingMapScaleType = SortingMapScaleType::AnimationCurve;
    sorting.scalingAnimationCurve = Engine::Curve::line({0, 1}, {1, 0});
    for (const auto& [y, scale] : {std::pair{-1, 100}, {1, 75}, {9, 1}})
        EXPECT_NEAR(sorting.GetScale({0, y, 0}), scale, 0.01f);
    sorting.SetInBetweenScales();
    EXPECT_EQ(sorting.sortingAreas[0].scale, 60);
    sorting.sortingAreas.clear();
    EXPECT_EQ(sorting.GetScale({0, 1, 0}), 100);
}

TEST(SortingMaps, DistantCharactersAreSmallerSlowerAndBehind) {
    FiguresGame game(
        "",
        std::string(map) + ", " + follower("Near") + ", " + follower("Far") + ", " + follower("Beside") +
            R"(, {"name": "Kept", "components": [{"class": "SpriteRenderer"}, {"class": "FollowSortingMap", "lockSorting": true}]})");
    NPC &near = game.the("Near"), &far = game.the("Far"), &beside = game.the("Beside");
    far.transform().setPosition({0, 3, 0});
    beside.transform().setPosition({1, 1, 0});
    KickStarter::sceneSettings()->SetSortingMap(Engine::Scenes::findObject("Map")->get<SortingMap>());
    game.frames(2);
    const auto orderOf = [](const NPC& one) { return one.get<Engine::Renderer>()->sortingOrder; };
    EXPECT_EQ(orderOf(near), 30);
    EXPECT_EQ(orderOf(beside), 30);
    EXPECT_EQ(orderOf(far), 20);
    EXPECT_NEAR(far.transform().localScale().x, 0.35f, 0.001f);
    EXPECT_LT(near.transform().position().z, beside.transform().position().z);  // the lower one is in front

    near.MoveToPoint({9, 0, 0});
    far.MoveToPoint({9, 3, 0});
    game.seconds(2);
    EXPECT_NEAR(far.transform().position().x / near.transform().position().x, 0.35f, 0.05f);

    near.SetSorting(7);
    EventManager::Call_OnInitialiseScene();
    EXPECT_FALSE(near.get<FollowSortingMap>()->lockSorting) << "a list has said so, and for this visit alone";
    EXPECT_TRUE(Engine::Scenes::findObject("Kept")->get<FollowSortingMap>()->lockSorting);

    near.SetSorting(7);
    game.frames(2);
    EXPECT_EQ(orderOf(near), 7);
    near.ReleaseSorting();
    game.frames(2);
    EXPECT_EQ(orderOf(near), 30);

    SortingMap& other = Engine::SceneObject::make("Other").add<SortingMap>();
    other.sortingAreas = {SortingArea(1, 4), SortingArea::After(SortingArea(1, 4))};
    other.transform().setRotation(Engine::rotationOf({-90, 0, 0}));
    FollowSortingMap& follower = *far.GetFollowSortingMap();
    follower.SetSortingMap(&other);
    game.frames(2);
    EXPECT_EQ(orderOf(far), 5);
    follower.SetSortingMap(KickStarter::sceneSettings()->sortingMap);
    follower.SetSortingMap(nullptr);  // only drops its own map
    game.frames(2);
    EXPECT_EQ(orderOf(far), 20);
}
