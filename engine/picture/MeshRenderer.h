#pragma once
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"

namespace Engine {

/// Triangles: {"class": "Mesh", "vertices": [[x, y, z], …], "uv": [[u, v], …], "triangles": [0, 1, 2, …]}. Each renderer
/// may blend other shapes in: "blendShapes": [{"name": "smile", "moves": [[x, y, z], …]}, …].
class Mesh : public Asset {
public:
    OBJECT_CLASS(Mesh)
    struct BlendShape {
        FIELD(std::string, name);
        FIELD(std::vector<Vector3>, moves);  // of the vertices, in order; missing ones stay
    };
    FIELD(std::vector<Vector3>, vertices);
    FIELD(std::vector<Vector2>, uv);  // a vertex each; (0, 0) where they are missing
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
    FIELD(bool, solid, true);  // or seen through, and drawn in order like a sprite

    float blendShapeWeight(int shape) const;  // 100 in full
    void setBlendShapeWeight(int shape, float weight);

    bool isSolid() const override { return solid; }
    void draw(Painter& painter) override;
    Bounds bounds() const override;

private:
    const std::vector<Vector3>& points() const;  // until the next call

    Shape shape;
    std::vector<float> blendShapeWeights;
};

/// A line through points, as broad from wherever it is seen.
class LineRenderer : public Renderer {
public:
    COMPONENT(LineRenderer)
    FIELD(std::vector<Vector3>, points);
    FIELD(bool, closed, false);
    FIELD(bool, inWorld, false);  // or its points move with the object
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
