#pragma once
#include <map>
#include <optional>

#include "engine/ui/EventSystem.h"

namespace Engine {

class InputMaps;

/// Turns mouse, touch and named input actions into events for the user interface. Games can derive their own.
class InputModule : public Component {
public:
    COMPONENT(InputModule)
    FIELD(int, player, 0);  // whose input actions it uses
    FIELD(std::string, horizontal, "UIHorizontal");
    FIELD(std::string, vertical, "UIVertical");
    FIELD(std::string, submit, "UISubmit");
    FIELD(std::string, cancel, "UICancel");
    FIELD(float, repeatDelay, 0.5f);  // seconds until a held direction begins to repeat,
    FIELD(float, repeatTime, 0.1f);   // and then between repeats

    /// Sends all events of a frame, in the order of the functions below.
    virtual void process();

protected:
    EventSystem& events() const { return *get<EventSystem>(); }

    void tellSelected();
    bool tellMove();  // true if the selected object handled it
    bool tellSubmit();
    void tellPointers();

    struct Mouse {
        Vector2 position{0, 0}, wheel{0, 0};
        bool pressed[3] = {}, released[3] = {};  // in this frame
    };
    virtual Mouse mouse() const;

private:
    struct Pointer {
        PointerEvent event;
        bool isDown = false, mayClick = false;
        Ref<SceneObject> pressed, clicked;
        Ref<SceneObject> selectedBefore;        // the press
        std::vector<Ref<SceneObject>> entered;  // from the hit object up through its parents
        double lastClick = -1;
        int64_t pressedIn = -1;  // the frame of the press
    };
    void tellFingers();
    void tellMouse();
    void leaveMouse();
    void move(Pointer& pointer, Vector2 position, Vector2 wheel);
    SceneObject* turnedBy(const PointerEvent& event) const;
    void step(Pointer& pointer, bool isPress, bool isRelease, bool isCancelled);
    void hover(Pointer& pointer, SceneObject* object);
    void press(Pointer& pointer);
    void drag(Pointer& pointer);
    void release(Pointer& pointer, bool isCancelled);
    const InputMaps& actions() const;

    std::vector<Hit> hits;  // scratch memory for the pointer that is being processed
    std::map<int, Pointer> fingers;
    Pointer buttons[3];  // of the mouse
    Vector2 lastPress{-1, -1};
    bool isMouseInUse = true;

    std::optional<Direction> held;
    double nextMove = 0;
};

}
