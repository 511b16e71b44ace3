/*
 * Reports hints that players can't see, fulfil or solve. One check takes a single item, another
 * the rules of an open scene with the lists behind them, and both tell what they find at once.
 * Whether a hint is solved at all shows only across scenes: HintsSolvedIn returns the numbers for
 * one set of components, and TellOfUnsolvedHints compares such a set with the inventory. Its set
 * has to hold the numbers of all scenes by then, or hints solved in the others are told too.
 */
#include "game/mistakes/items/MistakesInHints.h"

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
#include "game/hud/InGameInfoCell.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"

using Engine::textOfNumber;

void TellMistakesOfHint(Vek::InvItem& item, const std::string& place) {
    const bool isHint = ItemValues::Number(item, ItemProperty::ViewBadge);
    const bool hasText = !ItemValues::Stored(item, ItemProperty::Hint).empty();
    if (isHint && !hasText) Mistake::Tell(place, "the hint says nothing, for it lacks its \"hint\"");
    if (hasText && !isHint) Mistake::Tell(place, "its \"hint\" is never shown without \"viewBadge\": true");
    const int quest = ItemValues::Number(item, ItemProperty::ObjectiveID);
    // The quest matters only where a hint has a text; the other cases are told above or are no
    // hints at all.
    if (!isHint || !hasText) return;
    // Numbers from everyQuest up pass without a look at the objectives, since no single quest
    // stands behind them. A number below it, other than 0, has to be that of an objective.
    if (quest == 0)
        Mistake::Tell(place, "its \"hint\" is never shown, for its \"ObjectiveID\" doesn't say during which quest");
    else if (quest < InGameHints::everyQuest && !Vek::KickStarter::inventoryManager().GetObjective(quest))
        Mistake::Tell(place, "its \"hint\" is never shown, for its \"ObjectiveID\" " + textOfNumber(quest) +
                                 " is none of the \"objectives\"");
}

namespace {

/// What a hint needs counts only during its quest.
void tellOfUncounted(const DocResearchItemMemoFlag& conclusion) {
    // A "fusenID" that no item has leaves the quest at 0, which ends the check below, so `hint` is
    // never null where the loop reads it.
    Vek::InvItem* hint = Vek::InventoryManager::FindItem(conclusion.fusenID);
    const int quest = hint ? ItemValues::Number(*hint, ItemProperty::ObjectiveID) : 0;
    if (quest == 0 || quest == InGameHints::everyQuest) return;
    for (const int id : conclusion.invIDs) {
        Vek::InvItem* item = Vek::InventoryManager::FindItem(id);
        // A number without an item takes on the hint's quest, so that it passes the comparison and
        // `item` isn't read. With a hint of quest 3, an item of quest 3 or everyQuest passes, and
        // one of quest 0 or 4 is told.
        const int own = item ? ItemValues::Number(*item, ItemProperty::ObjectiveID) : quest;
        if (own != quest && own != InGameHints::everyQuest)
            Mistake::Tell(Vek::VekDebug::PlaceOf(&Vek::KickStarter::inventoryManager()) + ": " + item->label,
                          "hint " + textOfNumber(hint->id) + ", \"" + hint->label +
                              "\", asks for it, but can stay grey for players who have it; if no other item is "
                              "meant by that number in its \"invIDs\", the \"vars\" here need \"ObjectiveID\": " +
                              textOfNumber(quest) + ", or 998 if hints of several quests need it");
    }
}

void tellOfConclusion(const DocResearchItemMemoFlag& conclusion, const std::string& place) {
    // Only an item that lacks both is told here; TellMistakesOfHint tells of one that lacks just
    // one of them.
    if (Vek::InvItem* item = Vek::InventoryManager::FindItem(conclusion.fusenID);
        item && !ItemValues::Number(*item, ItemProperty::ViewBadge) &&
        ItemValues::Stored(*item, ItemProperty::Hint).empty())
        Mistake::Tell(place, "its \"fusenID\" " + textOfNumber(item->id) + ", \"" + item->label +
                                 "\", is no hint, for it lacks \"viewBadge\": true and a \"hint\"");
    tellOfUncounted(conclusion);
    // A "fusenID" of 0 with a "getID" of 57 makes "hint 57", so that the message still has a
    // number to search for.
    const std::string hint = "hint " + textOfNumber(conclusion.fusenID > 0 ? conclusion.fusenID : conclusion.getID);
    if (!conclusion.interaction) return;  // it is solved in another scene
    const Course course(*conclusion.interaction);
    const std::string list = "the list of " + hint;
    if (conclusion.getID <= 0)
        Mistake::Tell(place,
                      hint + " stays when it is solved, for it lacks its \"getID\", the item that its list gives");
    if (conclusion.getID > 0 && !course.Gives(conclusion.getID))
        Mistake::Tell(place, list + " doesn't give item " + textOfNumber(conclusion.getID) + ", which solves it");
}

}

void TellMistakesOfConclusions(const OpenScene& scene) {
    for (const auto* rules : scene.All<DocResearchItems>()) {
        const std::string place = placeOf(rules->object());
        // Told once for the component, and its conclusions are still checked, because their
        // numbers and lists can be wrong as well.
        if (!rules->memoFlags.empty() && !scene.isRoom)
            Mistake::Tell(place, "no hint appears here, for the name of the scene doesn't end with _Search");
        for (const DocResearchItemMemoFlag& conclusion : rules->memoFlags) tellOfConclusion(conclusion, place);
    }
}

std::set<int> HintsSolvedIn(const Components& components) {
    std::set<int> solved;
    for (const auto* rules : AllOf<DocResearchItems>(components)) {
        const bool isMisspelt =
            !rules->object().scene().missing().empty();  // perhaps its list; that is told already
        const bool arePeople = DocResearchItems::Find(DocResearchItems::People) == rules;
        for (const DocResearchItemMemoFlag& conclusion : rules->memoFlags) {
            if (conclusion.interaction || isMisspelt) solved.insert(conclusion.fusenID);
            // Of the people's rules, the items asked for count as well, even if the conclusion has
            // no interaction.
            if (arePeople) solved.insert(conclusion.invIDs.begin(), conclusion.invIDs.end());
        }
    }
    for (const auto* notes : AllOf<InGameInfoManager>(components))
        for (const InGameInfoItem& note : notes->inGameInfoItems) solved.insert(note.invID);
    return solved;
}

void TellOfUnsolvedHints(const std::set<int>& solved, const std::function<bool(int item)>& isGiven) {
    Vek::InventoryManager& inventory = Vek::KickStarter::inventoryManager();
    // `isGiven` comes last, so it is asked only about hints that nothing else rules out. It must
    // hold a function, for calling an empty std::function throws.
    for (Vek::InvItem& item : inventory.items)
        if (ItemValues::Number(item, ItemProperty::ViewBadge) && !solved.contains(item.id) &&
            !ItemValues::Number(item, ItemProperty::MemoID) &&  // those are on the phone
            isGiven(item.id))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&inventory) + ": " + item.label,
                "a tap on this hint does nothing, for no room has a DocResearchItems with its \"fusenID\" " +
                    textOfNumber(item.id) + " and an \"interaction\"");
}
