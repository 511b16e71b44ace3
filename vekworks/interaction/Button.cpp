/*
 * Copies and checks the settings of a hotspot's interaction, and builds its label from a verb and
 * the hotspot's name. The hotspot tells which type the button has, and that decides where the verb
 * comes from.
 */
#include "vekworks/interaction/Button.h"

#include <cmath>

#include "engine/text/Utf.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"

namespace Vek {

void Button::CopyButton(const Button& other) {
    // The assignment below overwrites all fields, so this one is saved first.
    const SelectItemMode own = selectItemMode;
    *this = other;
    selectItemMode = own;
}

bool Button::IsButtonModified() const {
    return interaction || assetFile || customScriptObject || !customScriptFunction.empty() || isDisabled ||
           playerAction != PlayerAction::DoNothing || setProximity || std::abs(proximity - 1) > 1e-5f ||
           faceAfter || isBlocking;
}

std::string Button::GetFullLabel(const Hotspot* hotspot, const InvInstance* invInstance, int languageNumber) const {
    CursorManager& cursors = KickStarter::cursorManager();
    if (!hotspot) return "";
    std::string prefix;
    switch (hotspot->GetButtonInteractionType(this)) {
        case InteractionType::Examine:
            prefix = cursors.GetLabelFromID(cursors.lookCursor_ID, languageNumber);
            break;
        case InteractionType::Use:
            prefix = cursors.GetLabelFromID(iconID, languageNumber);
            break;
        case InteractionType::Inventory:
            // Without a valid item the whole label is empty, not just its prefix.
            if (!InvInstance::IsValid(invInstance)) return "";
            prefix = invInstance->GetHotspotPrefixLabel(languageNumber, true);
            break;
    }
    std::string name = hotspot->GetName(languageNumber);
    // "Door" becomes "door" behind a prefix such as "Use", but keeps its capital if it stands
    // alone.
    if (hotspot->canBeLowerCase && !prefix.empty()) name = Engine::Utf::lowerCase(name);
    return AdvGame::CombineLanguageString(prefix, name, languageNumber);
}

}
