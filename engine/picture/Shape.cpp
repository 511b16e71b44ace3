#include "engine/picture/Painter.h"
#include "engine/picture/Texture.h"

namespace Engine {

PackedColour packed(Colour c) {
    const auto byte = [](float part) { return static_cast<uint32_t>(clamp01(part) * 255 + 0.5f); };
    const float alpha = clamp01(c.a);
    return byte(c.r * alpha) | byte(c.g * alpha) << 8 | byte(c.b * alpha) << 16 | byte(alpha) << 24;
}

void Shape::clear() {
    vertices_.clear();
    indices_.clear();
    parts.clear();
}

std::span<Vertex> Shape::vertices() {
    return vertices_;
}

std::span<const Vertex> Shape::vertices() const {
    return vertices_;
}

void Shape::endPart(const Texture* texture) {
    const auto vertexEnd = static_cast<uint32_t>(vertices_.size()),
               indexEnd = static_cast<uint32_t>(indices_.size());
    if (parts.empty() || parts.back().texture != texture)
        parts.push_back({texture, vertexEnd, indexEnd});
    else
        parts.back() = {texture, vertexEnd, indexEnd};
}

void Shape::quad(const Texture* texture, Rect place, Rect uv, Colour colour) {
    const PackedColour packedColour = packed(colour);
    const float right = place.x + place.width, top = place.y + place.height;
    const float uvRight = uv.x + uv.width, uvTop = uv.y + uv.height;
    quad(texture, {{{place.x, place.y, 0}, {uv.x, uv.y}, packedColour},
                   {{place.x, top, 0}, {uv.x, uvTop}, packedColour},
                   {{right, top, 0}, {uvRight, uvTop}, packedColour},
                   {{right, place.y, 0}, {uvRight, uv.y}, packedColour}});
}

void Shape::quad(const Texture* texture, const Vertex (&corners)[4]) {
    triangles(texture, corners, quadIndices);
}

void Shape::triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    const auto first = static_cast<uint32_t>(vertices_.size());
    vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
    for (const uint32_t index : indices) indices_.push_back(first + index);
    endPart(texture);
}

}
