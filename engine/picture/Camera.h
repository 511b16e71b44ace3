#pragma once
#include <tuple>

#include "engine/picture/RenderTexture.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// Shows the scene from its object, looking forward. Cameras with a lower depth draw first.
class Camera : public Component {
public:
    COMPONENT(Camera)
    /// What it clears before it draws, the most first. Code relies on this order.
    INNER_ENUMERATION(Clear, Sky, Colour, Depth, Nothing)
    /// An overlay draws onto the picture of the base camera that lists it. Its own target and viewport are
    /// ignored, and it clears no colours.
    INNER_ENUMERATION(Kind, Base, Overlay)
    /// How to tell which of two things with the same layer and order is farther away. Orthographic measures along
    /// the view direction, Perspective from the camera; Default chooses by the camera's projection.
    INNER_ENUMERATION(Sorting, Default, Perspective, Orthographic)

    FIELD(float, depth, 0);
    FIELD(Clear, clear, Clear::Sky);
    FIELD(Colour, colour, 0.1f, 0.12f, 0.2f, 1);  // also of the sky
    FIELD(int, cullingMask, -1);                  // one bit per layer
    FIELD(bool, orthographic, true);
    FIELD(float, orthographicSize, 5);  // half the height of the view, in scene units
    FIELD(float, fieldOfView, 60);      // vertical, in degrees
    FIELD(float, nearPlane, 0.3f);
    FIELD(float, farPlane, 1000);
    FIELD(bool, physicalLens, false);    // in perspective, makes the next two count
    FIELD(Vector2, sensorSize, 36, 24);  // mm
    FIELD(Vector2, lensShift, 0, 0);     // as a fraction of the sensor
    FIELD(Rect, viewport, 0, 0, 1, 1);   // as a fraction of the target
    FIELD(Ref<RenderTexture>, target);   // null for the screen
    FIELD(Kind, kind, Kind::Base);
    FIELD(std::vector<Ref<Camera>>, overlays);  // drawn on top of this camera's picture, in this order
    FIELD(int, renderer, 0);                    // index into Pipeline
    FIELD(bool, postProcessing, false);         // for features that ask for it; the engine itself has none
    FIELD(Sorting, sorting, Sorting::Default);

    void onEnabled() override;
    void onDisabled() override;
    /// The enabled ones, in order of creation.
    static const std::vector<Camera*>& all();

    /// When it draws: cameras go in this order, and an overlay comes after the one that lists it.
    std::tuple<float, int, ptrdiff_t> turn() const;

    /// Copies every setting except the position, the overlays and whether it is enabled.
    void copyFrom(const Camera& other);

    bool sees(int layer) const { return layer >= 0 && layer < 32 && cullingMask >> layer & 1; }
    Vector2 targetSize() const;
    Rect pixelViewport() const;  // on the target
    float aspect() const;

    /// As in OpenGL, where the camera looks along -z. A matrix that was set stays until it is reset.
    Matrix projection() const;
    void setProjection(const Matrix& projection);
    void resetProjection() { hasOwnProjection = false; }
    Matrix worldToClip() const;

    // Screen points are in pixels from the target's bottom left corner, viewport points are fractions of the
    // viewport. In both, z is the distance along the view direction.
    Vector3 worldToScreen(Vector3 point) const;
    Vector3 screenToWorld(Vector3 point) const;
    Vector3 worldToViewport(Vector3 point) const;
    Vector3 viewportToWorld(Vector3 point) const;
    struct Ray {
        Vector3 origin, direction;
    };
    Ray screenRay(Vector2 point) const;  // starts at the near plane

private:
    const Camera& base() const;
    Matrix view() const;
    bool hasOwnProjection = false;
    Matrix ownProjection{1};
};

}
