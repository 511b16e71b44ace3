#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/input/AndroidBackKeyBehaviour.h"
#include "game/input/AndroidSystemController.h"
#include "game/input/GameReset.h"
#include "game/input/InGameInput.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuInput.h"
#include "game/input/SpeechInputs.h"
#include "game/input/SystemInput.h"
#include "vekworks/core/StatusBox.h"

void registerScreenInputs(Engine::Classes& classes) {
    classes.add<VekInputBridge>();
    classes.add<InputSourceSeeker>();
    classes.add<GameReset>();
    classes.add<Qarn::Inputs::AndroidBackKeyBehaviour>();
    classes.add<Qarn::Inputs::AndroidSystemController>();

    classes.add<BaseInput>();
    classes.add<MenuInput>();
    classes.add<InfoInput>();
    classes.add<InGameInput>();
    classes.add<SubtitlesBGInput>();
    classes.add<SubtitleInput>();
    classes.add<SpeechLogScroller>();
    classes.add<SpeechLogInput>();
    classes.add<SystemInput>().operation("SetInput", &SystemInput::SetInput);

    Vek::StatusBox::enabledMapName = VekInputBridge::GetNowEnabledMapName;
}
