/*
 * Moves the game forward by handing out items as if the player had found them. The cheats for a
 * hypothesis and for the current quest first collect ids and then start a routine that gives them
 * with pauses. AnalyseScene instead reads the action lists of conversations and posts without
 * running them, and applies just the finds and unlocked options in them. Both ways end in
 * giveAndBegin, which skips items already held, so visiting something repeatedly does no harm.
 */
#include "game/debug/Cheats.h"

#include "engine/frame/Routine.h"
#include "game/common/SceneObjectUtil.h"
#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/finds/FindActions.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

constexpr float pauseBetween = 1.5f;  // in game time

/// Does nothing if the player already has the item.
void giveAndBegin(int itemID) {
    Vek::RuntimeInventory& held = KickStarter::runtimeInventory();
    if (held.GetCount(itemID) > 0) return;
    held.Add(itemID);
    Vek::InvItem* item = Vek::InventoryManager::FindItem(itemID);
    const Vek::InvVar* quest = item ? item->GetProperty(ItemProperty::Quest) : nullptr;
    // The item's quest becomes active along with it. An item without the property Quest is still
    // added, but no objective changes.
    if (quest)
        KickStarter::runtimeObjectives().SetObjectiveState(quest->IntegerValue(), Vek::ObjectiveStateType::Active);
}

// The list is taken by value because the routine goes on after its caller has returned; a
// reference could dangle at the first pause.
Routine giveOneByOne(std::vector<int> items) {
    for (const int item : items) {
        giveAndBegin(item);
        // The pause also follows the last item, so four items keep the routine running for 6
        // seconds.
        co_await seconds(pauseBetween);
    }
}

/// Visits every item that belongs to a quest.
template <class Visit>
void eachItem(const Visit& visit) {
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (const Vek::InvVar* quest = item.GetProperty(ItemProperty::Quest)) visit(item, quest->IntegerValue());
}

void giveAsIn(const Vek::ActionList& list) {
    // Only actions that add an item matter here. All others in the list are passed over, so no
    // speech or movement starts.
    for (const auto& action : list.actions)
        if (const auto* find = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(action.get()))
            giveAndBegin(find->invID);
}

// ---- Everything that a scene can reveal

/// Takes the items of an answer, and unlocks the questions that it leads to.
void takeAnswer(const Vek::ActionList& answer) {
    giveAsIn(answer);
    for (const auto& action : answer.actions) {
        const auto* unlock = dynamic_cast<const Vek::ActionDialogOption*>(action.get());
        Vek::Conversation* talk = unlock ? unlock->linkedConversation.get() : nullptr;
        // optionNumber is used as an index from 0, unlike the ids in RememberChoice, which start
        // at 1. An unlock without a conversation or with an index out of range is ignored.
        if (talk && unlock->optionNumber >= 0 && size_t(unlock->optionNumber) < talk->options.size())
            talk->options[size_t(unlock->optionNumber)].isOn = true;
    }
}

/// Every question is asked once, except those that only their own list marks as chosen: `onlyOnce` includes them.
void askEverything(Vek::Conversation& talk, bool onlyOnce) {
    for (Vek::ButtonDialog& option : talk.options) {
        if (!option.CanShow()) continue;
        // The answer is taken before the option is switched off. If the answer unlocks its own
        // option, the line below still has the last word.
        if (option.dialogueOption) takeAnswer(*option.dialogueOption);
        if (onlyOnce || !option.afterChoosen) option.isOn = false;
    }
}

void askPeople(const SceneObject& geometry, bool onlyOnce) {
    // Only direct children that are characters are asked, each through a single conversation found
    // below it.
    for (SceneObject* child : geometry.children())
        if (child->get<Vek::Char>())
            if (auto* talk = child->getBelow<Vek::Conversation>(true)) askEverything(*talk, onlyOnce);
}

void askPosts(const SceneObject& network) {
    constexpr size_t prefix = std::string_view("Interaction: ").size();
    for (const Vek::Interaction* post : network.getAllBelow<Vek::Interaction>(true)) {
        const std::string& name = post->object().name();
        // The name must be longer than the 13 characters of the prefix: an equally long one leaves
        // no label, and substr would throw for a shorter one. "Interaction: Door" leads to the
        // item "Door".
        if (name.size() <= prefix) continue;
        Vek::InvItem* item = Vek::InventoryManager::FindItem(name.substr(prefix));
        const Vek::InvVar* isTalk = item ? item->GetProperty(ItemProperty::PopUp) : nullptr;
        // A post is itself an action list, so its finds are taken directly. Posts that don't start
        // a talk give nothing.
        if (isTalk && isTalk->BooleanValue()) giveAsIn(*post);
    }
}

}

void Cheats::SolveHypothesis(int index) {
    const auto* board = SceneObjectUtil::FindIfThere<SceneObject>("仮説");
    const auto* items = board ? board->getBelow<DocResearchItems>(true) : nullptr;
    // A negative index turns into a huge number in the cast, so this check rejects it too.
    if (!items || size_t(index) >= items->memoFlags.size()) return;
    const DocResearchItemMemoFlag& flag = items->memoFlags[size_t(index)];
    // The hint comes first, then the items it needs, in the order of the flag's list.
    std::vector<int> all{flag.fusenID};
    all.insert(all.end(), flag.invIDs.begin(), flag.invIDs.end());
    Tasks::start(giveOneByOne(std::move(all)));
}

void Cheats::AnalyseScene() {
    // The scene must contain this object, while the virtual geometry below is optional.
    const auto& real = *SceneObjectUtil::Find<SceneObject>("_SetGeometry");
    const auto* behind = SceneObjectUtil::FindIfThere<SceneObject>("_VirtualGeometry");
    constexpr int rounds = 100;  // an answer may unlock another question, but no scene has such a long chain
    // Within one pass, an option unlocked further down the same list is still reached. One that
    // lies before the current option, or in a conversation already visited, has to wait for the
    // next round.
    for (int round = 0; round < rounds; ++round) {
        askPeople(real, false);
        for (const SceneObject* child : real.children())
            if (child->name() == "SNS" && !child->get<Vek::Char>()) askPosts(*child);
        if (behind) askPeople(*behind, true);
    }
}

void Cheats::GiveCurrentQuest(int exceptID) {
    const Vek::GVar* present = Vek::GlobalVariables::GetVariable("QuestID");
    std::vector<int> found;
    if (present)
        eachItem([&](const Vek::InvItem& item, int quest) {
            if (quest == present->IntegerValue() && item.id != exceptID) found.push_back(item.id);
        });
    // Without the variable QuestID the list is empty and the routine ends at once.
    Tasks::start(giveOneByOne(std::move(found)));
}

void Cheats::GiveFirstQuest(int mostThatCount) {
    int counted = 0;
    eachItem([&](Vek::InvItem& item, int quest) {
        const Vek::InvVar* counts = item.GetProperty(ItemProperty::Counts);
        // Items without the property Counts are left out entirely, even if they belong to the
        // quest.
        if (quest > 1 || !counts) return;
        // The counter only advances for items that count, because && stops early for the others.
        // With a limit of 2, the first two pass at 0 and 1, and the third is skipped.
        if (counts->BooleanValue() && counted++ >= mostThatCount) return;
        // This adds the item directly: no check whether it is held, no pause, and no change to the
        // objective's state.
        KickStarter::runtimeInventory().Add(item.id);
    });
}

void Cheats::LetPhoneRing() {
    SetFlag(Variable::QuestIsDone, false);
    SetFlag(Variable::PhoneRings, true);
}
