/*
 * Checks how a sorting map turns a place into a drawing order and a scale, and how characters with
 * a FollowSortingMap take these over. The map is tilted so that its depth runs along the world's
 * y: higher up means farther away. Sorted sets up three characters at different heights and gives
 * the scene its map. Followers pick up a change of map or place during the next frames, so the
 * tests let two frames pass before they compare orders. An order set by hand locks a follower
 * until it is released or the scene is initialised again.
 */
#include "engine/picture/Renderer.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;
using Engine::Vector3;

namespace {

// The rotation by -90 degrees around x turns the map's z axis to the world's y, so the areas end
// at heights 2 and 4.
constexpr const char* map = R"({"name": "Map", "rotation": [-90, 0, 0], "components": [{"class": "SortingMap",
    "affectScale": true, "sortingAreas": [{"z": 2, "order": 30, "scale": 50}, {"z": 4, "order": 20, "scale": 20}]}]})";

std::string follower(const std::string& name) {
    return FiguresGame::figure(name, "", R"({"class": "SpriteRenderer"}, {"class": "FollowSortingMap"})");
}

}

TEST(SortingMaps, ScaleByDepth) {
    FiguresGame game("", map);
    SortingMap& sorting = *Engine::Scenes::findObject("Map")->get<SortingMap>();
    // Scales run in straight lines from 100 at the map's origin to 50 at 2 and 20 at 4: height 3
    // is halfway between the last two, so 35. Places before the origin or past the last area take
    // the end values, and x and z do not matter.
    for (const auto& [y, scale] : {std::pair{-1, 100}, {0, 100}, {1, 75}, {2, 50}, {3, 35}, {4, 20}, {9, 20}})
        EXPECT_NEAR(sorting.GetScale({7, y, 3}), scale, 0.01f) << y;
    sorting.sortingMapScaleType = SortingMapScaleType::AnimationCurve;
    // The curve spans the whole map: height 1 is a quarter of 4, where the line is at 0.75, so 75.
    // At the far end the line reaches 0, but the scale stops at 1.
    sorting.scalingAnimationCurve = Engine::Curve::line({0, 1}, {1, 0});
    for (const auto& [y, scale] : {std::pair{-1, 100}, {1, 75}, {9, 1}})
        EXPECT_NEAR(sorting.GetScale({0, y, 0}), scale, 0.01f);
    sorting.SetInBetweenScales();
    // The first area is halfway to the last, so it gets the mean of 100 and 20.
    EXPECT_EQ(sorting.sortingAreas[0].scale, 60);
    sorting.sortingAreas.clear();
    // Without areas there is nothing to measure against, and the size stays at 100.
    EXPECT_EQ(sorting.GetScale({0, 1, 0}), 100);
}

namespace {

/// Characters near and far on the scene's map, and an object with a fixed order.
struct Sorted : FiguresGame {
    Sorted()
        : FiguresGame("", listed({map, follower("Near"), follower("Far"), follower("Beside"),
                                  R"({"name": "Kept", "components": [{"class": "SpriteRenderer"},
                                  {"class": "FollowSortingMap", "lockSorting": true}]})"})) {
        // Near stays at the origin and Beside at height 1, both in the area with order 30. Far, at
        // height 3, is in the one with order 20.
        far.transform().setPosition({0, 3, 0});
        beside.transform().setPosition({1, 1, 0});
        KickStarter::sceneSettings()->SetSortingMap(Engine::Scenes::findObject("Map")->get<SortingMap>());
        frames(2);
    }
    static int orderOf(const NPC& one) { return one.get<Engine::Renderer>()->sortingOrder; }

    // These refer to objects of the room opened first, so they must not be used after the room is
    // opened again.
    NPC &near = the("Near"), &far = the("Far"), &beside = the("Beside");
};

}

TEST(SortingMaps, DistantCharactersAreSmallerSlowerAndBehind) {
    Sorted game;
    EXPECT_EQ(game.orderOf(game.near), 30);
    EXPECT_EQ(game.orderOf(game.beside), 30);
    EXPECT_EQ(game.orderOf(game.far), 20);
    EXPECT_NEAR(game.far.transform().localScale().x, 0.35f, 0.001f);
    // Both have the order 30, so a small difference in z decides which of them is drawn in front.
    EXPECT_LT(game.near.transform().position().z, game.beside.transform().position().z)
        << "the lower one is in front";

    game.near.MoveToPoint({9, 0, 0});
    game.far.MoveToPoint({9, 3, 0});
    game.seconds(2);
    // Both start at x = 0, so the ratio of their places is the ratio of their speeds, and it
    // matches Far's scale at height 3.
    EXPECT_NEAR(game.far.transform().position().x / game.near.transform().position().x, 0.35f, 0.05f);
}

TEST(SortingMaps, CharactersKeepTheDepthThatTheyAreGiven) {
    Sorted game;
    const auto depth = [](const NPC& one) { return one.transform().position().z; };
    game.beside.Teleport({1, 1, 3});
    game.near.Teleport({0, 1.5f, 0});  // now the upper one
    game.frames(2);
    // A depth given on purpose must survive the small shifts in z that order characters within an
    // area.
    EXPECT_NEAR(depth(game.beside), 3, 0.01f);

    // Each save has the place among others in it.
    game.beside.Teleport({1, 1, 0});
    for (int load = 0; load < 5; ++load) {
        // The saved places include the shift in z made by sorting. Loading them again and again
        // must not turn that shift into a lasting depth, or the order would stop following the
        // heights. The characters are looked up by name, as earlier rounds have replaced them.
        const Vector3 saved[] = {game.place(game.the("Near")), game.place(game.the("Beside"))};
        game.open("Room");
        NPC &near = game.the("Near"), &beside = game.the("Beside");
        near.transform().setPosition(saved[0]);
        beside.transform().setPosition(saved[1]);
        KickStarter::sceneSettings()->SetSortingMap(Engine::Scenes::findObject("Map")->get<SortingMap>());
        game.frames(2);
        EXPECT_LT(depth(beside), depth(near));
        // Crosses below Beside, from height 1.5 to 0.5, and passes on its current z just as it is.
        // The order must flip all the same.
        near.Teleport({0, 0.5f, depth(near)});
        game.frames(2);
        EXPECT_LT(depth(near), depth(beside)) << load << ": the lower one is in front";
        // Moves back up, so that the next round saves Near as the upper one again.
        near.Teleport({0, 1.5f, depth(near)});
        game.frames(2);
    }
}

TEST(SortingMaps, FixedOrderLastsUntilItIsReleasedOrTheSceneChanges) {
    Sorted game;
    game.near.SetSorting(7);
    // Starting a scene drops the lock that SetSorting made but keeps the one written in the scene
    // data.
    EventManager::Call_OnInitialiseScene();
    EXPECT_FALSE(game.near.get<FollowSortingMap>()->lockSorting);
    EXPECT_TRUE(Engine::Scenes::findObject("Kept")->get<FollowSortingMap>()->lockSorting) << "it was authored";

    game.near.SetSorting(7);
    game.frames(2);
    EXPECT_EQ(game.orderOf(game.near), 7);
    game.near.ReleaseSorting();
    game.frames(2);
    EXPECT_EQ(game.orderOf(game.near), 30);
}

/// A shadow would otherwise lie over the feet of whoever stands behind.
TEST(SortingMaps, PartsWithAnOrderOfTheirOwnKeepIt) {
    FiguresGame game(
        "", R"({"name": "Jon", "components": [{"class": "NPC"}, {"class": "SpriteRenderer", "sortingOrder": 9},
        {"class": "FollowSortingMap", "affectChildren": true}], "children": [
            {"name": "Hat", "components": [{"class": "SpriteRenderer", "sortingOrder": 9}]},
            {"name": "Shadow", "components": [{"class": "SpriteRenderer", "sortingOrder": 7},
                {"class": "FollowSortingMap", "lockSorting": true}]}]})");
    // The order reaches Jon and the Hat, replacing their 9, because the follower affects its
    // children. The Shadow has a locked follower of its own and is left out.
    game.the("Jon").SetSorting(30);
    for (const auto& [name, order] : {std::pair{"Jon", 30}, {"Jon/Hat", 30}, {"Jon/Shadow", 7}})
        EXPECT_EQ(Engine::Scenes::findObject(name)->get<Engine::Renderer>()->sortingOrder, order) << name;
}

TEST(SortingMaps, CharactersLookAsBeforeWhereNoMapChangesThem) {
    Sorted game;
    game.near.SetSorting(7);
    SortingMap& slope = Engine::SceneObject::make("Slope").add<SortingMap>();
    slope.affectSorting = false;
    KickStarter::sceneSettings()->SetSortingMap(&slope);
    game.frames(2);
    // A map that does not affect sorting gives back the renderer's own order of 0 instead of
    // leaving the 20 from the map before.
    EXPECT_EQ(game.orderOf(game.far), 0);
    KickStarter::sceneSettings()->SetSortingMap(nullptr);
    game.frames(2);
    EXPECT_EQ(game.far.transform().localScale().x, 1);
    EXPECT_EQ(game.orderOf(game.far), 0);
    // The lock outlasts both changes of map. Once it is released there is no map to follow, so the
    // order returns to 0 at once, without a frame in between.
    EXPECT_EQ(game.orderOf(game.near), 7);
    game.near.ReleaseSorting();
    EXPECT_EQ(game.orderOf(game.near), 0);
}

TEST(SortingMaps, CharacterCanFollowItsOwnMap) {
    Sorted game;
    SortingMap& other = Engine::SceneObject::make("Other").add<SortingMap>();
    // After builds an area that follows the given one, with an order one higher. At height 3, Far
    // is past the first area's end at 1 and so gets 5.
    other.sortingAreas = {SortingArea(1, 4), SortingArea::After(SortingArea(1, 4))};
    other.transform().setRotation(Engine::rotationOf({-90, 0, 0}));
    FollowSortingMap& follower = *game.far.GetFollowSortingMap();
    follower.SetSortingMap(&other);
    game.frames(2);
    EXPECT_EQ(game.orderOf(game.far), 5);
    follower.SetSortingMap(KickStarter::sceneSettings()->sortingMap);
    follower.SetSortingMap(nullptr);  // only drops its own map
    game.frames(2);
    EXPECT_EQ(game.orderOf(game.far), 20);

    // Released where the scene has no map, it follows the next one.
    follower.SetSortingMap(&other);
    SceneSettings& scene = *KickStarter::sceneSettings();
    // Takes the map away through the field itself and keeps it for later. The follower is then
    // released while the scene has none.
    SortingMap* common = std::exchange(scene.sortingMap, nullptr);
    ActionCharRender release;
    release._char = &game.far;
    release.renderLock_sortingMap = RenderLock::Release;
    release.AssignValues(nullptr);
    release.Run();
    scene.SetSortingMap(common);
    game.frames(2);
    // Had the release kept the follower's own map, the order would be 5 and not 20.
    EXPECT_EQ(game.orderOf(game.far), 20);
}
