#pragma once
#include <cstddef>
#include <vector>

#include "vekworks/speech/LipSyncShape.h"

namespace Vek {

class Shapeable;

/// The shapes that a figure's mouth takes while it speaks, one after another.
class Mouth {
public:
    /// From the first one on; without any it has shape 0.
    void Start(const std::vector<LipSyncShape>& newShapes);
    /// Whether it takes another shape now.
    bool Update();
    bool IsMoving() const { return !shapes.empty(); }
    int Frame() const { return shapes.empty() ? 0 : shapes[present].frame; }
    float Normalised() const;  // from 0 to 1
    /// On a face that is a mesh. With `speedFactor` 0 the shape is there when the next begins, with 1 at once.
    void Show(Shapeable& face, int group, float speedFactor) const;

private:
    std::vector<LipSyncShape> shapes;
    size_t present = 0;
};

}
