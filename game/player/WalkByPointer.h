#pragma once
#include <optional>

#include "engine/core/Math.h"

namespace Vek {
class Player;
}

/// Leads the player to where she is tapped to. While the finger or the button stays down after that, she follows it.
class WalkByPointer {
public:
    explicit WalkByPointer(const Engine::Vector2& limits) : limits(limits) {}

    void Tap(Vek::Player& player);  // does nothing if it is meant for a thing, or for the framework
    /// The framework is about to send her to where the player tapped. It reports only the start of a touch, not a finger
    /// that stays down.
    void FollowFramework();
    void Lead(Vek::Player* player);  // in each frame; null while somebody else is played

private:
    Engine::Vector3 PlaceAtPointer(const Vek::Player& player) const;
    void Begin(Engine::Vector3 goal);
    void GoOn(Vek::Player& player);

    const Engine::Vector2& limits;  // left and right, of the scene
    bool isSent = false;            // by the framework, just now
    /// A finger or a button that has stayed down.
    struct Held {
        Engine::Vector3 goal;  // where it has sent her
        double next;           // when it sends her on
    };
    std::optional<Held> held;
};
