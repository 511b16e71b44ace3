#pragma once
#include "engine/frame/Stream.h"
#include "game/player/PointClickHorizontal2D.h"
#include "game/screen/FillerObjects.h"
#include "game/screen/FlexibleBorder.h"
#include "game/screen/Redirection.h"

namespace Vek {
class MainCamera;
}

namespace Qarn::SafeAreas {

/// Draws the border around the playable area, using the whole picture. It redirects the world and the screens to one
/// texture each (Redirection.h); an extra camera shows both, and its renderer adds the border (FillerObjects.h). Where
/// they would have the screen's own size, it redirects both to the screen, since that takes half the time.
class CustomFiller : public Engine::Component {
public:
    COMPONENT(CustomFiller)
    // For both textures. They have the design's resolution, divided by `downScale`, or that of the screen.
    FIELD(bool, useScreenResolutionAlways);
    FIELD(bool, useScreenResolutionIfLow, true);  // if the screen is smaller than the design
    FIELD(int, downScale, 1);
    INNER_ENUMERATION(FilterMode, Point, Bilinear)
    INNER_ENUMERATION(RenderTextureFormat, Bytes, Halves)  // bytes or half floats per colour channel
    FIELD(FilterMode, filterMode, FilterMode::Bilinear);
    FIELD(RenderTextureFormat, renderTextureFormat, RenderTextureFormat::Bytes);
    FIELD(int, textureDepth, 32);       // bits
    FIELD(int, antiAliasing, 1);        // samples per pixel
    FIELD(bool, isDirtyTexture, true);  // they must be recreated
    FIELD(FlexibleBorder, flexibleBorder);
    FIELD(Engine::Colour, backgroundColor, 0, 0, 0, 1);
    FIELD(bool, vekBorderVisible);  // whether to show the framework's own black bars
    /// For scenes in which the player taps to walk along a line.
    FIELD(PointClickHorizontal2D::BoundaryType, boundaryType, PointClickHorizontal2D::BoundaryType::Original);
    FIELD(bool, canvasPlaneDistanceUpdateEnabled, true);  // puts later canvases in front of earlier ones

    /// Indices of the pipeline's renderers.
    struct RendererIndex {
        static constexpr int Default = 0, Empty = 1, UI = 2, SafeArea = 3;
    };

    /// The picture of the world alone, and that of the screens. Both are only drawn from the first call on.
    const Engine::RenderTexture* mainRt() { return Kept(world); }
    const Engine::RenderTexture* uiRt() { return Kept(screens); }

    void RefreshRenderTexture();
    void ReleaseTextureIfNeeded();
    void RefreshOuterDesign();  // uses the one that the player has chosen

    void onCreated() override { RefreshRenderTexture(); }
    void onDisabled() override;
    void onDestroyed() override { ReleaseTextureIfNeeded(); }
    void onFrame() override;
    void onAfterFrame() override;

private:
    void UpdateBorder();
    void Redirect();
    void CloneMainCamera(Engine::Camera& main);
    void RedirectCameras(const Engine::Camera* main);
    void ClearForPlainCameras();
    void WaitForNewScene(Vek::MainCamera* main);
    glm::ivec2 TextureSize(Engine::Vector2 design) const;
    const Engine::RenderTexture* Kept(const std::unique_ptr<Engine::RenderTexture>& texture);

    bool areAskedFor = false;
    int waitingFrames = 0;                                  // for the pictures of a new scene
    std::unique_ptr<Engine::RenderTexture> world, screens;  // null while both are drawn onto the screen
    FillerObjects own;
    CameraHolders cameraHolders;
    CanvasHolders canvasHolders;
};

}
