#pragma once
#include <gtest/gtest.h>

#include "TestGame.h"
#include "engine/core/ClassOf.h"
#include "engine/motion/Tweens.h"

namespace Engine {

class Lamp : public Object {
public:
    OBJECT_CLASS(Lamp)
    float glow = 0;
    Vector2 place{0, 0};
    float warmth() const { return warmth_; }
    void setWarmth(float warmth) { warmth_ = warmth; }
    Vector2 spot() const { return place; }
    void setSpot(Vector2 spot) { place = spot; }

private:
    float warmth_ = 0;
};

inline Tween glowTo(Lamp& lamp, float to, float seconds) {
    return tween<&Lamp::glow>(lamp, to, seconds).ease(Ease::Linear);
}

/// A lamp to animate, and a record of all callbacks.
struct TweenGame : testing::Test {
    TestGame game;
    std::unique_ptr<Lamp> lamp = std::make_unique<Lamp>();
    std::string calls;
    std::function<void()> say(const char* what) {
        return [this, what] { calls += what; };
    }
    /// The lamp's value every 0.1 s, starting now.
    std::vector<float> glows(int count) {
        std::vector<float> seen;
        while (count-- > 0) {
            seen.push_back(std::round(lamp->glow * 1000) / 1000);
            game.frames(6);
        }
        return seen;
    }
    using Glows = std::vector<float>;
    void SetUp() override { game.frames(); }
};

}
