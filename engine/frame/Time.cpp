/*
 * Keeps the clocks in file-wide variables, which the Clocks functions write and the Time functions
 * read. begin() resets the running times, frame() moves them on, and takePhysicsStep() spends the
 * scaled time that frame() has added, one step per call.
 */
#include "engine/frame/Time.h"

#include <algorithm>
#include <chrono>
#include <optional>

#include "engine/frame/Clocks.h"

namespace Engine {

namespace {

using RealClock = std::chrono::steady_clock;

constexpr double headlessStep = 1.0 / 60;
constexpr float longestFrame = 0.1f;

RealClock::time_point begun, last;
std::optional<RealClock::time_point> stopped;
int64_t frameNumber = 0;
double scaledNow = 0, unscaledNow = 0, physicsDebt = 0;
float scaledDelta = 0, unscaledFrameDelta = 0, timeScale = 1;
bool inPhysics = false, stepped = true;

double sinceStart(RealClock::time_point moment) {
    return std::chrono::duration<double>(moment - begun).count();
}

}

float Time::delta() {
    return inPhysics ? physicsStep : scaledDelta;
}
float Time::unscaledDelta() {
    return unscaledFrameDelta;
}
double Time::now() {
    return scaledNow;
}
double Time::unscaled() {
    return unscaledNow;
}
double Time::real() {
    // During a stop, the moment it began stands in for the present, so real time holds still.
    return stepped ? unscaledNow : sinceStart(stopped.value_or(RealClock::now()));
}
int64_t Time::frame() {
    return frameNumber;
}
bool Time::isStepped() {
    return stepped;
}
float Time::scale() {
    return timeScale;
}
/// The scale is limited, or a single frame could need endless physics steps.
void Time::setScale(float scale) {
    timeScale = scale > 0 ? std::min(scale, 100.0f) : 0;  // also for what is no number
}

int64_t Time::utcTicks() {
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    return year1970 + std::chrono::duration_cast<std::chrono::nanoseconds>(since).count() / 100;
}

void Clocks::begin(bool isStepped) {
    stepped = isStepped;
    begun = last = RealClock::now();
    stopped.reset();
    frameNumber = 0;
    scaledNow = unscaledNow = physicsDebt = 0;
    timeScale = 1;
}

void Clocks::frame() {
    const auto present = RealClock::now();
    double passed = stepped ? headlessStep : std::chrono::duration<double>(present - last).count();
    last = present;
    if (++frameNumber == 1) passed = 0;
    unscaledFrameDelta = float(passed);
    // After a frame of 0.5 s at scale 2, scaled time moves by 0.2 s, but unscaled time by 0.5 s.
    scaledDelta = std::min(float(passed), longestFrame) * timeScale;
    unscaledNow += passed;
    scaledNow += scaledDelta;
    physicsDebt += scaledDelta;
}

void Clocks::setStopped(bool stops) {
    const auto present = RealClock::now();
    if (stopped) {
        // Moving both marks by the length of the stop keeps it out of real() and of the next
        // frame's time.
        begun += present - *stopped;
        last += present - *stopped;
        stopped.reset();
    }
    if (stops) stopped = present;
}

bool Clocks::takePhysicsStep() {
    // A debt of 0.05 s gives two steps and leaves 0.01 s for later. The call that returns false
    // also makes delta() give the frame's length again.
    inPhysics = physicsDebt + Time::tolerance >= Time::physicsStep;
    if (inPhysics) physicsDebt -= Time::physicsStep;
    return inPhysics;
}

}
