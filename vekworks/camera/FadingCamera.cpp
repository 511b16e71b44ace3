/*
 * Covers the picture with a colour, a texture or a screenshot, whose opacity is `alpha`. FadeIn
 * and FadeOut set up the timed fade, UpdateFade copies its progress into `alpha`, and
 * DrawCameraFade decides what is drawn. A crossfade is a fade-in that shows a screenshot of the
 * old camera's picture over the new camera. The screenshots are shared pointers, while
 * tempFadeTexture merely refers to a texture, so the two have to be changed in the right order.
 */
#include "vekworks/camera/FadingCamera.h"

#include "engine/picture/Immediate.h"
#include "engine/picture/Picture.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Curve;
using Engine::Texture;

void FadingCamera::onDestroyed() {
    crossfadeTexture.reset();
    overlayTexture.reset();
}

// ---- Fading

void FadingCamera::FadeIn(float duration, bool forceCompleteTransition, CameraFadePauseBehaviour pauseBehaviour,
                          const Curve& curve) {
    // This sets `alpha` to 0 if a crossfade was showing, so a fade-in that continues from the
    // current opacity then finishes at once.
    DropCrossfade();
    AssignFadeTexture();
    if (duration > 0 && forceCompleteTransition) {
        alpha = 1;
        fade.Start(FadeType::fadeIn, duration, duration, pauseBehaviour, curve);
    } else if (duration > 0 && alpha > 0) {
        // Passes the time that is left as well: at an `alpha` of 0.25, a fade of 2 seconds needs
        // 0.5 seconds more.
        fade.Start(FadeType::fadeIn, duration, alpha * duration, pauseBehaviour, {});
    } else {
        alpha = 0;
        fade.Stop();
        ReleaseFadeTexture();
    }
}

void FadingCamera::FadeOut(float duration, bool forceCompleteTransition, CameraFadePauseBehaviour pauseBehaviour,
                           const Curve& curve) {
    DropCrossfade();
    AssignFadeTexture();
    // Not 0, so that DrawCameraFade already draws the cover before the first UpdateFade.
    constexpr float firstAlpha = 0.01f;
    if (duration > 0 && forceCompleteTransition) {
        alpha = firstAlpha;
        fade.Start(FadeType::fadeOut, duration, duration, pauseBehaviour, curve);
    } else if (duration > 0 && alpha < 1) {
        if (alpha <= 0) alpha = firstAlpha;
        fade.Start(FadeType::fadeOut, duration, (1 - alpha) * duration, pauseBehaviour, {});
    } else {
        alpha = 1;
        fade.Stop();
    }
}

void FadingCamera::FadeOut(float duration, Texture* tempTex, bool forceCompleteTransition,
                           CameraFadePauseBehaviour pauseBehaviour, const Curve& curve) {
    // Null keeps the texture that is in use, whereas SetFadeTexture would reset it.
    if (tempTex) SetFadeTexture(tempTex);
    FadeOut(duration, forceCompleteTransition, pauseBehaviour, curve);
}

bool FadingCamera::isFading() const {
    // A fade that has reached its final opacity no longer counts, even if it hasn't been stopped
    // yet.
    return fade.IsRunning() && alpha != fade.LastAlpha();
}

void FadingCamera::UpdateFade() {
    // Counts down before the check: with 2 frames, the first call leaves 1 and the fade waits, and
    // the second leaves 0 and the fade moves on.
    if (overlayFrames > 0) --overlayFrames;
    if (!fade.IsRunning() || IsShowingForcedOverlay()) return;
    fade.Update();
    if (fade.IsRunning())
        alpha = fade.Alpha();
    else
        EndFade();
}

/// A crossfade that is about to begin still does.
void FadingCamera::EndFade() {
    // Must come before `alpha` is set, because it may reset it to 0.
    DropCrossfade();
    alpha = fade.LastAlpha();
    fade.Stop();
}

// ---- Fade texture

void FadingCamera::AssignFadeTexture() {
    if (overlayTexture.get() != tempFadeTexture) overlayTexture.reset();
}

void FadingCamera::SetFadeTexture(Texture* tempTex) {
    // Must be set first, because AssignFadeTexture compares the screenshot with it to decide
    // whether to release it.
    tempFadeTexture = tempTex;
    AssignFadeTexture();
}

void FadingCamera::CoverWith(Screenshot lastPicture) {
    // A null picture drops the old screenshot but leaves the fade texture alone.
    overlayTexture = std::move(lastPicture);
    if (overlayTexture) SetFadeTexture(overlayTexture.get());
}

void FadingCamera::SetDefaultFadeTexture(Texture* newTexture) {
    if (newTexture) fadeTexture = newTexture;
}

void FadingCamera::SetTimelineFadeOverride(Texture* texture, float weight) {
    // The pointer serves as the flag, so a null texture turns the override off.
    timelineFadeOverride = texture;
    timelineFadeTexture = texture;
    timelineFadeWeight = weight;
}

// ---- Screenshots

namespace {

/// Converts stored sRGB colours to linear values.
Texture* inLinearColours(const Texture& picture) {
    Engine::Bitmap bitmap = picture.read();
    for (size_t i = 0; i < bitmap.pixels.size(); ++i) {
        if (i % 4 == 3) continue;  // opacity
        const float stored = float(bitmap.pixels[i]) / 255;
        // The sRGB curve is linear near black and a power above it. A stored 188 becomes 128,
        // about half the light.
        const float light = stored <= 0.04045f ? stored / 12.92f : std::pow((stored + 0.055f) / 1.055f, 2.4f);
        bitmap.pixels[i] = uint8_t(std::lround(light * 255));
    }
    return new Texture(std::move(bitmap));
}

}

/// Captures exactly the area that fades cover.
FadingCamera::Screenshot FadingCamera::TakeScreenshot() const {
    // FadeArea measures from the upper left but captures from the lower left, so the rectangle is
    // flipped.
    return TakeScreenshot(PlayableArea::Inverted(FadeArea()));
}

FadingCamera::Screenshot FadingCamera::TakeScreenshot(Engine::Rect area) const {
    // Textures must go back through the engine's destroy, so the shared pointer gets that as its
    // deleter. If the colours are converted, the unconverted capture is released on return.
    const auto keep = [](Texture* texture) { return Screenshot(texture, [](Texture* t) { Engine::destroy(t); }); };
    Screenshot shot = keep(Engine::Picture::capture(area));
    return KickStarter::settingsManager().linearColorTextures ? keep(inLinearColours(*shot)) : shot;
}

void FadingCamera::TakeOverlayScreenshot() {
    // The capture comes first, so that it shows what is on the screen now. tempFadeTexture must
    // point to it before FadeOut, which would otherwise release it. The scene changer gets a share
    // of the picture, so it outlives this camera. A duration of 0 covers the scene at once.
    overlayTexture = TakeScreenshot();
    tempFadeTexture = overlayTexture.get();
    KickStarter::sceneChanger().SetTransitionTexture(overlayTexture);
    FadeOut(0);
}

void FadingCamera::Crossfade(float duration, _Camera* linkedCamera, const Curve& curve) {
    // Replaces a crossfade that is still waiting for the end of the frame, so the latest request
    // wins.
    stopRoutines("StartCrossfade");
    crossfadeCamera = linkedCamera;
    startRoutine(StartCrossfade(duration, curve), "StartCrossfade");
}

Engine::Routine FadingCamera::StartCrossfade(float duration, Curve curve) {
    // By then the old camera's picture is complete and can be captured before the cut.
    co_await Engine::endOfFrame();
    const Screenshot present = TakeScreenshot();
    CutTo(std::exchange(crossfadeCamera, nullptr));
    FadeIn(duration, true, CameraFadePauseBehaviour::Cancel, curve);
    // Assigned last, because FadeIn drops whatever crossfade texture it finds.
    crossfadeTexture = present;
}

void FadingCamera::EndCrossfade() {
    // Remembers the target before StopCrossfade clears it. If the crossfade has already begun,
    // this is null and no cut is needed.
    _Camera* camera = std::exchange(crossfadeCamera, nullptr);
    StopCrossfade();
    if (camera) CutTo(camera);
    FadeIn(0);
}

void FadingCamera::CallOffCrossfade() {
    stopRoutines("StartCrossfade");
    crossfadeCamera = nullptr;
}

void FadingCamera::StopCrossfade() {
    CallOffCrossfade();
    DropCrossfade();
}

/// Ends the crossfade, so that the next fade doesn't mix with it.
void FadingCamera::DropCrossfade() {
    // Returns without a crossfade picture, so that an ordinary fade keeps its opacity and goes on.
    if (!std::exchange(crossfadeTexture, nullptr)) return;
    alpha = 0;
    fade.Stop();
}

// ---- Drawing

Engine::Rect FadingCamera::FadeArea() const {
    if (KickStarter::settingsManager().fadeFillArea != FadeFillArea::PlayableArea)
        return {0, 0, float(VekScreen::width()), float(VekScreen::height())};
    return PlayableArea::Inverted(playableArea.Area());
}

void FadingCamera::DrawCameraFade() {
    if (antiFadeByError) return;
    // The first case that applies wins: a timeline's fade hides the forced overlay, which in turn
    // hides the normal fade. The texture is released once the scene is clear and no fade is
    // running.
    if (timelineFadeOverride) {
        if (timelineFadeTexture) Cover(timelineFadeTexture, timelineFadeWeight);
    } else if (IsShowingForcedOverlay() && renderFading) {
        Cover(GetFadeTexture(), 1);
    } else if (alpha > 0) {
        DrawFade();
    } else if (!fade.IsRunning() && tempFadeTexture) {
        ReleaseFadeTexture();
    }
}

void FadingCamera::DrawFade() {
    // Copies, because a cancelled fade is still drawn in this frame.
    const float opacity = alpha;
    const Texture* texture = GetFadeTexture();
    const Screenshot crossfaded = crossfadeTexture;
    if (KickStarter::stateHandler().IsPaused()) {
        if (fade.PauseBehaviour() == CameraFadePauseBehaviour::Hide) return;
        if (fade.PauseBehaviour() == CameraFadePauseBehaviour::Cancel) FadeIn(0);
    }
    // A crossfade is drawn even if renderFading is off; other fades aren't.
    if (crossfaded)
        Cover(crossfaded.get(), opacity);
    else if (renderFading)
        Cover(texture, opacity);
}

/// Covers the scene with the texture, or with black if there is none.
void FadingCamera::Cover(const Texture* texture, float opacity) const {
    if (texture)
        Engine::Immediate::picture(FadeArea(), *texture, {1, 1, 1, opacity});
    else
        Engine::Immediate::fill(FadeArea(), {0, 0, 0, opacity});
}

}
