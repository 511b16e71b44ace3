#pragma once
#include "engine/picture/RenderTexture.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A view of the scene from its object, along its forward direction. Those with less depth draw first.
class Camera : public Component {
public:
    COMPONENT(Camera)
    INNER_ENUMERATION(Clear, Sky, Colour, Depth, Nothing)
    /// An overlay draws onto the picture of the base camera that lists it: its own target and viewport do not
    /// count.
    INNER_ENUMERATION(Kind, Base, Overlay)
    /// Which of two things in one layer and order is farther away: by the way along the view, or by distance.
    INNER_ENUMERATION(Sorting, Default, Perspective, Orthographic)

    FIELD(float, depth, 0);
    FIELD(Clear, clear, Clear::Sky);
    FIELD(Colour, colour, 0.1f, 0.12f, 0.2f, 1);  // of the sky too
    FIELD(int, cullingMask, -1);                  // a bit a layer
    FIELD(bool, orthographic, true);
    FIELD(float, orthographicSize, 5);  // half the view's height, in scene units
    FIELD(float, fieldOfView, 60);      // degrees from bottom to top
    FIELD(float, nearPlane, 0.3f);
    FIELD(float, farPlane, 1000);
    FIELD(bool, physicalLens, false);
    FIELD(Vector2, sensorSize, 36, 24);  // mm
    FIELD(Vector2, lensShift, 0, 0);     // in fractions of the sensor
    FIELD(Rect, viewport, 0, 0, 1, 1);   // in fractions of the target
    FIELD(Ref<RenderTexture>, target);   // none for the screen
    FIELD(Kind, kind, Kind::Base);
    FIELD(std::vector<Ref<Camera>>, overlays);  // drawn onto this one's picture, in this order
    FIELD(int, renderer, 0);                    // see Pipeline
    FIELD(bool, postProcessing, false);
    FIELD(Sorting, sorting, Sorting::Default);

    void onEnabled() override;
    void onDisabled() override;
    /// In the order they were made.
    static const std::vector<Camera*>& all();

    /// Every setting. Each keeps its place, its overlays, and whether it is enabled.
    void copyFrom(const Camera& other);

    bool sees(int layer) const { return layer >= 0 && layer < 32 && cullingMask >> layer & 1; }
    Vector2 targetSize() const;
    Rect pixelViewport() const;  // of the target
    float aspect() const;

    /// In the usual form, where the camera looks along -z. A set one stays until it is reset.
    Matrix projection() const;
    void setProjection(const Matrix& projection);
    void resetProjection() { hasOwnProjection = false; }
    Matrix worldToClip() const;

    // Points on the screen are pixels from the lower left of the target; z is the distance along the view.
    Vector3 worldToScreen(Vector3 point) const;
    Vector3 screenToWorld(Vector3 point) const;
    Vector3 worldToViewport(Vector3 point) const;
    Vector3 viewportToWorld(Vector3 point) const;
    struct Ray {
        Vector3 origin, direction;
    };
    Ray screenRay(Vector2 point) const;  // from the near plane

private:
    const Camera& base() const;
    Matrix view() const;
    bool hasOwnProjection = false;
    Matrix ownProjection{1};
};

}
