#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class MenuElement;

/// What the player can say to somebody.
class Conversation : public Engine::Component {
public:
    COMPONENT(Conversation)

    FIELD(bool, isTimed);

    void Interact() {}
    void RunOption(int /*slot*/, bool /*force*/ = false) {}
    /// The menu element that shows it, if it is always the same.
    const MenuElement* LinkedDialogList() const { return nullptr; }
    bool HasActionListOverride() const { return false; }
    float GetTimeRemaining() const { return 0; }  // the part of its time, from 1 to 0
};

}
