#include "vekworks/menu/PausePicture.h"

#include <algorithm>

#include "engine/picture/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Vek {

void PausePicture::Update(bool isPaused, const Engine::Component& owner) {
    constexpr float step = 0.1f;  // per frame
    alpha = std::clamp(alpha + (isPaused ? step : -step), 0.0f, 1.0f);
    if (!image) {
        if (!texture || alpha <= 0) return;
        Engine::SceneObject& canvas = Engine::SceneObject::make("PauseTexture", &owner.object());
        canvas.add<Engine::Canvas>().sortingOrder = -1000;
        image = &Engine::SceneObject::make("Picture", &canvas).add<Engine::RawImage>();
        image->catchesPointer = false;
        image->rectTransform().setAnchors({0, 0}, {1, 1});
        image->rectTransform().setSizeDelta({0, 0});
    }
    image->texture = texture;
    image->colour.a = alpha;
    image->setEnabled(texture && alpha > 0);
}

}
