#pragma once

namespace Engine {

/// Something that is up or down, and what became of it in this frame.
struct Switch {
    bool down = false, changed = false;

    bool isPressed() const { return changed && down; }
    bool isReleased() const { return changed && !down; }
    /// False when it already changed in this frame: one change a frame, so that no press is lost.
    bool set(bool to) {
        if (down == to) return true;
        if (changed) return false;
        down = to;
        changed = true;
        return true;
    }
};

}
