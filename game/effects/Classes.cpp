#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/effects/CameraFadeSplit.h"
#include "game/effects/CardTurnAnimation.h"
#include "game/effects/CutIns.h"
#include "game/effects/DestroyedFX.h"
#include "game/effects/JoViews.h"
#include "game/effects/KabeState.h"
#include "game/effects/LocalMoveList.h"
#include "game/effects/MireloreEffect.h"
#include "game/effects/MireloreTextView.h"
#include "game/effects/NoiseCamera.h"
#include "game/effects/OpeningBlur.h"
#include "game/effects/RoomFade.h"
#include "game/effects/SignalHandler.h"
#include "game/effects/SpeechNextIconMotion.h"
#include "game/effects/Stages.h"
#include "game/effects/TalkBlur.h"
#include "game/effects/TextBarabara.h"

void registerEffects(Engine::Classes& classes) {
    classes.add<MireloreEffect>().operation("ViewName", &MireloreEffect::ViewName);
    classes.add<SpeechNextIconMotion>();
    classes.add<RoomFade>();
    classes.add<CutinManager>();
    classes.add<CutinManagerSNS>().operation("StartView", &CutinManagerSNS::StartView);
    classes.add<CanvasCutin>().operation("StartTransition", &CanvasCutin::StartTransition);
    classes.add<TextBarabara>().operation("Restart", &TextBarabara::RestartFromData);
    classes.add<MireloreTextView>()
        .operation("TextView", &MireloreTextView::TextView)
        .operation("TextViewAll", &MireloreTextView::TextViewAll);
    classes.add<SpecificManager>()
        .operation("TokuteiEffect", &SpecificManager::TokuteiEffect)
        .operation("QuestClear", &SpecificManager::QuestClear)
        .operation("Restart", &SpecificManager::Restart)
        .operation("TokuteiEnsyutu", &SpecificManager::TokuteiEnsyutu)
        .operation("ViewName", &SpecificManager::ViewName);
    classes.add<DisassemblyManager>()
        .operation("StartCandle", &DisassemblyManager::StartCandle)
        .operation("CloseCandle", &DisassemblyManager::CloseCandle)
        .operation("StartNegative", &DisassemblyManager::StartNegative)
        .operation("EndNegative", &DisassemblyManager::EndNegative);
    classes.add<DestroyedFXController>()
        .operation("AnimeStart", &DestroyedFXController::AnimeStart)
        .operation("ColorStart", &DestroyedFXController::ColorStart);
    classes.add<OpeningBlur>()
        .operation("BlurStart", &OpeningBlur::BlurStart)
        .operation("JellyStart", &OpeningBlur::JellyStart);
    classes.add<CardTurnAnimation>()
        .operation("CardTurn", &CardTurnAnimation::CardTurn)
        .operation("CardTurnCancel", &CardTurnAnimation::CardTurnCancel);
    classes.add<CameraFadeSplit>().operation("ShrinkAndDeactivateCamera",
                                             &CameraFadeSplit::ShrinkAndDeactivateCamera);
    classes.add<JoSortingChange>()
        .operation("ChangeFront", &JoSortingChange::ChangeFront)
        .operation("ChangeBack", &JoSortingChange::ChangeBack);
    classes.add<JoView>().operation("MoveCenter", &JoView::MoveCenter);
    classes.add<LocalMoveList>();
    classes.add<KabeState>().operation("SetDead", &KabeState::SetDead);
    classes.add<SignalHandler>().operation("OnSignalReceived", &SignalHandler::OnSignalReceived);
    classes.add<NoiseCamera>();
    classes.add<TalkBlur>();
}
