#include "engine/picture/Light.h"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/picture/Camera.h"

namespace Engine {

namespace {

/// At a fraction of the distance from centre to edge.
float strength(float part) {
    const float rest = std::max(1 - part * part, 0.0f);
    return rest * rest;
}

/// A white light with a radius of 1.
Shape makeDisc() {
    constexpr uint32_t rings = 8, corners = 32;
    std::vector<Vertex> vertices{{{0, 0, 0}, {0, 0}, packed({}) & 0xffffff}};  // alpha 0, so it only adds light
    std::vector<uint32_t> indices;
    for (uint32_t ring = 1; ring <= rings; ++ring) {
        const float part = float(ring) / rings, left = strength(part);
        for (uint32_t corner = 0; corner < corners; ++corner) {
            const float angle = glm::two_pi<float>() * float(corner) / corners;
            vertices.push_back({{part * std::cos(angle), part * std::sin(angle), 0},
                                {0, 0},
                                packed({left, left, left}) & 0xffffff});
            const uint32_t outer = 1 + (ring - 1) * corners, next = (corner + 1) % corners;
            const uint32_t inner = ring > 1 ? outer - corners : 0;
            if (ring > 1)
                indices.insert(indices.end(), {inner + corner, outer + corner, inner + next, inner + next,
                                               outer + corner, outer + next});
            else
                indices.insert(indices.end(), {0, outer + corner, outer + next});
        }
    }
    Shape disc;
    disc.triangles(nullptr, vertices, indices);
    return disc;
}

}

float Light::strengthAt(Vector3 worldPoint) const {
    if (!isOn || !isActive() || range <= 0) return 0;
    return strength(glm::length(Vector2(transform().toLocal(worldPoint))) / range) * colour.a;
}

void Light::draw(Painter& painter) {
    static const Shape disc = makeDisc();
    if (!isOn || range <= 0) return;
    Matrix place = transform().localToWorld();
    if (const Camera* camera = painter.camera()) {  // faces the camera
        const Vector4 middle = place[3];
        place = glm::mat4_cast(camera->transform().rotation()) * place;
        place[3] = middle;
    }
    painter.draw(disc, glm::scale(place, Vector3(range)), colour, materialInUse());
}

Bounds Light::bounds() const {
    const Bounds flat = boundsOf({-range, -range, 2 * range, 2 * range}, transform().localToWorld());
    const Vector3 reach(glm::length(flat.size()) / 2);  // large enough for any rotation
    return {flat.centre() - reach, flat.centre() + reach};
}

}
