/*
 * Looks up the scene number and the achievement of one action and reports those without an entry
 * under the given place. The two checks don't depend on each other, and nothing is kept between
 * calls.
 */
#include "game/mistakes/MistakesInTables.h"

#include "game/actions/ActionUnlockAchievement.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Entity_SceneData.h"
#include "game/mistakes/Mistakes.h"

void TellMistakesInTables(const Vek::Action& action, const std::string& place) {
    if (const auto* door = dynamic_cast<const Vek::ActionSceneObject*>(&action); door && door->sceneID >= 0) {
        // A table that can't be loaded counts as one without this scene.
        const Entity_SceneData* scenes = Entity_SceneData::Load();
        if (!scenes || !scenes->Find(door->sceneID))
            Mistake::TellMissing(place,
                                 "There is no scene " + std::to_string(door->sceneID) + " in the table of scenes");
    }
    const auto* prize = dynamic_cast<const ActionUnlockAchievement*>(&action);
    if (prize && !prize->Prize())
        Mistake::TellMissing(place, "There is no achievement " + std::to_string(prize->achievementIndex));
}
