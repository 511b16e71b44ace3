#pragma once
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"

namespace Engine {

/// Triangles: {"class": "Mesh", "vertices": [[x, y, z], …], "uv": [[u, v], …], "triangles": [0, 1, 2, …]}. Each
/// renderer can blend in other shapes: "blendShapes": [{"name": "smile", "moves": [[x, y, z], …]}, …].
class Mesh : public Asset {
public:
    OBJECT_CLASS(Mesh)
    struct BlendShape {
        FIELD(std::string, name);
        FIELD(std::vector<Vector3>, moves);  // one offset per vertex; missing ones are 0
    };
    FIELD(std::vector<Vector3>, vertices);
    FIELD(std::vector<Vector2>, uv);  // one per vertex; (0, 0) if missing
    FIELD(std::vector<int>, triangles);
    FIELD(std::vector<BlendShape>, blendShapes);

    Bounds bounds() const;
};

class MeshRenderer : public Renderer {
public:
    COMPONENT(MeshRenderer)
    FIELD(Ref<Mesh>, mesh);
    FIELD(Ref<Texture>, texture);
    FIELD(Colour, colour);
    FIELD(bool, solid, true);  // if not, it is transparent and drawn in order like a sprite

    float blendShapeWeight(int shape) const;  // 100 is the full shape
    void setBlendShapeWeight(int shape, float weight);

    bool isSolid() const override { return solid; }
    void draw(Painter& painter) override;
    Bounds bounds() const override;

private:
    const std::vector<Vector3>& points() const;  // valid until the next call

    Shape shape;
    std::vector<float> blendShapeWeights;
};

/// A line through points. It has the same width from every angle.
class LineRenderer : public Renderer {
public:
    COMPONENT(LineRenderer)
    FIELD(std::vector<Vector3>, points);
    FIELD(bool, closed, false);
    FIELD(bool, inWorld, false);  // if not, the points move with the object
    FIELD(float, startWidth, 0.1f);
    FIELD(float, endWidth, 0.1f);
    FIELD(Colour, startColour);
    FIELD(Colour, endColour);
    FIELD(Ref<Texture>, texture);  // stretched from end to end

    void draw(Painter& painter) override;
    Bounds bounds() const override;

private:
    Shape shape;
};

}
