#pragma once

// Everything on the screen is drawn like this. A shape is built when something changes, and painted in each frame:
//
//     Shape shape;  // a member: stores its triangles, and keeps its memory when cleared
//
//     shape.clear();
//     shape.quad(texture, {0, 0, 200, 50}, {0, 0, 1, 1}, colour);                        // a picture
//     for (Glyph& glyph : line) shape.quad(atlas, glyph.place, glyph.uv, textColour);  // from an alpha atlas
//
//     void Canvas::draw(Painter& painter) {            // in each frame; see Renderer
//         painter.pushClip(window, {0, 0, 300, 400});  // nothing shows outside it until the matching pop
//         painter.draw(shape, place, groupColour);     // `place` transforms from the shape's space to the world
//         painter.pop();
//     }
//
// Later calls draw on top. Shapes with the same texture, material and clip are combined into one draw call, even if
// others were drawn in between, as long as they don't overlap. So a shape can be as small as one letter. Painting
// an unchanged shape allocates nothing. Without a material the texture is shown as it is; an alpha atlas
// (TextureFormat::Alpha) needs none.
//
// Coordinates: y points up; (0, 0) is the bottom left corner of a texture and of the screen. A camera's picture
// uses scene units, an overlay canvas the pixels of the target.
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Camera;
class Material;
class Texture;
struct PaintView;

/// A vertex colour: premultiplied, one byte per channel. With colour but an alpha of 0 it adds light.
using PackedColour = uint32_t;
PackedColour packed(Colour straight);

struct Vertex {
    Vector3 position;
    Vector2 uv;
    PackedColour colour;
};

constexpr uint32_t quadIndices[] = {0, 1, 2, 0, 2, 3};

/// Textured triangles, built once and painted as often as needed.
class Shape {
public:
    void clear();
    bool isEmpty() const { return indices_.empty(); }

    /// Without a texture it is filled with the colour.
    void quad(const Texture* texture, Rect place, Rect uv, Colour colour = {});
    /// The corners go clockwise from the bottom left.
    void quad(const Texture* texture, const Vertex (&corners)[4]);
    void triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint32_t> indices);

    /// For animating vertices in place, such as letters that move or fade. A quad has four, in the order it was
    /// added.
    std::span<Vertex> vertices();
    std::span<const Vertex> vertices() const;

private:
    friend class Painter;
    struct Part {  // adjacent triangles with the same texture
        Ref<const Texture> texture;
        uint32_t vertexEnd, indexEnd;
    };
    void endPart(const Texture* texture);

    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
    std::vector<Part> parts;
};

/// Paints into the picture of one camera, or over the whole screen. It collects everything first, so textures and
/// materials have to live until the end of the frame.
class Painter {
public:
    void draw(const Shape& shape, const Matrix& place, Colour tint = {}, Material* material = nullptr);
    /// Draws one quad that isn't worth a shape; see Shape::quad.
    void draw(const Texture* texture, const Vertex (&corners)[4], const Matrix& place,
              Material* material = nullptr);

    /// Until pop(), nothing shows outside this rectangle. `place` transforms it to the world and may rotate it. What
    /// has no material of its own fades over this length inside the upper and lower edge, unless they are rotated.
    void pushClip(const Matrix& place, Rect area, float fade = 0);
    /// Until pop(), things show only where the shape has at least this alpha. To make the shape itself visible,
    /// draw it before.
    void pushMask(const Shape& shape, const Matrix& place, float leastAlpha = 0.001f);
    /// Until pop(), things also show beside the camera's viewport, on the whole target.
    void pushWhole();
    void pop();
    int openCount() const;      // how many pushes wait for their pop
    void popTo(int openCount);  // also those that something has left open as it threw

    const Camera* camera() const;               // null for overlay canvases
    Vector2 targetSize() const;                 // in pixels
    Vector2 pixelOf(Vector3 worldPoint) const;  // on the target

    // For the pipeline only.
    Painter();
    ~Painter();
    void begin(const PaintView& view);
    void end();
    /// Solid things are sorted by the depth buffer, whatever the order they are drawn in.
    void setSolid(bool solid);
    static int drawCalls();  // since the game started

private:
    struct Work;
    std::unique_ptr<Work> work;
};

}
