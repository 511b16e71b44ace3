#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Vek {

/// The canvas that all background images share.
class BackgroundImageUI : public Engine::Component {
public:
    COMPONENT(BackgroundImageUI)

    FIELD(Engine::Ref<Engine::Canvas>, canvas);
    FIELD(Engine::Ref<Engine::RawImage>, rawImage);
    FIELD(Engine::Ref<Engine::Texture>, emptyTexture);

    /// The one there is, else a copy of the resource of its name; none without one.
    static BackgroundImageUI* Instance();

    void SetTexture(Engine::Texture* texture);
    /// Only if it is shown now; none for whatever is.
    void ClearTexture(Engine::Texture* texture);
    void SetShakeIntensity(float intensity);
    void CorrectLayer() { PutOnLayer(*this); }
    /// The object of this component, where the background camera sees it. That layer must exist.
    static void PutOnLayer(Engine::Component& shown);

private:
    void AssignCamera();
    void Show(Engine::Texture* texture);
};

}
