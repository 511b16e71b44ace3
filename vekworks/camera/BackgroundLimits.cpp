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

    const auto measure = [&](Axis& axis, int which, const char* name, const char* side) {
        if (!axis.isLimited) return;
        const float position = own.transform().position()[which];
        const float low = own.viewportToWorld({0, 0, own.nearPlane})[which];
        const float high = own.viewportToWorld({1, 1, own.nearPlane})[which];
        axis.range = {position - low + bounds.lowest[which], position - high + bounds.highest[which]};
        const float ratio = (high - low) / (bounds.highest[which] - bounds.lowest[which]);
        if (!(ratio > 1)) return;
        axis.range = Vector2(bounds.centre()[which]);
        const std::string subject = "GameCamera2D '" + camera.object().name() + "'";
        if (zoomsIn && std::isfinite(ratio)) {  // a background without a picture has no size
            own.orthographicSize /= ratio;
            VekDebug::Log(subject + " is zoomed out to much to fit the " + name +
                              " background constraint - zooming in to compensate.",
                          &camera);
        } else {
            VekDebug::LogWarning(std::string("Cannot properly set ") + name + " constraint for " + subject +
                                     " because the assigned background's " + side + " is less than the screen's " +
                                     side + ".",
                                 &camera);
        }
    };
    measure(horizontal, 0, "Horizontal", "width");
    measure(vertical, 1, "Vertical", "height");
    own.viewport = viewport;
}

}
