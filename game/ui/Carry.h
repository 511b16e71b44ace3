#pragma once
#include "engine/ui/Button.h"
#include "game/ui/Carried.h"

/// Lets a finger drag the thing in this slot of a menu to another one, or out of the menu: that closes, and the thing is
/// in hand. From there it can be dragged to something in the room.
class Carry : public Engine::Component, public Engine::DragTarget {
public:
    COMPONENT(Carry)
    FIELD(Engine::Ref<Engine::SceneObject>, picture);  // follows the finger
    FIELD(bool, isHand, false);                        // the slot shows in the room what is in hand

    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override;
    void onDragEnd(Engine::PointerEvent& event) override;
    void onDisabled() override { LetGo(); }

private:
    bool HandOver(Engine::PointerEvent& event) const;
    Carry* Below(const Engine::PointerEvent& event) const;
    bool CanGoTo(const Carry* to) const;
    void Aim(Carry* at);
    bool IsOutside(const Engine::PointerEvent& event) const;
    void Drop(const Engine::SceneObject& slot) const;
    void LetGo();
    static void ShowInHand(bool isShown);
    static void UseInRoom(const Engine::PointerEvent& event);
    void Fade(bool isAway) const;
    Carried carried;
    Engine::Ref<Carry> aim;  // the slot below the finger, which looks ready to take the thing
};
