#pragma once
#include "engine/ui/Image.h"

/// Keeps the aspect ratio of its rectangle: that of a texture, or 16:9.
class FixedAspectRatio : public Engine::Component {
public:
    COMPONENT(FixedAspectRatio)
    using NeedsTransform = Engine::RectTransform;
    FIELD(Engine::Ref<Engine::RawImage>, rawImage);
    FIELD(float, aspectRatio, 1.7777778f);
    void onStart() override;
    void onFrame() override;
};
