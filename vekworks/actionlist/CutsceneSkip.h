#pragma once
#include <vector>

#include "vekworks/actionlist/Ongoing.h"

namespace Vek {

/// What a skipped cutscene brings to its end besides its lists.
class CutsceneSkip {
public:
    /// Remembers the present player character, to switch back to it.
    void NotePlayer();
    /// Called by a skippable list after each action, with whatever that action has left running.
    void LeaveGoingOn(Ongoing work);
    void Finish();
    void Forget() { goingOn.clear(); }

private:
    std::vector<Ongoing> goingOn;
    int playerID = -1;  // -1 if there was none
};

}
