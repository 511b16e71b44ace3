/*
 * Shows a still picture or a film on the canvas that all backgrounds share. TurnOn sets the layer
 * and shows the still at once, then a routine replaces it with the film when that is ready.
 * TurnOff takes back only what this image has put on the canvas. Films and shakes run as named
 * routines, so that each can be stopped by its name.
 */
#include "vekworks/scenery/BackgroundImage.h"

#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scenery/BackgroundImageUI.h"

namespace Vek {

void BackgroundImage::onCreated() {
    PrepareVideo();
}

void BackgroundImage::PrepareVideo() {
    if (backgroundImageSource != BackgroundImageSource::VideoClip) return;
    videoPlayer = get<Engine::VideoPlayer>();
    // A player that the object already has keeps its own loop setting. Only one added here is made
    // to loop.
    if (!videoPlayer) {
        videoPlayer = &object().add<Engine::VideoPlayer>();
        videoPlayer->loops = true;
    }
    videoPlayer->playsOnCreation = false;
    videoPlayer->fillsScreen = false;
    videoPlayer->clip = backgroundVideo;
    videoPlayer->stop();
}

// ---- On and off

void BackgroundImage::TurnOn() {
    BackgroundImageUI::PutOnLayer(*this);
    TurnOnUI();
}

void BackgroundImage::TurnOnUI() {
    if (const BackgroundCamera* camera = BackgroundCamera::Instance(); camera && camera->Camera())
        camera->Camera()->farPlane = BackgroundImageUI::distance + 0.005f;  // nothing behind the canvas is seen
    else
        VekDebug::LogWarning("Cannot find BackgroundCamera", this);
    if (BackgroundImageUI* screen = BackgroundImageUI::Instance()) screen->SetTexture(backgroundTexture);
    if (videoPlayer) startRoutine(PlayVideo(), "video");
}

void BackgroundImage::TurnOff() {
    placeOnLayer(object(), &SettingsManager::deactivatedLayer);
    TurnOffUI();
}

/// Before a film begins, its still picture is shown.
void BackgroundImage::TurnOffUI() {
    // Fetched before the player is stopped, because a stopped player may no longer count as
    // prepared.
    Engine::Texture* film = videoPlayer && videoPlayer->isPrepared() ? videoPlayer->texture() : nullptr;
    CancelVideoPlayback();
    BackgroundImageUI* screen = BackgroundImageUI::Instance();
    if (!screen) return;
    if (film) screen->ClearTexture(film);
    // With a film but no still this is skipped, because passing null would clear any texture, even
    // one that another image has just put there.
    if (backgroundTexture || !videoPlayer) screen->ClearTexture(backgroundTexture);
}

void BackgroundImage::CancelVideoPlayback() {
    if (videoPlayer) videoPlayer->stop();
    stopRoutines("video");
}

Engine::Routine BackgroundImage::PlayVideo() {
    // The canvas can show one film at a time, so those of all other images are stopped first.
    for (BackgroundImage* other : KickStarter::stateHandler().backgroundImages)
        if (other != this) other->CancelVideoPlayback();
    videoPlayer->stop();
    co_await Engine::endOfFrame();
    videoPlayer->prepare();
    while (!videoPlayer->isPrepared()) co_await Engine::nextFrame();
    videoPlayer->play();
    co_await Engine::nextFrame();
    // The canvas is looked up after the waits, as it may have gone in the meantime.
    if (BackgroundImageUI* screen = BackgroundImageUI::Instance()) screen->SetTexture(videoPlayer->texture());
}

// ---- Shaking

void BackgroundImage::Shake(float intensity, float duration, const Engine::Curve& curve) {
    stopRoutines("shake");
    startRoutine(ShakeFor(intensity, duration, curve), "shake");
}

// The curve is taken by value, because the routine outlives the call that passed it.
Engine::Routine BackgroundImage::ShakeFor(float intensity, float duration, Engine::Curve curve) {
    const double start = Engine::Time::now();
    BackgroundImageUI* screen = BackgroundImageUI::Instance();
    for (float now = intensity; screen && now > 0; screen = BackgroundImageUI::Instance()) {
        screen->SetShakeIntensity(Engine::Random::range(0.0f, now) * 0.2f);
        const float part = duration > 0 ? float(Engine::Time::now() - start) / duration : 1;
        const float left = curve.isEmpty() ? 1 - part : curve.at(part);
        // With intensity 1, duration 2 and no curve, 0.5 seconds give part 0.25 and 0.75 here, so
        // the next shake is at most 0.15. The lower limit keeps the loop going if a curve touches
        // zero before the end. A duration of 0 ends it after one pass.
        now = part >= 1 ? 0 : std::max(intensity * left, 0.001f);
        co_await Engine::endOfFrame();
    }
    if (screen) screen->SetShakeIntensity(0);
}

}
