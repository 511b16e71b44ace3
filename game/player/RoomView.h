#pragma once
#include "engine/core/Field.h"

/// Keeps the view within the room, on screens of any shape.
class RoomView {
public:
    /// What ends at the scene's edges. Original: a view of 16:9. Expanded: the whole picture of a wider screen.
    /// Flexible: the picture while the border is hidden, otherwise the view.
    INNER_ENUMERATION(BoundaryType, Original, Expanded, Flexible)

    void Limit(BoundaryType boundaryType);  // in each frame
    static void Fit();                      // moves the camera at once to where it is going

private:
    /// How much of what a screen wider than 16:9 shows besides is kept within the scene's edges, from 0 to 1.
    float PartBeside(BoundaryType boundaryType, float wider, float safeRate) const;
    float _prevSideBorderScale = 0;  // the border's safeRate in the frame before
};
