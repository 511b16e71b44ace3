#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/input/ActionControllerVibration.h"
#include "game/input/ActionLeaveCheck.h"
#include "game/input/AndroidBackKeyBehaviour.h"
#include "game/input/AndroidSystemController.h"
#include "game/input/DisableDragHandler.h"
#include "game/input/FooterIndicate.h"
#include "game/input/GameReset.h"
#include "game/input/GuideIndicate.h"
#include "game/input/InventoryInput.h"
#include "game/input/MapPin.h"
#include "game/input/MovieInputs.h"
#include "game/input/SpriteForKeys.h"
#include "game/input/SystemInput.h"
#include "game/input/TimerManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerGameInput(Engine::Classes& classes) {
    classes.add<VekInputBridge>();
    classes.add<InputSourceSeeker>();
    classes.add<GameReset>();
    classes.add<TimerManager>()
        .operation("Initialize", &TimerManager::Initialize)
        .operation("StartTimer", &TimerManager::StartTimer)
        .operation("ResetTimer", &TimerManager::ResetTimer);
    classes.add<Qarn::Inputs::AndroidBackKeyBehaviour>();
    classes.add<Qarn::Inputs::AndroidSystemController>();

    classes.add<FooterIndicate>();
    classes.add<GuideIndicate>();
    classes.add<SpriteForKeys>();
    classes.add<MapPin>()
        .operation("OnSelect", &MapPin::OnSelect)
        .operation("OnDeselect", &MapPin::OnDeselect)
        .operation("OnSubmit", &MapPin::OnSubmit);

    classes.add<BaseInput>();
    classes.add<MenuInput>();
    classes.add<InventoryInput>();
    classes.add<SystemInput>().operation("SetInput", &SystemInput::SetInput);
    classes.add<DefaultInput>();
    classes.add<MovieSkipInput>().operation("ShowSkipUI", &MovieSkipInput::ShowSkipUI);
    classes.add<DisableDragHandler>();
    Vek::ActionsManager::Register<Vek::ActionLeaveCheck, Vek::ActionControllerVibration>(classes);
}
