/*
 * Brightens the sign gradually once the line is read or paused, and otherwise resets it to faint
 * at once.
 */
#include "game/speech/NextSign.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/Present.h"
#include "vekworks/speech/Speech.h"

void NextSign::onEnabled() {
    if (auto* group = get<Engine::CanvasGroup>()) group->alpha = faintAlpha;
}

void NextSign::onFrame() {
    auto* group = get<Engine::CanvasGroup>();
    const Vek::Speech* line = Vek::Present::speech();
    if (!group || !line || line->isBackground) return;
    // With fadeTime 0.1, a frame of 0.02 s adds 0.2. The minimum prevents division by zero.
    const float step = Engine::Time::unscaledDelta() / std::max(fadeTime, 0.01f);
    group->alpha = line->IsRead() || line->IsPaused() ? std::min(group->alpha + step, 1.0f) : faintAlpha;
}
