#include "game/hud/ActionSolveHint.h"

#include "engine/scene/Scenes.h"
#include "game/hud/InGameInfoCell.h"

namespace Vek {

float ActionSolveHint::Run() {
    for (InGameInfoCell* hint : Engine::Scenes::findAll<InGameInfoCell>(true))
        if (hint->ItemID() == invID) hint->tap.Solve();
    return 0;
}

}
