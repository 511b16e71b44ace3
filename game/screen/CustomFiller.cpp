#include "game/screen/CustomFiller.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/picture/Picture.h"
#include "engine/picture/RenderTexture.h"
#include "engine/platform/Screen.h"
#include "game/data/Variables.h"
#include "game/effects/RoomFade.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::KickStarter;

namespace Qarn::SafeAreas {

// ---- The textures

/// In the design's resolution, but in the screen's proportions.
glm::ivec2 CustomFiller::TextureSize(Vector2 design) const {
    const glm::ivec2 screen(Screen::width(), Screen::height()), whole(design);
    const bool isLow = screen.x < whole.x || screen.y < whole.y;
    if (useScreenResolutionAlways || (isLow && useScreenResolutionIfLow)) return screen;
    const glm::ivec2 size = whole / std::max(downScale, 1);
    const int designAspect = whole.x / std::max(whole.y, 1);  // 1 for 16:9, so every wide screen gets full height
    const auto scaled = [](int length, int to, int from) { return (length * to + from - 1) / from; };  // rounded up
    if (screen.x > designAspect * screen.y) return {scaled(screen.x, size.y, screen.y), size.y};
    return {size.x, scaled(screen.y, size.x, screen.x)};
}

void CustomFiller::RefreshRenderTexture() {
    const SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    if (!feature) return;
    const glm::ivec2 size = TextureSize(feature->settings.designResolution);
    const bool isFine = renderTextureFormat == RenderTextureFormat::Halves;
    const bool isAsItIs = size == glm::ivec2(Screen::width(), Screen::height());
    if (isAsItIs && !areAskedFor && !isFine && antiAliasing <= 1) {
        if (world) ReleaseTextureIfNeeded();
        return Picture::screen().resize(size.x, size.y);
    }
    if (!isDirtyTexture && world && world->width() == size.x && world->height() == size.y) return;
    isDirtyTexture = false;
    ReleaseTextureIfNeeded();
    const RenderTexture::Quality quality{.format = isFine ? TextureFormat::Fine : TextureFormat::Colour,
                                         .depthBits = textureDepth,
                                         .samples = antiAliasing};
    for (auto* texture : {&world, &screens}) {
        *texture = std::make_unique<RenderTexture>(size.x, size.y, quality);
        if (isAsItIs || filterMode == FilterMode::Point) (*texture)->setFilter(Texture::Filter::Point);
    }
}

const RenderTexture* CustomFiller::Kept(const std::unique_ptr<RenderTexture>& texture) {
    areAskedFor = true;
    RefreshRenderTexture();
    return texture.get();
}

void CustomFiller::ReleaseTextureIfNeeded() {
    cameraHolders.Revert();
    canvasHolders.Revert();
    world.reset();
    screens.reset();
}

// ---- The border

void CustomFiller::RefreshOuterDesign() {
    SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    const Vek::GVar* chosen = Vek::GlobalVariables::GetVariable(Variable::OuterDesign);
    if (feature && chosen)
        feature->settings.passIndex = feature->settings.selectablePassList().Get(chosen->IntegerValue()).passId;
}

void CustomFiller::UpdateBorder() {
    SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    if (!feature) return;
    using Border = SafeAreaFillerFeature::Settings;
    if (flexibleBorder.enabled) flexibleBorder.Update();
    Border::safeRate = flexibleBorder.enabled ? flexibleBorder.currentSafeRate : 1;
    Border::alpha = flexibleBorder.enabled ? flexibleBorder.currentAlpha : 1;
    feature->settings.centeringMode = KickStarter::settingsManager().playableScreenCenteringMode;
    RefreshOuterDesign();
    if (Vek::MainCamera* main = KickStarter::mainCamera()) main->borderVisible = vekBorderVisible;
}

// ---- What is drawn where

namespace {

RenderTexture& targetOf(const std::unique_ptr<RenderTexture>& texture) {
    return texture ? *texture : Picture::screen();
}

}

/// Leaves what is redirected already as it is.
void CustomFiller::Redirect() {
    const SafeAreaFillerFeature* feature = SafeAreaFillerFeature::lastCreated_g;
    if (!feature) return;
    RefreshRenderTexture();
    own.Make(object());
    own.Show(targetOf(world), targetOf(screens));
    const Rect area = feature->settings.CalcPlyableRect();
    const float width = float(Screen::width()), height = float(Screen::height());
    own.uiCamera->viewport =
        own.uiBaseCamera->viewport = {area.x / width, area.y / height, area.width / width, area.height / height};

    const Vek::MainCamera* mainCamera = KickStarter::mainCamera();
    Camera* main = mainCamera ? mainCamera->Camera() : nullptr;
    if (main) CloneMainCamera(*main);
    RedirectCameras(main);
    if (!main) ClearForPlainCameras();
    canvasHolders.Update({main, own.clonedMainCamera, own.uiCamera, own.fillerCanvas},
                         canvasPlaneDistanceUpdateEnabled);
}

void CustomFiller::CloneMainCamera(Camera& main) {
    main.kind = Camera::Kind::Overlay;  // isn't in any camera's list, so only the clone draws
    Camera& clone = *own.clonedMainCamera;
    clone.copyFrom(main);
    const bool isOnBackground = main.clear == Camera::Clear::Depth && Vek::BackgroundCamera::Instance();
    if (main.clear != Camera::Clear::Colour && !isOnBackground) {
        clone.clear = Camera::Clear::Colour;
        if (main.clear != Camera::Clear::Sky) clone.colour = backgroundColor;  // a sky has its own
    }
    clone.renderer = RendererIndex::Default;
    clone.kind = Camera::Kind::Base;
}

/// Without a main camera, clears the world's texture of the previous scene, using the colour of the scene's first
/// camera.
void CustomFiller::ClearForPlainCameras() {
    Camera& clone = *own.clonedMainCamera;
    clone.cullingMask = 0;
    clone.colour = backgroundColor;
    for (const Ref<Camera>& camera : own.uiBaseCamera->overlays) {
        const auto* holder = camera && camera->isActive() ? camera->get<CameraHolder>() : nullptr;
        if (!holder || !holder->HasColour()) continue;
        clone.colour = holder->Colour();
        return;
    }
}

void CustomFiller::RedirectCameras(const Camera* main) {
    const std::vector<Camera*> cameras = Camera::all();  // one of them may be switched off here
    for (Camera* camera : cameras) {
        if (camera == own.fillerCamera || camera == main || !camera->isActive()) continue;
        if (camera->object().name() == "BorderCamera") {
            camera->setEnabled(false);
            continue;
        }
        const bool isOfWorld =
            camera == own.clonedMainCamera || camera->get<Vek::_Camera>() || camera->get<Vek::BackgroundCamera>();
        if (isOfWorld)
            cameraHolders.Take(*camera, *camera, targetOf(world));
        else
            cameraHolders.Take(*camera, *own.uiBaseCamera, targetOf(screens));
    }
}

// ---- Each frame

namespace {

/// As in the first frames of a scene
bool isCovered(const Vek::MainCamera& main) {
    return main.IsShowingForcedOverlay() && !main.timelineFadeOverride && !main.IsCrossfading() &&
           !main.antiFadeByError;
}

}

/// Until the pictures of a new scene are there, only the old one or black is seen.
void CustomFiller::WaitForNewScene(Vek::MainCamera* main) {
    if (!main || !isCovered(*main)) {
        waitingFrames = 0;
        return;
    }
    Picture::hide(*own.clonedMainCamera);
    if (!RoomFade::IsBelowScreens(*main)) Picture::hide(*own.uiBaseCamera);
    constexpr int most = 60;
    if (Texture::isAnyWanted() && ++waitingFrames < most)
        main->ForceOverlayForFrames(std::max(main->overlayFrames, 2));
}

void CustomFiller::onFrame() {
    UpdateBorder();
    Redirect();  // so that others find the screens where they are drawn
}

void CustomFiller::onAfterFrame() {
    Redirect();  // what the frame has made, and the view that it has given to the main camera
    const Vek::Player* player = KickStarter::player();
    if (auto* walker = player ? player->get<PointClickHorizontal2D>() : nullptr)
        walker->boundaryType = boundaryType;
    Vek::MainCamera* main = KickStarter::mainCamera();
    if (!own.clonedMainCamera) return;
    if (world) {  // Cameras clear only their own views. There may be a gap between two, and screens reach beyond theirs.
        world->clear({0, 0, 0, 1});
        screens->clear({0, 0, 0, 0});
    }
    WaitForNewScene(main);
    if (!main) return;
    flexibleBorder.ShowMore(*main, *own.clonedMainCamera);
    main->besideCamera = own.clonedMainCamera->transform().position() - main->transform().position();
}

void CustomFiller::onDisabled() {
    ReleaseTextureIfNeeded();
    if (Vek::MainCamera* main = KickStarter::mainCamera()) {
        main->borderVisible = true;
        main->besideCamera = {0, 0};
        if (main->Camera()) main->Camera()->kind = Camera::Kind::Base;
    }
    own.Destroy();
}

}
