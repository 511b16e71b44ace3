#include "game/speech/SpeechPlace.h"

#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/AutoCorrectUIDimensions.h"

using namespace Engine;

namespace {

/// The one on the frontmost of the open menus; null if none of them has one.
const SpeechPlace* present() {
    const SpeechPlace* found = nullptr;
    for (const SpeechPlace* place : Scenes::findAll<SpeechPlace>()) {
        const Canvas* canvas = Canvas::around(&place->object());
        const Vek::Menu* menu = Vek::KickStarter::playerMenus().GetMenuWithCanvas(canvas);
        const bool isOpen = menu && menu->IsEnabled();
        if (isOpen && (!found || canvas->sortingOrder >= Canvas::around(&found->object())->sortingOrder))
            found = place;
    }
    return found;
}

}

bool SpeechPlace::Take(RectTransform& box) {
    const SpeechPlace* place = present();
    const Canvas* to = Canvas::around(&box.object());
    if (!place || !to) return false;
    // Both canvases cover the screen, each in its own units.
    const auto& screen = rectOf(*Canvas::around(&place->object()));
    const auto partOf = [&screen, all = screen.rect()](Vector3 corner) {
        return (Vector2(screen.toLocal(corner)) - Vector2(all.x, all.y)) / Vector2(all.width, all.height);
    };
    const auto corners = rectOf(*place).worldCorners();
    if (auto* area = to->get<Vek::AutoCorrectUIDimensions>()) area->updatePosition = false;
    box.setAnchors(partOf(corners[0]), partOf(corners[2]));
    box.setSizeDelta({0, 0});
    box.setAnchoredPosition({0, 0});
    return true;
}
