#include "game/effects/MireloreEffect.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void MireloreEffect::ViewName() {
    if (!ostra_name) return;
    Transform& name = ostra_name->transform();
    name.setLocalScale(Vector3(0));
    fadeTo(*ostra_name, 1, 0.1f).boundTo(this).onEnd([this, &name] {
        Sequence()
            .append(scaleTo(name, 1, 1.5f).ease(Ease::Linear))
            .join(spinTo(name, {0, 0, 360}, 1.5f))
            .wait(1)
            .boundTo(this)
            .onEnd([this] { ViewPicture(); });
    });
}

void MireloreEffect::ViewPicture() {
    if (!ostra_name_img) return;
    Transform& picture = ostra_name_img->transform();
    picture.setLocalScale(Vector3(0));
    fadeTo(*ostra_name_img, 1, 0.1f).onEnd([&picture] { scaleTo(picture, 1, 1.5f).ease(Ease::OutBack); });
}
