#pragma once

/// Cheats that get developers to later parts of the game quickly.
namespace Cheats {

/// Solves the scene's hypothesis with this index: gives the hint and everything it needs, one after the other.
void SolveHypothesis(int index);
/// Gives everything that the people and posts of the scene would tell a thorough player.
void AnalyseScene();
/// Gives all items of the current quest but one, one after the other.
void GiveCurrentQuest(int exceptID = -1);
/// Gives at most this many of the items that count for the first quest (0 or 1), and all that don't count.
void GiveFirstQuest(int mostThatCount);
/// Lets the phone ring, and marks the quest as not done.
void LetPhoneRing();

}
