#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Renderer.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

/// Shows the graphics on its object and below it. A root canvas has the size of what it fills, in the units of a
/// CanvasScaler if there is one. One below another belongs to that one, but can be switched off, and sorted, by
/// itself.
class Canvas : public Renderer {
public:
    COMPONENT(Canvas)
    using NeedsTransform = RectTransform;
    /// Over the whole screen; in front of its camera, as large as that one's view; or a thing in the scene.
    INNER_ENUMERATION(Mode, Overlay, Camera, World)

    FIELD(Mode, mode, Mode::Overlay);
    FIELD(Ref<Engine::Camera>, camera);  // without one, a canvas for a camera is an overlay
    FIELD(float, planeDistance, 100);    // from the camera

    /// Below another canvas: lies where its own layer and order say, not where it stands in that one.
    bool sortsItself() const { return sortsItself_; }
    void setSortsItself(bool on);

    static Canvas* around(const SceneObject* object);  // the nearest one on the object or above it
    Canvas& root() const;
    bool isRoot() const { return &root() == this; }
    const Canvas& drawer() const;  // this one, or the one above whose picture it is a part of

    /// The one it is seen through; none for an overlay.
    Engine::Camera* viewer() const;
    float scaleFactor() const;  // pixels a unit
    const CanvasTree& tree() const;

    /// Takes the size and place that it has to have now. Happens by itself, once a frame and when it is switched
    /// on.
    void fit();
    /// Does at once what happens by itself before the next picture: sizes, layouts, the looks of controls.
    void update();
    static void updateAll();
    static const std::vector<Canvas*>& all();  // enabled ones

    bool isSeenBy(const Engine::Camera& camera) const override;
    bool isOverlay() const override;
    void draw(Painter& painter) override;
    void onEnabled() override;
    void onDisabled() override;

private:
    bool isDrawnByItself() const { return sortsItself_ || isRoot(); }
    HIDDEN_FIELD(bool, sortsItself, false);
    mutable CanvasTree tree_;
    LayoutTree layouts;
    bool isUpdating = false;
};

/// Where the pointer is in the rectangle's own space, also when the canvas's camera draws into a texture of another
/// size that is shown over the whole screen.
std::optional<Vector2> localPoint(const RectTransform& rect, const PointerEvent& event);

}
