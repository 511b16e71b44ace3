#pragma once

namespace Vek {

class InputDevices;

/// Buttons that choose and run interactions.
class InteractionKeys {
public:
    /// Selects a cursor icon by its own button, if the player chooses an icon before a hotspot.
    static void ChooseIcon(const InputDevices& devices);
    /// Runs the default interaction of the item under the pointer. True if there was one.
    static bool UseItem(const InputDevices& devices);
    /// Steps through the open interaction menu, once per push.
    void Cycle(const InputDevices& devices);

private:
    bool isPushed = false;
};

}
