/*
 * Finds icons by their ID and answers what follows from them: a label, or the action list for an
 * icon that a hotspot has no interaction for. Icons and unhandled interactions are two lists
 * matched by position, so reordering one means reordering the other.
 */
#include "vekworks/managers/CursorManager.h"

#include "engine/platform/Screen.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

CursorIcon* CursorManager::GetCursorIconFromID(int iconID) {
    return firstWith(cursorIcons, iconID, &CursorIcon::id);
}

std::string CursorManager::GetLabelFromID(int iconID, int languageNumber) {
    CursorIcon* icon = GetCursorIconFromID(iconID);
    return icon ? icon->GetLabel(languageNumber) : "";
}

/// Only relevant if the player chooses an icon first, which the hotspot may then have no interaction for.
bool CursorManager::AllowUnhandledIcons() const {
    return KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot;
}

ActionListAsset* CursorManager::GetUnhandledInteraction(int iconID) const {
    if (!AllowUnhandledIcons()) return nullptr;
    // The list of interactions may be shorter than that of the icons. An icon beyond its end gets
    // null, like an unknown ID.
    for (size_t i = 0; i < std::min(cursorIcons.size(), unhandledCursorInteractions.size()); ++i)
        if (cursorIcons[i].id == iconID) return unhandledCursorInteractions[i];
    return nullptr;
}

TextStyle CursorManager::GetDisplayCountStyle() const {
    constexpr float partOfCursor = 0.4f;
    // With the default cursor size of 0.06 and a screen 1920 wide, the size is 0.4 * 0.06 * 1920,
    // about 46.
    return {.size = partOfCursor * inventoryCursorSize * float(Engine::Screen::width()), .colour = {1, 1, 1, 1}};
}

}
