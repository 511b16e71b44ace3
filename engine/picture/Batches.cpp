/*
 * Collects triangles with their paint styles and turns them into a short list of draw calls.
 * Indices are appended to one array in the order they come, while a batch holds a chain of pieces
 * that point into it. indices() then walks the chains and lays the numbers out in the order of
 * list(). Links are positions instead of pointers, since the vectors move as they grow.
 */
#include "engine/picture/Batches.h"

namespace Engine {

namespace {

constexpr size_t looksBack = 16;  // how many earlier batches new triangles may join

/// Grows with some reserve, since typed text gets a little longer in each frame.
template <class T>
void extend(std::vector<T>& list, size_t count) {
    const size_t size = list.size() + count;
    if (size > list.capacity()) list.reserve(2 * size);
    list.resize(size);
}

}

// The span points into corners_, so it is valid only until corners are added again.
std::span<Batches::Corner> Batches::addCorners(size_t count) {
    extend(corners_, count);
    return std::span(corners_).last(count);
}

void Batches::add(const PaintStyle& style, const Coverage::Area& area, std::span<const uint32_t> indices,
                  uint32_t shift) {
    Batch& batch = batchFor(style, area);
    batch.coverage.add(area);
    const size_t end = added.size();
    grow(batch, static_cast<uint32_t>(indices.size()));
    for (size_t at = 0; at < indices.size(); ++at) added[end + at] = indices[at] + shift;
}

/// Only things that overlap must keep their order. So buttons and their captions need only one draw call each for all.
Batches::Batch& Batches::batchFor(const PaintStyle& style, const Coverage::Area& area) {
    if (style.use == PaintStyle::Use::Paint) {
        // With 20 batches in use, the search goes from 19 down to 4.
        const size_t last = used > looksBack ? used - looksBack : 0;
        for (size_t at = used; at-- > last;) {
            Batch& batch = batches[at];
            if (batch.style == style) return batch;
            // Joining an earlier batch draws the new triangles before those passed on the way, so
            // none of these may overlap them or differ in masks or use.
            if (batch.style.clip.masks != style.clip.masks || batch.style.use != style.use ||
                batch.coverage.touches(area))
                break;
        }
    }
    return newBatch(style);
}

Batches::Batch& Batches::newBatch(const PaintStyle& style) {
    if (used == batches.size()) batches.emplace_back();
    // This may be an old batch from before clear(), so every field has to be set anew.
    Batch& batch = batches[used++];
    batch.style = style;
    batch.firstPiece = batch.lastPiece = -1;
    batch.count = 0;
    batch.coverage.clear();
    return batch;
}

void Batches::grow(Batch& batch, uint32_t count) {
    const auto end = static_cast<uint32_t>(added.size());
    extend(added, count);
    batch.count += count;
    if (batch.lastPiece >= 0) {
        Piece& last = pieces[batch.lastPiece];
        // If no other batch grew in between, the piece just gets longer: one with first 6 and
        // count 6 ends at 12, where the new indices begin.
        if (last.first + last.count == end) {
            last.count += count;
            return;
        }
        last.next = static_cast<int>(pieces.size());
    } else {
        batch.firstPiece = static_cast<int>(pieces.size());
    }
    batch.lastPiece = static_cast<int>(pieces.size());
    pieces.push_back({end, count, -1});
}

void Batches::undo(size_t from, size_t to) {
    for (size_t at = from; at < to; ++at) {
        // A copy, because newBatch() may move the batches and leave a reference dangling.
        PaintStyle style = batches[at].style;
        style.use = PaintStyle::Use::Unmask;
        Batch& undoing = newBatch(style);
        // Both batches share one chain, so indices() writes these numbers twice.
        undoing.firstPiece = batches[at].firstPiece;
        undoing.count = batches[at].count;
    }
}

const std::vector<uint32_t>& Batches::indices() {
    sorted.clear();
    for (const Batch& batch : list())
        for (int piece = batch.firstPiece; piece >= 0; piece = pieces[piece].next) {
            const auto from = added.begin() + pieces[piece].first;
            sorted.insert(sorted.end(), from, from + pieces[piece].count);
        }
    return sorted;
}

void Batches::clear() {
    corners_.clear();
    added.clear();
    pieces.clear();
    used = 0;
}

}
