#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/Image.h"
#include "game/player/PointClickHorizontal2D.h"
#include "game/screen/FlexibleBorder.h"
#include "game/screen/Redirection.h"

namespace Vek {
class GVar;
}

namespace Qarn::SafeAreas {

class SafeAreaFillerFeature;

/// Lets the whole picture pass through the border around the playable area: the world and the screens are drawn
/// into a texture each, and these are shown by a camera of their own, whose renderer adds the border.
class CustomFiller : public Engine::Component {
public:
    COMPONENT(CustomFiller)
    FIELD(bool, useScreenResolutionAlways);
    FIELD(bool, useScreenResolutionIfLow, true);
    FIELD(int, downScale, 1);
    // Of both textures
    INNER_ENUMERATION(FilterMode, Point, Bilinear)
    INNER_ENUMERATION(RenderTextureFormat, Bytes, Halves)  // of what each colour's parts are
    FIELD(FilterMode, filterMode, FilterMode::Bilinear);
    FIELD(RenderTextureFormat, renderTextureFormat, RenderTextureFormat::Bytes);
    FIELD(int, textureDepth, 32);       // bits
    FIELD(int, antiAliasing, 1);        // samples of each pixel
    FIELD(bool, isDirtyTexture, true);  // they are made anew
    FIELD(FlexibleBorder, flexibleBorder);
    FIELD(Engine::Colour, backgroundColor, 0, 0, 0, 1);
    FIELD(bool, vekBorderVisible);  // the framework's own bars
    /// Of the scenes where the player walks by taps along one line.
    FIELD(PointClickHorizontal2D::BoundaryType, boundaryType, PointClickHorizontal2D::BoundaryType::Original);
    FIELD(bool, canvasPlaneDistanceUpdateEnabled, true);

    /// The pipeline's renderers, by their numbers.
    struct RendererIndex {
        static constexpr int Default = 0, Empty = 1, UI = 2, SafeArea = 3;
    };

    void RefreshRenderTexture();
    void ReleaseTextureIfNeeded();
    void RefreshOuterDesign();

    void onCreated() override { RefreshRenderTexture(); }
    void onEnabled() override { startRoutine(LoadAsync()); }
    void onDisabled() override;
    void onDestroyed() override { ReleaseTextureIfNeeded(); }
    void onFrame() override;
    void onAfterFrame() override;

private:
    Engine::Routine LoadAsync();
    void OnVariableChange(Vek::GVar* variable);
    void MakeObjects();
    Engine::Camera& MakeCamera(const char* name, float z);
    Engine::RawImage& MakeImage(const char* name);
    void CloneMainCamera(Engine::Camera& main);
    void ClearForPlainCameras();
    void PlaceScreens(const SafeAreaFillerFeature& feature);
    void RedirectCameras(const Engine::Camera* main);

    std::unique_ptr<Engine::RenderTexture> mainRt, uiRt;
    Engine::Ref<Engine::Camera> clonedMainCamera, uiBaseCamera, uiCamera, fillerCamera;
    Engine::Ref<Engine::Canvas> fillerCanvas;
    Engine::Ref<Engine::RawImage> mainImage, uiImage;
    std::vector<Engine::Ref<CameraHolder>> cameraHolders;
    std::vector<Engine::Camera*> cameras;  // while it goes through them; keeps its memory
    CanvasHolders canvasHolders;
};

}
