#pragma once
#include "engine/picture/Coverage.h"
#include "engine/picture/Painter.h"

namespace Engine {

/// In pixels of the target; the ends are exclusive.
struct PixelArea {
    int left, bottom, right, top;
    bool operator==(const PixelArea&) const = default;
};

/// Where things show at present.
struct PaintClip {
    PixelArea area{};
    uint8_t masks = 0;     // the number of masks around it
    Vector3 fade{0};       // from this height to that one, and over how many pixels; 0 for none
    bool isWhole = false;  // its corners are places on the whole target, not in the viewport
    bool operator==(const PaintClip&) const = default;
};

/// All that a draw call needs to know besides its triangles.
struct PaintStyle {
    enum class Use : uint8_t { Paint, Mask, Unmask } use = Use::Paint;
    bool solid = false;
    PaintClip clip;
    unsigned texture = 0;
    const Texture* picture = nullptr;  // if there is a material
    Material* material = nullptr;
    float leastAlpha = 0;  // for a mask
    bool operator==(const PaintStyle&) const = default;
};

/// The triangles of a picture, in as few draw calls as possible. Keeps its memory when it is cleared.
class Batches {
public:
    struct Corner {  // a vertex in the device's format
        Vector4 position;
        Vector2 uv;
        PackedColour colour;
    };
    struct Batch {  // one draw call
        PaintStyle style;
        int firstPiece, lastPiece;
        size_t count;  // of its indices
        Coverage coverage;
    };

    /// Makes room for more corners and returns them.
    std::span<Corner> addCorners(size_t count);
    void dropCorners(size_t count) { corners_.resize(corners_.size() - count); }
    /// Triangles between the corners, to each of whose numbers `shift` is added.
    void add(const PaintStyle& style, const Coverage::Area& area, std::span<const uint32_t> indices,
             uint32_t shift);
    /// Draws these once more, to remove a mask.
    void undo(size_t from, size_t to);

    std::span<const Batch> list() const { return std::span(batches).first(used); }
    const std::vector<Corner>& corners() const { return corners_; }
    const std::vector<uint32_t>& indices();  // batch by batch
    void clear();

private:
    /// Indices that were added to a batch together, and a link to the next ones.
    struct Piece {
        uint32_t first, count;
        int next;
    };
    Batch& batchFor(const PaintStyle& style, const Coverage::Area& area);
    Batch& newBatch(const PaintStyle& style);
    void grow(Batch& batch, uint32_t count);

    std::vector<Corner> corners_;
    std::vector<Batch> batches;
    size_t used = 0;                      // of the batches; the rest are kept for their memory
    std::vector<uint32_t> added, sorted;  // indices in the order in which they came, and by batch
    std::vector<Piece> pieces;
};

}
