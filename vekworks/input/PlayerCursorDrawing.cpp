// Shows what CursorChoice has chosen.
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/input/Cursor.h"
#include "engine/picture/Immediate.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/CursorChoice.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/CursorIcon.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Texture;
using Engine::Vector2;

namespace {

CursorRendering rendering() {
    return KickStarter::cursorManager().cursorRendering;
}

}

// Hiding has two strengths. With showCursor off, the picture is cleared in every rendering mode. A
// locked cursor that the settings hide is cleared in UIImage mode, while in the other modes the
// active icons and currentCursorTexture keep their values until the cursor is shown again.
void PlayerCursor::DrawCursor() {
    const PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    const bool isLockedAway = input->IsCursorLocked() && KickStarter::settingsManager().hideLockedCursor;
    if (!showCursor || isLockedAway) {
        canShowHardwareCursor = false;
        if (!showCursor || rendering() == CursorRendering::UIImage) Show({});
        return;
    }
    // Must come before the choice, so that the selection and the picture are worked out after the
    // item has been put away.
    PutAwayCycledItem();
    setSelectedCursor(CursorChoice::selection());
    const CursorPicture picture = CursorChoice::picture();
    canShowHardwareCursor = !picture.replacesPointer;
    Show(picture);
    if (rendering() == CursorRendering::Software && Present::inHand())
        KickStarter::runtimeInventory().DrawSelectedInventoryCount();
}

/// An item that was selected by cycling through a hotspot's interactions is put away once the pointer has left that.
void PlayerCursor::PutAwayCycledItem() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isCycled =
        settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        settings.cycleInventoryCursors && interaction && interaction->interactionIndex >= 0;
    // Either a hotspot or something at the pointer is enough to keep the item in hand.
    if (!isCycled || !Present::inHand() || Present::hotspot() || Present::atPointer()) return;
    interaction->ResetInteractionIndex();
    KickStarter::runtimeInventory().SetNull();
}

void PlayerCursor::Show(const CursorPicture& picture) {
    // Icons that are already active are not reset, even if they change places, so their animation
    // runs on. This has to happen before the two fields are overwritten.
    for (CursorIconBase* icon : {picture.icon, picture.lookIcon})
        if (icon && icon != activeIcon && icon != activeLookIcon) icon->Reset();
    activeIcon = picture.icon;
    activeLookIcon = picture.lookIcon;
    // The pulse runs from 0 up to 2 and wraps around: 1.9 plus a step of 0.2 gives 0.1. Without a
    // pulsing picture it returns to 0, so the next one starts from the plain item.
    pulse =
        picture.pulsing
            ? std::fmod(pulse + KickStarter::settingsManager().inventoryPulseSpeed * Engine::Time::delta(), 2.0f)
            : 0;

    if (!picture) {
        // Tell lets a null texture through each time, so this check is what keeps the event from
        // being raised in every frame without a picture.
        if (currentCursorTexture) Tell(nullptr, {0, 0});
    } else if (rendering() == CursorRendering::Software) {
        Draw(picture);
    } else if (picture.icon) {
        Tell(picture.icon->GetAnimatedTexture(picture.isAnimated), picture.icon->clickOffset);
    } else {  // these can only change from one picture to the other
        // A single texture cannot be blended, so the two alternate: the pulsing one shows from 0.5
        // to 1.5, which is half of the cycle.
        Texture* item = pulse < 0.5f || pulse > 1.5f || !picture.pulsing ? picture.item : picture.pulsing;
        Tell(item, item->size() / 2.0f);
    }
}

void PlayerCursor::Draw(const CursorPicture& picture) {
    const Vector2 pointer = KickStarter::playerInput()->GetInvertedMouse();
    const float width = float(VekScreen::width());
    if (picture.lookIcon) {
        // Sizes are fractions of the screen's width. Each icon moves outwards by half its own
        // width, so the pair meets at the pointer: a size of 0.05 on 1000 pixels shifts it by 25.
        // A look icon must therefore come with a main icon.
        picture.icon->Draw(pointer - Vector2(picture.icon->size * width / 2, 0));
        picture.lookIcon->Draw(pointer + Vector2(picture.lookIcon->size * width / 2, 0));
        currentCursorTexture = picture.lookIcon->texture;
    } else if (picture.icon) {
        picture.icon->Draw(pointer, picture.isAnimated);
        currentCursorTexture = picture.icon->texture;
    } else {
        const float side = KickStarter::cursorManager().inventoryCursorSize * width;
        const Engine::Rect place{pointer.x - side / 2, pointer.y - side / 2, side, side};
        Engine::Immediate::picture(place, *picture.item);
        // The opacity rises and falls evenly: 0 at a pulse of 0, 0.5 at 0.5, 1 at 1 and 0.5 again
        // at 1.5.
        if (picture.pulsing)
            Engine::Immediate::picture(place, *picture.pulsing, {1, 1, 1, 1 - std::abs(1 - pulse)});
        currentCursorTexture = picture.pulsing ? picture.pulsing : picture.item;
    }
}

/// For the system's pointer, or for a picture on a canvas.
void PlayerCursor::Tell(Texture* texture, Vector2 clickOffset) {
    // A texture that is already set is not announced again, so an icon's animation causes a call
    // when its frame changes.
    if (currentCursorTexture == texture && texture) return;
    currentCursorTexture = texture;
    if (rendering() == CursorRendering::Hardware) Engine::Cursor::setPicture(texture, clickOffset);
    EventManager::Call_OnSetHardwareCursor(texture, clickOffset);
}

}
