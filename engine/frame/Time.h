#pragma once
#include <cstdint>

/// The clocks of the present frame. Scaled time follows the time scale, unscaled and real time do not.
namespace Engine::Time {

float delta();  // scaled seconds since the last frame, from at most 0.1 s; inside a physics step its length
float unscaledDelta();
double now();  // scaled seconds since the start; exactly 0 during the first frame
double unscaled();
double real();    // goes on inside a frame, but for headless runs, where it too moves by fixed steps
int64_t frame();  // 1 during the first frame

float scale();
void setScale(float scale);  // counts from the next frame; not below 0

int64_t utcTicks();                               // 100 ns since the start of year 1
constexpr int64_t year1970 = 621355968000000000;  // in these, where the system's own clocks begin

constexpr float physicsStep = 0.02f;
constexpr double tolerance = 1e-6;  // sums of frame times are a little off

}
