/*
 * Makes cameras draw into a given texture and canvases use such cameras, and can undo both. A
 * holder component on each redirected object saves the original settings and puts them back on
 * Revert, while the two collections find or add the holders and pass the calls on. Apply may be
 * repeated, since saved settings aren't overwritten until Revert has cleared them.
 */
#include "game/screen/Redirection.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/picture/RenderTexture.h"
#include "game/common/ScreenUtil.h"
#include "game/screen/MyGraphicRaycaster.h"

using namespace Engine;

namespace Qarn::SafeAreas {

void CameraHolder::Apply(Camera& camera, Camera& baseCamera, RenderTexture& rt) {
    // Decided once, because later the target may be the one set below. A lost texture still counts
    // as the camera's own.
    if (!hasOwnTexture) hasOwnTexture = camera.target || camera.target.isLost();
    if (*hasOwnTexture) return;
    if (!original) original = {camera.kind, camera.clear, camera.colour};
    if (camera.clear == Camera::Clear::Sky) {
        camera.clear = Camera::Clear::Colour;
        camera.colour = {0, 0, 0, 1};
    }
    camera.target = &rt;
    if (&camera == &baseCamera) return;
    camera.kind = Camera::Kind::Overlay;
    camera.clear = Camera::Clear::Nothing;
    auto& stack = baseCamera.overlays;
    // Lost cameras must go first, as the sort below reads the depth through each reference.
    std::erase_if(stack, [](const Ref<Camera>& overlay) { return !overlay; });
    if (std::ranges::find(stack, &camera, &Ref<Camera>::get) != stack.end()) return;
    stack.push_back(&camera);
    // By rising depth: a new camera of depth 1 goes between those of 0 and 2. Cameras of equal
    // depth stay in the order they were added.
    std::ranges::stable_sort(stack, {}, [](const Ref<Camera>& overlay) { return overlay->depth; });
}

void CameraHolder::Revert() {
    auto* camera = get<Camera>();
    // A camera with its own texture has no saved settings, so that its target isn't cleared here.
    if (!camera || !original) return;
    camera->kind = original->kind;
    camera->clear = original->clear;
    camera->colour = original->colour;
    camera->target = nullptr;
    original.reset();
}

void CameraHolders::Take(Camera& camera, Camera& baseCamera, RenderTexture& rt) {
    auto* holder = camera.get<CameraHolder>();
    if (!holder) holder = &camera.object().add<CameraHolder>();
    if (std::ranges::find(holders, holder, &Ref<CameraHolder>::get) == holders.end()) {
        std::erase_if(holders, [](const Ref<CameraHolder>& one) { return !one; });  // of previous scenes
        holders.push_back(holder);
    }
    holder->Apply(camera, baseCamera, rt);
}

void CameraHolders::Revert() {
    for (const Ref<CameraHolder>& holder : holders)
        if (holder) holder->Revert();
    holders.clear();
}

void CanvasHolder::Apply(Canvas& canvas, Camera& camera) {
    if (!original) original = {canvas.mode, canvas.camera, canvas.planeDistance};
    held = &canvas;
    if (canvas.mode == Canvas::Mode::Overlay) canvas.mode = Canvas::Mode::Camera;
    canvas.camera = &camera;
    ReplaceRaycaster(canvas);
}

void CanvasHolder::Revert() {
    // A held canvas implies saved settings, because Apply sets both and this method clears both.
    if (!held) return;
    held->mode = original->mode;
    held->camera = original->camera;
    held->planeDistance = original->planeDistance;
    held = nullptr;
    original.reset();
}

void CanvasHolder::ReplaceRaycaster(Canvas& canvas) {
    auto* plain = canvas.get<GraphicRaycaster>();
    if (!plain || canvas.get<MyGraphicRaycaster>()) return;
    auto& own = canvas.object().add<MyGraphicRaycaster>();
    own.isBlockedByShapes = plain->isBlockedByShapes;
    own.blockingLayers = plain->blockingLayers;
    plain->setEnabled(false);
    destroy(plain);
}

/// Searches the objects only if some were added, removed, or switched on or off.
void CanvasHolders::GetCanvasList() {
    uint64_t now = 0;
    const auto roots = [](auto&& each) {
        for (const Scene* scene : {&Scenes::active(), &SceneUtil::GetDontDestroyedLoadScene()})
            for (const SceneObject* root : scene->roots()) each(*root);
    };
    roots([&](const SceneObject& root) {
        // Mixes the version and id of each root into one number. The multiplication makes their
        // order count, too.
        now = (now ^ root.version() ^ uint64_t(root.instanceID()) << 32) * 1099511628211u;
    });
    if (std::exchange(seen, now) == now) return;
    canvases.clear();
    roots([&](const SceneObject& root) {
        for (Canvas* canvas : root.getAllBelow<Canvas>(true)) canvases.push_back(canvas);
    });
}

void CanvasHolders::Update(const Cameras& cameras, bool ordersThem) {
    GetCanvasList();
    for (size_t i = 0; i < canvases.size(); ++i)
        if (Canvas* canvas = canvases[i]; canvas && canvas != cameras.fillerCanvas) Take(*canvas, cameras);
    // Must come before the ordering, which uses the canvas of each holder without a check.
    std::erase_if(holders, [](const Ref<CanvasHolder>& holder) { return !holder || !holder->canvas(); });
    if (!ordersThem) return;
    constexpr float roomToTurn = 20;  // room for rotating elements, which would otherwise cross the far plane
    // With a far plane at 1000 the first canvas is at 980 and the second at 979, so later ones are
    // in front.
    for (size_t i = 0; i < holders.size(); ++i)
        holders[i]->canvas()->planeDistance = cameras.ui->farPlane - roomToTurn - float(i);
}

void CanvasHolders::Take(Canvas& canvas, const Cameras& cameras) {
    // A nested canvas keeps its camera settings and just gets the other raycaster.
    if (!canvas.isRoot()) return CanvasHolder::ReplaceRaycaster(canvas);
    const Camera* present = CanvasUtil::GetValidWorldCamera(canvas);
    const bool isInWorld = present && (present == cameras.main || present == cameras.clonedMain);
    const bool isRedirected = present && (present == cameras.ui || present == cameras.clonedMain);
    auto* holder = canvas.get<CanvasHolder>();
    if (isRedirected && holder && holder->canvas()) return;  // otherwise it is a copy of one
    // The canvas belongs to a camera with a texture of its own, so it is left there.
    if (!isRedirected && present && present->target) return;
    if (canvas.object().name().starts_with("OptionsUI_Title")) canvas.sortingOrder = 1;  // in front of the title
    if (!holder) holder = &canvas.object().add<CanvasHolder>();
    if (std::ranges::find(holders, holder, &Ref<CanvasHolder>::get) == holders.end()) {
        // Ids rise with each holder added at the end, which keeps the list sorted by id.
        holder->canvasHolderId = ++lastId;
        holders.push_back(holder);
    }
    holder->Apply(canvas, isInWorld ? *cameras.clonedMain : *cameras.ui);
}

void CanvasHolders::Revert() {
    for (const Ref<CanvasHolder>& holder : holders)
        if (holder) holder->Revert();
    holders.clear();
}

}
