#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/ui/ButtonAnimations.h"
#include "game/ui/CanvasGroupAlphaTrack.h"
#include "game/ui/CanvasPanelMove.h"
#include "game/ui/Carry.h"
#include "game/ui/CustomVerticalLayoutGroup.h"
#include "game/ui/FadeUtil.h"
#include "game/ui/FixedAspectRatio.h"
#include "game/ui/Flips.h"
#include "game/ui/Indicator.h"
#include "game/ui/MenuNight.h"
#include "game/ui/OptionsElement.h"
#include "game/ui/Reach.h"
#include "game/ui/RenderUIToTexture.h"
#include "game/ui/SelectCursor.h"
#include "game/ui/SpriteFadeOuter.h"
#include "game/ui/SpriteRendererSortLayerSync.h"
#include "game/ui/Swipe.h"
#include "game/ui/ThingsMeet.h"
#include "game/ui/UIArrow.h"
#include "game/ui/UIButtonChoose.h"

void registerUi(Engine::Classes& classes) {
    classes.add<CustomVerticalLayoutGroup>();
    classes.add<ButtonOnClickAnimation>();
    classes.add<BackButtonOnClickAnimation>();
    classes.add<TitleButtonGroupManager>();
    classes.add<TitleButton>();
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
    classes.add<CanvasGroupAlphaTrack>();
    classes.add<CanvasGroupAlphaClip>();
    classes.add<MenuNight>();
    classes.add<Reach>();
    classes.add<Swipe>();
    classes.add<SwipeCards>();
    classes.add<Carry>();
    classes.add<ThingsMeet>();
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
    classes.add<OptionsElement>();
    classes.add<SelectCursor>();
}
