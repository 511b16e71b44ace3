/*
 * Computes with flat figures, stored as unordered edges with a common radius, so a circle is a
 * single edge without length. The constructors reduce outlines to border edges, and without() cuts
 * two borders at each other and keeps the pieces that still part inside from outside. contains(),
 * touches() and nearest() answer questions about places, while meets() and runs() return how much
 * of a way is free, as a fraction of it. The bounds are found once the edges are final, because
 * touches() and without() use them to rule out distant figures.
 */
#include "engine/shapes/Figure.h"

#include <algorithm>
#include <cmath>

// Differences and products of single-precision coordinates are exact in double precision, as long as the
// coordinates are of similar size. So two edges that share a point agree on which side of it something lies, and
// nothing slips through between them.

namespace Engine {

namespace {

using Exact = glm::dvec2;

// Positive if b points to the left of a, with y upwards: (1, 0) and (0, 1) give 1.
double cross(Exact a, Exact b) {
    return a.x * b.y - a.y * b.x;
}
double squared(Exact v) {
    return glm::dot(v, v);
}

/// The point nearest to p on the line from a to b.
Exact nearestOn(Exact a, Exact b, Exact p) {
    const Exact along = b - a;
    const double length = squared(along);
    // Both ends are the same point, as in a circle, and the division below would fail.
    if (length == 0) return a;
    const double t = glm::dot(p - a, along) / length;
    if (t <= 0) return a;
    return t >= 1 ? b : a + along * t;
}

/// Whether the squared distance of p from the line is at most `reach`. There is no division, so touching counts
/// exactly.
bool isNear(Exact a, Exact b, Exact p, double reach) {
    const Exact along = b - a, from = p - a;
    // Here t runs from 0 to `length`, not to 1. If a equals b, it is 0 and the next line answers.
    const double t = glm::dot(from, along), length = squared(along);
    if (t <= 0) return squared(from) <= reach;
    if (t >= length) return squared(p - b) <= reach;
    const double side = cross(along, from);
    // `side` is the distance times the edge's length. For the edge (0, 0) to (4, 0) and p = (1, 2)
    // it is 8, so 64 <= reach * 16 holds from a reach of 4, the squared distance.
    return side * side <= reach * length;
}

bool isBetween(double v, double a, double b) {
    return v >= std::min(a, b) && v <= std::max(a, b);
}

bool isOn(Exact a, Exact b, Exact p) {
    // The cross product tells that p is on the endless line, and the ranges keep it between the
    // ends.
    return cross(b - a, p - a) == 0 && isBetween(p.x, a.x, b.x) && isBetween(p.y, a.y, b.y);
}

bool areNear(Exact a, Exact b, Exact c, Exact d, double reach) {
    const auto parts = [](double v, double w) { return (v > 0 && w < 0) || (v < 0 && w > 0); };
    // True only for a real crossing, with the ends of each edge strictly on both sides of the
    // other. Edges that merely touch give a 0 here and are found by isNear(), since one end then
    // lies on the other edge.
    if (parts(cross(b - a, c - a), cross(b - a, d - a)) && parts(cross(d - c, a - c), cross(d - c, b - c)))
        return true;
    return isNear(a, b, c, reach) || isNear(a, b, d, reach) || isNear(c, d, a, reach) || isNear(c, d, b, reach);
}

// Solves for the first point of the way at distance `radius` from the centre. From (0, 0) along
// (10, 0) to a disc of radius 1 at (5, 0): outside = 24, towards = 50, length = 100, root = 100,
// so the result is (50 - 10) / 100 = 0.4.
double meetsDisc(Exact start, Exact way, Exact centre, double radius) {
    const Exact from = start - centre;
    const double outside = squared(from) - radius * radius;
    if (outside <= 0) return 0;
    const double towards = -glm::dot(from, way), length = squared(way);
    const double root = towards * towards - outside * length;
    // A negative `towards` means that the way leads away from the disc, a negative `root` that it
    // passes by.
    return towards < 0 || root < 0 ? Figure::never : (towards - std::sqrt(root)) / length;
}

double meetsLine(Exact start, Exact way, Exact a, Exact b) {
    // The sides of the ray on which the ends lie. If both are on the same side, the ray misses the
    // edge.
    const double sideA = cross(way, a - start), sideB = cross(way, b - start);
    if ((sideA > 0 && sideB > 0) || (sideA < 0 && sideB < 0)) return Figure::never;
    if (sideA == 0 && sideB == 0) return Figure::never;  // parallel: the ray meets the adjacent edges instead
    // From (0, 0) along (2, 0) to the edge (1, -1) to (1, 1) this is 2 / 4 = 0.5. The divisor is
    // the difference of the two sides, which can't both be 0 here.
    const double part = cross(a - start, b - a) / cross(way, b - a);
    return part < 0 ? Figure::never : part;
}

/// For a line with round ends, as thick as twice the radius.
double meetsEdge(Exact start, Exact way, Exact a, Exact b, double radius) {
    if (radius == 0) return meetsLine(start, way, a, b);
    const double ends = std::min(meetsDisc(start, way, a, radius), meetsDisc(start, way, b, radius));
    // Must precede the normalizing below, which needs an edge with a length.
    if (a == b) return ends;
    if (isNear(a, b, start, radius * radius)) return 0;
    const Exact along = glm::normalize(b - a), aside = Exact(-along.y, along.x) * radius;
    // The outline of the thick line consists of the two end discs and the edge shifted by the
    // radius to both sides.
    return std::min(
        {ends, meetsLine(start, way, a + aside, b + aside), meetsLine(start, way, a - aside, b - aside)});
}

}

Figure::Figure(Vector2 centre, float radius) : edges{{centre, centre}}, radius(radius) {
    findBounds();
}

Figure::Figure(const Area& box) {
    const Vector2 lowerRight{box.max.x, box.min.y}, upperLeft{box.min.x, box.max.y};
    edges = {{box.min, lowerRight}, {lowerRight, box.max}, {box.max, upperLeft}, {upperLeft, box.min}};
    findBounds();
}

Figure::Figure(std::span<const Outline> paths) {
    std::vector<Vector2> corners;
    for (const Outline& path : paths) {
        // The remainder closes the outline: with four corners, the last edge leads from corner 3
        // to corner 0.
        for (size_t i = 0; i < path.size(); ++i) edges.push_back({path[i], path[(i + 1) % path.size()]});
        corners.insert(corners.end(), path.begin(), path.end());
    }
    const auto before = [](Vector2 a, Vector2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; };

    // Where outlines coincide, an even number of them cancel out and form no border: a hole that touches the
    // outline opens it there.
    std::vector<Edge> pieces;
    std::vector<Vector2> cuts;
    for (Edge edge : edges) {
        // One direction for all, so that coinciding edges compare equal even if their outlines run
        // in opposite directions.
        if (before(edge.b, edge.a)) std::swap(edge.a, edge.b);
        // Cutting at every corner on the edge makes partial overlaps into equal pieces. An edge
        // from x = 0 to 4, touched by a hole from 1 to 3, becomes 0 to 1, 1 to 3 and 3 to 4, and
        // the middle one cancels out with the hole's.
        cuts = {edge.a, edge.b};
        for (Vector2 corner : corners)
            if (isOn(edge.a, edge.b, corner)) cuts.push_back(corner);
        std::ranges::sort(cuts, before);
        for (size_t i = 1; i < cuts.size(); ++i)
            if (cuts[i - 1] != cuts[i]) pieces.push_back({cuts[i - 1], cuts[i]});
    }
    std::ranges::sort(
        pieces, [&](const Edge& v, const Edge& w) { return v.a != w.a ? before(v.a, w.a) : before(v.b, w.b); });
    edges.clear();
    for (const Edge& piece : pieces) {
        // Sorting has put equal pieces next to each other. Two of them leave nothing, three leave
        // one.
        if (!edges.empty() && edges.back().a == piece.a && edges.back().b == piece.b)
            edges.pop_back();
        else
            edges.push_back(piece);
    }
    findBounds();
}

std::vector<Figure::Edge> Figure::cutAt(const Figure& other) const {
    std::vector<Edge> pieces;
    std::vector<Vector2> cuts;
    for (const Edge& edge : edges) {
        const auto before = [&](Vector2 v, Vector2 w) {
            // Sorts by progress along the edge, so the pieces keep its direction.
            const Exact a = edge.a, along = Exact(edge.b) - a;
            return glm::dot(Exact(v) - a, along) < glm::dot(Exact(w) - a, along);
        };
        cuts = {edge.a, edge.b};
        for (const Edge& its : other.edges) {
            const Exact a = edge.a, b = edge.b, c = its.a, d = its.b;
            for (const Vector2 corner : {its.a, its.b})
                if (isOn(a, b, corner)) cuts.push_back(corner);
            const double sideA = cross(d - c, a - c), sideB = cross(d - c, b - c);
            const double sideC = cross(b - a, c - a), sideD = cross(b - a, d - a);
            // Goes on only if the edges truly cross. Where an end lies on the other edge, the
            // corners above have made the cut.
            if (sideA * sideB >= 0 || sideC * sideD >= 0) continue;
            // Computed in the same order for both edges, so that they get the same rounded point.
            const bool isFirst = std::pair(a.x, a.y) < std::pair(c.x, c.y);
            // With sides of 1 and -3, the crossing is 1 / (1 + 3) = a quarter of the way from a to
            // b.
            cuts.push_back(isFirst ? a + (b - a) * (sideA / (sideA - sideB))
                                   : c + (d - c) * (sideC / (sideC - sideD)));
        }
        std::ranges::sort(cuts, before);
        for (size_t i = 1; i < cuts.size(); ++i)
            if (cuts[i - 1] != cuts[i]) pieces.push_back({cuts[i - 1], cuts[i]});
    }
    return pieces;
}

Figure Figure::without(const Figure& other) const {
    if (!bounds_.touches(other.bounds_)) return *this;
    Figure rest, near;
    for (const Edge& edge : edges) {
        // An edge outside the other's bounds can't be cut or covered by it, so it goes into the
        // result unchanged.
        const Area area{glm::min(edge.a, edge.b), glm::max(edge.a, edge.b)};
        (area.touches(other.bounds_) ? near : rest).edges.push_back(edge);
    }
    // After both cuts, pieces meet only at their ends or coincide, up to rounding, so one test at
    // the middle can speak for a whole piece.
    std::vector<Edge> pieces = near.cutAt(other), its = other.cutAt(near);
    const auto isSame = [](const Edge& v, const Edge& w) {
        return (v.a == w.a && v.b == w.b) || (v.a == w.b && v.b == w.a);
    };
    // A shared piece may be there only once: as a double it would flip the inside twice in
    // contains() and so have no effect.
    for (const Edge& piece : its)
        if (std::ranges::none_of(pieces, [&](const Edge& one) { return isSame(one, piece); }))
            pieces.push_back(piece);

    // A piece belongs to the border if only one of its sides is inside.
    const float aside = std::max(glm::length(bounds_.size()), glm::length(other.bounds_.size())) * 1e-5f;
    for (const Edge& piece : pieces) {
        const Vector2 along = glm::normalize(piece.b - piece.a) * aside, middle = (piece.a + piece.b) * 0.5f;
        const auto isLeft = [&](Vector2 point) { return contains(point) && !other.contains(point); };
        // Looks just beside the middle of the piece, on both sides. A piece of this border inside
        // the other figure has nothing left on either side and is dropped; a piece of the other
        // border inside this one has something left on one side and becomes the rim of the cut.
        if (isLeft(middle + Vector2(-along.y, along.x)) != isLeft(middle + Vector2(along.y, -along.x)))
            rest.edges.push_back(piece);
    }
    rest.findBounds();
    return rest;
}

void Figure::findBounds() {
    bounds_ = {};
    for (const Edge& edge : edges) {
        bounds_.add(edge.a);
        bounds_.add(edge.b);
    }
    if (radius > 0) bounds_.grow(radius);
}

bool Figure::contains(Vector2 point) const {
    // touches() calls back only if the radius is 0, so this doesn't recurse endlessly.
    if (radius > 0) return touches(point, 0);
    const Exact p = point;
    bool inside = false;
    for (const Edge& edge : edges) {
        if (!isBetween(point.y, edge.a.y, edge.b.y)) continue;
        const Exact a = edge.a, b = edge.b;
        const double side = cross(b - a, p - a);
        // The border itself counts as inside.
        if (side == 0 && isBetween(point.x, edge.a.x, edge.b.x)) return true;
        // Counts the edges to the right of the point; an odd number means inside. An edge counts
        // if one end is above the point and the other isn't, so a corner at exactly its height
        // isn't counted twice. The second half works for both directions of an edge: from (1, -1)
        // to (1, 1), the point (0, 0) has side = 2 and b.y > a.y, so it flips.
        if ((a.y > p.y) != (b.y > p.y) && (side > 0) == (b.y > a.y)) inside = !inside;
    }
    return inside;
}

bool Figure::touches(Vector2 centre, float reach) const {
    if (radius == 0 && contains(centre)) return true;
    const double within = static_cast<double>(radius) + reach;
    for (const Edge& edge : edges) {
        // Skips edges that are too far above or below before the dearer test.
        if (std::min(edge.a.y, edge.b.y) > centre.y + within || std::max(edge.a.y, edge.b.y) < centre.y - within)
            continue;
        if (isNear(edge.a, edge.b, centre, within * within)) return true;
    }
    return false;
}

bool Figure::touches(const Figure& other) const {
    if (!bounds_.touches(other.bounds_)) return false;
    // Two thick borders touch when their thin edges are as near as both radii together.
    const double within = static_cast<double>(radius) + other.radius;
    for (const Edge& edge : edges)
        for (const Edge& its : other.edges)
            if (areNear(edge.a, edge.b, its.a, its.b, within * within)) return true;
    // The borders don't meet, so the remaining outlines lie entirely inside the other figure.
    const auto holds = [](const Figure& outer, const Figure& inner) {
        return std::ranges::any_of(inner.edges, [&](const Edge& e) { return outer.contains(e.a); });
    };
    return holds(*this, other) || holds(other, *this);
}

Exact Figure::nearest(Vector2 point) const {
    if (contains(point)) return point;
    Exact best = point;
    double distance = never;
    for (const Edge& edge : edges) {
        const Exact on = nearestOn(edge.a, edge.b, point);
        if (const double its = squared(on - Exact(point)); its < distance) {
            distance = its;
            best = on;
        }
    }
    // `best` lies on the thin edge so far. For a circle of radius 1 at (0, 0) and the point (3,
    // 0), it moves from (0, 0) to (1, 0).
    if (radius > 0) best += glm::normalize(Exact(point) - best) * static_cast<double>(radius);
    return best;
}

// The result can exceed 1 if the figure lies beyond the end of the way.
double Figure::meets(Vector2 start, Vector2 way) const {
    if (contains(start)) return 0;
    double part = never;
    for (const Edge& edge : edges) part = std::min(part, meetsEdge(start, way, edge.a, edge.b, radius));
    return part;
}

// When straight edges first meet, a corner of one figure is involved. So the corners of this one
// run along the way against the other's edges, and the other's corners run backwards against
// these.
Figure::Stop Figure::runs(Vector2 way, const Figure& other, double gap) const {
    Stop stop;
    const double width = static_cast<double>(radius) + other.radius, slight = glm::length(way) * 1e-6;
    // `towards` is the corner's movement relative to the edge.
    const auto run = [&](Exact corner, Exact towards, Exact a, Exact b) {
        const double part = meetsEdge(corner, towards, a, b, width);
        if (part == never) return;
        const Exact at = corner + towards * part;
        // With a width, the normal points from the edge to the corner. Without one, it is
        // perpendicular to the edge with either sign and is turned against the movement below.
        Exact normal = width > 0 ? at - nearestOn(a, b, at) : Exact(a.y - b.y, b.x - a.x);
        if (squared(normal) == 0) return;
        normal = glm::normalize(normal);
        double into = -glm::dot(normal, towards);
        if (width == 0 && into < 0) {
            normal = -normal;
            into = -into;
        }
        // Moving along the surface or away from it isn't blocked, so a body can glide over the
        // floor it stands on.
        if (into <= slight) return;
        // `into` is how deep the full way leads into the surface, so the division turns the gap
        // into a part of the way. Going straight in by 2, with contact at 0.5 and a gap of 0.002,
        // leaves 0.499. At a flat angle more is taken off, which keeps the same distance from the
        // surface.
        const double free = std::max(0.0, part - gap / into);
        // For the other's corners the movement was reversed, so the normal is too. Either way it
        // points against the movement of this figure.
        if (free < stop.part) stop = {free, towards == Exact(way) ? normal : -normal};
    };
    for (const Edge& edge : edges) {
        for (const Edge& its : other.edges) {
            run(edge.a, way, its.a, its.b);
            run(edge.b, way, its.a, its.b);
            run(its.a, -way, edge.a, edge.b);
            run(its.b, -way, edge.a, edge.b);
        }
    }
    return stop;
}

}
