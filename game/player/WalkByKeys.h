#pragma once
#include <optional>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Vek {
class Hotspot;
class Player;
}

/// Lets keys and sticks lead the player. While one is held, she walks to that end of the scene; up and down select among
/// the things within reach. The ways are -1 for left, 1 for right and 0 for neither.
class WalkByKeys {
public:
    explicit WalkByKeys(const Engine::Vector2& limits) : limits(limits) {}

    void Lead(Vek::Player* player);  // in each frame; null while somebody else is played
    void Press();                    // of the key for using things
    void Forget() { onceStill = {}; }

private:
    void Use(Vek::Hotspot& marked);
    void Steer(Vek::Player& player, int way);
    void Change(Vek::Player& player, int way);
    void SetOff(Vek::Player& player);
    void Stop(Vek::Player& player, int way);

    const Engine::Vector2& limits;  // left and right, of the scene
    Engine::Ref<Vek::Player> led;
    /// The key or stick that is held.
    struct Push {
        int way = 0;
        double from = 0;                    // when she walks
        std::optional<Engine::Vector3> to;  // the end of the scene, once she does
    } push;
    /// What she does once she has come to a stand.
    struct {
        int turns = 0;                      // this way
        Engine::Ref<Vek::Hotspot> talksTo;  // somebody beside her
    } onceStill;
};
