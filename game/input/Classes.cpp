#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/input/AndroidBackKeyBehaviour.h"
#include "game/input/AndroidSystemController.h"
#include "game/input/CardSelectInput.h"
#include "game/input/ChapterSelectInput.h"
#include "game/input/ConversationInput.h"
#include "game/input/GameReset.h"
#include "game/input/GuideIndicate.h"
#include "game/input/InGameInput.h"
#include "game/input/InventoryInput.h"
#include "game/input/ItemGetInput.h"
#include "game/input/MapPin.h"
#include "game/input/MovieInputs.h"
#include "game/input/OptionsInput.h"
#include "game/input/ResqueInput.h"
#include "game/input/SpeechInputs.h"
#include "game/input/SystemInput.h"
#include "game/input/TitleInput.h"
#include "vekworks/screen/StatusBox.h"

void registerScreenInputs(Engine::Classes& classes) {
    classes.add<VekInputBridge>();
    classes.add<InputSourceSeeker>();
    classes.add<GameReset>();
    classes.add<Qarn::Inputs::AndroidBackKeyBehaviour>();
    classes.add<Qarn::Inputs::AndroidSystemController>();
    Vek::StatusBox::enabledMapName = VekInputBridge::GetNowEnabledMapName;

    classes.add<FooterIndicate>();
    classes.add<GuideIndicate>();
    classes.add<MapPin>()
        .operation("OnSelect", &MapPin::OnSelect)
        .operation("OnDeselect", &MapPin::OnDeselect)
        .operation("OnSubmit", &MapPin::OnSubmit);

    classes.add<BaseInput>();
    classes.add<MenuInput>();
    classes.add<InventoryInput>();
    classes.add<ItemGetInput>();
    classes.add<InGameInput>();
    classes.add<SystemInput>().operation("SetInput", &SystemInput::SetInput);
    classes.add<TitleInput>()
        .operation("DisableFocus", &TitleInput::DisableFocus)
        .operation("DisableAllFocus", &TitleInput::DisableAllFocus)
        .operation("EnableAllFocus", &TitleInput::EnableAllFocus);
    classes.add<DebugInput>();
    classes.add<DefaultInput>();
    classes.add<MovieSkipInput>().operation("ShowSkipUI", &MovieSkipInput::ShowSkipUI);
    classes.add<SubtitlesBGInput>();
    classes.add<SubtitleInput>();
    classes.add<SpeechLogInput>();
    classes.add<ConversationInput>();
    classes.add<CardSelectInput>();
    classes.add<ChapterSelectInput>();
    classes.add<OptionsInput>()
        .operation("OnTabChange", &OptionsInput::OnTabChange)
        .operation("OnWaitUp", &OptionsInput::OnWaitUp);
    classes.add<ResqueInput>();

    // What these press, by what each screen makes of it
    classes.add<SpeechLogScroller>();
    classes.add<SpeechLogCellView>();
}
