#include "vekworks/camera/BackgroundLimits.h"

#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void BackgroundLimits::Measure(_Camera& camera, const Engine::SpriteRenderer& background, bool zoomsIn) {
    Engine::Camera& own = *camera.Camera();
    const Engine::Bounds bounds = background.bounds();
    const Engine::Rect viewport = own.viewport;
    if (const Engine::Camera* shown = KickStarter::CameraMain()) own.viewport = shown->viewport;

    struct Side {
        Axis& axis;
        int which;
        const char *name, *side;
    };
    const std::string subject = "GameCamera2D '" + camera.object().name() + "'";
    // The position of the view's lower or left edge (0) or the opposite one (1), for x (0) or y (1).
    const auto seen = [&](int which, float edge) {
        return own.viewportToWorld({edge, edge, own.nearPlane})[which];
    };
    // The visible fraction of the background, above 1 if the view is larger. A background without a sprite has no
    // size.
    const auto share = [&](int which) {
        return (seen(which, 1) - seen(which, 0)) / (bounds.highest[which] - bounds.lowest[which]);
    };
    const Side sides[] = {{horizontal, 0, "Horizontal", "width"}, {vertical, 1, "Vertical", "height"}};
    for (const auto& [axis, which, name, side] : sides) {
        const float ratio = axis.isLimited && zoomsIn ? share(which) : 0;
        if (!(ratio > 1) || !std::isfinite(ratio)) continue;
        own.orthographicSize /= ratio;
        VekDebug::Log(subject + " is zoomed out to much to fit the " + name +
                          " background constraint - zooming in to compensate.",
                      &camera);
    }
    for (const auto& [axis, which, name, side] : sides) {  // needs the final size of the view
        if (!axis.isLimited) continue;
        const float position = own.transform().position()[which];
        axis.range = {position - seen(which, 0) + bounds.lowest[which],
                      position - seen(which, 1) + bounds.highest[which]};
        if (axis.range.x <= axis.range.y) continue;
        axis.range = Vector2(bounds.centre()[which]);
        if (share(which) > 1.001f)
            VekDebug::LogWarning(std::string("Cannot properly set ") + name + " constraint for " + subject +
                                     " because the assigned background's " + side + " is less than the screen's " +
                                     side + ".",
                                 &camera);
    }
    own.viewport = viewport;
}

}
