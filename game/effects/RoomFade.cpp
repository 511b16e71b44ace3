#include "game/effects/RoomFade.h"

#include <algorithm>
#include <utility>

#include "engine/platform/Screen.h"
#include "game/common/ScreenUtil.h"
#include "game/input/MenuState.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/StateHandler.h"

using namespace Engine;

bool RoomFade::IsBelowScreens(const Vek::MainCamera& camera) {
    return !camera.renderFading || camera.IsCoveredByLastScene() || IsMenuSeen("InGame");
}

namespace {

constexpr float dark = 0.6f;  // from here on, the old room is invisible

float opacityOf(const Vek::MainCamera& camera) {
    return camera.IsShowingForcedOverlay() ? 1 : camera.alpha;
}

}

bool RoomFade::ShowsLastRoom(const Vek::MainCamera& camera) {
    const Rect area = camera.FadeArea();
    const bool isWhole = int(area.width) == Screen::width() && int(area.height) == Screen::height();
    return isWhole && camera.IsCoveredByLastScene() && opacityOf(camera) > dark;
}

void RoomFade::draw(Painter& painter, const Matrix& /*place*/, Colour /*tint*/) {
    auto* camera = object().getAbove<Vek::MainCamera>();
    if (!camera || camera->IsCrossfading() || camera->timelineFadeOverride) return;
    const bool hasLastRoom = camera->IsCoveredByLastScene();
    const float opacity = opacityOf(*camera);
    const bool wasFading = std::exchange(isFading, hasLastRoom || opacity > 0);
    if (hasLastRoom || !wasFading)  // during a fade, it must stay where it is
        isBelow = !Vek::KickStarter::stateHandler().IsPaused() && (hasLastRoom || IsMenuSeen("InGame"));
    camera->renderFading = !isBelow;  // otherwise the camera draws the fade on top of everything
    if (!isBelow) return;

    Qarn::SafeAreas::CanvasUtil::Cover(rectOf(*this), Vek::PlayableArea::Inverted(camera->FadeArea()));
    const auto cover = [&](Texture* with, float by) {
        texture = with;
        if (by > 0)
            RawImage::draw(painter, transform().localToWorld(), with ? Colour(1, 1, 1, by) : Colour(0, 0, 0, by));
    };
    if (!hasLastRoom) return cover(camera->GetFadeTexture(), opacity);
    cover(camera->fadeTexture, std::min(opacity / dark, 1.0f));
    cover(camera->GetFadeTexture(), (opacity - dark) / (1 - dark));
}
