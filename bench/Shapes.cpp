// The cost of finding the shapes at a point, compared with testing every shape of the scene.
#include "engine/shapes/Shapes.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

#include "Content.h"
#include "engine/loop/Loop.h"

using namespace Engine;

namespace {

/// A thousand irregular polygons with twelve corners. Most points lie in one or two of them.
struct Strewn {
    Content content;
    // The members are initialised in this order: the loop needs the content, and the constructor
    // needs the random numbers. The fixed seed gives every benchmark the same polygons and points.
    Loop loop{content.settings()};
    std::mt19937 random{1};
    // These pointers do not own the shapes, which belong to their scene objects.
    std::vector<PolygonShape*> shapes;
    std::vector<Vector2> points;

    Strewn() {
        for (int i = 0; i < 1000; ++i) {
            SceneObject& object = SceneObject::make("polygon");
            object.transform().setLocalPosition({anywhere(), 0});
            shapes.push_back(&object.add<PolygonShape>());
            Outline& path = shapes.back()->paths.emplace_back();
            for (int corner = 0; corner < 12; ++corner) {
                // Twelve steps of 30 degrees close the circle, with corners alternately 1.2 and 2
                // from the centre: a star with six points. Each covers 7.2 square units, so 1,000
                // of them on 80 x 80 give about 1.1 shapes per point.
                const float angle = float(corner) * glm::radians(30.0f), reach = corner % 2 ? 2.0f : 1.2f;
                path.push_back(Vector2(std::cos(angle), std::sin(angle)) * reach);
            }
        }
        for (int i = 0; i < 1024; ++i) points.push_back(anywhere());
    }
    Vector2 anywhere() {
        std::uniform_real_distribution<float> along(0, 80);
        // Braces are evaluated from left to right, so x takes the first number and y the second on
        // every compiler.
        return {along(random), along(random)};
    }
};

void pointQuery(benchmark::State& state) {
    Strewn strewn;
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(Shapes::at(strewn.points[++i % 1024]));
}

void pointQueryAskingEach(benchmark::State& state) {
    Strewn strewn;
    size_t i = 0;
    for (auto _ : state) {
        int found = 0;
        // Each hit adds 1. The sum is handed to the library so that the compiler cannot drop the
        // tests.
        for (const PolygonShape* shape : strewn.shapes) found += shape->contains(strewn.points[i % 1024]);
        benchmark::DoNotOptimize(found);
        ++i;
    }
}

void circleQuery(benchmark::State& state) {
    Strewn strewn;
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(Shapes::countInCircle(strewn.points[++i % 1024], 0.02f));
}

void pointQueryAfterAMove(benchmark::State& state) {
    Strewn strewn;
    size_t i = 0;
    for (auto _ : state) {
        // Moving one shape before each query makes the search deal with a changed position every
        // time. The two remainders drift apart: at i = 1000, shape 0 goes to point 1000, not back
        // to point 0.
        strewn.shapes[i % 1000]->transform().setLocalPosition({strewn.points[i % 1024], 0});
        benchmark::DoNotOptimize(Shapes::at(strewn.points[++i % 1024]));
    }
}

BENCHMARK(pointQuery);
BENCHMARK(pointQueryAskingEach);
BENCHMARK(circleQuery);
BENCHMARK(pointQueryAfterAMove);

}
