#include "game/title/Logo.h"

#include "engine/motion/Tweens.h"
#include "game/input/SystemInput.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"

using namespace Engine;

void LogoInitialize::onFrame() {
    if (isStart) return;
    isStart = true;
    Vek::KickStarter::saveSystem().CheckSaveDataExistence([input = systemInput] {
        if (input) input->isInput = true;
    });
}

void LogoVideoPlayer::ManualStart() {
    if (player && coverGroup) Tasks::start(Play(), this);
}

Routine LogoVideoPlayer::Play() {
    coverGroup->alpha = 1;
    player->prepare();
    co_await until([this] { return !player || player->isPrepared(); });
    if (player) player->play();
    co_await until([this] { return !player || player->frame() > 0; });
    if (coverGroup) coverGroup->alpha = 0;
}
