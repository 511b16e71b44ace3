#include "game/speech/SpeechPlace.h"

#include "engine/ui/Canvas.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/AutoCorrectUIDimensions.h"

using namespace Engine;

bool SpeechPlace::Take(RectTransform& box) {
    if (!present || !present->isActive()) return false;
    const Canvas *from = Canvas::around(&present->object()), *to = Canvas::around(&box.object());
    const Vek::Menu* menu = Vek::KickStarter::playerMenus().GetMenuWithCanvas(from);
    if (!menu || !menu->IsEnabled() || !to) return false;
    // Both canvases cover the screen, each in its own units.
    const auto& screen = rectOf(*from);
    const auto partOf = [&screen, all = screen.rect()](Vector3 corner) {
        return (Vector2(screen.toLocal(corner)) - Vector2(all.x, all.y)) / Vector2(all.width, all.height);
    };
    const auto corners = rectOf(*present).worldCorners();
    if (auto* area = to->get<Vek::AutoCorrectUIDimensions>()) area->updatePosition = false;
    box.setAnchors(partOf(corners[0]), partOf(corners[2]));
    box.setSizeDelta({0, 0});
    box.setAnchoredPosition({0, 0});
    return true;
}
