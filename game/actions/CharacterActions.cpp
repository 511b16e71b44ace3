#include "game/actions/CharacterActions.h"

#include "game/speech/CharDialogAnimationItem.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

float ActionCharacterAnimatorChange::Run() {
    if (auto* looks = runtimeSpeaker ? runtimeSpeaker->get<CharDialogAnimationItem>() : nullptr)
        looks->useNewAssets = isAnimatorNew;
    return 0;
}

float ActionPlayerFaceDirection::Run() {
    Player* player = KickStarter::player();
    if (!runtimeCharToMove || !player) return Done();
    if (isRunning) return player->IsStillTurning() ? Again() : Done();
    if (!isInstant && player->IsMovingAlongPath()) player->EndPath();
    const float way = runtimeCharToMove->transform().position().x - player->transform().position().x;
    if (way != 0) direction = way > 0 ? CharDirection::Right : CharDirection::Left;
    player->SetLookDirection(AdvGame::GetCharLookVector(direction), true);
    return willWait && !isInstant ? Again() : 0;
}

}
