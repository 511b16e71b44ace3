/*
 * Places the game's picture on the screen: sets the main camera's viewport, paints what lies
 * around the playable area, converts points between coordinate spaces and divides the view between
 * two cameras. RecalculateRects measures the playable area, and the border camera, the viewports
 * and the event's listeners then work from the result. The split view shares that viewport, so a
 * change to it has to end in SetCameraRect.
 */
#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Rect;
using Engine::Vector2;
using Engine::Vector3;

namespace {

Rect relative(Rect area) {
    const Vector2 size = VekScreen::size();
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

}

// ---- The playable area

/// Recalculates when something changes and again one frame later, after everything else has adapted.
void MainCamera::WatchLayout() {
    const Rect safeArea = VekScreen::safeArea();
    const float aspect = PlayableArea::WantedAspect();
    if (safeArea != lastSafeRect || aspect != lastAspectRatio)
        recalculateFrames = 1;
    else if (recalculateFrames >= 1)
        --recalculateFrames;
    else
        return;
    // On the first call lastSafeRect is still empty, so the menus are left out and the values
    // merely stored. The counter of 1 brings the next unchanged frame here again, drops to 0 and
    // recalculates the menus; the frame after that returns early.
    if (lastSafeRect.width > 0) KickStarter::playerMenus().RecalculateAll();
    lastSafeRect = safeArea;
    lastAspectRatio = aspect;
}

// The area has to be measured before the viewports are set from it. The event comes last, so that
// its listeners find the new layout.
void MainCamera::RecalculateRects() {
    playableArea.Measure();
    if (playableArea.HasBars())
        CreateBorderCamera();
    else if (borderCam)
        Engine::destroy(&borderCam->object());
    SetCameraRect();
    if (split.Other()) split.Other()->SetSplitScreen();
    EventManager::Call_OnUpdatePlayableScreenArea();
}

/// Keeps the areas black that no other camera draws.
void MainCamera::CreateBorderCamera() {
    if (borderCam || !KickStarter::settingsManager().renderBorderCamera) return;
    borderCam = &Engine::SceneObject::make("BorderCamera", &object()).add<Engine::Camera>();
    // The lowest depth makes it draw before the other cameras. With an empty culling mask it draws
    // no objects, so it just clears the screen to black for them to paint over.
    borderCam->depth = float(std::numeric_limits<int>::min());
    borderCam->clear = Engine::Camera::Clear::Colour;
    borderCam->colour = {0, 0, 0, 1};
    borderCam->cullingMask = 0;
}

void MainCamera::SetCameraRect() {
    if (!Camera()) return;
    ownCamera->viewport = split.IsOn() ? GetSplitScreenRect(true) : relative(playableArea.Area());
    for (BackgroundCamera* camera : KickStarter::stateHandler().backgroundCameras) camera->UpdateRect();
}

Rect MainCamera::GetPlayableScreenArea(bool relativeToScreenSize, bool invertY) {
    // A width of 0 means that nothing has been measured yet. The flip below works in pixels, so it
    // comes before the division by the screen's size.
    if (playableArea.Area().width == 0) RecalculateRects();
    const Rect area = invertY ? PlayableArea::Inverted(playableArea.Area()) : playableArea.Area();
    return relativeToScreenSize ? relative(area) : area;
}

float MainCamera::PlayableScreenDiagonalLength() const {
    return glm::length(Vector2(playableArea.Area().width, playableArea.Area().height));
}

// ---- Drawing

void MainCamera::DrawBorders() {
    if (!borderVisible) return;
    const auto cover = [&](Rect area) {
        if (area.width <= 0 || area.height <= 0) return;
        if (fadeTexture)
            Engine::Immediate::picture(area, *fadeTexture);
        else
            Engine::Immediate::fill(area, {0, 0, 0, 1});
    };
    const Vector2 size = VekScreen::size();
    const Rect safe = PlayableArea::Inverted(VekScreen::safeArea());
    if (playableArea.HasBars()) {
        for (const Rect& bar : playableArea.Bars()) cover(bar);
    } else {
        cover(split.Bar(safe));
    }
    // These strips cover what lies outside the safe area: if that runs from 100 to 2300 on a
    // screen 2400 wide, they fill 0 to 100 and 2300 to 2400. Without such margins they are empty
    // and cover skips them.
    cover({0, 0, safe.x, size.y});
    cover({safe.x + safe.width, 0, size.x - safe.x - safe.width, size.y});
    cover({0, 0, size.x, safe.y});
    cover({0, safe.y + safe.height, size.x, size.y - safe.y - safe.height});
}

// ---- Limiting points and menus

Vector2 MainCamera::LimitToAspect(Vector2 position) const {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    const bool isLimited =
        KickStarter::cursorManager().keepCursorWithinScreen || (cursor && cursor->limitCursorToMenu);
    return isLimited ? LimitVector(position) : position;
}

// Works in pixels from the lower left. The playable area limits the point after the menu does, so
// it wins where the two disagree.
Vector2 MainCamera::LimitVector(Vector2 point) const {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    if (Menu* menu = cursor ? cursor->limitCursorToMenu : nullptr) {
        std::optional<Rect> area;
        if (!menu->IsCanvasUI()) {
            area = PlayableArea::Inverted(menu->GetRect());
        } else if (!menu->runtimeCanvas || menu->runtimeCanvas->viewer()) {
            // The area stays empty here, because the corners of a canvas that a camera draws
            // aren't pixels on the screen. The playable area alone then limits the point.
            VekDebug::LogWarning("Cannot limit the cursor's position within the boundary of Menu " + menu->title +
                                 " as it is not set to the 'Screen Space Overlay' render mode!");
        } else if (menu->rectTransform) {
            const auto corners = menu->rectTransform->worldCorners();
            area = Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
        }
        if (area)
            point = glm::clamp(point, Vector2(area->x, area->y),
                               Vector2(area->x + area->width, area->y + area->height));
    }
    const Rect area = playableArea.Area();  // keeps the point one pixel inside
    return glm::clamp(point, Vector2(area.x, area.y) + 1.0f,
                      Vector2(area.x + area.width, area.y + area.height) - 1.0f);
}

bool MainCamera::IsPointInCamera(Vector2 point) const {
    // Without a split view every point counts as inside, even one on a border. Otherwise pixels
    // become fractions like the viewport's: (480, 540) on a 1920 by 1080 screen is tested as
    // (0.25, 0.5).
    return !split.IsOn() || (Camera() && ownCamera->viewport.contains(point / VekScreen::size()));
}

Vector2 MainCamera::GetMainGameViewOffset() const {
    const Rect area = PlayableArea::Inverted(playableArea.Area());
    return {area.x, area.y};
}

Vector2 MainCamera::CorrectScreenPositionForCanvasUI(Vector2 point) const {
    return point * playableArea.Scale() + playableArea.Offset();
}

// Takes pixels from the upper left and returns fractions of the safe area: if that starts at 100
// and is 2200 wide, 1200 gives 0.5.
Vector2 MainCamera::ConvertToMenuSpace(Vector2 point) {
    const Rect safe = VekScreen::safeArea();
    const Rect origin = KickStarter::mainCamera() ? PlayableArea::Inverted(safe) : Rect();
    return {(point.x - origin.x) / safe.width, (point.y - origin.y) / safe.height};
}

// The given y runs down and the resulting one up, hence 1 - y: in an area that starts at 100 and
// is 800 high, 0.25 gives 700.
Vector2 MainCamera::ConvertRelativeScreenSpaceToUI(Vector2 point) {
    MainCamera* camera = KickStarter::mainCamera();
    const Rect area = camera ? camera->GetPlayableScreenArea(false) : VekScreen::safeArea();
    return {area.x + point.x * area.width, area.y + (1 - point.y) * area.height};
}

namespace {

const Engine::Transform* viewTransform() {
    const MainCamera* camera = KickStarter::mainCamera();
    if (!camera) return KickStarter::CameraMainTransform();
    const bool isCamera =
        camera->forwardDirection == MainCameraForwardDirection::CameraComponent && camera->Camera();
    return isCamera ? &camera->Camera()->transform() : &camera->transform();
}

}

Vector3 MainCamera::ForwardVector() {
    const Engine::Transform* view = viewTransform();
    const Vector3 forward = view ? view->forward() : Vector3(0);
    // Dropping the height shortens the vector: looking 60 degrees down leaves a length of 0.5.
    // Whoever needs a unit vector has to normalise it.
    return {forward.x, 0, forward.z};
}

Vector3 MainCamera::RightVector() {
    const Engine::Transform* view = viewTransform();
    return view ? view->right() : Vector3(0);
}

Vector3 MainCamera::PositionRelativeToCamera(Vector3 position) {
    // x counts along the view and z to the right, while y is ignored: (2, 5, 3) gives two forward
    // vectors plus three right ones.
    return ForwardVector() * position.x + RightVector() * position.z;
}

// ---- Split screen

void MainCamera::SetSplitScreen(_Camera* camera1, _Camera* camera2, CameraSplitOrientation orientation,
                                bool isTopLeft, float amountMain, float amountOther) {
    // Has to come before Divide: EndSplitView must still see whether the old split view was a box,
    // to give the camera its earlier depth back.
    EndSplitView();
    split.Divide(camera2, orientation, isTopLeft);
    SetGameCamera(camera1);
    StartSplitScreen(amountMain, amountOther);
}

void MainCamera::StartSplitScreen(float amountMain, float amountOther) {
    split.SetAmounts(amountMain, amountOther);
    if (split.Other()) split.Other()->SetSplitScreen();
    SetCameraRect();
}

void MainCamera::SetBoxOverlay(_Camera* underlayCamera, _Camera* overlayCamera, Rect rect, bool useRectCentre) {
    if (!underlayCamera || !overlayCamera || !Camera()) {
        VekDebug::LogWarning(std::string("Cannot set box overlay because no ") +
                             (underlayCamera ? "overlay" : "underlay") + " camera was set.");
        return;
    }
    EndSplitView();
    if (useRectCentre) {
        rect.x -= rect.width / 2;
        rect.y -= rect.height / 2;
    }
    split.PutInBox(underlayCamera, rect);
    SetGameCamera(overlayCamera);
    // Stored after EndSplitView has undone an earlier box, otherwise a raised depth would be taken
    // for the original one. The main camera then draws on top of the underlay: if that has depth
    // 3, it gets 4.
    depthBeforeBox = ownCamera->depth;
    if (const Engine::Camera* under = underlayCamera->Camera()) ownCamera->depth = under->depth + 1;
    underlayCamera->SetSplitScreen();
    SetCameraRect();
}

void MainCamera::RemoveSplitScreen() {
    // Looked up while the split view is still on. After a box, the main camera takes over the view
    // of the camera below; after a divided screen it keeps its own.
    _Camera* below = split.IsBox() ? split.Other() : nullptr;
    EndSplitView();
    SetCameraRect();
    if (below) SetGameCamera(below);
}

void MainCamera::EndSplitView() {
    if (split.IsBox() && Camera()) ownCamera->depth = depthBeforeBox;
    split.End();
}

}
