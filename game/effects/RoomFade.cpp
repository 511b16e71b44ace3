#include "game/effects/RoomFade.h"

#include <algorithm>
#include <utility>

#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/input/MenuState.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/StateHandler.h"

using namespace Engine;

bool RoomFade::IsBelowScreens(const Vek::MainCamera& camera) {
    return !camera.renderFading || camera.IsCoveredByLastScene() || IsMenuSeen("InGame");
}

void RoomFade::draw(Painter& painter, const Matrix& /*place*/, Colour /*tint*/) {
    auto* camera = object().getAbove<Vek::MainCamera>();
    if (!camera || camera->IsCrossfading() || camera->timelineFadeOverride) return;
    const bool hasLastRoom = camera->IsCoveredByLastScene();
    const float opacity = camera->IsShowingForcedOverlay() ? 1 : camera->alpha;
    const bool wasFading = std::exchange(isFading, hasLastRoom || opacity > 0);
    if (hasLastRoom || !wasFading)  // during a fade, it must stay where it is
        isBelow = !Vek::KickStarter::stateHandler().IsPaused() && (hasLastRoom || IsMenuSeen("InGame"));
    camera->renderFading = !isBelow;  // otherwise the camera draws the fade on top of everything
    if (!isBelow) return;

    FillScreen();
    const auto cover = [&](Texture* with, float by) {
        texture = with;
        if (by > 0)
            RawImage::draw(painter, transform().localToWorld(), with ? Colour(1, 1, 1, by) : Colour(0, 0, 0, by));
    };
    if (!hasLastRoom) return cover(camera->GetFadeTexture(), opacity);
    constexpr float dark = 0.6f;  // from here on, the old room is invisible
    cover(camera->fadeTexture, std::min(opacity / dark, 1.0f));
    cover(camera->GetFadeTexture(), (opacity - dark) / (1 - dark));
}

/// Its canvas may only fill the view of a camera.
void RoomFade::FillScreen() {
    const Canvas* canvas = Canvas::around(&object());
    const Camera* viewer = canvas ? canvas->viewer() : nullptr;
    const Rect view = viewer ? viewer->viewport : Rect{0, 0, 1, 1};
    const Vector2 corner(view.x, view.y), size(view.width, view.height);
    rectOf(*this).setAnchors(-corner / size, (1.0f - corner) / size);
}
