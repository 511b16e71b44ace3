#pragma once

namespace Vek {

/// Steps for plays that control and check the framework:
///
///     scene 1_2_WaitingRoom_Search           # opens it and waits until it has started
///     scene 1_2_WaitingRoom_Search beside    # opens it in addition to the main one
///     scene 1_2_WaitingRoom_Search main      # makes it the main one
///     pause                           # and `resume`
///     give "Ticket" "Lamp"            # adds items by name
///     use "Ticket"                    # uses a carried item
///     use "Match" "Lamp"              # uses one item on another
///     language 6                      # by index, from 0
///     save 3                          # saves to this slot
///     load                            # loads the last save, or the given slot
///     until arrived 10                # until the player has arrived, at most 10 seconds
///     until read 10                   # until the current line is fully shown and can be tapped away
///     expect state Paused
///     expect menu "Pause" on          # off, fading or locked
///     expect selected "Door"          # the object selected by keyboard or pad
///     expect keymap "Default, InGame" # the active input categories
///     expect carried "Lamp" "Match 4" # exactly these stacks, in this order
///     expect held "Lamp" "Match"      # at least these items
///     expect objective "Find the stop" Completed
void addPlaySteps();

}
