#pragma once

/// Ways into the middle of the game, without playing up to there.
namespace Cheats {

/// The hint of the scene's hypothesis with this place, and all it needs, one after the other.
void SolveHypothesis(int index);
/// What the scene's people and posts would give to who asks them everything.
void AnalyseScene();
/// All of the present quest but that one item, one after the other.
void GiveCurrentQuest(int exceptID = -1);
/// Of the first quest so many that count, and all that don't.
void GiveFirstQuest(int mostThatCount);
/// The quest is over, and the phone rings.
void LetPhoneRing();

}
