#include "game/effects/MireloreTextView.h"

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/options/Options.h"

using namespace Engine;

void MireloreTextView::TextView() {
    Show(true);
}

void MireloreTextView::TextViewAll() {
    Show(false);
}

void MireloreTextView::Show(bool hidesAgain) {
    auto* group = get<CanvasGroup>();
    if (!group || Vek::Options::GetLanguage() == 0) return;
    showing.stop();
    const Tween fade = fadeTo(*group, 1, 0.3f);
    if (hidesAgain) showing = Tasks::start(HideAfter(fade), this);
}

Routine MireloreTextView::HideAfter(Tween fade) {
    co_await fade;
    co_await realSeconds(4);
    if (auto* group = get<CanvasGroup>()) fadeTo(*group, 0, 0.3f);
}
