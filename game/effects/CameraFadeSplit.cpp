#include "game/effects/CameraFadeSplit.h"

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "game/common/InPauses.h"

using namespace Engine;

void CameraFadeSplit::ShrinkAndDeactivateCamera() {
    if (auto* rect = get<RectTransform>())
        AlsoInPauses(anchorTo(*rect, {0, 0}, animationDuration).ease(Ease::InOutQuad));
}
