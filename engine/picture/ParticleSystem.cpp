#include "engine/picture/ParticleSystem.h"

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/scene/Place.h"

namespace Engine {

namespace {

constexpr int limit = 100'000;  // more would take longer than a frame

/// What differs between particles. Place and velocity have a number for each axis.
struct Trait {
    enum : uint32_t { Place = 0, Velocity = 2, Turning = 4, Count = 8 };
};

/// A pseudo-random number from -1 to 1, fixed for each trait of each particle.
float chance(uint32_t number, uint32_t trait) {
    uint32_t mixed = (number * Trait::Count + trait) * 0x9e3779b9u;
    mixed = (mixed ^ mixed >> 16) * 0x85ebca6bu;
    mixed = (mixed ^ mixed >> 13) * 0xc2b2ae35u;
    return float((mixed ^ mixed >> 16) >> 8) / float(1 << 23) - 1;
}

}

void ParticleSystem::onCreated() {
    if (maximum > limit) {
        Log::warning(placeOf(object()) + ": its \"maximum\" of particles is more than " + std::to_string(limit));
        maximum = limit;
    }
    if (playsOnCreation) play();
}

void ParticleSystem::play() {
    state = State::Playing;
}
void ParticleSystem::pause() {
    state = State::Paused;
}
void ParticleSystem::stop() {
    state = State::Stopped;
    now = 0;
}

void ParticleSystem::emit(int count) {
    for (int left = std::min(count, maximum - int(particles.size())); left > 0; --left)
        particles.push_back({~extra++, 0});  // numbered from the top, unlike those that come by themselves
}

void ParticleSystem::setTime(float seconds) {
    now = std::max(seconds, 0.0f);
    particles.clear();
    emitBetween(std::max(now - lifetime, 0.0), now);
}

void ParticleSystem::onFrame() {
    if (state == State::Paused) return;
    const double passed = Time::delta();
    for (Particle& particle : particles) particle.age += passed;
    std::erase_if(particles,
                  [this](const Particle& particle) { return particle.age + Time::tolerance >= lifetime; });
    if (state == State::Stopped) return;
    now += passed;
    emitBetween(now - passed, now);
}

void ParticleSystem::emitBetween(double from, double to) {
    if (!(rate > 0)) return;
    // A full system has to wait until its first one is gone. So of all that would come in a lifetime, only the first do.
    const double inLifetime = std::max(std::ceil(rate * lifetime - Time::tolerance), 1.0);
    const double last = std::floor(to * rate);
    for (double number = std::floor(from * rate) + 1; number <= last && int(particles.size()) < maximum;) {
        const double place = std::fmod(number - 1, inLifetime);
        if (place < maximum) particles.push_back({uint32_t(std::fmod(number, 0x1p32)), to - number / rate});
        number += place < maximum ? 1 : inLifetime - place;
    }
}

void ParticleSystem::draw(Painter& painter) {
    const Texture* texture = sprite ? sprite->picture() : nullptr;
    if (!texture || particles.empty()) return;
    const Rect uv = sprite->uv(), bounds = sprite->bounds();
    shape.clear();
    for (const auto& [number, exactAge] : particles) {
        const auto age = float(exactAge);
        const auto differing = [number = number](Vector2 most, uint32_t trait) {
            return most * Vector2(chance(number, trait), chance(number, trait + 1));
        };
        const float part = age / lifetime, scale = size.at(part);
        const Vector2 place = differing(area * 0.5f, Trait::Place) +
                              (velocity + differing(spread, Trait::Velocity)) * age +
                              acceleration * (age * age / 2);
        const float angle = glm::radians(turning * chance(number, Trait::Turning) * age);
        const Vector2 right = Vector2(std::cos(angle), std::sin(angle)) * scale, up(-right.y, right.x);
        const PackedColour packedColour = packed(withAlpha(colour, colour.a * opacity.at(part)));
        const auto corner = [&](float x, float y) {
            return Vertex{
                Vector3(place + right * (bounds.x + bounds.width * x) + up * (bounds.y + bounds.height * y), 0),
                {uv.x + uv.width * x, uv.y + uv.height * y},
                packedColour};
        };
        shape.quad(texture, {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    }
    painter.draw(shape, transform().localToWorld(), {}, materialInUse());
}

}
