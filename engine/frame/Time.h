#pragma once
#include <cstdint>

/// The clocks of the current frame. Scaled time follows the time scale; unscaled and real time do not.
namespace Engine::Time {

float delta();  // scaled seconds since the last frame, at most 0.1 before scaling; in a physics step, its length
float unscaledDelta();
double now();  // scaled seconds since the start; exactly 0 during the first frame
double unscaled();
double real();    // advances even within a frame; in headless runs it moves in fixed steps too
int64_t frame();  // 1 during the first frame

bool isStepped();  // in headless runs: each frame takes the same time, however long it really took

float scale();
void setScale(float scale);  // takes effect in the next frame; clamped to the range from 0 to 100

int64_t utcTicks();                               // 100 ns units since the start of year 1
constexpr int64_t year1970 = 621355968000000000;  // 1970 in these ticks, where the system's clocks begin

constexpr float physicsStep = 0.02f;
constexpr double tolerance = 1e-6;  // sums of frame times have small rounding errors

}
