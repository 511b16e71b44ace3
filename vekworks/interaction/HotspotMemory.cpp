/*
 * Works out whether a hotspot still has something new, by looking through the actions that using
 * it would run and comparing them with what the player has heard, looked at and shown. Spoken
 * lines are kept as numbers in a text variable, which Hear extends and WasSaid reads through a
 * parsed copy. The other memories are lists in this object: WalkOn empties only the looks, Clear
 * all of them, and neither touches the variable. IsSpent brings these sources together.
 */
#include "vekworks/interaction/HotspotMemory.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/WayAhead.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Present.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

/// What using it runs.
const std::vector<std::shared_ptr<Action>>& actionsOf(const Hotspot& hotspot) {
    // The function returns a reference, so the empty result has to outlive the call.
    static const std::vector<std::shared_ptr<Action>> none;
    const Button* button = hotspot.GetFirstUseButton();
    if (button && hotspot.interactionSource == InteractionSource::InScene && button->interaction)
        return button->interaction->GetActions();
    if (button && hotspot.interactionSource == InteractionSource::AssetFile && button->assetFile)
        return button->assetFile->actions;
    return none;
}

/// Its list can do something else for each hotspot, by its parameters.
bool isToldWhatFor(const Button& button) {
    const Interaction* list = button.interaction;
    return button.parameterID >= 0 ||
           (list && list->source == ActionListSource::AssetFile && !list->syncParamValues);
}

bool doSame(const Hotspot& one, const Hotspot& other) {
    // The lists hold shared pointers, so they are equal only if both hotspots run the very same
    // action objects, not similar copies. The check for empty lists keeps hotspots without actions
    // from all matching, and ensures that there is a button to dereference.
    const auto& actions = actionsOf(one);
    return !actions.empty() && actions == actionsOf(other) && !isToldWhatFor(*one.GetFirstUseButton());
}

bool hasOpenOption(const Conversation& talk) {
    return std::ranges::any_of(
        talk.options, [](const ButtonDialog& option) { return option.CanShow() && !option.hasBeenChosen; });
}

/// The talk that this begins; null if only the running list can tell.
const Conversation* talkOf(const ActionConversation& action) {
    return action.parameterID < 0 ? Action::AssignFile(action.constantID, action.conversation.get()) : nullptr;
}

}

bool isCompanion(const Hotspot& hotspot) {
    const auto* person = hotspot.get<NPC>();
    // The target is tested by itself because without a player two nulls would be equal.
    return person && person->GetFollowTarget() && person->GetFollowTarget() == KickStarter::player();
}

bool isLook(const Button* button) {
    return !button || button->iconID == KickStarter::cursorManager().lookCursor_ID;
}

void HotspotMemory::Hear(int lineID) {
    GVar* said = GlobalVariables::GetVariable(saidVariableID);
    if (said && lineID >= 0 && !WasSaid(lineID))
        said->setTextValue((said->TextValue().empty() ? " " : said->TextValue()) + Engine::textOfNumber(lineID) +
                           " ");
}

void HotspotMemory::Know(Hotspot& hotspot) {
    known.emplace_back(&hotspot);
}

void HotspotMemory::LookAt(Hotspot& hotspot) {
    // Repeats are added on purpose, since LastLook uses the place in the list as the number of the
    // look.
    lookedAt.emplace_back(&hotspot);
}

void HotspotMemory::Show(Hotspot& person, const InvInstance& item) {
    // Keeps the item's id, so another instance of the same item counts as shown too.
    shown.emplace_back(&person, item.ItemID());
}

void HotspotMemory::WalkOn() {
    lookedAt.clear();
    hasWalked = true;
}

void HotspotMemory::Clear() {
    known.clear();
    lookedAt.clear();
    shown.clear();
    hasWalked = false;
}

bool HotspotMemory::IsKnown(const Hotspot& hotspot) const {
    return std::ranges::find(known, &hotspot, &Engine::Ref<Hotspot>::get) != known.end();
}

bool HotspotMemory::IsEntrance(const Hotspot& hotspot) const {
    return hotspot.leadsAway && !hasWalked;
}

bool HotspotMemory::WasSaid(int lineID) const {
    const GVar* variable = GlobalVariables::GetVariable(saidVariableID);
    if (!variable) return false;
    // Compares the whole text, so a change made elsewhere to the variable is noticed as well.
    // Pieces that aren't numbers are skipped.
    if (said.text != variable->TextValue()) {
        said = {variable->TextValue(), {}};
        for (const std::string_view number : Engine::split(said.text, ' '))
            if (const auto line = Engine::numberOfText<int>(number)) said.lines.insert(*line);
    }
    return said.lines.contains(lineID);
}

bool HotspotMemory::IsSpent(const Hotspot& hotspot) const {
    if (const auto* container = hotspot.get<Container>()) return !container->Count();
    if (hotspot.get<NPC>() && WantsToSee(hotspot)) return false;
    const bool isKnown = IsKnown(hotspot), remembers = GlobalVariables::GetVariable(saidVariableID);
    bool speaks = false;
    // A scene change is never old, and an action without speech always is. A conversation that can
    // be told in advance is old once no open option is left. A line is old once it was said; if
    // that can't be looked up, knowing the hotspot has to do. `speaks` is set along the way.
    const auto isOld = [&](const Action& action) {
        if (dynamic_cast<const ActionScene*>(&action)) return false;
        const auto* talk = dynamic_cast<const ActionConversation*>(&action);
        const auto* line = dynamic_cast<const SpeakingAction*>(&action);
        if (!talk && !line) return true;
        speaks = true;
        if (const Conversation* options = talk ? talkOf(*talk) : nullptr) return !hasOpenOption(*options);
        return line && remembers && line->lineID >= 0 ? WasSaid(line->lineID) : isKnown;
    };
    if (!lookAhead(actionsOf(hotspot), isOld)) return false;
    // Without any speech, old actions prove nothing, so the player must know the hotspot.
    if (speaks || isKnown) return true;
    // It may only stand for another one, in another view.
    const Hotspot* other = hotspot.highlight ? hotspot.highlight->get<Hotspot>() : nullptr;
    // The recursion ends after one step: the other one has the same highlight, so there it finds
    // itself.
    return other && other != &hotspot && other->highlight == hotspot.highlight && IsSpent(*other);
}

int HotspotMemory::LastLook(const Hotspot& hotspot) const {
    // Searches from the latest look backwards. After looks at A, B, A, the result is 3 for A, 2
    // for B and 0 for C. References that have become null are passed over.
    const auto last = std::find_if(lookedAt.rbegin(), lookedAt.rend(), [&](const Hotspot* one) {
        return one && (one == &hotspot || doSame(hotspot, *one));
    });
    return int(lookedAt.rend() - last);
}

bool HotspotMemory::WantsToSee(const Hotspot& person) const {
    const InvInstance* item = Present::inHand();
    // With item 7 in hand, a person wants to see it until Show has recorded that pair; item 8 then
    // counts anew. Companions never do.
    return item && !isCompanion(person) && std::ranges::none_of(shown, [&](const auto& one) {
               return one.first == &person && one.second == item->ItemID();
           });
}

}
