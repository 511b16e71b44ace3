#pragma once

/// The game's random numbers. Headless runs start with a fixed seed, so they always go the same way.
namespace Engine::Random {

void seed(unsigned seed);
float value();  // from 0 to below 1
float range(float low, float high);
int range(int low, int below);  // `low` if the range is empty
int within(int low, int high);  // both included; `low` if `high` is lower

}
