// The name of a hotspot, and the words before it that tell what a click would do.
#include "engine/text/Utf.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/MatchingInvInteractionData.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

std::string Hotspot::GetTranslatableString(int /*index*/) const {
    return hotspotName.empty() ? object().name() : hotspotName;
}

/// Valid until the next call.
const std::string& Hotspot::Name(int languageNumber) const {
    const std::string& name = hotspotName.empty() ? object().name() : hotspotName;
    // A list can give it a name without a line. Its own line still translates the one before.
    if (written && displayLineID == written->lineID && name != written->name) return name;
    const LogContext here(*this);
    return translation.Get(name, displayLineID, languageNumber, Vek_TextType::Hotspot);
}

void Hotspot::SetName(const std::string& newName, int newLineID) {
    // Has to run before `hotspotName` changes, and only for the first renaming; a second one would
    // otherwise record a temporary name as the written one.
    if (!written) written = {GetTranslatableString(0), lineID};
    hotspotName = newName;
    displayLineID = newLineID >= 0 ? newLineID : lineID;
}

std::string Hotspot::GetFullLabel(int languageNumber, int cursorID) {
    std::string label;
    WriteFullLabel(label, languageNumber, cursorID);
    return label;
}

void Hotspot::WriteFullLabel(std::string& label, int languageNumber, int cursorID) {
    // Cleared first, so that the label is empty, and not the old one, if the player can't reach
    // things.
    label.clear();
    if (!Present::canReachThings()) return;
    const std::string prefix = GetLabelPrefix(languageNumber, cursorID);
    label = Name(languageNumber);
    // Only a name that follows a prefix is in the middle of a label. Its tokens are converted
    // before the lower casing, so that their inserted text is lowered too and their own spelling
    // isn't changed.
    if (canBeLowerCase && !prefix.empty())
        label = Engine::Utf::lowerCase(AdvGame::ConvertTokens(label, languageNumber));
    if (!prefix.empty()) label = AdvGame::CombineLanguageString(prefix, label, languageNumber);
    // The prefix can bring tokens as well. The search for a bracket spares ordinary labels the
    // conversion.
    if (label.find('[') != label.npos) label = AdvGame::ConvertTokens(label, languageNumber);
}

namespace {

bool isInteractionMenuOn() {
    return KickStarter::playerMenus().IsInteractionMenuOn();
}

}

std::string Hotspot::GetLabelPrefix(int languageNumber, int cursorID) {
    const bool isContextSensitive =
        KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive;
    const CursorManager& cursors = KickStarter::cursorManager();
    const InvInstance* selected = Present::inHand();
    const Button* firstUse = GetFirstUseButton();

    int cursor = cursorID;
    // A cursorID of 0 or more is taken as given. With -1, a single interaction with icon 3 gives 3
    // even if the player's cursor is on 1; otherwise the selected cursor counts.
    if (cursorID == -1 && IsSingleInteraction() && !selected && !isContextSensitive)
        cursor = firstUse->iconID;
    else if (cursorID < 0)
        cursor = KickStarter::playerCursor() ? KickStarter::playerCursor()->GetSelectedCursorID() : -1;

    // "Walk to" needs a click that does nothing else: no icon, no item, no open menu, and in
    // context-sensitive mode no use button either.
    const bool isWalking = cursorID < 0 && cursor == -1 && !selected && cursors.addWalkPrefix &&
                           !isInteractionMenuOn() && !(isContextSensitive && firstUse);
    if (isWalking) return cursors.walkPrefix.GetLabel(languageNumber);
    if (selected && Present::isItemNamed()) return selected->GetHotspotPrefixLabel(languageNumber, true);
    return cursors.addHotspotPrefix ? PrefixOfIcon(languageNumber, cursor) : "";
}

/// The prefix for the icon that a click would use. `cursor` is the selected one.
std::string Hotspot::PrefixOfIcon(int languageNumber, int cursor) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isContextSensitive = settings.interactionMethod == Vek_InteractionMethod::ContextSensitive;
    const bool isChosenInMenu =
        settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
        settings.SelectInteractionMethod() == SelectInteractions::CyclingMenuAndClickingHotspot;
    // While the menu is open, its selected entry decides and `cursor` is ignored.
    if (isChosenInMenu && isInteractionMenuOn()) return PrefixOfMenu(languageNumber);
    if (isContextSensitive || isChosenInMenu) {
        const Button* firstUse = GetFirstUseButton();
        // Here the icon comes from the first use button, not from the cursor. In the menu method
        // that works only for a single interaction; with several, no prefix can be told before the
        // choice.
        const bool canUse = provideUseInteraction && firstUse && !Present::inHand() &&
                            (isContextSensitive || IsSingleInteraction());
        if (!canUse) return "";
        cursor = firstUse->iconID;
    }
    return KickStarter::cursorManager().GetLabelFromID(cursor, languageNumber);
}

/// The prefix for the interaction that is selected in the menu.
std::string Hotspot::PrefixOfMenu(int languageNumber) {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const int index = interaction ? interaction->interactionIndex : -1;
    // The index counts all use buttons, even disabled ones, and then the carried items: with 3
    // buttons, index 4 is item 1.
    const int uses = provideUseInteraction ? int(useButtons.size()) : 0;
    if (index < 0) return "";
    if (index < uses)
        return KickStarter::cursorManager().GetLabelFromID(useButtons[size_t(index)].iconID, languageNumber);
    const MatchingInvInteractionData* matching = GetMatchingInvInteractionData(false);
    if (index - uses >= matching->NumMatchingInteractions()) return "";
    // Puts the item into the mode of this interaction before its prefix is asked for, so a mere
    // label request changes state.
    matching->SetSelectItemMode(index - uses);
    const InvInstance* carried = matching->GetInvInstance(index - uses);
    return carried ? carried->GetHotspotPrefixLabel(languageNumber, true) : "";
}

}
