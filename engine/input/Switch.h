#pragma once

namespace Engine {

/// A key or button that is up or down, and whether that changed in this frame.
struct Switch {
    bool down = false, changed = false;

    bool isPressed() const { return changed && down; }
    bool isReleased() const { return changed && !down; }
    /// False if it has already changed in this frame: it can change once per frame, so that no press is lost.
    bool set(bool to) {
        if (down == to) return true;
        if (changed) return false;
        down = to;
        changed = true;
        return true;
    }
};

}
