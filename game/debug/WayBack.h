#pragma once

/// For plays, as a person would who is lost on some screen:
///
///     back pad        # or keys, or finger: to where Mara can act
///
/// Whatever is open is closed, lines are read on and questions answered. It fails after ten presses that bring nothing
/// about, or where the screen in front has not got the keys or, for who has no finger on it, shows no focus.
void addWayBack();
