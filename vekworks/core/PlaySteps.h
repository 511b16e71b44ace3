#pragma once

namespace Vek {

/// What plays can do with the framework, and ask of it:
///
///     scene 1_2_WaitingRoom_Search           # goes there, and waits until it has started
///     scene 1_2_WaitingRoom_Search beside    # opens it beside the main one
///     scene 1_2_WaitingRoom_Search main      # makes it the main one
///     pause                           # and `resume`
///     give "Ticket" "Lamp"            # to the player, by their names in data
///     use "Ticket"                    # as the player does with a carried item
///     use "Match" "Lamp"              # on another one
///     language 6                      # by its number, the first being 0
///     save 3                          # in that slot
///     load                            # the last save, or with a number that slot
///     until arrived 10                # in the scene, or where the player was going
///     until read 10                   # the line that is spoken stands whole, and a tap ends it
///     expect state Paused
///     expect menu "Pause" on          # off, fading or locked
///     expect selected "Door"          # the thing that keys and pads have gone on to
///     expect keymap "Default, InGame" # categories of input that are on
///     expect carried "Lamp" "Match 4" # all stacks, in their order
///     expect held "Lamp" "Match"      # these, whatever else there is
///     expect objective "Find the stop" Completed
void addPlaySteps();

}
