#pragma once

namespace Vek {

/// What plays can do with the framework, and ask of it:
///
///     scene 1_1_WaitingRoom           # goes there, and waits until it has started
///     scene 1_1_WaitingRoom beside    # opens it beside the main one
///     scene 1_1_WaitingRoom main      # makes it the main one
///     pause                           # and `resume`
///     expect state Paused
void addPlaySteps();

}
