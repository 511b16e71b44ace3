// The surfaces of colliders as triangles, for code that needs the geometry of a room.
#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include "engine/bodies/BodyWorld.h"

namespace Engine {

namespace {

struct Corners : btTriangleCallback {
    std::vector<Vector3> all;
    void processTriangle(btVector3* triangle, int, int) override {
        for (int i = 0; i < 3; ++i) all.push_back(fromBullet(triangle[i]));
    }
};

}

std::vector<Vector3> Collider3D::triangles() const {
    Corners corners;
    const std::unique_ptr<btCollisionShape> made = shapeOfFields(transform().scale(), true);
    if (made && made->isConvex()) {
        btShapeHull hull(static_cast<const btConvexShape*>(made.get()));
        hull.buildHull(0);
        for (int i = 0; i < hull.numIndices(); ++i)
            corners.all.push_back(fromBullet(hull.getVertexPointer()[hull.getIndexPointer()[i]]));
    } else if (made) {
        const btVector3 endless(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
        static_cast<const btConcaveShape*>(made.get())->processAllTriangles(&corners, -endless, endless);
    }
    const Vector3 place = transform().toWorld(offset);
    const Quaternion rotation = transform().rotation();
    for (Vector3& corner : corners.all) corner = place + rotation * corner;
    return std::move(corners.all);
}

}
