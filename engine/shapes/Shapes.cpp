/*
 * Answers point, ray, circle and box queries in two stages: the tree picks shapes by their bounds,
 * then `look` in each query tests the exact figure. Ray and nearest searches carry a `limit` that
 * narrows as better hits turn up. ShapeKeeper::tree() first updates the waiting shapes, so
 * figure() inside `look` needn't place them again.
 */
#include "engine/shapes/Shapes.h"

#include <algorithm>
#include <cmath>

#include "engine/shapes/ShapeKeeper.h"

namespace Engine::Shapes {

namespace {

using Exact = glm::dvec2;

/// Whether `a` comes before `b` at equal distances.
bool isBefore(const TouchShape* a, const TouchShape* b) {
    const float z = a->transform().position().z, otherZ = b->transform().position().z;
    // With equal z the higher ID wins: of IDs 5 and 9, 9 comes first.
    return z != otherZ ? z < otherZ : a->instanceID() > b->instanceID();
}

bool isNearer(const Hit& a, const Hit& b) {
    return a.distance != b.distance ? a.distance < b.distance : isBefore(a.shape, b.shape);
}

/// Visits only shapes on one of the layers.
template <class Visit>
auto on(uint32_t layers, const Visit& visit) {
    return [layers, &visit](TouchShape& shape) {
        const int layer = shape.object().layer();
        // The range test must come first, as shifting a 32-bit mask by a negative number or by 32
        // and more is undefined. With layers 6, layer 2 passes (6 >> 2 is 1) and layer 0 doesn't.
        if (layer >= 0 && layer < 32 && layers >> layer & 1) visit(shape);
    };
}

Area around(Vector2 centre, float radius) {
    Area bounds{centre, centre};
    bounds.grow(radius);
    return bounds;
}

struct Ray {
    Vector2 start, way;
    double unit;    // length of `way`
    double length;  // in multiples of `way`, like everything below

    // A direction of (3, 4) and a length of 10 give a unit of 5 and a length of 2. `unit` must
    // stay declared before `length`, which is divided by it.
    Ray(Vector2 start, Vector2 way, float length)
        : start(start), way(way), unit(glm::length(Exact(way))), length(unit > 0 ? length / unit : 0) {}

    /// Where it enters the bounds. Rounding may make it enter too early, but never miss.
    double operator()(const Area& bounds) const {
        double enters = 0, leaves = length;
        for (int axis : {0, 1}) {
            const double low = double(bounds.min[axis]) - start[axis],
                         high = double(bounds.max[axis]) - start[axis];
            // Without movement on this axis the ray is either between the two borders all the way
            // or misses, and there is nothing to divide by.
            if (way[axis] == 0) {
                if (low > 0 || high < 0) return Figure::never;
                continue;
            }
            // From x 0 with a way of 2, bounds from 4 to 10 give 2 and 5. A negative way swaps
            // which is smaller, hence the min and max below.
            const double toLow = low / way[axis], toHigh = high / way[axis];
            enters = std::max(enters, std::min(toLow, toHigh) * (1 - 1e-12));
            leaves = std::min(leaves, std::max(toLow, toHigh) * (1 + 1e-12));
        }
        return enters <= leaves ? enters : Figure::never;
    }

    double meets(const TouchShape& shape) const {
        if (unit == 0) return shape.contains(start) ? 0 : Figure::never;
        return shape.figure().meets(start, way);
    }
    Hit hit(TouchShape& shape, double part) const {
        return {&shape, Exact(start) + Exact(way) * part, static_cast<float>(part * unit)};
    }
};

Hit nearestOf(TouchShape& shape, Vector2 point) {
    const Exact on = shape.figure().nearest(point);
    return {&shape, on, static_cast<float>(glm::length(on - Exact(point)))};
}

}

Hit at(Vector2 point, uint32_t layers) {
    Hit first{nullptr, point};
    const auto look = [&](TouchShape& shape) {
        if (shape.contains(point) && (!first || isBefore(&shape, first.shape))) first.shape = &shape;
    };
    ShapeKeeper::tree().search(Area{point, point}, on(layers, look));
    return first;
}

std::vector<Hit> allAt(Vector2 point, uint32_t layers) {
    // A ray of length 0 has its hits at distance 0, so isBefore alone decides their order.
    return allOnRay(point, {0, 0}, 0, layers);
}

Hit ray(Vector2 start, Vector2 direction, float length, uint32_t layers) {
    const Ray ray(start, direction, length);
    double limit = ray.length;
    Hit first;
    const auto look = [&](TouchShape& shape) {
        const double part = ray.meets(shape);
        // An endless ray has an infinite limit, and infinity isn't greater than infinity, so a
        // miss needs its own test.
        if (part == Figure::never || part > limit) return;
        if (first && part == limit && !isBefore(&shape, first.shape)) return;
        limit = part;
        first = ray.hit(shape, part);
    };
    ShapeKeeper::tree().search(ray, limit, on(layers, look));
    return first;
}

std::vector<Hit> allOnRay(Vector2 start, Vector2 direction, float length, uint32_t layers) {
    const Ray ray(start, direction, length);
    std::vector<Hit> hits;
    const auto look = [&](TouchShape& shape) {
        const double part = ray.meets(shape);
        if (part < Figure::never && part <= ray.length) hits.push_back(ray.hit(shape, part));
    };
    ShapeKeeper::tree().search(ray, ray.length, on(layers, look));
    std::ranges::sort(hits, isNearer);
    return hits;
}

Hit nearest(Vector2 point, uint32_t layers) {
    double limit = std::numeric_limits<double>::max();
    Hit first;
    const auto distance = [&](const Area& bounds) {
        return glm::length(Exact(point) - Exact(glm::clamp(point, bounds.min, bounds.max)));
    };
    const auto look = [&](TouchShape& shape) {
        const Hit hit = nearestOf(shape, point);
        if (first && !isNearer(hit, first)) return;
        first = hit;
        // The distance was rounded to float, perhaps to below the real one; the step up makes up
        // for that too.
        limit = std::nextafter(hit.distance, endless);  // another at the same distance may still come before it
    };
    ShapeKeeper::tree().search(distance, limit, on(layers, look));
    return first;
}

std::vector<Hit> allInCircle(Vector2 centre, float radius, uint32_t layers) {
    std::vector<Hit> hits;
    const auto look = [&](TouchShape& shape) {
        if (shape.figure().touches(centre, radius)) hits.push_back(nearestOf(shape, centre));
    };
    ShapeKeeper::tree().search(around(centre, radius), on(layers, look));
    std::ranges::sort(hits, isNearer);
    return hits;
}

int countInCircle(Vector2 centre, float radius, uint32_t layers) {
    int count = 0;
    // The bool adds 0 or 1; no nearest points, list or sorting are needed.
    const auto look = [&](const TouchShape& shape) { count += shape.figure().touches(centre, radius); };
    ShapeKeeper::tree().search(around(centre, radius), on(layers, look));
    return count;
}

std::vector<TouchShape*> allInArea(const Area& bounds, uint32_t layers) {
    std::vector<TouchShape*> found;
    // The box becomes a figure once, not again for each shape.
    const auto look = [&, box = Figure(bounds)](TouchShape& shape) {
        if (shape.figure().touches(box)) found.push_back(&shape);
    };
    ShapeKeeper::tree().search(bounds, on(layers, look));
    std::ranges::sort(found, isBefore);
    return found;
}

}
