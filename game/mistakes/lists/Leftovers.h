#pragma once
struct OpenScene;

/// Finds what lists leave behind when they are over: locked menus; in a room also open faces, a dark screen, and views that
/// nobody gets out of.
void TellOfLeftovers(const OpenScene& scene);
