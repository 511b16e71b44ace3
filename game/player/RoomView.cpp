#include "game/player/RoomView.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/platform/Screen.h"
#include "game/player/RoomLimits.h"
#include "game/player/SetTargetPlayerCamera2d.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"

using Engine::Vector3;

void RoomView::Limit(BoundaryType boundaryType) {
    Vek::CameraRig* rig = RoomLimits::PresentRig();
    const auto* moves = rig ? rig->get<SetTargetPlayerCamera2d>() : nullptr;
    if (!rig || (moves && moves->HoldsBoundary())) return;
    const std::optional<float> width = RoomLimits::HalfWidth();
    if (!width && boundaryType != BoundaryType::Flexible) return;
    // In a pause the main camera frames what every screen shows, so that a save doesn't depend on the screen's shape.
    const bool isPaused = Vek::Present::state() == Vek::GameState::Paused;
    const float safeRate = isPaused ? 1 : Qarn::SafeAreas::SafeAreaFillerFeature::Settings::safeRate;
    const float wider = float(Engine::Screen::width()) / float(Engine::Screen::height()) - RoomLimits::designAspect;
    const float part = PartBeside(boundaryType, wider, safeRate);
    rig->contentFitter.targetAspectRatio = RoomLimits::designAspect;
    if (width) {
        const float half = *width - part * rig->contentFitter.targetHeight * wider / 2;
        rig->leftBoundary = -half;
        rig->rightBoundary = half;
    } else {  // the rig has limits of its own
        rig->contentFitter.targetAspectRatio += part * std::max(wider, 0.0f);
    }
    if (boundaryType != BoundaryType::Original && std::exchange(_prevSideBorderScale, safeRate) != safeRate) Fit();
}

float RoomView::PartBeside(BoundaryType boundaryType, float wider, float safeRate) const {
    if (boundaryType == BoundaryType::Expanded) return 1;
    if (boundaryType == BoundaryType::Original || wider <= 0) return 0;
    // While the border opens, the view is ahead of it, so that it never shows what lies beyond the picture.
    const float inTwoFrames = safeRate + 2 * (safeRate - _prevSideBorderScale);
    return 1 - std::clamp(inTwoFrames, 0.0f, safeRate);
}

void RoomView::Fit() {
    Vek::CameraRig* rig = RoomLimits::PresentRig();
    if (!rig) return;
    const Vector3 before = rig->transform().position();
    rig->Step(0);  // the limits have changed
    if (rig->IsHorizontallyBounded())
        rig->Snap();
    else if (rig->transform().position() == before)
        return;
    const Vector3 place = rig->transform().position();
    Engine::Transform& main = Vek::KickStarter::mainCamera()->transform();
    const Vector3 way = place - main.position();
    if (glm::dot(way, way) >= 1e-10f) main.setPosition(place);
}
