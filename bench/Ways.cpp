// The cost of finding a path and walking it.
#include <benchmark/benchmark.h>

#include <cmath>

#include "Allocations.h"
#include "Stage.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/character/NPC.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// Eight corners, 45 degrees apart and counter-clockwise, beginning on the right. Around the origin
// with radius 1.7, the first is (1.7, 0) and the second about (1.2, 1.2).
Engine::Outline octagon(Vector2 centre, float radius) {
    Engine::Outline path;
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * glm::radians(45.0f);
        path.push_back(centre + Vector2(std::cos(angle), std::sin(angle)) * radius);
    }
    return path;
}

/// A floor with 40 eight-sided obstacles, arranged so that no path is straight, and some characters among them.
struct Floor : Stage {
    Engine::PolygonShape* polygon;
    NPC* walker = nullptr;

    explicit Floor(int people) : Stage({}, R"("cameraPerspective": "TwoD")") {
        Engine::Layers::setNames({"Default", "Untouchable", "NavMesh"});
        Engine::SceneObject& floor = Engine::SceneObject::make("Floor");
        polygon = &floor.add<Engine::PolygonShape>();
        polygon->paths = {{{-20, -10}, {20, -10}, {20, 10}, {-20, 10}}};
        polygon->trigger = true;
        auto& mesh = floor.add<NavigationMesh>();
        for (int i = 0; i < 40; ++i) {
            auto& hole = Engine::SceneObject::make("Obstacle").add<Engine::PolygonShape>();
            // Columns stand 4.5 apart from x -16 and rows 4 apart from y -8, with odd columns 1.9
            // higher. Obstacle 9 is column 1, row 1, so its centre is (-11.5, -2.1). A radius of
            // 1.7 leaves about 1.1 between columns and 0.6 between neighbours in a column.
            const int column = i % 8, row = i / 8;
            hole.paths = {
                octagon({float(column) * 4.5f - 16, float(row) * 4 - 8 + float(column % 2) * 1.9f}, 1.7f)};
            mesh.polygonColliderHoles.emplace_back(&hole);
        }
        SceneSettings& scene = *KickStarter::sceneSettings();
        scene.navMesh = &mesh;
        // The mesh already lists all 40 holes when the manager receives it.
        scene.object().add<NavigationManager>().OnAwake(&mesh);
        for (int i = 0; i < people; ++i) {
            Engine::SceneObject& one = Engine::SceneObject::make("Someone");
            // Three people get x -13.7, -4.7 and 4.3, each in the gap between two columns, so they
            // narrow it without standing in an obstacle.
            one.transform().setPosition({float(i) * 9 - 13.7f, 0.2f, 0});
            one.add<Engine::CircleShape>().radius = 0.4f;
            one.add<NPC>();
        }
        walker = &Engine::SceneObject::make("Walker").add<NPC>();
        // These frames run while the floor is built, outside the timed loops.
        loop->frames(3);
    }
    std::vector<Vector3> way(Vector3 from, Vector3 to) const {
        return KickStarter::navigationManager()->navigationEngine->GetPointsArray(from, to, walker);
    }
};

constexpr Vector3 ends[][2] = {
    {{-19, -9, 0}, {19, 9, 0}}, {{-19, 9.5f, 0}, {19, -1, 0}}, {{18.5f, 0, 0}, {-19, 0, 0}}};

/// Should take less than one frame, 16.7 ms.
void wayRoundObstacles(benchmark::State& state) {
    const Floor floor(int(state.range(0)));
    size_t points = 0, i = 0;
    for (auto _ : state) {
        // The counter goes up before the remainder is taken, so the pairs come in the order 1, 2,
        // 0, 1 and so on.
        const auto& [from, to] = ends[++i % std::size(ends)];
        points = std::max(points, floor.way(from, to).size());
    }
    // Two points would be a straight line, which this floor rules out. The count is the largest of
    // all searches, so one bent way is enough to pass.
    if (points < 3) state.SkipWithError("there is no way");
    state.counters["points"] = double(points);
}

/// Only the shape queries that the search makes along the paths it finds.
void wayRoundObstaclesYardstick(benchmark::State& state) {
    const Floor floor(int(state.range(0)));
    std::vector<Vector2> samples;
    // The ways are found before the timed loop, so the cost of the search itself stays out of the
    // result.
    for (const auto& [from, to] : ends) {
        Vector2 last = from;
        for (const Vector3 point : floor.way(from, to)) {
            const float length = glm::distance(last, Vector2(point));
            // A stretch of 0.1 gives samples at 0, 0.04 and 0.08. Its end is left to the next
            // stretch, which begins there. A stretch without length gives none, so nothing is
            // divided by zero.
            for (float gone = 0; gone < length; gone += 0.04f)
                samples.push_back(glm::mix(last, Vector2(point), gone / length));
            last = point;
        }
    }
    const uint32_t layer = Engine::Layers::mask({"NavMesh"});
    for (auto _ : state) {
        int count = 0;
        // One iteration asks the questions of all three ways, while an iteration of
        // wayRoundObstacles finds a single one. Divide this time by three before comparing them.
        for (const Vector2 sample : samples) count += Engine::Shapes::countInCircle(sample, 0.02f, layer);
        benchmark::DoNotOptimize(count);
    }
    state.SetItemsProcessed(state.iterations());
    // The average number of samples for one way, not the sum of the three.
    state.counters["questions"] = double(samples.size()) / std::size(ends);
}
BENCHMARK(wayRoundObstacles)->Arg(0)->Arg(3)->ArgName("people")->Unit(benchmark::kMillisecond);
BENCHMARK(wayRoundObstaclesYardstick)->Arg(0)->Arg(3)->ArgName("people")->Unit(benchmark::kMillisecond);

/// A character who walks back and forth, including drawing, turning, scaling and sorting. It allocates only when
/// another animation state starts, every few hundred frames.
void frameOfWalker(benchmark::State& state) {
    Stage stage({{"moves.json", R"({"class": "AnimationController", "layers": [{"states": [
                     {"name": "idle_D", "clip": "steps"}, {"name": "walk_L", "clip": "steps"},
                     {"name": "walk_R", "clip": "steps"}]}]})"},
                 {"steps.json", R"({"class": "AnimationClip", "loops": true})"}},
                R"("cameraPerspective": "TwoD")");
    Engine::SceneObject& back = Engine::SceneObject::make("Depth");
    back.transform().setRotation(Engine::rotationOf({-90, 0, 0}));
    auto& map = back.add<SortingMap>();
    map.affectScale = true;
    map.sortingAreas = {SortingArea(3, 2), SortingArea(6, 1)};
    map.sortingAreas.back().scale = 50;
    KickStarter::sceneSettings()->sortingMap = &map;

    Engine::SceneObject& figure = Engine::SceneObject::make("Somebody with a long name");
    Engine::SceneObject& picture = Engine::SceneObject::make("Picture", &figure);
    picture.add<Engine::SpriteRenderer>();
    picture.add<FollowSortingMap>();
    picture.add<Engine::Animator>().setController(Engine::Assets::load<Engine::AnimationController>("moves"));
    auto& walker = figure.add<NPC>();
    // The NPC sits on the parent, but the renderer, sorter and animator sit on the child, so it
    // has to be told which transform carries the picture.
    walker.spriteChild = &picture.transform();
    auto& round = Engine::SceneObject::make("Round").add<Paths>();
    // The first stretch leads right and the second left, so the character has to change direction
    // on the way.
    round.nodes = {{0, 0, 0}, {4, 3, 0}, {-4, 5, 0}};
    round.pathType = Vek_PathType::PingPong;
    walker.SetPath(&round);
    // What happens only in the first frames is over before time and allocations are measured.
    stage.loop->frames(600);
    const Vector3 before = figure.transform().position();
    {
        // The inner braces end this object right after the timed loop, before the check below.
        const Allocations allocations(state);
        for (auto _ : state) stage.loop->frame();
    }
    // A character who stands still would make the frame look cheaper than it is, so that counts as
    // an error.
    if (figure.transform().position() == before) state.SkipWithError("it stands");
}
BENCHMARK(frameOfWalker)->Unit(benchmark::kMicrosecond);

}
