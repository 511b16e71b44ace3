#pragma once
#include <cstddef>
#include <vector>

#include "vekworks/speech/LipSyncShape.h"

namespace Vek {

class Shapeable;

/// Plays the mouth shapes of a speaking character.
class Mouth {
public:
    /// Starts with the first shape. Without any shapes, the mouth stays at shape 0.
    void Start(const std::vector<LipSyncShape>& newShapes);
    /// True if the shape has changed.
    bool Update();
    bool IsMoving() const { return !shapes.empty(); }
    int Frame() const { return shapes.empty() ? 0 : shapes[present].frame; }
    float Normalised() const;  // from 0 to 1
    /// Shows the shape on a mesh face. With `speedFactor` 0 it blends until the next shape begins, with 1 it
    /// changes at once.
    void Show(Shapeable& face, int group, float speedFactor) const;

private:
    std::vector<LipSyncShape> shapes;
    size_t present = 0;
};

}
