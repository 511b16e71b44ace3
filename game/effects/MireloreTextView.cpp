#include "game/effects/MireloreTextView.h"

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/options/Options.h"

using namespace Engine;

void MireloreTextView::TextView() {
    auto* group = get<CanvasGroup>();
    if (!group || Vek::Options::GetLanguage() == 0) return;
    fadeTo(*group, 1, 0.3f).boundTo(this).onEnd([this] {
        callAfter(4, this, [this] {
            if (auto* group = get<CanvasGroup>()) fadeTo(*group, 0, 0.3f);
        }).unscaled();
    });
}

void MireloreTextView::TextViewAll() {
    auto* group = get<CanvasGroup>();
    if (group && Vek::Options::GetLanguage() != 0) fadeTo(*group, 1, 0.3f);
}
