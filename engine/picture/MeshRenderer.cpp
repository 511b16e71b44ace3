#include "engine/picture/MeshRenderer.h"

#include "engine/core/Log.h"
#include "engine/picture/Camera.h"

namespace Engine {

namespace {

// Scratch memory for building shapes.
std::vector<Vector3> way, blended;
std::vector<Vertex> vertices;
std::vector<uint32_t> indices;

template <class Place>
Bounds boundsOfPoints(const std::vector<Vector3>& points, const Place& place) {
    if (points.empty()) return {};
    Bounds bounds{place(points[0]), place(points[0])};
    for (const Vector3& point : points) {
        bounds.lowest = glm::min(bounds.lowest, place(point));
        bounds.highest = glm::max(bounds.highest, place(point));
    }
    return bounds;
}

}

Bounds Mesh::bounds() const {
    return boundsOfPoints(vertices, [](Vector3 point) { return point; });
}

float MeshRenderer::blendShapeWeight(int shape) const {
    return shape >= 0 && size_t(shape) < blendShapeWeights.size() ? blendShapeWeights[size_t(shape)] : 0;
}

void MeshRenderer::setBlendShapeWeight(int shape, float weight) {
    const size_t count = mesh ? mesh->blendShapes.size() : 0;
    if (shape < 0 || size_t(shape) >= count)
        return Log::warnOnce(object().path() + ": its mesh has no blend shape " + std::to_string(shape));
    blendShapeWeights.resize(count);
    blendShapeWeights[size_t(shape)] = weight;
}

const std::vector<Vector3>& MeshRenderer::points() const {
    const std::vector<Mesh::BlendShape>& shapes = mesh->blendShapes;
    bool isBlended = false;
    for (size_t i = 0; i < std::min(shapes.size(), blendShapeWeights.size()); ++i) {
        if (blendShapeWeights[i] == 0) continue;
        if (!std::exchange(isBlended, true)) blended = mesh->vertices;
        for (size_t at = 0; at < std::min(blended.size(), shapes[i].moves.size()); ++at)
            blended[at] += shapes[i].moves[at] * (blendShapeWeights[i] / 100);
    }
    return isBlended ? blended : mesh->vertices;
}

Bounds MeshRenderer::bounds() const {
    if (!mesh) return Renderer::bounds();
    return boundsOfPoints(points(), [this](Vector3 point) { return transform().toWorld(point); });
}

void MeshRenderer::draw(Painter& painter) {
    if (!mesh || texture.isLost()) return;
    shape.clear();
    vertices.clear();
    indices.clear();
    const std::vector<Vector3>& points = this->points();
    for (size_t at = 0; at < points.size(); ++at)
        vertices.push_back({points[at], at < mesh->uv.size() ? mesh->uv[at] : Vector2(0), packed(colour)});
    for (size_t at = 0; at + 2 < mesh->triangles.size(); at += 3) {
        const int* corners = &mesh->triangles[at];
        const auto exists = [&](int corner) { return corner >= 0 && size_t(corner) < vertices.size(); };
        if (exists(corners[0]) && exists(corners[1]) && exists(corners[2]))
            for (int corner = 0; corner < 3; ++corner) indices.push_back(uint32_t(corners[corner]));
    }
    shape.triangles(texture, vertices, indices);
    painter.draw(shape, transform().localToWorld(), {}, materialInUse());
}

Bounds LineRenderer::bounds() const {
    return boundsOfPoints(points, [this](Vector3 point) { return inWorld ? point : transform().toWorld(point); });
}

namespace {

/// From a point of `way` to the edge of the line, for a line as wide as 2. It faces the camera.
Vector3 sideAt(size_t at, bool closed, const Camera& camera) {
    const Transform& eye = camera.transform();
    const Vector3 sight = camera.orthographic ? eye.forward() : way[at] - eye.position();
    const auto sideOf = [&](size_t from) {
        const Vector3 side = glm::cross(way[from + 1] - way[from], sight);
        const float length = glm::length(side);
        return length > 0 ? side / length : Vector3(0);
    };
    const size_t last = way.size() - 1;
    Vector3 before(0), after(0);
    if (at > 0 || closed) before = sideOf((at > 0 ? at : last) - 1);
    if (at < last || closed) after = sideOf(at < last ? at : 0);
    if (before == Vector3(0)) before = after;
    if (after == Vector3(0)) after = before;
    // Join the edges at a bend, but limit the length of sharp corners.
    const Vector3 middle = before + after;
    return middle / std::max(glm::dot(middle, middle) / 2, 0.25f);
}

}

void LineRenderer::draw(Painter& painter) {
    const size_t count = points.size();
    if (count < 2 || !painter.camera() || texture.isLost()) return;
    way.clear();
    vertices.clear();
    indices.clear();
    for (const Vector3& point : points) way.push_back(inWorld ? point : transform().toWorld(point));
    if (closed) way.push_back(way.front());

    const size_t last = way.size() - 1;
    for (size_t at = 0; at <= last; ++at) {
        const float part = float(at) / float(last);
        const Vector3 reach = sideAt(at, closed, *painter.camera()) * lerp(startWidth, endWidth, part) * 0.5f;
        const PackedColour colour = packed(lerp(startColour, endColour, part));
        vertices.push_back({way[at] - reach, {part, 0}, colour});
        vertices.push_back({way[at] + reach, {part, 1}, colour});
        if (at > 0)
            for (const int corner : {-2, -1, 0, -1, 0, 1}) indices.push_back(uint32_t(int(at) * 2 + corner));
    }
    shape.clear();
    shape.triangles(texture, vertices, indices);
    painter.draw(shape, Matrix(1), {}, materialInUse());
}

}
