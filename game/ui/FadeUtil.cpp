#include "game/ui/FadeUtil.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/common/InPauses.h"

using namespace Engine;

void FadeUtil::StartFadeCanvasGroup() {
    if (auto* group = TargetObj ? TargetObj->get<CanvasGroup>() : nullptr)
        AlsoInPauses(fadeTo(*group, endValue, duration));
}

void FadeUtil::StartScale() {
    if (target()) AlsoInPauses(scaleTo(*target(), 1.1f, 0.5f).delay(duration).ease(Ease::OutBounce));
}

void FadeUtil::StartScaleTitle() {
    if (target()) AlsoInPauses(scaleTo(*target(), 1.1f, 0.5f).delay(duration).ease(Ease::OutBack, 2));
}
