#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Vek {

/// The canvas that displays all background images.
class BackgroundImageUI : public Engine::Component {
public:
    COMPONENT(BackgroundImageUI)

    FIELD(Engine::Ref<Engine::Canvas>, canvas);
    FIELD(Engine::Ref<Engine::RawImage>, rawImage);
    FIELD(Engine::Ref<Engine::Texture>, emptyTexture);

    static constexpr float distance = 0.015f;  // of the canvas from the background camera

    /// The existing instance, otherwise one created from the resource of the same name. Null if that doesn't exist.
    static BackgroundImageUI* Instance();

    void SetTexture(Engine::Texture* texture);
    /// Does nothing if a different texture is shown. Null clears any texture.
    void ClearTexture(Engine::Texture* texture);
    void SetShakeIntensity(float intensity);
    void CorrectLayer() { PutOnLayer(*this); }
    /// Moves the component's object to the layer that the background camera renders. The layer must exist.
    static void PutOnLayer(Engine::Component& shown);

private:
    void AssignCamera();
    void Show(Engine::Texture* texture);
};

}
