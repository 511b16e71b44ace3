#pragma once

/// For plays, as a person would who is lost on some screen:
///
///     back pad        # or keys, or finger: to where Mara can act
///
/// Whatever is open is closed, lines are read on and questions answered. Some are asked again until the answer is right,
/// so it is enough that several were taken. It fails after ten presses that bring nothing about, and where a list of
/// controls shows nobody what their keys are on.
void addWayBack();
