#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/ui/ButtonAnimations.h"
#include "game/ui/CanvasGroupAlphaTrack.h"
#include "game/ui/CustomVerticalLayoutGroup.h"
#include "game/ui/Indicator.h"
#include "game/ui/PanelMoves.h"
#include "game/ui/Pictures.h"
#include "game/ui/SmallParts.h"
#include "game/ui/TweenExtensions.h"
#include "game/ui/UIArrow.h"

void registerSmallParts(Engine::Classes& classes) {
    classes.add<CustomVerticalLayoutGroup>();
    classes.add<DestroyedFXController>()
        .operation("AnimeStart", &DestroyedFXController::AnimeStart)
        .operation("ColorStart", &DestroyedFXController::ColorStart);
    classes.add<OpeningBlur>()
        .operation("BlurStart", &OpeningBlur::BlurStart)
        .operation("JellyStart", &OpeningBlur::JellyStart);
    classes.add<ButtonOnClickAnimation>();
    classes.add<BackButtonOnClickAnimation>();
    classes.add<TitleButtonGroupManager>();
    classes.add<TitleButton>();
    classes.add<PanelScrollTop>()
        .operation("ScrollStart", &PanelScrollTop::ScrollStart)
        .operation("StartAlpha", &PanelScrollTop::StartAlpha)
        .operation("AssistMenu", &PanelScrollTop::AssistMenu);
    classes.add<CanvasPanelMove>()
        .operation("MoveX", &CanvasPanelMove::MoveX)
        .operation("SizeXZero", &CanvasPanelMove::SizeXZero);
    classes.add<CanvasPanelMoveY>()
        .operation("MoveX", &CanvasPanelMoveY::MoveX)
        .operation("SizeXZero", &CanvasPanelMoveY::SizeXZero);
    classes.add<FadeUtil>()
        .operation("StartFadeCanvasGroup", &FadeUtil::StartFadeCanvasGroup)
        .operation("StartScale", &FadeUtil::StartScale)
        .operation("StartScaleTitle", &FadeUtil::StartScaleTitle);
    classes.add<CameraFadeSplit>().operation("ShrinkAndDeactivateCamera",
                                             &CameraFadeSplit::ShrinkAndDeactivateCamera);
    classes.add<SavingUIAnimation>().operation("ResetPositionAndRotation",
                                               &SavingUIAnimation::ResetPositionAndRotation);
    classes.add<LocalMoveList>();
    classes.add<CardTurnAnimation>()
        .operation("CardTurn", &CardTurnAnimation::CardTurn)
        .operation("CardTurnCancel", &CardTurnAnimation::CardTurnCancel);
    classes.add<CanvasGroupAlphaTrack>();
    classes.add<CanvasGroupAlphaClip>();
    classes.add<UIArrow>();
    classes.add<UIButtonChoose>();
    classes.add<SpriteRotateHosei>();
    classes.add<Rym_FrameFlip>();
    classes.add<SpriteFadeOuter>()
        .operation("SetAlpha", &SpriteFadeOuter::SetAlpha)
        .operation("SetAlphaLast", &SpriteFadeOuter::SetAlphaLast);
    classes.add<SpriteRendererSortLayerSync>();
    classes.add<ImageFlip>();
    classes.add<Indicator>();
    classes.add<IndicatorDot>().operation("ChangeDotState", &IndicatorDot::ChangeDotState);
    classes.add<FixedAspectRatio>();
    classes.add<RenderUIToTexture>();
    classes.add<BuildVersion>();
    classes.add<DisableDragHandler>();
    classes.add<OnStartInactive>();
    classes.add<WithoutMenu>();
    classes.add<AwayInPause>();
    classes.add<SignalHandler>().operation("OnSignalReceived", &SignalHandler::OnSignalReceived);
    classes.add<NoiseCamera>();
    classes.add<StaffRollGenerator>();
}
