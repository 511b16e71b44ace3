#pragma once

// Pointer and selection events for components. To receive one, derive from its interface:
//
//     class Door : public Component, public ClickTarget {
//         void onPointerClick(PointerEvent&) override { open(); }
//     };
//
// An event goes to the object that was hit or the nearest parent with a component that takes it. All such
// components of that object receive it.
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Graphic;
class GraphicRaycaster;
class SceneObject;

/// An element of the user interface under a point on the screen.
struct Hit {
    Ref<SceneObject> object;
    Ref<GraphicRaycaster> raycaster;
    Vector2 position{0, 0};  // on the screen
    int order = 0;           // within its canvas; higher ones are in front
};

struct PointerEvent {
    static constexpr int mouse = -1;

    int pointer = mouse;     // or the number of a finger
    int button = 0;          // 0 is primary, 1 secondary, 2 middle; always 0 for fingers
    Vector2 position{0, 0};  // in screen pixels from the bottom left
    Vector2 movement{0, 0};  // since the last frame
    Vector2 scroll{0, 0};    // notches of the wheel
    Vector2 pressPosition{0, 0};
    Hit hit, pressHit;  // what lies under it now, and what was pressed
    int clicks = 0;     // in quick succession, including this one
    bool isDragging = false;
    float dragThreshold = 0;   // see EventSystem; can be changed in onDragPossible
    Ref<SceneObject> dragged;  // receives the drag; can be changed or cleared during it
};

struct PressTarget {
    virtual void onPointerDown(PointerEvent&) = 0;
    virtual void onPointerUp(PointerEvent&) {}  // wherever the pointer is then

protected:
    ~PressTarget() = default;
};

/// Pressed and released on the same object.
struct ClickTarget {
    virtual void onPointerClick(PointerEvent&) = 0;

protected:
    ~ClickTarget() = default;
};

/// Sent to the object that was hit and all its parents.
struct HoverTarget {
    virtual void onPointerEnter(PointerEvent&) = 0;
    virtual void onPointerExit(PointerEvent&) {}

protected:
    ~HoverTarget() = default;
};

struct DragTarget {
    virtual void onDragPossible(PointerEvent&) {}  // it was pressed; this can still become a click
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

/// Sent only to the selected object itself, like the events below.
struct SelectionTarget {
    virtual void onSelected() {}
    virtual void onDeselected() {}
    virtual void onWhileSelected() {}  // in each frame, before all other events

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

/// Sent to the selected object or the nearest parent that takes it.
struct CancelTarget {
    virtual void onCancel() = 0;

protected:
    ~CancelTarget() = default;
};

}
