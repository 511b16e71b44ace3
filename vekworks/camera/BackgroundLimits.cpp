#include "vekworks/camera/BackgroundLimits.h"

#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// The width or the height of a camera's view, compared with a background.
struct ViewSide {
    _Camera& camera;
    const Engine::Bounds& background;
    int axis;  // of the world
    const char *constraint, *name;

    /// The position of the lower or left edge (0) or the opposite one (1).
    float Edge(float which) const {
        const Engine::Camera& own = *camera.Camera();
        return own.viewportToWorld({which, which, own.nearPlane})[axis];
    }
    /// The visible fraction of the background, above 1 if the view is larger. A background without a sprite has no
    /// size.
    float Share() const { return (Edge(1) - Edge(0)) / (background.highest[axis] - background.lowest[axis]); }
    std::string Subject() const { return "GameCamera2D '" + camera.object().name() + "'"; }

    void ZoomIn() const {
        const float share = Share();
        if (!(share > 1) || !std::isfinite(share)) return;
        camera.Camera()->orthographicSize /= share;
        VekDebug::Log(Subject() + " is zoomed out to much to fit the " + constraint +
                          " background constraint - zooming in to compensate.",
                      &camera);
    }

    Vector2 Range() const {
        const float position = camera.Camera()->transform().position()[axis];
        const Vector2 range(position - Edge(0) + background.lowest[axis],
                            position - Edge(1) + background.highest[axis]);
        if (range.x <= range.y) return range;
        if (Share() > 1.001f)
            VekDebug::LogWarning(std::string("Cannot properly set ") + constraint + " constraint for " + Subject() +
                                     " because the assigned background's " + name + " is less than the screen's " +
                                     name + ".",
                                 &camera);
        return Vector2(background.centre()[axis]);
    }
};

}

bool BackgroundLimits::HasNewSize(const Engine::Camera& view) const {
    return view.orthographicSize != shownSize;
}

bool BackgroundLimits::Measure(_Camera& camera, const Engine::SpriteRenderer* background, bool isHorizontal,
                               bool isVertical, bool zoomsIn) {
    Engine::Camera& own = *camera.Camera();
    if (HasNewSize(own)) ownSize = shownSize = own.orthographicSize;
    if (!background || !own.orthographic || (!isHorizontal && !isVertical)) return false;
    const Engine::Rect viewport = own.viewport;
    if (const Engine::Camera* shown = KickStarter::CameraMain()) own.viewport = shown->viewport;
    own.orthographicSize = ownSize;

    const Engine::Bounds bounds = background->bounds();
    const int upwards = SceneSettings::IsTopDown() ? 2 : 1;
    const ViewSide width{camera, bounds, 0, "Horizontal", "width"},
        height{camera, bounds, upwards, "Vertical", "height"};
    if (zoomsIn && isHorizontal) width.ZoomIn();
    if (zoomsIn && isVertical) height.ZoomIn();
    shownSize = own.orthographicSize;
    // The ranges depend on the final size of the view.
    if (isHorizontal) horizontal = width.Range();
    if (isVertical) vertical = height.Range();
    own.viewport = viewport;
    return true;
}

}
