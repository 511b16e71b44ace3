#pragma once
#include "engine/motion/Curve.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"

namespace Engine {

/// Steam, rain or sparks: many copies of a sprite that come, drift and go. Where each one is follows from its
/// number and its age alone, so that the whole can be put at any moment of its time.
class ParticleSystem : public Renderer {
public:
    COMPONENT(ParticleSystem)
    static constexpr int createdOrder = -1;  // what switches it off finds it playing

    FIELD(Ref<Sprite>, sprite);
    FIELD(bool, playsOnCreation, true);
    FIELD(int, maximum, 100);            // at any one time
    FIELD(float, rate, 10);              // how many come a second
    FIELD(float, lifetime, 2);           // of each, in seconds
    FIELD(Vector2, area, 0, 0);          // they come anywhere in it, about the object's place
    FIELD(Vector2, velocity, 0, 1);      // a second
    FIELD(Vector2, spread, 0.2f, 0.2f);  // how much that differs, either way
    FIELD(Vector2, acceleration, 0, 0);
    FIELD(float, turning, 0);  // at most so many degrees a second, either way
    FIELD(Colour, colour);
    FIELD(Curve, opacity, {0, 0}, {0.2f, 1}, {1, 0});  // from its coming, 0, to its going, 1
    FIELD(Curve, size, {0, 1}, {1, 1});

    void play();
    void pause();
    void stop();  // no more come; those that are there live on
    void emit(int count);
    bool isPlaying() const { return state == State::Playing; }
    bool isPaused() const { return state == State::Paused; }

    float time() const { return float(now); }  // for how many seconds it has played
    void setTime(float seconds);               // looks as if it had

    void onCreated() override;
    void onFrame() override;
    void draw(Painter& painter) override;

private:
    enum class State : uint8_t { Stopped, Playing, Paused };
    struct Particle {
        uint32_t number;
        float age;
    };
    void comeBetween(double from, double to);

    State state = State::Stopped;
    double now = 0;
    uint32_t extra = 0;  // number of the next one that is emitted out of turn
    std::vector<Particle> particles;
    Shape shape;
};

}
