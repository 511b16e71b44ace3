/*
 * Shows the cursor as a UI image that follows the pointer. A listener on the cursor event supplies
 * the texture and the visibility, while a step in each frame hands the icon, the item and the
 * click to the animator and then moves the image. Switching the component on also fetches the
 * present texture once, so that the image doesn't have to wait for the next event.
 */
#include "vekworks/input/CanvasCursor.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

void CanvasCursor::onEnabled() {
    hear(EventManager::OnSetHardwareCursor, &CanvasCursor::OnSetHardwareCursor);
    if (Engine::Canvas* canvas = get<Engine::Canvas>()) canvas->sortingOrder = 100;
    const PlayerCursor* cursor = KickStarter::playerCursor();
    OnSetHardwareCursor(cursor ? cursor->GetCurrentCursorTexture() : nullptr, {0, 0});
}

// With an animator and a visibility parameter, a null texture only clears that parameter. The
// image keeps its old picture, so that a fade-out still has something to show. Without them the
// null is copied to the image, which the last line then switches off.
void CanvasCursor::OnSetHardwareCursor(Engine::Texture* texture, Engine::Vector2 /*clickOffset*/) {
    const bool fades = _animator && !cursorVisibilityParameter.empty();
    if (fades) _animator->setBool(cursorVisibilityParameter, texture);
    if (!rawImageToControl) return;
    if (texture || !fades) {
        rawImageToControl->texture = texture;
        if (texture && updateImageNativeSize) rawImageToControl->setNativeSize();
    }
    rawImageToControl->setEnabled(rawImageToControl->texture);
}

void CanvasCursor::onFrame() {
    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    if (_animator) {
        const PlayerCursor* cursor = KickStarter::playerCursor();
        const InvInstance* item = Present::inHand();
        if (!cursorIDParameter.empty())
            _animator->setInt(cursorIDParameter, cursor ? cursor->GetSelectedCursorID() : -1);
        if (!inventoryIDParameter.empty()) _animator->setInt(inventoryIDParameter, item ? item->ItemID() : -1);
        if (!clickParameter.empty() && input->InputGetMouseButtonDown(0)) _animator->setTrigger(clickParameter);
    }
    const Engine::Canvas* canvas = Engine::Canvas::around(&object());
    if (!rectTransformToPosition || !canvas) return;
    // Dividing by the scale factor turns pixels into canvas units. On a screen of 1920 x 1080 with
    // a factor of 2, a pointer at (1160, 540) gives (100, 0).
    const Engine::Vector2 centre{float(VekScreen::width()) / 2, float(VekScreen::height()) / 2};
    rectTransformToPosition->setAnchoredPosition((input->GetMousePosition() - centre) / canvas->scaleFactor());
}

}
