#pragma once
struct OpenScene;

/// Warns of lists that can loop without anything on the way taking time or changing anything, or that wait for players to act
/// although they prevent that.
void TellOfCircles(const OpenScene& scene);
