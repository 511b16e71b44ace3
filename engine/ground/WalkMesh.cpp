/*
 * Turns triangles into a navigation mesh with Recast and answers path queries on it with Detour.
 * The constructor rotates the corners so that up is +Y, makes voxels of them, keeps the places
 * where the walker's centre fits and builds polygons from these; if a step fails, `found` stays
 * null. The queries rotate their points in the same way, move them onto the nearest polygon and
 * rotate the results back. Island numbers, worked out once while building, keep both ends of a
 * path where one can reach the other.
 */
#include "engine/ground/WalkMesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <glm/gtx/quaternion.hpp>

namespace Engine {

namespace {

// A deleter that calls the library's own free function, so that early returns release what was
// built so far.
template <auto release>
struct Release {
    template <class T>
    void operator()(T* one) const {
        release(one);
    }
};
template <class T, auto release>
using Owned = std::unique_ptr<T, Release<release>>;

constexpr int cellsAcross = 1000;  // limits the time that very large rooms take

}

// Corners that don't fill a triangle are dropped: 8 corners give 2 triangles. So there are always
// three corners for each kind, which the lookups with i / 3 and i * 3 rely on.
void Surfaces::add(std::span<const Vector3> triangles, Kind kind) {
    const size_t count = triangles.size() / 3;
    corners.insert(corners.end(), triangles.begin(), triangles.begin() + std::ptrdiff_t(count * 3));
    kinds.insert(kinds.end(), count, kind);
}

// The query points into the mesh, so it is declared after it and destroyed before it.
struct WalkMesh::Found {
    Owned<dtNavMesh, dtFreeNavMesh> mesh{dtAllocNavMesh()};
    Owned<dtNavMeshQuery, dtFreeNavMeshQuery> query{dtAllocNavMeshQuery()};
    dtQueryFilter all;
    std::vector<int> islands;  // for each polygon; there is no way between different islands

    struct Place {
        dtPolyRef piece = 0;
        int island = -1;
        Vector3 point{0};
    };
    // Measures the distance to each polygon, so a point may be any distance away. A negative
    // island admits all islands. Of equally near polygons the first one wins.
    Place nearest(Vector3 point, int island = -1) const {
        const dtNavMesh& tiles = *mesh;
        // The mesh has a single tile, so the reference to polygon i is the tile's base with i in
        // the low bits.
        const dtPolyRef first = tiles.getPolyRefBase(tiles.getTile(0));
        Place place;
        float least = std::numeric_limits<float>::infinity();
        for (size_t i = 0; i < islands.size(); ++i) {
            if (island >= 0 && islands[i] != island) continue;
            const dtPolyRef piece = first | dtPolyRef(i);
            Vector3 there{0};
            query->closestPointOnPoly(piece, &point.x, &there.x, nullptr);
            const float distance = glm::distance(point, there);
            if (distance >= least) continue;
            least = distance;
            place = {piece, islands[i], there};
        }
        return place;
    }
};

namespace {

// Flood fill across shared sides. An island's number is the index of its first polygon: if 0 and 2
// touch and 1 stands alone, the result is 0, 1, 0.
std::vector<int> islandsOf(const rcPolyMesh& pieces) {
    std::vector<int> islands(size_t(pieces.npolys), -1);
    std::vector<int> due;
    for (int first = 0; first < pieces.npolys; ++first) {
        if (islands[size_t(first)] < 0) due.push_back(first);
        while (!due.empty()) {
            const int piece = due.back();
            due.pop_back();
            islands[size_t(piece)] = first;
            // Each piece has nvp corner indices followed by nvp neighbours; this points to the
            // neighbours.
            const unsigned short* beside = pieces.polys + piece * 2 * pieces.nvp + pieces.nvp;
            // A side without a neighbour holds a number above every polygon index, so the
            // comparison skips it. A piece can be pushed twice before it is marked, which only
            // repeats some work.
            for (int side = 0; side < pieces.nvp; ++side)
                if (beside[side] < pieces.npolys && islands[beside[side]] < 0) due.push_back(beside[side]);
        }
    }
    return islands;
}

/// The room as voxels, sized to suit the walker.
struct Cells {
    // These start inside out, at plus and minus infinity, so that the first corner replaces both.
    Vector3 low{std::numeric_limits<float>::infinity()}, high{-low};
    float size = 0, height = 0;
    int step = 0;  // the step height, in voxels

    Cells(const Surfaces& surfaces, const Walker& walker) {
        for (size_t i = 0; i < surfaces.corners.size(); ++i) {
            // Only ground sets the bounds, so distant objects don't make the grid larger or
            // coarser.
            if (surfaces.kinds[i / 3] != Surfaces::Kind::Ground) continue;
            low = glm::min(low, surfaces.corners[i]);
            high = glm::max(high, surfaces.corners[i]);
        }
        high.y += walker.height;
        // A radius of 0.4 gives cells of 0.1, but a room 200 across needs cells of 0.2 to stay
        // within cellsAcross.
        size = std::max(walker.radius > 0 ? walker.radius / 4 : 0.05f,
                        std::max(high.x - low.x, high.z - low.z) / cellsAcross);
        // A span can't store heights above RC_SPAN_MAX_HEIGHT, so very tall rooms get taller
        // voxels.
        height = std::max(size / 2, (high.y - low.y) / RC_SPAN_MAX_HEIGHT);
        // Rounded down, so that the climb stays within walker.step: 0.4 with voxels of 0.15 gives
        // 2.
        step = int(walker.step / height);
        low -= Vector3(size, 0, size);
        high += Vector3(size, 0, size);
    }
    // Without any ground the bounds are still inside out; the margin doesn't change infinite
    // values.
    bool isEmpty() const { return low.x > high.x; }
};

using Open = Owned<rcCompactHeightfield, rcFreeCompactHeightfield>;

/// Finds where the walker's centre can be; null if there isn't enough memory.
Open standingRoom(const Surfaces& surfaces, const Walker& walker, const Cells& cells, rcContext& log) {
    using Kind = Surfaces::Kind;
    Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    int width = 0, depth = 0;
    rcCalcGridSize(&cells.low.x, &cells.high.x, cells.size, &width, &depth);
    if (!rcCreateHeightfield(&log, *solid, width, depth, &cells.low.x, &cells.high.x, cells.size, cells.height))
        return nullptr;
    // The upward part of a triangle's normal, divided by its length, is the cosine of its slope.
    // At a limit of 45 degrees, ground below about 0.707 is too steep.
    const float steepest = std::cos(glm::radians(walker.slope));
    for (const bool isGroundDue : {true, false})  // objects that stand on the ground cover it
        for (size_t i = 0; i < surfaces.kinds.size(); ++i) {
            Kind kind = surfaces.kinds[i];
            if ((kind == Kind::Ground) != isGroundDue) continue;
            const Vector3 &a = surfaces.corners[i * 3], &b = surfaces.corners[i * 3 + 1],
                          &c = surfaces.corners[i * 3 + 2];
            const Vector3 across = glm::cross(b - a, c - a);
            // The absolute value accepts triangles of either winding. Ground that is too steep
            // still fills voxels, but doesn't count as walkable by itself.
            if (isGroundDue && std::abs(across.y) < steepest * glm::length(across)) kind = Kind::Thing;
            // Where spans merge with tops no more than cells.step apart, Recast keeps the higher
            // area number.
            rcRasterizeTriangle(&log, &a.x, &b.x, &c.x, static_cast<unsigned char>(kind), *solid, cells.step);
        }
    // Rounded up, so that gaps which are slightly too low are refused: 1.8 with voxels of 0.5
    // gives 4.
    const int headroom = std::max(int(std::ceil(walker.height / cells.height)), 3);  // Recast needs at least 3
    // Makes low things, such as kerbs, walkable if they can be stepped onto from walkable ground.
    // The headroom filter must come second, or this one could bring back spans that it had ruled
    // out.
    rcFilterLowHangingWalkableObstacles(&log, cells.step, *solid);
    rcFilterWalkableLowHeightSpans(&log, headroom, *solid);

    Open open(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&log, headroom, cells.step, *solid, *open)) return nullptr;
    static_assert(int(Kind::Thing) == RC_NULL_AREA);
    // Obstacles had to win against the ground until here. Now they only block the way.
    std::replace(open->areas, open->areas + open->spanCount, static_cast<unsigned char>(Kind::Obstacle),
                 static_cast<unsigned char>(Kind::Thing));
    // Keeps the walker's centre a radius away from everything that blocks it. Obstacles must have
    // become Thing by now, because only unwalkable areas push the border back.
    if (!rcErodeWalkableArea(&log, int(std::ceil(walker.radius / cells.size)), *open)) return nullptr;
    return open;
}

/// What the pathfinder is made from. It refers to the meshes.
dtNavMeshCreateParams partsOf(const rcPolyMesh& pieces, const rcPolyMeshDetail& heights, const Cells& cells,
                              const Walker& walker) {
    // Zeroed, so that the inputs not set here, such as off-mesh connections, count as absent.
    dtNavMeshCreateParams parts{};
    parts.verts = pieces.verts;
    parts.vertCount = pieces.nverts;
    parts.polys = pieces.polys;
    parts.polyAreas = pieces.areas;
    parts.polyFlags = pieces.flags;
    parts.polyCount = pieces.npolys;
    parts.nvp = pieces.nvp;
    parts.detailMeshes = heights.meshes;
    parts.detailVerts = heights.verts;
    parts.detailVertsCount = heights.nverts;
    parts.detailTris = heights.tris;
    parts.detailTriCount = heights.ntris;
    parts.walkableHeight = walker.height;
    parts.walkableRadius = walker.radius;
    parts.walkableClimb = walker.step;
    std::copy_n(pieces.bmin, 3, parts.bmin);
    std::copy_n(pieces.bmax, 3, parts.bmax);
    parts.cs = cells.size;
    parts.ch = cells.height;
    parts.buildBvTree = true;
    return parts;
}

}

WalkMesh::~WalkMesh() = default;

WalkMesh::WalkMesh(Surfaces surfaces, const Walker& walker, Vector3 up) {
    // A vector of almost no length has no direction, so `upright` then keeps its initial value.
    if (glm::length(up) > 1e-5f) upright = glm::rotation(glm::normalize(up), Vector3(0, 1, 0));
    for (Vector3& corner : surfaces.corners) corner = upright * corner;
    const Cells cells(surfaces, walker);
    if (cells.isEmpty()) return;
    rcContext log(false);
    const Open open = standingRoom(surfaces, walker, cells, log);
    if (!open) return;

    Owned<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    Owned<rcPolyMesh, rcFreePolyMesh> pieces(rcAllocPolyMesh());
    Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());
    constexpr int smallest = 4, merged = 400;  // in cells: smaller islands are dropped, smaller regions joined
    constexpr int corners = 6;                 // of one piece, at most
    // Each call needs the result of the one before, and || stops at the first failure. The detail
    // mesh samples heights every 6 cells, so that points found on a polygon follow the ground.
    if (!rcBuildDistanceField(&log, *open) || !rcBuildRegions(&log, *open, 0, smallest, merged) ||
        !rcBuildContours(&log, *open, 1, 0, *outlines) || !rcBuildPolyMesh(&log, *outlines, corners, *pieces) ||
        pieces->npolys == 0 || !rcBuildPolyMeshDetail(&log, *pieces, *open, cells.size * 6, cells.height, *heights))
        return;
    std::fill_n(pieces->flags, pieces->npolys, 1);  // paths only use pieces with a flag

    dtNavMeshCreateParams parts = partsOf(*pieces, *heights, cells, walker);
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&parts, &data, &size)) return;
    auto made = std::make_unique<Found>();
    // After a successful init the mesh owns the data and frees it; after a failed one that is
    // still due here.
    if (dtStatusFailed(made->mesh->init(data, size, DT_TILE_FREE_DATA))) {
        dtFree(data);
        return;
    }
    // Detour keeps the order of the polygons, so these indices match the references that nearest()
    // puts together.
    made->islands = islandsOf(*pieces);
    // 100 pieces give 216 search nodes. Detour numbers nodes with 16 bits, hence the upper limit.
    const int nodes = std::min(pieces->npolys * 2 + 16, 65535);
    // Set last, so the queries see either a complete mesh or none.
    if (dtStatusSucceed(made->query->init(made->mesh.get(), nodes))) found = std::move(made);
}

// The goal is sought on the island of the start, so if `to` can't be reached, the way leads to the
// nearest point that can. The result is empty without a mesh.
std::vector<Vector3> WalkMesh::way(Vector3 from, Vector3 to) const {
    if (!found) return {};
    const Found::Place start = found->nearest(upright * from), end = found->nearest(upright * to, start.island);
    std::vector<dtPolyRef> pieces(found->islands.size());
    int count = 0;
    found->query->findPath(start.piece, end.piece, &start.point.x, &end.point.x, &found->all, pieces.data(), &count,
                           int(pieces.size()));
    // Bends only occur where two pieces meet, so one point for each piece and two for the ends are
    // enough.
    std::vector<Vector3> points(size_t(count) + 2);
    int used = 0;
    found->query->findStraightPath(&start.point.x, &end.point.x, pieces.data(), count, &points[0].x, nullptr,
                                   nullptr, &used, int(points.size()));
    points.resize(size_t(used));
    // The walker is already at the first point. If start and end coincide, the only point stays.
    if (used > 1) points.erase(points.begin());
    for (Vector3& point : points) point = glm::inverse(upright) * point;
    return points;
}

// Any island and any distance will do, so this is empty only if there is no mesh.
std::optional<Vector3> WalkMesh::nearest(Vector3 point) const {
    if (!found) return {};
    return glm::inverse(upright) * found->nearest(upright * point).point;
}

// Moves straight towards `to` until a border of the mesh is in the way, without going around it.
// Without a mesh it stays at `from`.
Vector3 WalkMesh::straight(Vector3 from, Vector3 to) const {
    if (!found) return from;
    const Found::Place start = found->nearest(upright * from);
    const Vector3 end = upright * to;
    float part = 0;
    Vector3 wall{0};
    int count = 0;
    found->query->raycast(start.piece, &start.point.x, &end.x, &found->all, &part, &wall.x, nullptr, &count, 0);
    // The part is huge if nothing was hit, so the limit of 1 gives the end itself. A part of 0.25
    // on a line of length 8 stops after 2.
    const Vector3 last = glm::mix(start.point, end, std::min(part, 1.0f));
    // The ray ignores height, so the point may be above or below the ground. Searching the start's
    // island puts it back without moving it to a floor that has no connection.
    return glm::inverse(upright) * found->nearest(last, start.island).point;
}

}
