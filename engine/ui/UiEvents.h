#pragma once

// What pointers and the selection tell components. One takes an event by having its interface:
//
//     class Door : public Component, public ClickTarget {
//         void onPointerClick(PointerEvent&) override { open(); }
//     };
//
// An event goes to the nearest object, from the one that was hit upwards, with a component that takes it; all of
// that object's components that take it hear it.
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Graphic;
class GraphicRaycaster;
class SceneObject;

/// A part of the user interface that lies under a point of the screen.
struct Hit {
    Ref<SceneObject> object;
    Ref<GraphicRaycaster> raycaster;
    Vector2 position{0, 0};  // on the screen
    int order = 0;           // among those of one canvas; higher ones lie in front
};

struct PointerEvent {
    static constexpr int mouse = -1;

    int pointer = mouse;     // or a finger's number
    int button = 0;          // 0 is the primary one, 1 the secondary, 2 the middle one; always 0 for fingers
    Vector2 position{0, 0};  // in pixels of the screen, from the lower left
    Vector2 movement{0, 0};  // since the last frame
    Vector2 scroll{0, 0};    // notches of the wheel
    Vector2 pressPosition{0, 0};
    Hit hit, pressHit;  // what lies under it now, and what lay there when it was pressed
    int clicks = 0;     // in quick succession, with the present one
    bool isDragging = false;
    bool dragsAtOnce = false;  // the first pixel makes a drag of it; for who is told that one is possible
    Ref<SceneObject> dragged;  // hears of the drag; can be changed or cleared on the way
};

struct PressTarget {
    virtual void onPointerDown(PointerEvent&) = 0;
    virtual void onPointerUp(PointerEvent&) {}  // wherever the pointer is by then

protected:
    ~PressTarget() = default;
};

/// Pressed and released on the same object.
struct ClickTarget {
    virtual void onPointerClick(PointerEvent&) = 0;

protected:
    ~ClickTarget() = default;
};

/// Tells every object from the hit one upwards.
struct HoverTarget {
    virtual void onPointerEnter(PointerEvent&) = 0;
    virtual void onPointerExit(PointerEvent&) {}

protected:
    ~HoverTarget() = default;
};

struct DragTarget {
    virtual void onDragPossible(PointerEvent&) {}  // it was pressed, and may yet become a click
    virtual void onDragStart(PointerEvent&) {}
    virtual void onDrag(PointerEvent&) = 0;
    virtual void onDragEnd(PointerEvent&) {}

protected:
    ~DragTarget() = default;
};

struct ScrollTarget {
    virtual void onScroll(PointerEvent&) = 0;

protected:
    ~ScrollTarget() = default;
};

/// Only for the selected object itself, as are those below.
struct SelectionTarget {
    virtual void onSelected() {}
    virtual void onDeselected() {}
    virtual void onWhileSelected() {}  // each frame, before anything else is told

protected:
    ~SelectionTarget() = default;
};

enum class Direction { Left, Right, Up, Down };

struct MoveTarget {
    virtual void onMove(Direction direction) = 0;

protected:
    ~MoveTarget() = default;
};

struct SubmitTarget {
    virtual void onSubmit() = 0;

protected:
    ~SubmitTarget() = default;
};

/// For the selected object or the nearest above it.
struct CancelTarget {
    virtual void onCancel() = 0;

protected:
    ~CancelTarget() = default;
};

}
