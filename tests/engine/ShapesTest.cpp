/*
 * Tests shape queries, contact reports and the movement of bodies. For the queries, random shapes
 * are translated by plainOf into a Plain, a slow but exact integer model, and after every random
 * change the answers of Shapes are compared with a loop over all the models. Smaller tests with
 * fixed numbers cover borders, holes, rotation and depth. The contact test loads a scene whose
 * Listener components write what they hear into one shared string, and the last test lets bodies
 * fall, slide and stop on a polygon.
 */
#include "engine/core/ClassOf.h"
#include "engine/shapes/Shapes.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "TestGame.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/Touches.h"

using namespace Engine;

namespace {

// Creates an object with a single added component and returns that component. The object is moved
// before the component is added, so the component finds it in its place.
template <class T>
T& place(std::string_view name, Vector2 position, SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::make(name, parent);
    object.transform().setLocalPosition({position, 0});
    return object.add<T>();
}

// ---- A simple reference implementation. All coordinates are integers, so borders and corners are hit often,
// and integer arithmetic makes the results exact.

using Whole = long long;
struct Spot {
    Whole x, y;
    Spot operator-(Spot o) const { return {x - o.x, y - o.y}; }
};
Whole cross(Spot a, Spot b) {
    return a.x * b.y - a.y * b.x;
}
Whole dot(Spot a, Spot b) {
    return a.x * b.x + a.y * b.y;
}
// The cast cuts off fractions, so the model is exact only for whole coordinates. That is why the
// random test draws integers and scales by 1, 2 or -2.
Spot spot(Vector2 p) {
    return {Whole(p.x), Whole(p.y)};
}

// A radius of 0 marks a polygon, whose edges from all its paths lie in one list. A disc has a
// single edge that starts and ends at its centre, so the distance code works for both.
struct Plain {
    std::vector<std::pair<Spot, Spot>> edges;  // for a disc, its centre
    Whole radius = 0;

    // The border counts as inside. For polygons the even-odd rule applies: a path within another
    // one cuts a hole.
    bool contains(Spot p) const {
        if (radius) return dot(p - edges[0].first, p - edges[0].first) <= radius * radius;
        int crossings = 0;
        for (auto [a, b] : edges) {
            // On the line through a and b, and between them, since the ways to both ends do not
            // point in the same direction.
            if (cross(b - a, p - a) == 0 && dot(a - p, b - p) <= 0) return true;
            if (a.y > b.y) std::swap(a, b);
            // Counts edges to the right of p. In a square from 0 to 4, the point (2, 2) gives -8
            // for the left edge and 8 for the right one: one crossing, so inside. The upper end of
            // an edge is left out, so a corner shared by two rising edges counts once, and level
            // edges don't count. The swap above makes every edge rise; it changes copies, not the
            // list.
            crossings += a.y <= p.y && p.y < b.y && cross(b - a, p - a) > 0;
        }
        return crossings % 2;
    }
    /// Squared, as a fraction: from outside to the border of a polygon or the centre of a disc.
    static std::pair<Whole, Whole> distance(Spot a, Spot b, Spot p) {
        // t is how far p lies along the edge, scaled by the squared length. For an edge from (0,
        // 0) to (4, 0) and p = (1, 3), t is 4 of 16 and the result 144 / 16 = 9, a distance of 3.
        // An edge without length has t = 0 and returns on the next line, before its length could
        // become a divisor.
        const Whole t = dot(p - a, b - a), length = dot(b - a, b - a);
        if (t <= 0) return {dot(p - a, p - a), 1};
        if (t >= length) return {dot(p - b, p - b), 1};
        return {cross(b - a, p - a) * cross(b - a, p - a), length};
    }
    double distance(Spot p) const {
        if (contains(p)) return 0;
        double least = INFINITY;
        for (auto [a, b] : edges) {
            const auto [over, under] = distance(a, b, p);
            least = std::min(least, std::sqrt(double(over) / double(under)) - double(radius));
        }
        return least;
    }
    // Multiplies by the denominator instead of dividing, so a circle that just reaches the border
    // is decided exactly: 144 / 16 with a reach of 3 compares 144 with 9 * 16.
    bool touches(Spot centre, Whole reach) const {
        if (contains(centre)) return true;
        return std::ranges::any_of(edges, [&](const auto& edge) {
            const auto [over, under] = distance(edge.first, edge.second, centre);
            return over <= (radius + reach) * (radius + reach) * under;
        });
    }
    /// Tests against another polygon.
    bool touches(const Plain& other) const {
        // A disc is the same as a point with a reach, so the other shape can answer.
        if (radius) return other.touches(edges[0].first, radius);
        // True only if each edge has its ends strictly on both sides of the other. Ends that lie
        // on an edge give 0 here and are found by contains, for which the border is inside.
        const auto crosses = [](auto one, auto two) {
            const auto side = [](auto line, Spot p) {
                const Whole area = cross(line.second - line.first, p - line.first);
                return (area > 0) - (area < 0);
            };
            return side(one, two.first) * side(one, two.second) < 0 &&
                   side(two, one.first) * side(two, one.second) < 0;
        };
        // Paths are closed, so the first ends of the edges are all the corners. Testing them both
        // ways also finds a shape that lies wholly within the other, where no edges cross.
        for (const auto& edge : edges) {
            if (other.contains(edge.first)) return true;
            for (const auto& its : other.edges)
                if (contains(its.first) || crosses(edge, its)) return true;
        }
        return false;
    }
    // Returns the distance as a multiple of way, or INFINITY if the ray misses. The way must not
    // be zero, because its squared length is a divisor; the caller handles that case itself.
    double meets(Spot start, Spot way) const {
        if (contains(start)) return 0;
        double first = INFINITY;
        for (auto [a, b] : edges) {
            if (radius) {
                const Spot from = start - a;
                const Whole towards = -dot(from, way);
                // Discriminant of the quadratic equation for the points at distance radius from
                // the centre. With radius 2, from = (-5, 0) and way = (1, 0), towards is 5 and
                // root is 25 - 21 = 4, so the nearer hit is at 5 - 2 = 3. The start is outside
                // here, so the disc lies ahead only if towards is positive.
                const Whole root = towards * towards - dot(way, way) * (dot(from, from) - radius * radius);
                if (towards > 0 && root >= 0)
                    return (double(towards) - std::sqrt(double(root))) / double(dot(way, way));
                continue;
            }
            const Whole across = cross(way, b - a);
            if (across == 0) {  // parallel; if they are on the same line, the ends decide
                for (const Spot end : {a, b})
                    if (cross(way, end - start) == 0 && dot(way, end - start) >= 0)
                        first = std::min(first, double(dot(way, end - start)) / double(dot(way, way)));
                continue;
            }
            // along is the place on the ray, on the place on the edge. From (5, 2) with way (-2,
            // 0) to the edge from (4, 4) to (4, 0), across is 8 and both are 4 / 8: half the way,
            // at the middle of the edge. Both ends of the edge count as hits.
            const double along = double(cross(a - start, b - a)) / double(across);
            const double on = double(cross(a - start, way)) / double(across);
            if (along >= 0 && on >= 0 && on <= 1) first = std::min(first, along);
        }
        return first;
    }
};

// The fixed seed makes a failing round come back in the next run. Both bounds can be drawn, and
// the braces in point make sure that x is drawn before y.
struct Random {
    std::mt19937 engine{20250};
    int operator()(int low, int high) { return std::uniform_int_distribution(low, high)(engine); }
    Vector2 point(int reach) { return {(*this)(-reach, reach), (*this)(-reach, reach)}; }
};

// Finds edges without length and pairs that share more than a point. The model treats every edge
// as border, while Shapes leaves an edge open where a hole shares it, so such polygons would give
// different answers.
bool runAlongOneAnother(const std::vector<Outline>& paths) {
    std::vector<std::pair<Spot, Spot>> edges;
    for (const Outline& path : paths)
        for (size_t i = 0; i < path.size(); ++i)
            edges.emplace_back(spot(path[i]), spot(path[(i + 1) % path.size()]));
    for (size_t i = 0; i < edges.size(); ++i) {
        const auto [a, b] = edges[i];
        if (dot(b - a, b - a) == 0) return true;
        for (size_t j = 0; j < i; ++j) {
            const auto [c, d] = edges[j];
            if (cross(b - a, c - a) || cross(b - a, d - a)) continue;
            // Both ends of the other edge, measured along a to b. With b at 4 on the x axis, an
            // edge from 4 to 6 gives 16 to 24 and merely touches, as 16 is not below 16; one from
            // 3 to 6 starts at 12 and overlaps.
            const Whole from = std::min(dot(c - a, b - a), dot(d - a, b - a)),
                        to = std::max(dot(c - a, b - a), dot(d - a, b - a));
            if (from < dot(b - a, b - a) && to > 0) return true;
        }
    }
    return false;
}

std::vector<TouchShape*> makeShapes(Random& random) {
    std::vector<TouchShape*> shapes;
    for (int i = 0; i < 60; ++i) {
        // Every shape has a parent of its own, so moving or scaling a parent changes one shape
        // only.
        SceneObject& parent = SceneObject::make("parent");
        const Vector2 at = random.point(40);
        if (i % 3 == 0) {
            auto& circle = place<CircleShape>("circle", at, &parent);
            circle.radius = float(random(1, 8));
            shapes.push_back(&circle);
        } else if (i % 3 == 1) {
            auto& box = place<BoxShape>("box", at, &parent);
            // Even sizes keep the corners, which are half a size from the middle, on whole
            // coordinates.
            box.size = Vector2(random(1, 8), random(1, 8)) * 2.0f;
            shapes.push_back(&box);
        } else {
            auto& polygon = place<PolygonShape>("polygon", at, &parent);
            // Draws again until no edges overlap. Paths may still cross themselves and each other,
            // which the even-odd rule covers.
            do {
                polygon.paths.assign(size_t(random(1, 3)), {});
                for (Outline& path : polygon.paths)
                    for (int corners = random(3, 7); corners > 0; --corners) path.push_back(random.point(10));
            } while (runAlongOneAnother(polygon.paths));
            shapes.push_back(&polygon);
        }
        shapes.back()->offset = random.point(3);
    }
    return shapes;
}

Plain plainOf(const TouchShape& shape) {
    // The offset is added before the transform, so the parent's scale and mirroring apply to it
    // too.
    const auto world = [&](Vector2 p) { return spot(shape.transform().toWorld({p + shape.offset, 0})); };
    Plain plain;
    if (const auto* circle = dynamic_cast<const CircleShape*>(&shape)) {
        // The y scale is used because it stays positive, while x may be -2.
        plain.radius = Whole(circle->radius * shape.transform().scale().y);
        plain.edges = {{world({0, 0}), world({0, 0})}};
        return plain;
    }
    std::vector<Outline> paths;
    if (const auto* box = dynamic_cast<const BoxShape*>(&shape)) {
        const Vector2 half = box->size * 0.5f;
        paths = {{half, {-half.x, half.y}, -half, {half.x, -half.y}}};
    } else {
        paths = static_cast<const PolygonShape&>(shape).paths;
    }
    for (const Outline& path : paths)
        for (size_t i = 0; i < path.size(); ++i)
            plain.edges.emplace_back(world(path[i]), world(path[(i + 1) % path.size()]));
    return plain;
}

/// Changes its layer, place or size, switches it on or off, or leaves it as it is.
void changeAtRandom(TouchShape& changing, Random& random) {
    Transform& parent = changing.object().parent()->transform();
    // The values 7 to 9 change nothing, so some rounds query the same shapes again.
    switch (random(0, 9)) {
        case 0:
            changing.object().setLayer(random(0, 3));
            break;
        case 1:
            changing.setEnabled(!changing.isEnabled());
            break;
        case 2:
            changing.object().setActive(!changing.object().isActiveSelf());
            break;
        case 3:
            changing.transform().setLocalPosition({random.point(40), 0});
            break;
        case 4:
            parent.setLocalPosition({random.point(10), 0});
            break;
        case 5:
            // Together with the lines after the switch, this leaves two results: no scale, or
            // double size mirrored in x.
            parent.setLocalScale(Vector3(random(0, 1) ? 1 : -2, random(0, 1) ? 1 : 2, 1));
            break;
    }
    if (parent.localScale().x == -2) parent.setLocalScale({-2, 2, 1});  // a disc has a single radius
    if (parent.localScale().x == 1) parent.setLocalScale({1, 1, 1});
}

TEST(Shapes, QueriesMatchABruteForceSearch) {
    TestGame game;
    Random random;
    const std::vector<TouchShape*> shapes = makeShapes(random);
    std::vector<Plain> plains(shapes.size());
    for (size_t i = 0; i < shapes.size(); ++i) plains[i] = plainOf(*shapes[i]);
    for (int round = 0; round < 100000; ++round) {
        const size_t which = size_t(random(0, int(shapes.size()) - 1));
        TouchShape& changing = *shapes[which];
        changeAtRandom(changing, random);
        // The other models stay valid, as nothing else has moved. Layers and activity are not part
        // of the model and are read from the shape in each round.
        plains[which] = plainOf(changing);

        // Four bits for the layers 0 to 3, at least one of them set. A mask of 5, for example,
        // lets through layers 0 and 2.
        const uint32_t layers = uint32_t(random(1, 15));
        // About one ray in ten has no direction. It is expected to find the shapes at its start,
        // at distance 0.
        const Vector2 point = random.point(60), way = random(0, 9) ? random.point(9) : Vector2(0, 0);
        const int reach = random(1, 12);
        const double length = std::sqrt(double(dot(spot(way), spot(way))));
        const Area bounds{point, point + Vector2(random(1, 20), random(1, 20))};
        const Spot low = spot(bounds.min), high = spot(bounds.max), right{high.x, low.y}, left{low.x, high.y};
        const Plain box{{{low, right}, {right, high}, {high, left}, {left, low}}};
        std::vector<TouchShape*> atPoint, inCircle, onRay, inArea;
        double nearest = INFINITY, firstOnRay = INFINITY;
        for (size_t i = 0; i < shapes.size(); ++i) {
            if (!shapes[i]->isActive() || !(layers >> shapes[i]->object().layer() & 1)) continue;
            if (plains[i].contains(spot(point))) atPoint.push_back(shapes[i]);
            if (plains[i].touches(spot(point), reach)) inCircle.push_back(shapes[i]);
            if (plains[i].touches(box)) inArea.push_back(shapes[i]);
            nearest = std::min(nearest, plains[i].distance(spot(point)));
            // meets counts in multiples of way, so the length turns it into a distance.
            const double meets = length > 0 ? plains[i].meets(spot(point), spot(way)) * length
                                 : plains[i].contains(spot(point)) ? 0
                                                                   : INFINITY;
            if (meets < INFINITY) onRay.push_back(shapes[i]);
            firstOnRay = std::min(firstOnRay, meets);
        }
        // Takes copies, as sorting by address is just for comparing the sets. The order of the
        // hits is checked separately in same, by distance.
        const auto isSame = [](std::vector<TouchShape*> found, std::vector<TouchShape*> expected) {
            std::ranges::sort(found);
            std::ranges::sort(expected);
            return found == expected;
        };
        const auto same = [&](const std::vector<Shapes::Hit>& hits, const std::vector<TouchShape*>& expected) {
            std::vector<TouchShape*> found;
            for (const Shapes::Hit& hit : hits) found.push_back(hit.shape);
            return isSame(found, expected) &&
                   std::ranges::is_sorted(hits, [](auto& a, auto& b) { return a.distance < b.distance; });
        };
        const Shapes::Hit ray = Shapes::ray(point, way, Shapes::endless, layers);
        const Shapes::Hit near = Shapes::nearest(point, layers);
        // ASSERT ends the test at the first difference, and the round tells where to look.
        // Otherwise one wrong shape could fail in many of the 100000 rounds.
        ASSERT_TRUE(same(Shapes::allAt(point, layers), atPoint)) << round;
        ASSERT_EQ(bool(Shapes::at(point, layers)), !atPoint.empty()) << round;
        ASSERT_TRUE(same(Shapes::allInCircle(point, float(reach), layers), inCircle)) << round;
        ASSERT_EQ(Shapes::countInCircle(point, float(reach), layers), int(inCircle.size())) << round;
        ASSERT_TRUE(same(Shapes::allOnRay(point, way, Shapes::endless, layers), onRay)) << round;
        ASSERT_TRUE(isSame(Shapes::allInArea(bounds, layers), inArea)) << round;
        ASSERT_EQ(bool(ray), firstOnRay < INFINITY) << round;
        // The line before has settled whether there is a hit, so both sides become 0 together if
        // there is none. The tolerance is for the rounding of floats.
        ASSERT_NEAR(ray ? ray.distance : 0, ray ? firstOnRay : 0, 1e-4) << round;
        ASSERT_EQ(bool(near), nearest < INFINITY) << round;
        ASSERT_NEAR(near ? near.distance : 0, near ? nearest : 0, 1e-4) << round;
    }
}

TEST(Shapes, HaveExactEdgesAndHolesOpenAtTheBorder) {
    TestGame game;
    auto& floor = place<PolygonShape>("floor", {0, 0});
    floor.paths = {{{0, 0}, {4, 0}, {4, 4}, {0, 4}}};
    // The border is at x = 4: a gap of 0.03 is beyond the reach of 0.02, a gap of 0.01 is within
    // it.
    EXPECT_EQ(Shapes::countInCircle({4.03f, 2}, 0.02f), 0);
    EXPECT_EQ(Shapes::countInCircle({4.01f, 2}, 0.02f), 1);

    // The hole shares the edge at x = 4 with the floor, so nothing is left there. Its far side at
    // x = 3 becomes the border, and the ray from x = 5 travels 2 instead of 1.
    floor.paths.push_back({{3, 1}, {4, 1}, {4, 3}, {3, 3}});
    // The paths are edited in place after queries have used them, so the shape has to be told.
    floor.changed();
    EXPECT_EQ(Shapes::countInCircle({4, 2}, 0.02f), 0);
    EXPECT_EQ(Shapes::countInCircle({3.01f, 2}, 0.02f), 1);
    EXPECT_EQ(Shapes::ray({5, 2}, {-1, 0}).distance, 2);

    floor.paths.resize(1);
    floor.changed();
    EXPECT_EQ(Shapes::ray({5, 2}, {-1, 0}).distance, 1);
    EXPECT_FALSE(Shapes::ray({5, 2}, {-1, 0}, 0.5f));
}

TEST(Shapes, AreFoundWhenRotatedWithTheFrontOneFirst) {
    TestGame game;
    auto& box = place<BoxShape>("box", {10, 0});
    box.size = {4, 1};
    EXPECT_FALSE(Shapes::at({10, 1.5f}));
    // Upright, the box reaches 2 up from its middle instead of 0.5, and so covers y = 1.5.
    box.transform().setLocalEuler({0, 0, 90});
    EXPECT_EQ(Shapes::at({10, 1.5f}).shape, &box);

    auto& younger = place<BoxShape>("younger", {10, 0});
    // At equal depth the shape made later comes first; a smaller z then brings the older one to
    // the front.
    EXPECT_EQ(Shapes::at({10, 0}).shape, &younger);
    box.transform().setLocalPosition({10, 0, -1});
    EXPECT_EQ(Shapes::at({10, 0}).shape, &box);
    EXPECT_EQ(Shapes::allAt({10, 0})[1].shape, &younger);
    box.transform().setLocalScale({0, 1, 1});
    // The one found is younger, which still lies there. A box flattened to no width is not
    // counted, yet its bounds keep their centre.
    EXPECT_EQ(Shapes::countInCircle({10, 0}, 1), 1);
    EXPECT_EQ(box.bounds().centre(), Vector2(10, 0));
}

std::string heard;

// Writes its own object's name, a sign (+ enter, = stay, - exit) and the name of the other shape's
// object into heard.
class Listener : public Component, public TouchListener {
public:
    COMPONENT(Listener)
    void note(const char* what, TouchShape& other) {
        heard += object().name() + what + other.object().name() + " ";
    }
    void onEnter(TouchShape& other) override {
        note("+", other);
        // Destroys the other object in the middle of the report, to check that contacts survive
        // the loss of one of their shapes.
        if (object().name() == "trap") destroyNow(&other.object());
    }
    void onStay(TouchShape& other) override { note("=", other); }
    void onExit(TouchShape& other) override { note("-", other); }
};

TEST(Shapes, ReportContactsInPhysicsSteps) {
    // The scene names this class in its text, so it must be registered before the scene is opened.
    Classes::all().add<Listener>();
    TestGame game(TestGame::Content{{"scenes/Street.json", R"({"objects": [
        {"name": "walker", "components": [{"class": "Body", "kinematic": true}, {"class": "Listener"}],
         "children": [{"name": "foot", "components": [{"class": "CircleShape"}]}]},
        {"name": "zone", "position": [5, 0, 0], "components": [{"class": "Listener"},
            {"class": "PolygonShape", "trigger": true, "paths": [[[-1, -1], [1, -1], [0, 1]]]}]},
        {"name": "wall", "position": [5, 0, 0], "components": [{"class": "Listener"}, {"class": "BoxShape"}]},
        {"name": "trap", "position": [9, 0, 0], "components": [{"class": "Listener"},
            {"class": "BoxShape", "trigger": true}]}]})"}});
    game.open("Street");
    Body& body = *Scenes::active().roots()[0]->get<Body>();
    SceneObject& zone = *Scenes::active().roots()[1];
    // Moves the body and returns what was heard on the way. The body has to land on exactly x for
    // the loop to end. If it were there already, no frame would run, which is why the calls below
    // alternate between 5 and 5.1.
    const auto step = [&](float x) {
        heard.clear();
        body.moveTo({x, 0});
        while (body.transform().position().x != x) game.frames();  // some frames have no physics step
        return heard;
    };
    EXPECT_EQ(step(2), "");
    // The walker hears for the shape of its child, while zone is told of the foot itself. The wall
    // at the same place is no trigger and reports nothing.
    EXPECT_EQ(step(5), "walker+zone zone+foot ");
    EXPECT_EQ(step(5.1f), "walker=zone zone=foot ");
    zone.get<TouchShape>()->setEnabled(false);
    // Switching a shape off ends its contact as leaving it would, with the report in the next
    // step.
    EXPECT_EQ(step(5), "walker-zone zone-foot ");
    zone.get<TouchShape>()->setEnabled(true);
    EXPECT_EQ(step(5.1f), "walker+zone zone+foot ");
    EXPECT_EQ(step(9), "walker-zone zone-foot walker+trap trap+foot ");
    EXPECT_EQ(step(5), "");  // the trap has destroyed the foot
}

TEST(Shapes, StopPushedBodiesAndLetThemSlide) {
    TestGame game;
    auto& ground = place<PolygonShape>("ground", {0, 0});
    // An L lying on its back: the ground's top is at y = 0, and a wall rises from it at x = 9.
    ground.paths = {{{-10, -1}, {10, -1}, {10, 5}, {9, 5}, {9, 0}, {-10, 0}}};
    for (const bool round : {false, true}) {
        Body& body = place<Body>("body", {0, 2});
        if (round)
            body.object().add<CircleShape>();
        else
            body.object().add<BoxShape>();
        game.frames(120);
        // Both shapes reach 0.5 from their middle, so they rest with it at that height.
        EXPECT_NEAR(body.transform().position().y, 0.5f, 0.01f);
        EXPECT_NEAR(body.velocity.y, 0, 0.01f);
        body.transform().setPosition({0, 0.5f, 0});
        game.frames(60);
        EXPECT_NEAR(body.transform().position().y, 0.5f, 0.01f) << "also if it touched the ground from the start";

        body.velocity = {1000, 0};  // 20 per step, but no wall is thin enough to pass
        game.frames(10);
        // The wall at 9 less half a width of 0.5. The height checked next shows that sliding along
        // the ground did not lift the body.
        EXPECT_NEAR(body.transform().position().x, 8.5f, 0.01f);
        EXPECT_NEAR(body.transform().position().y, 0.5f, 0.01f);

        body.gravityScale = 0;
        body.mass = 2;
        body.velocity = {0, 0};
        body.push({-100, 0});  // 50 a second², for one step
        game.frames(60);
        // 50 a second² for a step of 0.02 s gives a speed of 1 to the left. A second later the
        // body is at about 8.5 - 1 = 7.5, with some room because frames and physics steps don't
        // coincide.
        EXPECT_NEAR(body.velocity.x, -1, 1e-5f);
        EXPECT_NEAR(body.transform().position().x, 7.5f, 0.05f);
        // The velocity is still -1 here, so standing still is due to frozen alone.
        body.frozen = true;
        const Vector3 before = body.transform().position();
        game.frames(10);
        EXPECT_EQ(body.transform().position(), before);
        // The body stands at x = 7.5, where it would block the next one on its way to the wall.
        destroyNow(&body.object());
    }
}

}
