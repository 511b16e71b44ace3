#pragma once

/// Random numbers of the game. Headless runs begin with a fixed seed, so a play always goes the same way.
namespace Engine::Random {

void seed(unsigned seed);
float value();  // from 0 to below 1
float range(float low, float high);
int range(int low, int below);  // low if there is nothing between

}
