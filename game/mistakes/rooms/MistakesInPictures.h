#pragma once
struct OpenScene;

/// Finds things that nobody sees, since others are painted over them. Reading the pictures takes time.
void TellOfHiddenThings(const OpenScene& scene);
