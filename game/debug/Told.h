#pragma once

/// Play steps that end the game and compare what the player has seen of the story before and after:
///
///     note            # remembers what has been found, asked, read and opened, and where people stand
///     note line       # also who says what now, with which face, before what and to which music
///     restart away
///     …               # continued from the title
///     expect noted    # all of it is still so
///     ends 20 7       # twenty times, at random moments by the seed 7, the game is noted and ended in some way, and this
///                     # play begins anew
///     ends lines      # the same once at each line that somebody says. "expect noted" then also compares that moment
void AddTold();
