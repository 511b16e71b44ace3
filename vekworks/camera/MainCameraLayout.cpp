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

Vector2 screenSize() {
    return {VekScreen::width(), VekScreen::height()};
}

/// The same rectangle measured from the other edge of the screen.
Rect inverted(Rect area) {
    return {area.x, screenSize().y - area.y - area.height, area.width, area.height};
}

Rect relative(Rect area) {
    const Vector2 size = screenSize();
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

float wantedAspect() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isEnforced = settings.aspectRatioEnforcement != AspectRatioEnforcement::NoneEnforced;
    return isEnforced ? settings.wantedAspectRatio : 0;
}

}

// ---- The playable area

/// A change counts in its own frame and once more in the next, when all else has taken it in.
void MainCamera::WatchLayout() {
    const Rect safeArea = VekScreen::safeArea();
    const float aspect = wantedAspect();
    if (safeArea != lastSafeRect || aspect != lastAspectRatio)
        recalculateFrames = 1;
    else if (recalculateFrames >= 1)
        --recalculateFrames;
    else
        return;
    if (lastSafeRect.width > 0 && KickStarter::playerMenus()) KickStarter::playerMenus()->RecalculateAll();
    lastSafeRect = safeArea;
    lastAspectRatio = aspect;
}

void MainCamera::RecalculateRects() {
    if (SetAspectRatio())
        CreateBorderCamera();
    else if (borderCam)
        Engine::destroy(&borderCam->object());
    CalculatePlayableScreenArea();
    SetCameraRect();
    if (isSplitScreen && splitCamera) {
        splitCamera->SetSplitScreen();
        if (splitOrientation != CameraSplitOrientation::Overlay) SetMidBorder();
    }
    EventManager::Call_OnUpdatePlayableScreenArea();
}

/// Whether there are bars, and where.
bool MainCamera::SetAspectRatio() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Rect safe = VekScreen::safeArea();
    const float present = safe.width / safe.height, wanted = wantedAspect();
    borderWidth = 0;
    borderOrientation = MenuOrientation::Horizontal;
    borderRectOffsetMin = borderRectOffsetMax = {0, 0};
    borderRect1 = borderRect2 = {};
    if (wanted <= 0 || Engine::isNear(wanted, present)) return false;

    const bool isRange = settings.aspectRatioEnforcement == AspectRatioEnforcement::Range;
    if (isRange && present > wanted && present <= settings.maxAspectRatio) return false;
    const float aspect = isRange && present > wanted ? settings.maxAspectRatio : wanted;
    const bool isCentredOnScreen =
        settings.playableScreenCenteringMode == PlayableScreenCenteringMode::ScreenCenter;
    // Of the space beside the picture, the part at the lower or left end; in whole pixels, as the picture's size
    // is.
    const auto firstBar = [&](float playable, float safeStart, float safeLength, float screenLength) {
        const float bar =
            isCentredOnScreen ? (screenLength - playable) / 2 - safeStart : (safeLength - playable) / 2;
        return std::clamp(std::trunc(bar), 0.0f, std::max(safeLength - playable, 0.0f));
    };
    const Rect area = inverted(safe);
    if (present > aspect) {
        borderOrientation = MenuOrientation::Vertical;
        borderWidth = (1 - aspect / present) / 2;
        const float width = std::ceil(safe.width * aspect / present);
        const float left = firstBar(width, safe.x, safe.width, screenSize().x);
        const float right = std::trunc(safe.width - left - width);
        borderRectOffsetMin = {left, 0};
        borderRectOffsetMax = {right, 0};
        borderRect1 = {area.x, area.y, left, area.height};
        borderRect2 = {area.x + left + width, area.y, right, area.height};
    } else {
        borderWidth = (1 - present / aspect) / 2;
        const float height = std::ceil(present * safe.height / aspect);
        const float lower = firstBar(height, safe.y, safe.height, screenSize().y);
        const float upper = std::trunc(safe.height - lower - height);
        borderRectOffsetMin = {0, lower};
        borderRectOffsetMax = {0, upper};
        borderRect1 = {area.x, area.y, area.width, upper};
        borderRect2 = {area.x, area.y + upper + height, area.width, lower};
    }
    return true;
}

/// Keeps black what no other camera draws.
void MainCamera::CreateBorderCamera() {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (borderCam || !settings.renderBorderCamera) return;
    borderCam = &Engine::SceneObject::make("BorderCamera", &object()).add<Engine::Camera>();
    borderCam->depth = float(std::numeric_limits<int>::min());
    borderCam->clear = Engine::Camera::Clear::Colour;
    borderCam->colour = {0, 0, 0, 1};
    borderCam->cullingMask = 0;
}

void MainCamera::CalculatePlayableScreenArea() {
    const Rect safe = VekScreen::safeArea();
    const Vector2 bars = borderRectOffsetMin + borderRectOffsetMax;
    playableScreenRect = {safe.x + borderRectOffsetMin.x, safe.y + borderRectOffsetMin.y, safe.width - bars.x,
                          safe.height - bars.y};
    aspectRatioScaleCorrection = {playableScreenRect.width / safe.width, playableScreenRect.height / safe.height};
    aspectRatioOffsetCorrection = bars / 2.0f;
}

void MainCamera::SetCameraRect() {
    if (!Camera()) return;
    ownCamera->viewport = isSplitScreen ? GetSplitScreenRect(true) : relative(playableScreenRect);
    if (const StateHandler* states = KickStarter::stateHandler())
        for (BackgroundCamera* camera : states->backgroundCameras) camera->UpdateRect();
}

Rect MainCamera::GetPlayableScreenArea(bool relativeToScreenSize, bool invertY) {
    if (playableScreenRect.width == 0) RecalculateRects();
    const Rect area = invertY ? inverted(playableScreenRect) : playableScreenRect;
    return relativeToScreenSize ? relative(area) : area;
}

float MainCamera::PlayableScreenDiagonalLength() const {
    return glm::length(Vector2(playableScreenRect.width, playableScreenRect.height));
}

// ---- Drawing

void MainCamera::DrawBorders() {
    if (!borderVisible) return;
    const auto cover = [&](Rect area) {
        if (area.width <= 0 || area.height <= 0) return;
        fadeTexture ? Engine::Immediate::picture(area, *fadeTexture) : Engine::Immediate::fill(area, {0, 0, 0, 1});
    };
    const bool isSplit = isSplitScreen && splitOrientation != CameraSplitOrientation::Overlay;
    if (borderWidth > 0) {
        cover(borderRect1);
        cover(borderRect2);
    } else if (isSplit) {
        cover(midBorderRect);
    }
    const Vector2 size = screenSize();
    const Rect safe = inverted(VekScreen::safeArea());
    cover({0, 0, safe.x, size.y});
    cover({safe.x + safe.width, 0, size.x - safe.x - safe.width, size.y});
    cover({0, 0, size.x, safe.y});
    cover({0, safe.y + safe.height, size.x, size.y - safe.y - safe.height});
}

// ---- Points and menus on the screen

Vector2 MainCamera::LimitToAspect(Vector2 position) const {
    const CursorManager& cursors = KickStarter::cursorManager();
    const PlayerCursor* cursor = KickStarter::playerCursor();
    const bool isLimited = (cursors.keepCursorWithinScreen) || (cursor && cursor->limitCursorToMenu);
    return isLimited ? LimitVector(position) : position;
}

Vector2 MainCamera::LimitVector(Vector2 point) const {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    if (Menu* menu = cursor ? cursor->limitCursorToMenu : nullptr) {
        std::optional<Rect> area;
        if (!menu->IsCanvasUI()) {
            area = inverted(menu->GetRect());
        } else if (!menu->runtimeCanvas || menu->runtimeCanvas->viewer()) {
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
    const Rect area = playableScreenRect;  // the point stays one pixel inside
    return glm::clamp(point, Vector2(area.x, area.y) + 1.0f,
                      Vector2(area.x + area.width, area.y + area.height) - 1.0f);
}

Rect MainCamera::LimitMenuToAspect(Rect rect) const {
    if (wantedAspect() <= 0) return rect;
    const Rect safe = inverted(VekScreen::safeArea()), area = inverted(playableScreenRect);
    rect.x += safe.x;
    rect.y += safe.y;
    const auto limit = [](float& start, float& length, float lowest, float room) {
        if (start < lowest) {
            start = lowest;
            length = std::min(length, room);
        } else if (start + length > lowest + room) {
            start = lowest + room - length;
        }
    };
    if (borderOrientation == MenuOrientation::Vertical)
        limit(rect.x, rect.width, area.x, area.width);
    else
        limit(rect.y, rect.height, area.y, area.height);
    return rect;
}

bool MainCamera::IsPointInCamera(Vector2 point) const {
    return !isSplitScreen || (Camera() && ownCamera->viewport.contains(point / screenSize()));
}

Vector2 MainCamera::GetMainGameViewOffset() const {
    const Rect area = inverted(playableScreenRect);
    return {area.x, area.y};
}

Vector2 MainCamera::CorrectScreenPositionForCanvasUI(Vector2 point) const {
    return point * aspectRatioScaleCorrection + aspectRatioOffsetCorrection;
}

Vector2 MainCamera::ConvertToMenuSpace(Vector2 point) {
    const Rect safe = VekScreen::safeArea();
    const Rect origin = KickStarter::mainCamera() ? inverted(safe) : Rect();
    return {(point.x - origin.x) / safe.width, (point.y - origin.y) / safe.height};
}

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
    return {forward.x, 0, forward.z};
}

Vector3 MainCamera::RightVector() {
    const Engine::Transform* view = viewTransform();
    return view ? view->right() : Vector3(0);
}

Vector3 MainCamera::PositionRelativeToCamera(Vector3 position) {
    return ForwardVector() * position.x + RightVector() * position.z;
}

// ---- Two views at once

void MainCamera::SetSplitScreen(_Camera* camera1, _Camera* camera2, CameraSplitOrientation orientation,
                                bool isTopLeft, float amountMain, float amountOther) {
    EndSplitView();
    splitCamera = camera2;
    splitOrientation = orientation;
    isTopLeftSplit = isTopLeft;
    isSplitScreen = true;
    SetGameCamera(camera1);
    StartSplitScreen(amountMain, amountOther);
}

void MainCamera::StartSplitScreen(float amountMain, float amountOther) {
    splitAmountMain = amountMain;
    splitAmountOther = amountOther;
    if (splitCamera) splitCamera->SetSplitScreen();
    SetCameraRect();
    SetMidBorder();
}

void MainCamera::SetMidBorder() {
    midBorderRect = {};
    const float rest = 1 - splitAmountMain - splitAmountOther;
    if (borderWidth > 0 || rest <= 0) return;
    const Rect safe = inverted(VekScreen::safeArea());
    const float first = isTopLeftSplit ? splitAmountMain : splitAmountOther;
    if (splitOrientation == CameraSplitOrientation::Vertical)
        midBorderRect = {safe.x + safe.width * first, safe.y, safe.width * rest, safe.height};
    else
        midBorderRect = {safe.x, safe.y + safe.height * first, safe.width, safe.height * rest};
}

Rect MainCamera::GetSplitScreenRect(bool isMainCamera) {
    Rect area = GetPlayableScreenArea(true);
    if (splitOrientation == CameraSplitOrientation::Overlay) {
        if (!isMainCamera) return area;  // it lies below the box
        return {area.x + area.width * overlayRect.x, area.y + area.height * overlayRect.y,
                area.width * overlayRect.width, area.height * overlayRect.height};
    }
    const float amount = isMainCamera ? splitAmountMain : splitAmountOther;
    if (splitOrientation == CameraSplitOrientation::Horizontal) {
        if (isTopLeftSplit == isMainCamera) area.y += area.height * (1 - amount);
        area.height *= amount;
    } else {
        if (isTopLeftSplit != isMainCamera) area.x += area.width * (1 - amount);
        area.width *= amount;
    }
    return area;
}

void MainCamera::SetBoxOverlay(_Camera* underlayCamera, _Camera* overlayCamera, Rect rect, bool useRectCentre) {
    if (!underlayCamera || !overlayCamera || !Camera()) {
        VekDebug::LogWarning(std::string("Cannot set box overlay because no ") +
                             (underlayCamera ? "overlay" : "underlay") + " camera was set.");
        return;
    }
    EndSplitView();
    splitCamera = underlayCamera;
    isSplitScreen = true;
    splitOrientation = CameraSplitOrientation::Overlay;
    midBorderRect = {};
    SetGameCamera(overlayCamera);
    overlayDepthBackup = ownCamera->depth;
    if (const Engine::Camera* under = underlayCamera->Camera()) ownCamera->depth = under->depth + 1;
    overlayRect = rect;
    if (useRectCentre) {
        overlayRect.x -= rect.width / 2;
        overlayRect.y -= rect.height / 2;
    }
    splitCamera->SetSplitScreen();
    SetCameraRect();
}

void MainCamera::RemoveSplitScreen() {
    _Camera* below = isSplitScreen && splitOrientation == CameraSplitOrientation::Overlay ? splitCamera : nullptr;
    EndSplitView();
    SetCameraRect();
    if (below) SetGameCamera(below);
}

void MainCamera::EndSplitView() {
    const bool wasBox = isSplitScreen && splitOrientation == CameraSplitOrientation::Overlay;
    if (wasBox && Camera()) ownCamera->depth = overlayDepthBackup;
    isSplitScreen = false;
    if (_Camera* other = splitCamera) other->RemoveSplitScreen();
    splitCamera = nullptr;
}

}
