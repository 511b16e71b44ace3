#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Renderer.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

/// Shows the graphics on its object and its children. A root canvas fills its screen or view, in the units of a
/// CanvasScaler if there is one. A canvas inside another is part of it, but can be switched off and sorted
/// separately.
class Canvas : public Renderer {
public:
    COMPONENT(Canvas)
    using NeedsTransform = RectTransform;
    /// Overlay covers the whole screen; Camera lies in front of a camera and fills its view; World is an object in
    /// the scene.
    INNER_ENUMERATION(Mode, Overlay, Camera, World)

    FIELD(Mode, mode, Mode::Overlay);
    FIELD(Ref<Engine::Camera>, camera);  // in Camera mode; without one, the canvas is an overlay
    FIELD(float, planeDistance, 100);    // from the camera

    /// For a canvas inside another: uses its own layer and order instead of its place in that one.
    bool sortsItself() const { return sortsItself_; }
    void setSortsItself(bool on);

    static Canvas* around(const SceneObject* object);  // the nearest one on the object or its parents
    Canvas& root() const;
    bool isRoot() const { return &root() == this; }
    const Canvas& drawer() const;  // this one, or the parent canvas that draws it

    /// The camera that shows it; null for an overlay.
    Engine::Camera* viewer() const;
    float scaleFactor() const;  // pixels per unit
    const CanvasTree& tree() const;

    /// Updates its size and place. This happens automatically once a frame and when it is switched on.
    void fit();
    /// Updates sizes, layouts and the looks of controls now instead of before the next frame is drawn.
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

/// The pointer's position in the rectangle's own space. This works even if the canvas's camera draws into a texture
/// of another size that is then shown over the whole screen.
std::optional<Vector2> localPoint(const RectTransform& rect, const PointerEvent& event);

}
