#pragma once

// How anything gets on the screen: shapes are built when something changes, and painted each frame.
//
//     Shape shape;  // a member: keeps its triangles, and its memory when cleared
//
//     shape.clear();
//     shape.quad(texture, {0, 0, 200, 50}, {0, 0, 1, 1}, colour);                        // a picture
//     for (Glyph& glyph : line) shape.quad(atlas, glyph.place, glyph.uv, textColour);  // an alpha atlas
//
//     void Canvas::draw(Painter& painter) {            // each frame; see Renderer
//         painter.pushClip(window, {0, 0, 300, 400});  // nothing shows outside it until the matching pop
//         painter.draw(shape, place, groupColour);     // `place` takes the shape's space to the world
//         painter.pop();
//     }
//
// Things show in the order of the calls. Those that share texture, material and clip become one draw call, also
// when others come between them that they do not touch, so shapes may be as small as one letter. Painting an
// unchanged shape allocates nothing. Without a material a texture is simply shown; an alpha atlas
// (TextureFormat::Alpha) needs none.
//
// Coordinates: y up; (0, 0) of a texture is its lower left corner, and so is that of the screen. In a camera's
// picture the world is in the scene's units, in an overlay canvas it is the target's pixels.
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Camera;
class Material;
class RenderTexture;
class Texture;

/// A colour as triangles carry it: premultiplied, a byte each. Alpha 0 with some colour left adds light.
using PackedColour = uint32_t;
PackedColour packed(Colour straight);

struct Vertex {
    Vector3 position;
    Vector2 uv;
    PackedColour colour;
};

constexpr uint32_t quadIndices[] = {0, 1, 2, 0, 2, 3};

/// Triangles with their textures, built once and painted as often as wanted.
class Shape {
public:
    void clear();
    bool isEmpty() const { return indices_.empty(); }

    /// No texture means a plain colour.
    void quad(const Texture* texture, Rect place, Rect uv, Colour colour = {});
    /// Corners in turn, from the lower left over the upper left.
    void quad(const Texture* texture, const Vertex (&corners)[4]);
    void triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint32_t> indices);

    /// For changes in place, such as letters that move or fade. A quad has four, in the order it was added.
    std::span<Vertex> vertices() { return vertices_; }
    std::span<const Vertex> vertices() const { return vertices_; }

private:
    friend class Painter;
    struct Part {  // neighbours of one texture
        Ref<const Texture> texture;
        uint32_t vertexEnd, indexEnd;
    };
    void endPart(const Texture* texture);

    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
    std::vector<Part> parts;
};

/// Paints into one camera's picture, or over the whole screen.
class Painter {
public:
    void draw(const Shape& shape, const Matrix& place, Colour tint = {}, Material* material = nullptr);
    /// One quad that is not worth a shape; see Shape::quad.
    void draw(const Texture* texture, const Vertex (&corners)[4], const Matrix& place,
              Material* material = nullptr);

    /// Shows what follows only inside a rectangle of the space that `place` takes to the world, turned or not.
    void pushClip(const Matrix& place, Rect area);
    /// Shows what follows only where the shape is opaque enough. Draw the shape itself before, if it is to be seen.
    void pushMask(const Shape& shape, const Matrix& place, float leastAlpha = 0.001f);
    void pop();

    const Camera* camera() const;               // none for overlay canvases
    Vector2 targetSize() const;                 // in pixels
    Vector2 pixelOf(Vector3 worldPoint) const;  // on the target

    // For the pipeline alone.
    struct View {
        const Camera* camera = nullptr;
        RenderTexture* target = nullptr;
        Rect viewport;  // in pixels of the target
        Matrix worldToClip{1};
    };
    Painter();
    ~Painter();
    void begin(const View& view);
    void end();
    /// Solid things are told apart by their distance, whatever the order they are drawn in.
    void setSolid(bool solid);
    static int drawCalls();  // since the start

private:
    struct Work;
    std::unique_ptr<Work> work;
};

}
