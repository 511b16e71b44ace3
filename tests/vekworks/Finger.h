#pragma once
#include <optional>

#include "TestGame.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

/// Simulates a finger on the screen of a game.
class Finger {
public:
    explicit Finger(TestGame& game) : game(game) {}

    static Engine::Vector2 onScreen(Engine::Vector3 place) {
        return Engine::Vector2(KickStarter::CameraMain()->worldToScreen(place));
    }
    /// Touches the point, or moves there, and stays for this many frames.
    void touch(Engine::Vector2 point, int count = 2) {
        using enum Engine::Touch::Phase;
        Engine::Input::feedTouch(0, present ? Moved : Began, point);
        present = point;
        game.frames(count);
    }
    void letGo(int count = 2) {
        Engine::Input::feedTouch(0, Engine::Touch::Phase::Ended, present.value());
        present.reset();
        game.frames(count);
    }
    void tap(Engine::Vector2 point, int count = 2) {
        touch(point, 3);
        letGo(count);
    }

private:
    TestGame& game;
    std::optional<Engine::Vector2> present;
};

}
