#include "engine/ui/Canvas.h"

#include "engine/core/WhileTrue.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Guarded.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Selectable.h"

namespace Engine {

namespace {
std::vector<Canvas*> canvases;  // enabled ones

bool isNear(Vector3 a, Vector3 b) {
    const Vector3 limit = glm::max(glm::abs(b) * 1e-6f, Vector3(1e-9f));
    return glm::all(glm::lessThanEqual(glm::abs(a - b), limit));
}
bool isNear(Quaternion a, Quaternion b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z) + std::abs(a.w - b.w) < 1e-6f;
}
}

Canvas* Canvas::around(const SceneObject* object) {
    return object ? object->getAbove<Canvas>() : nullptr;
}

Canvas& Canvas::root() const {
    auto* root = const_cast<Canvas*>(this);
    while (Canvas* above = around(root->object().parent())) root = above;
    return *root;
}

const Canvas& Canvas::drawer() const {
    const Canvas* drawer = this;
    while (!drawer->sortsItself_)
        if (const Canvas* above = around(drawer->object().parent()))
            drawer = above;
        else
            break;
    return *drawer;
}

Camera* Canvas::viewer() const {
    const Canvas& top = root();
    if (top.mode == Mode::Overlay) return nullptr;
    if (top.mode == Mode::World && !top.camera) {
        for (Camera* camera : Camera::all())
            if (camera->sees(top.object().layer()) && !camera->target) return camera;
    }
    return top.camera;
}

float Canvas::scaleFactor() const {
    const Canvas& top = root();
    if (top.mode == Mode::World) return 1;
    const Camera* camera = top.viewer();
    const Rect view =
        camera ? camera->pixelViewport() : Rect{0, 0, float(Screen::width()), float(Screen::height())};
    const auto* scaler = top.get<CanvasScaler>();
    return scaler && scaler->isEnabled() ? scaler->scaleFor({view.width, view.height}) : 1;
}

const CanvasTree& Canvas::tree() const {
    tree_.update(object());
    return tree_;
}

void Canvas::setSortsItself(bool on) {
    if (std::exchange(sortsItself_, on) != on) object().changed();
}

// ---- Size and place

void Canvas::fit() {
    if (mode == Mode::World || !isRoot()) return;
    auto& rect = rectOf(*this);
    const float pixelsPerUnit = scaleFactor();
    Vector2 pixels{Screen::width(), Screen::height()};
    Vector3 position(pixels * 0.5f, 0);
    Quaternion rotation{1, 0, 0, 0};
    float scale = pixelsPerUnit;
    if (const Camera* camera = viewer()) {
        const Rect view = camera->pixelViewport();
        pixels = {view.width, view.height};
        position = camera->viewportToWorld({0.5f, 0.5f, planeDistance});
        rotation = camera->transform().rotation();
        const Vector3 top = camera->viewportToWorld({0.5f, 1, planeDistance});
        scale *= glm::length(top - position) * 2 / std::max(pixels.y, 1.0f);
    }
    rect.setPivot({0.5f, 0.5f});
    rect.setSizeDelta(pixels / pixelsPerUnit);
    if (!isNear(rect.scale(), Vector3(scale))) {
        const SceneObject* parent = object().parent();
        rect.setLocalScale(Vector3(scale) / (parent ? parent->transform().scale() : Vector3(1)));
    }
    if (!isNear(rect.rotation(), rotation)) rect.setRotation(rotation);
    if (!isNear(rect.position(), position)) rect.setPosition(position);
}

void Canvas::update() {
    if (isUpdating) return;  // a listener has called this again
    const WhileTrue updating(isUpdating);
    fit();
    if (isRoot()) layouts.update(object());
    const Grouping around = Grouping::of(object().parent());
    for (size_t at = 0; at < tree().nodes().size(); ++at) {  // a listener may change the tree
        const CanvasTree::Node node = tree_.nodes()[at];
        if (node.selectable)
            guarded(*node.selectable,
                    [&](Selectable& one) { one.show(tree_.groupingOf(node.group, around).interactable); });
        if (node.graphic) guarded(*node.graphic, [](Graphic& one) { one.prepare(); });
    }
}

void Canvas::updateAll() {
    for (size_t at = 0; at < canvases.size(); ++at)
        if (canvases[at]->isDrawnByItself()) canvases[at]->update();
}

void Canvas::onEnabled() {
    Renderer::onEnabled();
    canvases.push_back(this);
    update();
}

void Canvas::onDisabled() {
    Renderer::onDisabled();
    std::erase(canvases, this);
}

const std::vector<Canvas*>& Canvas::all() {
    return canvases;
}

// ---- Drawing

bool Canvas::isSeenBy(const Engine::Camera& camera) const {
    if (!isDrawnByItself() || !Renderer::isSeenBy(camera)) return false;
    return root().mode == Mode::World || viewer() == &camera;
}

bool Canvas::isOverlay() const {
    return isDrawnByItself() && root().mode != Mode::World && !viewer();
}

void Canvas::draw(Painter& painter) {
    tree();
    tree_.draw(painter, Grouping::of(object().parent()));
}

std::optional<Vector2> localPoint(const RectTransform& rect, const PointerEvent& event) {
    const Canvas* canvas = Canvas::around(&rect.object());
    const Camera* camera = canvas ? canvas->viewer() : nullptr;
    Vector2 point = event.position;
    if (camera) point *= camera->targetSize() / Vector2(Screen::width(), Screen::height());
    return rect.localPoint(point, camera);
}

}
