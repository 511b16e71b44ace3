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

/// A camera whose picture can be covered: by fades, or by what was seen before. What it shows is the main camera's.
class FadingCamera : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::Texture>, fadeTexture);  // of bars too
    FIELD(bool, renderFading, true);

    float alpha = 0;               // 1 when nothing is to be seen of the scene
    int overlayFrames = 0;         // the picture stays covered for so many, and fades wait
    bool antiFadeByError = false;  // an error has to be seen, whatever fades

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
    void EndFade();
    float GetFadeAlpha() const { return alpha; }
    void ForceOverlayForFrames(int frames) { overlayFrames = frames; }
    bool IsShowingForcedOverlay() const { return overlayFrames > 0; }

    // ---- What it fades to

    Engine::Texture* GetFadeTexture() const { return tempFadeTexture ? tempFadeTexture : fadeTexture; }
    /// For the fades to come, until it is no longer seen; none for the default one.
    void SetFadeTexture(Engine::Texture* tempTex);
    void SetDefaultFadeTexture(Engine::Texture* newTexture);
    void ReleaseFadeTexture() { SetFadeTexture(nullptr); }
    /// Lets go of the last scene's picture once others are faded to.
    void AssignFadeTexture();

    // ---- Pictures of what was seen before

    /// The present picture fades away over another camera's view.
    void Crossfade(float duration, _Camera* linkedCamera, const Engine::Curve& curve = {});
    bool IsCrossfading() const { return crossfadeTexture || crossfadeCamera; }
    void EndCrossfade();
    void StopCrossfade();
    /// Covers the scene with its own last picture, which goes along into the next one. At the end of a frame.
    void TakeOverlayScreenshot();
    bool IsCoveredByLastScene() const { return overlayTexture && overlayTexture.get() == tempFadeTexture; }
    /// Of a part of the screen, in pixels from the lower left. At the end of a frame.
    std::shared_ptr<Engine::Texture> TakeScreenshot(Engine::Rect area) const;

    // ---- Fades that a timeline leads

    void SetTimelineFadeOverride(Engine::Texture* texture, float weight);
    void ReleaseTimelineFadeOverride() { timelineFadeOverride = false; }
    bool timelineFadeOverride = false;

    void DrawCameraFade();

    void onDestroyed() override;

protected:
    using Screenshot = std::shared_ptr<Engine::Texture>;

    void UpdateFade();
    /// The last scene's picture covers this one until it fades in.
    void CoverWith(Screenshot lastPicture);
    virtual void CutTo(_Camera* newCamera) = 0;

    PlayableArea playableArea;

private:
    void DropCrossfade();
    Engine::Rect FadeArea() const;      // from the upper left
    Screenshot TakeScreenshot() const;  // of what fades cover
    Engine::Routine StartCrossfade(float duration, Engine::Curve curve);

    ScreenFade fade;
    Engine::Ref<Engine::Texture> tempFadeTexture, timelineFadeTexture;
    float timelineFadeWeight = 0;
    Screenshot overlayTexture, crossfadeTexture;
    Engine::Ref<_Camera> crossfadeCamera;  // that it is about to begin with
};

}
