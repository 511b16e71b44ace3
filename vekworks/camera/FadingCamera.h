#pragma once
#include <memory>

#include "engine/scene/Component.h"
#include "vekworks/camera/PlayableArea.h"
#include "vekworks/camera/ScreenFade.h"

namespace Engine {
class Texture;
}

namespace Vek {

class _Camera;

/// The part of the main camera that covers the picture: with fades, or with a screenshot of an earlier picture.
class FadingCamera : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::Texture>, fadeTexture);  // default; also drawn as borders around the playable area
    FIELD(bool, renderFading, true);

    float alpha = 0;               // 1 hides the scene completely
    int overlayFrames = 0;         // frames for which the screen stays covered and fades wait
    bool antiFadeByError = false;  // turns fades off so that an error message is visible

    /// FadeIn shows the scene, FadeOut hides it. Without `forceCompleteTransition`, a fade starts from the current
    /// opacity, takes accordingly less time and ignores `curve`.
    virtual void FadeIn(float duration, bool forceCompleteTransition = true,
                        CameraFadePauseBehaviour pauseBehaviour = CameraFadePauseBehaviour::Cancel,
                        const Engine::Curve& curve = {});
    virtual void FadeOut(float duration, bool forceCompleteTransition = true,
                         CameraFadePauseBehaviour pauseBehaviour = CameraFadePauseBehaviour::Cancel,
                         const Engine::Curve& curve = {});
    void FadeOut(float duration, Engine::Texture* tempTex, bool forceCompleteTransition = true,
                 CameraFadePauseBehaviour pauseBehaviour = CameraFadePauseBehaviour::Cancel,
                 const Engine::Curve& curve = {});
    virtual bool isFading() const;
    void EndFade();  // jumps to its end
    float GetFadeAlpha() const { return alpha; }
    void ForceOverlayForFrames(int frames) { overlayFrames = frames; }
    bool IsShowingForcedOverlay() const { return overlayFrames > 0; }

    // ---- Fade texture

    Engine::Texture* GetFadeTexture() const { return tempFadeTexture ? tempFadeTexture : fadeTexture; }
    /// Sets the texture for the next fades. It is reset when the screen is clear again; null resets it now.
    void SetFadeTexture(Engine::Texture* tempTex);
    void SetDefaultFadeTexture(Engine::Texture* newTexture);
    void ReleaseFadeTexture() { SetFadeTexture(nullptr); }
    /// Releases the last scene's screenshot if it is no longer the fade texture.
    void AssignFadeTexture();

    // ---- Screenshots of earlier pictures

    /// Cuts to another camera while the current picture fades away.
    void Crossfade(float duration, _Camera* linkedCamera, const Engine::Curve& curve = {});
    bool IsCrossfading() const { return crossfadeTexture || crossfadeCamera; }
    void EndCrossfade();   // shows the new camera at once
    void StopCrossfade();  // stays with the camera that is active now
    /// Covers the scene with a screenshot of itself, which also covers the start of the next scene. Call it at the
    /// end of a frame.
    void TakeOverlayScreenshot();
    bool IsCoveredByLastScene() const { return overlayTexture && overlayTexture.get() == tempFadeTexture; }
    /// Takes a screenshot of part of the screen, in pixels from the lower left. Call it at the end of a frame.
    std::shared_ptr<Engine::Texture> TakeScreenshot(Engine::Rect area) const;

    // ---- Fades controlled by a timeline

    void SetTimelineFadeOverride(Engine::Texture* texture, float weight);
    void ReleaseTimelineFadeOverride() { timelineFadeOverride = false; }
    bool timelineFadeOverride = false;

    void DrawCameraFade();
    Engine::Rect FadeArea() const;  // what fades cover, measured from the upper left

    void onDestroyed() override;

protected:
    using Screenshot = std::shared_ptr<Engine::Texture>;

    void UpdateFade();
    /// A crossfade that hasn't begun gives way to a later switch.
    void CallOffCrossfade();
    /// Covers the scene with the last scene's picture until it fades in.
    void CoverWith(Screenshot lastPicture);
    virtual void CutTo(_Camera* newCamera) = 0;

    PlayableArea playableArea;

private:
    void DrawFade();
    void Cover(const Engine::Texture* texture, float opacity) const;
    void DropCrossfade();
    Screenshot TakeScreenshot() const;  // of the area covered by fades
    Engine::Routine StartCrossfade(float duration, Engine::Curve curve);

    ScreenFade fade;
    Engine::Ref<Engine::Texture> tempFadeTexture, timelineFadeTexture;
    float timelineFadeWeight = 0;
    Screenshot overlayTexture, crossfadeTexture;
    Engine::Ref<_Camera> crossfadeCamera;  // target of the crossfade that is about to begin
};

}
