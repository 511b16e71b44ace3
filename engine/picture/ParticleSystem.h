#pragma once
#include "engine/core/Curve.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"

namespace Engine {

/// Steam, rain or sparks: many copies of a sprite that appear, drift and vanish. The position of each follows only
/// from its index and its age, so the system can be set to any time.
class ParticleSystem : public Renderer {
public:
    COMPONENT(ParticleSystem)
    static constexpr int createdOrder = -1;  // created early, so that code which switches it off finds it playing

    FIELD(Ref<Sprite>, sprite);
    FIELD(bool, playsOnCreation, true);
    FIELD(int, maximum, 100);            // at the same time
    FIELD(float, rate, 10);              // new particles per second
    FIELD(float, lifetime, 2);           // of each particle, in seconds
    FIELD(Vector2, area, 0, 0);          // where they appear, centred on the object
    FIELD(Vector2, velocity, 0, 1);      // per second
    FIELD(Vector2, spread, 0.2f, 0.2f);  // the random part of the velocity, in both directions
    FIELD(Vector2, acceleration, 0, 0);
    FIELD(float, turning, 0);  // the greatest rotation in degrees per second, in either direction
    FIELD(Colour, colour);
    FIELD(Curve, opacity, {0, 0}, {0.2f, 1}, {1, 0});  // from its birth, 0, to its end, 1
    FIELD(Curve, size, {0, 1}, {1, 1});                // likewise; 1 is the sprite's own

    void play();
    void pause();
    void stop();  // emits no more; existing particles live on
    void emit(int count);
    bool isPlaying() const { return state == State::Playing; }
    bool isPaused() const { return state == State::Paused; }

    float time() const { return float(now); }  // seconds it has played
    void setTime(float seconds);               // shows it as it would look after that time

    void onCreated() override;
    void onFrame() override;
    void draw(Painter& painter) override;

private:
    enum class State : uint8_t { Stopped, Playing, Paused };
    struct Particle {
        uint32_t number;
        double age;
    };
    void emitBetween(double from, double to);

    State state = State::Stopped;
    double now = 0;
    uint32_t extra = 0;  // how many particles emit() has added
    std::vector<Particle> particles;
    Shape shape;
};

}
