#pragma once
#include "engine/core/Curve.h"
#include "engine/picture/Texture.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class VideoClip;
class VideoPlayer;
}

namespace Vek {

ENUMERATION(BackgroundImageSource, Texture, VideoClip)

/// An image or video that fills the background of a scene. The game camera that it belongs to turns it on.
class BackgroundImage : public Registered<BackgroundImage> {
public:
    COMPONENT(BackgroundImage)

    FIELD(BackgroundImageSource, backgroundImageSource, BackgroundImageSource::Texture);
    FIELD(Engine::Ref<Engine::VideoClip>, backgroundVideo);
    FIELD(Engine::Ref<Engine::Texture>, backgroundTexture);

    void TurnOn();
    void TurnOff();
    void TurnOnUI();  // without changing its layer
    void TurnOffUI();
    void SetImage(Engine::Texture* texture) { backgroundTexture = texture; }    // shown from the next TurnOn
    void SetBackgroundTexture(Engine::Texture* texture) { SetImage(texture); }  // the same
    void Shake(float intensity, float duration, const Engine::Curve& curve = {});
    void CancelVideoPlayback();

    void onCreated() override;

private:
    void PrepareVideo();
    Engine::Routine PlayVideo();
    Engine::Routine ShakeFor(float intensity, float duration, Engine::Curve curve);

    Engine::Ref<Engine::VideoPlayer> videoPlayer;
};

}
