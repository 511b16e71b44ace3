/*
 * Makes the character classes, their timeline tracks and shots, and the animation engines known to
 * the engine's class registry, which the caller passes in.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/CharacterAnimation2DTrack.h"
#include "vekworks/character/Gait.h"
#include "vekworks/character/HeadTurnTrack.h"
#include "vekworks/character/MovedBones.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Passing.h"
#include "vekworks/character/Paths.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/Engines.h"

namespace Vek {

// The list is written by hand: a class that is added to this group is registered here only once it
// has its own line.
void registerCharacter(Engine::Classes& classes) {
    classes.add<Char>();
    classes.add<CharacterAnimation2DShot>();
    classes.add<CharacterAnimation2DTrack>();
    classes.add<Gait>();
    classes.add<HeadTurnShot>();
    classes.add<HeadTurnTrack>();
    classes.add<MovedBones>();
    classes.add<NPC>();
    classes.add<Passing>();
    classes.add<Paths>();
    classes.add<Player>();
    classes.add<AnimEngine>();
    classes.add<AnimEngine_Legacy>();
    classes.add<AnimEngine_SpritesAtlas>();
    classes.add<AnimEngine_SpritesStandard>();
    classes.add<AnimEngine_SpritesStandardComplex>();
    classes.add<AnimEngine_StateMachineAnimator>();
}

}
