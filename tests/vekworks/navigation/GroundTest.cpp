/*
 * Checks pathfinding over a polygon floor with holes, both through the points that the navigation
 * engine returns and through characters that walk them. GroundGame opens a room with a floor, a
 * crate shape and a character. The crate has no effect until a test adds it to the floor as a
 * hole, often after giving it another outline, and its points are relative to its place at x = 3.
 * A returned path leaves out the start and ends with the target, so a clear way is a single point.
 */
#include "engine/shapes/TouchShape.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/actions/SceneSettingAction.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"

using namespace Vek;
using Engine::PolygonShape;
using Engine::Vector2;
using Engine::Vector3;

namespace {

/// A floor of 10 by 6 with a table of 2 by 2 in the middle.
class GroundGame : public VekGame {
public:
    // The ground text adds settings to the floor's NavigationMesh, and the more text adds objects
    // to the room.
    explicit GroundGame(const std::string& ground = "", const std::string& more = "")
        : VekGame({{"game.json", R"({"layers": ["Default", "Untouchable", "NavMesh"]})"},
                   {"scenes/Room.json", room(ground, more)}}) {}
    static std::string room(const std::string& ground, const std::string& more) {
        std::string text = scene(
            listed(
                {filled(
                     R"({"name": "Floor", "components": [{"class": "NavigationMesh", $1}, {"class": "PolygonShape",
                "paths": [[[-5, -3], [5, -3], [5, 3], [-5, 3]], [[-1, -1], [1, -1], [1, 1], [-1, 1]]]}]},
               {"name": "Crate", "position": [3, 0, 0], "components": [{"class": "PolygonShape",
                "paths": [[[-0.5, -2], [0.5, -2], [0.5, 2], [-0.5, 2]]]}]},
               {"name": "Ida", "position": [-4, 0, 0], "components": [{"class": "NPC"}]})",
                     ground),
                 more}),
            R"({"class": "NavigationManager"})");
        // Makes the floor the scene's navigation mesh. The 15 characters replaced are the class
        // name with its two quotes. If the name were not in the text, replace would throw
        // std::out_of_range.
        return text.replace(text.find(R"("SceneSettings")"), 15, R"("SceneSettings", "navMesh": "Floor")");
    }
    std::vector<Vector3> way(Vector3 from, Vector3 to) {
        return KickStarter::navigationManager()->navigationEngine->GetPointsArray(from, to, &ida);
    }
    // Members are initialised in the order of their declaration, so floor has to stay first: begin
    // opens the room in which the next two look up their objects.
    NavigationMesh& floor = begin();
    PolygonShape* crate = Engine::Scenes::findObject("Crate")->get<PolygonShape>();
    NPC& ida = *Engine::Scenes::findObject("Ida")->get<NPC>();

private:
    NavigationMesh& begin() {
        open("Room");
        frames(3);
        return *Engine::Scenes::findObject("Floor")->get<NavigationMesh>();
    }
};

using Way = std::vector<Vector3>;

}

TEST(Ground, PathsAvoidHoles) {
    GroundGame game;
    // The points differ in z to show which depth is kept: a direct path returns the target as
    // given, with 7, while a path around a hole stays at the start's 1.
    EXPECT_EQ(game.way({-4, 2, 1}, {4, 2, 7}), Way({{4, 2, 7}}));  // nothing in between
    EXPECT_EQ(game.way({-4, 0.5f, 1}, {4, 0.5f, 7}), Way({{-1, 1, 1}, {1, 1, 1}, {4, 0.5f, 1}}));
    // The target is inside the hole and moves to the nearest edge: x = 1 is 0.25 away, y = 1 is
    // 0.875 away. The next target, at x = 9, is brought back to the border at 5 in the same way.
    EXPECT_EQ(game.way({-4, 0, 0}, {0.75f, 0.125f, 0}),
              Way({{-1, 1, 0}, {1, 1, 0}, {1, 0.125f, 0}}));  // onto the table
    EXPECT_EQ(game.way({-4, -0.5f, 0}, {9, -0.5f, 0}), Way({{-1, -1, 0}, {1, -1, 0}, {5, -0.5f, 0}}));

    game.floor.AddHole(game.crate);
    // Adding the same hole twice counts once, as the single RemoveHole below is enough to restore
    // the straight way.
    game.floor.AddHole(game.crate);
    EXPECT_NE(game.said("holes will not be saved"), "");
    EXPECT_EQ(game.way({2, 0, 0}, {4, 0.5f, 0}), Way({{2.5f, 2, 0}, {3.5f, 2, 0}, {4, 0.5f, 0}}));
    game.floor.RemoveHole(game.crate);
    EXPECT_EQ(game.way({2, 0, 0}, {4, 0.5f, 0}), Way({{4, 0.5f, 0}}));
}

TEST(Ground, WalkingCharacterAvoidsANewHole) {
    GroundGame game;
    game.ida.transform().setPosition({1.5f, 0.5f, 0});
    game.ida.MoveToPoint({4.5f, 0.5f, 0}, false, true);
    // Ten frames get the walk going on its straight path before the hole is cut across it, so the
    // character has to find a new way while moving.
    game.frames(10);
    const auto cut = ActionNavMesh::CreateNew_AddNavMeshHole(game.crate);
    cut->AssignParentList(nullptr);
    cut->AssignValues(nullptr);
    cut->Run();
    float highest = 0;
    for (int i = 0; i < 600 && game.ida.activePath; ++i) {
        game.frames();
        const Vector3 place = game.ida.transform().position();
        highest = std::max(highest, place.y);
        // The crate covers x from 2.5 to 3.5 and y up to 2. The limits lie a little inside that,
        // so brushing past a corner is allowed.
        EXPECT_FALSE(std::abs(place.x - 3) < 0.4f && place.y < 1.8f) << place.x << " " << place.y;
    }
    // The way over the top touches the corners at y = 2. A higher peak would mean a needless
    // detour, a lower one a walk through the crate.
    EXPECT_NEAR(highest, 2, 0.15f);
    EXPECT_NEAR(game.ida.transform().position().x, 4.5f, 0.3f);
}

TEST(Ground, HolesBeyondTheFloorAddNoGround) {
    GroundGame game;
    // In the scene the first outline covers x 2.5 to 3.5 and y -5 to -1, crossing the border at
    // -3. The second covers x 2 to 4 and y -2 to 0.
    game.crate->paths = {{{-0.5f, -5}, {0.5f, -5}, {0.5f, -1}, {-0.5f, -1}},  // outside the border
                         {{-1, -2}, {1, -2}, {1, 0}, {-1, 0}}};               // and overlapping
    game.crate->changed();
    game.floor.AddHole(game.crate);
    const PolygonShape& floor = *game.floor.get<PolygonShape>();
    // If crossings were merely counted, the first two places would turn into ground: one lies in
    // the hole but off the floor, the other in both outlines at once. The next two lie in one
    // outline each, the last two in neither.
    for (const auto& [place, isGround] : {std::pair{Vector2(3, -4), false},
                                          {Vector2(3, -1.5f), false},
                                          {Vector2(3, -2.5f), false},
                                          {Vector2(2.25f, -1), false},
                                          {Vector2(2.25f, -2.5f), true},
                                          {Vector2(3, 0.5f), true}})
        EXPECT_EQ(floor.contains(place), isGround) << place.x << " " << place.y;
    // The hole cuts the lower border between 2.5 and 3.5, so the nearest ground is a corner of the
    // gap and not the point straight above at x = 3.
    EXPECT_NEAR(floor.nearest({3, -9}).x, 2.5f, 0.001f);
    game.floor.RemoveHole(game.crate);
    EXPECT_TRUE(floor.contains({3, -1.5f}));
}

TEST(Ground, HoleThatSplitsTheFloorLeavesNoPath) {
    for (const float end : {3.0f, 4.0f}) {  // at the edge of the floor, and beyond it
        GroundGame game;
        game.crate->paths = {{{-0.5f, -end}, {0.5f, -end}, {0.5f, end}, {-0.5f, end}}};
        game.crate->changed();
        game.floor.AddHole(game.crate);
        // The two sides have no connection, yet the result is not empty: it holds the bare target,
        // and the failure shows in the logged error.
        EXPECT_EQ(game.way({2, 0, 0}, {4, 0, 0}), Way({{4, 0, 0}}));
        EXPECT_NE(game.said("Pathfinding error - cannot build spanning tree from"), "");
    }
}

TEST(Ground, FollowersComeAroundCorners) {
    for (const bool keepsAway : {false, true}) {
        SCOPED_TRACE(keepsAway);
        GroundGame game("", R"({"name": "Jon", "position": [4.3, -2, 0], "components": [{"class": "NPC"}]})");
        game.crate->paths = {
            {{-0.5f, -3}, {0.5f, -3}, {0.5f, 2}, {-0.5f, 2}}};  // a wall that is open only at its end
        game.crate->changed();
        game.floor.AddHole(game.crate);
        // The two are just 2.5 apart but on opposite sides of the wall, so the follower has to
        // move away from its leader at first, up to the opening above y = 2.
        game.ida.Teleport({1.8f, -2, 0});
        game.ida.moveOutOfPlayersWay = keepsAway;
        game.ida.FollowAssign(Engine::Scenes::findObject("Jon")->get<NPC>(), false, 0.2f, 1.5f, 9, false);
        game.frames(900);
        EXPECT_GT(game.ida.transform().position().x, 3.4f);
        // Idle after 900 frames shows that the follower comes to rest and does not keep shuffling
        // beside its leader.
        EXPECT_EQ(game.ida.charState, CharState::Idle);
    }
}

TEST(Ground, PathsAvoidStandingCharacters) {
    for (const auto& [evasion, isRound] : {std::pair{"None", false}, {"OnlyStationaryCharacters", true}}) {
        GroundGame game(filled(R"("characterEvasion": "$1")", evasion),
                        R"({"name": "Otto", "position": [-2.5, 2, 0], "components": [
                            {"class": "NPC"}, {"class": "CircleShape", "radius": 0.5}]})");
        // Otto stands on the straight line at y = 2 with a radius of 0.5. A path that evades him
        // gains one point, 0.5 off the line on either side.
        const Way way = game.way({-4, 2, 0}, {4, 2, 0});
        EXPECT_EQ(way.size(), isRound ? 2 : 1);
        EXPECT_NEAR(std::abs(way[0].y - 2), isRound ? 0.5f : 0, 1e-4f);
        // The border and the table are still the only outlines, so evading a character leaves no
        // hole behind in the floor.
        EXPECT_EQ(game.floor.get<PolygonShape>()->paths.size(), 2);  // unchanged

        game.ida.transform().setPosition({-4, 2, 0});
        game.ida.MoveToPoint({4, 2, 0}, false, true);
        float farthest = 0;
        for (int i = 0; i < 600 && game.ida.activePath; ++i) {
            game.frames();
            farthest = std::max(farthest, std::abs(game.ida.transform().position().y - 2));
        }
        EXPECT_NEAR(game.ida.transform().position().x, 4, 0.3f);
        // The walk is held to 0.3 and not to the full 0.5 of the path, which leaves room for a
        // rounded corner.
        EXPECT_EQ(farthest > 0.3f, isRound);
    }
}

TEST(Ground, ThinHolesNeedHigherAccuracy) {
    for (const float accuracy : {0.0f, 1.0f, 1.25f}) {
        GroundGame game;
        // The hole is just 0.3 wide. With an accuracy of 0 it is missed and the path goes straight
        // through; with 1 or more the path has two corners and the target.
        game.crate->paths = {{{-0.15f, -2}, {0.15f, -2}, {0.15f, 2}, {-0.15f, 2}}};
        game.crate->changed();
        game.floor.accuracy = accuracy;
        game.floor.AddHole(game.crate);
        EXPECT_EQ(game.way({2.5f, 0, 0}, {4.5f, 0, 0}).size(), accuracy > 0 ? 3 : 1) << accuracy;
    }
}

TEST(Ground, RandomPointsNearAPlaceLieOnIt) {
    GroundGame game;
    for (int i = 0; i < 50; ++i) {
        // The place is one unit from the right and upper borders, so a distance of up to 3 reaches
        // well off the floor. Fifty random tries make it likely that such points come up and have
        // to be brought back.
        const Vector3 place = KickStarter::navigationManager()->navigationEngine->GetPointNear({4, 2, 1}, 1, 3);
        EXPECT_EQ(place.z, 1);
        EXPECT_LE(glm::distance(place, Vector3(4, 2, 1)), 3);
        EXPECT_LE(place.x, 5.1f);
        EXPECT_LE(place.y, 3.1f);
    }
}
