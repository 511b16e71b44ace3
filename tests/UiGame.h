#pragma once
#include "TestGame.h"
#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "engine/play/Look.h"

/// A scene with controls, and functions to use them by finger, mouse, keyboard or pad.
class UiGame : public TestGame {
public:
    /// `objects` are added to the scene, which already has an event system.
    explicit UiGame(const std::string& objects, Content content = {})
        : TestGame(with(std::move(content), objects)) {
        Engine::Screen::setSize(1280, 720);
        open("Main");
        frames(2);
    }

    Engine::SceneObject& object(std::string_view path) {
        Engine::SceneObject* found = Engine::Scenes::findObject(path);
        if (!found) throw std::runtime_error("there is no " + std::string(path));
        return *found;
    }
    template <class T>
    T& the(std::string_view path) {
        return *object(path).get<T>();
    }
    Engine::EventSystem& events() { return *Engine::EventSystem::current(); }

    Engine::Vector2 middle(std::string_view path) { return Engine::Look::placeOnScreen(object(path)).value(); }

    void touch(Engine::Touch::Phase phase, Engine::Vector2 point, int finger = 0) {
        Engine::Input::feedTouch(finger, phase, point);
        frames();
    }
    void tap(Engine::Vector2 point) {
        touch(Engine::Touch::Phase::Began, point);
        touch(Engine::Touch::Phase::Ended, point);
    }
    void tap(std::string_view path) { tap(middle(path)); }
    void drag(Engine::Vector2 from, Engine::Vector2 to, int steps = 5) {
        touch(Engine::Touch::Phase::Began, from);
        for (int step = 1; step <= steps; ++step)
            touch(Engine::Touch::Phase::Moved, from + (to - from) * (float(step) / float(steps)));
        touch(Engine::Touch::Phase::Ended, to);
    }
    void key(std::string_view name) {
        Engine::Input::feedKey(name, true);
        frames();
        Engine::Input::feedKey(name, false);
        frames();
    }

private:
    static Content with(Content content, const std::string& objects) {
        content.emplace_back("scenes/Main.json", filled(R"({"objects": [
            {"name": "EventSystem", "components": [{"class": "EventSystem"}, {"class": "InputModule"}]}, $1]})",
                                                        objects));
        content.emplace_back("input/buttons.json", R"({"class": "InputMaps", "maps": [
            {"controller": "Keyboard", "bindings": [
                {"action": "UISubmit", "input": "return"}, {"action": "UICancel", "input": "escape"},
                {"action": "UIHorizontal", "input": "left", "scale": -1}, {"action": "UIHorizontal", "input": "right"},
                {"action": "UIVertical", "input": "down", "scale": -1}, {"action": "UIVertical", "input": "up"}]},
            {"controller": "Pad", "bindings": [
                {"action": "UISubmit", "input": "a"}, {"action": "UICancel", "input": "b"},
                {"action": "UIHorizontal", "input": "dpleft", "scale": -1}, {"action": "UIHorizontal", "input": "dpright"},
                {"action": "UIVertical", "input": "dpdown", "scale": -1}, {"action": "UIVertical", "input": "dpup"}]}]})");
        return content;
    }
};
