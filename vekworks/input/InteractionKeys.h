#pragma once

namespace Vek {

class InputDevices;

/// Buttons that choose what is done, and do it.
class InteractionKeys {
public:
    static void ChooseIcon(const InputDevices& devices);
    /// What is done with the item below the pointer as a rule; true if it was.
    static bool UseItem(const InputDevices& devices);
    /// Through what the open interaction menu offers: a push goes on by one, however long it lasts.
    void Cycle(const InputDevices& devices);

private:
    bool isPushed = false;
};

}
