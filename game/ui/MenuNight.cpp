/*
 * Gives a dark layer the alpha of its menu, but holds the greatest one seen during a crossfade.
 * This is kept outside the objects, so that the next menu's layer can take it over.
 */
#include "game/ui/MenuNight.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "game/effects/TalkBlur.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/PlayerMenus.h"

namespace {

float kept = 0;  // the darkness left by the previous menu
int64_t keptIn = 0;

}

void MenuNight::onAfterFrame() {
    auto* own = get<Engine::CanvasGroup>();
    const auto* menu = object().parent() ? object().parent()->getAbove<Engine::CanvasGroup>() : nullptr;
    if (!own || !menu) return;
    const int64_t frame = Engine::Time::frame();
    // A gap of more than two frames drops the old darkness: noted in frame 100, it still counts in
    // 102 but not in 103.
    if (std::exchange(keptIn, frame) < frame - 2) kept = 0;
    if (Vek::KickStarter::playerMenus().IsCrossfading())
        kept = std::max(kept, menu->alpha);
    else if (menu->alpha >= 1)
        kept = 0;
    // With 1 kept, a new menu at 0.3 is still fully dark behind.
    own->alpha = std::max(kept, menu->alpha);
    const auto* dark = get<Engine::Graphic>();
    if (dark && dark->colour.a < 1) TalkBlur::Cover(own->alpha);  // else nothing is seen of the room
}

void MenuNight::onPointerClick(Engine::PointerEvent& /*event*/) {
    if (closeButton) closeButton->click();
}
