#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/player/NearbyGuide.h"
#include "game/player/PlayerFunction.h"
#include "game/player/PlayerMoveRestriction.h"
#include "game/player/PointClickHorizontal2D.h"
#include "game/player/SetTargetPlayerCamera2d.h"

void registerPlayer(Engine::Classes& classes) {
    classes.add<PointClickHorizontal2D>();
    classes.add<PlayerMoveRestriction>();
    classes.add<PlayerFunction>();
    classes.add<NearbyGuide>();
    classes.add<SetTargetPlayerCamera2d>()
        .operation("SetTarget", &SetTargetPlayerCamera2d::SetTarget)
        .operation("AddTargetPlayer", &SetTargetPlayerCamera2d::AddTargetPlayer)
        .operation("SetTargetHeight", &SetTargetPlayerCamera2d::SetTargetHeight)
        .operation("UpTargetHeight", &SetTargetPlayerCamera2d::UpTargetHeight)
        .operation("RestoreTargetHeight", &SetTargetPlayerCamera2d::RestoreTargetHeight)
        .operation("SetBound300", &SetTargetPlayerCamera2d::SetBound300)
        .operation("RestoreBound", &SetTargetPlayerCamera2d::RestoreBound);
}
