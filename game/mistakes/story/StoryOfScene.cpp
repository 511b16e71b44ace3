/*
 * Reads what in the open scene can begin a list, give or ask for an item, or ask players
 * something, and ties it to the scene's moment `here`. ReadScene sets the order: all lists, then
 * hotspots, items and finds, the cutscene at the start and the conversations, and last whatever
 * has no known beginning. That last step asks HasBegun and HasAsked, whose answers are complete
 * only when the rest has been noted. The helpers share one StoryOfLists, and through it the story
 * and the choices.
 */
#include "game/mistakes/story/StoryOfScene.h"

#include <algorithm>

#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/story/StoryOfLists.h"
#include "game/mistakes/story/StoryOfTalks.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::SceneObject;
using Vek::ActionList;
using Moment = Story::Moment;
using Kind = Story::Kind;

namespace {

// ---- Things to touch

/// What a use of the thing runs. The list may learn with which item.
List listOf(const Vek::Button& use, const Vek::Hotspot& hotspot) {
    // If the chosen source holds nothing, the list is empty, and Begin ignores it.
    const bool isFile = hotspot.interactionSource == Vek::InteractionSource::AssetFile;
    const List list = isFile ? (use.assetFile ? List(*use.assetFile) : List())
                             : (use.interaction ? List(*use.interaction) : List());
    std::vector<Vek::ActionParameter> given = list.Parameters();
    const auto item = std::ranges::find(given, use.invParameterID, &Vek::ActionParameter::ID);
    // With an invParameterID of 2 and an invID of 7, the list's parameter 2 becomes 7. Lists that
    // are handed different items are thus read apart. A negative id, or one that the list lacks,
    // leaves it as it is.
    if (use.invParameterID < 0 || item == given.end()) return list;
    item->intValue = use.invID;
    return list.With(given);
}

void readHotspot(const Vek::Hotspot& hotspot, Moment beside, StoryOfLists& lists) {
    Story& story = lists.story;
    const std::string place = placeOf(hotspot.object());
    // Whether the hotspot can surely be used whenever players are here. One that is inactive, or
    // bound to a camera, a boundary or a script of its own, gets ways that are merely Possible.
    const bool isSure = hotspot.isActive() && !hotspot._limitToCamera && !hotspot.interactiveBoundary &&
                        hotspot.interactionSource != Vek::InteractionSource::CustomScript;
    const auto kindIf = [&](bool isOffered) { return isSure && isOffered ? Kind::Chosen : Kind::Possible; };
    const Moment touch = story.Add();
    // All its lists hang on `touch`, so the choice that stands for the hotspot is needed once, on
    // the way there. There must be an entry for the hotspot in `choices`, which ReadScene builds
    // from the same components.
    story.Lead(beside, touch, {Need{lists.choices.hotspots.at(&hotspot)}, place, kindIf(true)});
    // Only the button that GetFirstUseButton returns can be Chosen; the others stay Possible.
    for (const Vek::Button& use : hotspot.useButtons)
        lists.Begin(listOf(use, hotspot), touch,
                    {.kind = kindIf(hotspot.provideUseInteraction && hotspot.GetFirstUseButton() == &use)});
    for (const Vek::Button* use : {&hotspot.lookButton, &hotspot.unhandledUseButton, &hotspot.unhandledInvButton})
        lists.Begin(listOf(*use, hotspot), touch);
    for (const Vek::Button& use : hotspot.invButtons) {
        lists.Begin(listOf(use, hotspot), touch,
                    {Need::Held(use.invID), place, kindIf(hotspot.provideInvInteraction && !use.isDisabled)});
        if (hotspot.provideInvInteraction) story.Ask({Thing::Item, use.invID}, place);
    }
}

/// Some only through the glasses.
void readHotspots(const Components& components, StoryOfLists& lists) {
    // Hotspots beyond the glasses start from this moment instead of `here`. The need for the
    // glasses is then told once, on the single way between the two, and not at each hotspot.
    const Moment throughGlasses = lists.story.Add();
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components))
        readHotspot(*hotspot, IsBeyond(hotspot->object()) ? throughGlasses : lists.here, lists);
    const auto& roots = Engine::Scenes::active().roots();
    const auto behind = std::ranges::find_if(roots, [](SceneObject* root) { return IsBeyond(*root); });
    if (behind == roots.end() || (*behind)->children().empty()) return;
    const Thing glasses{Thing::Variable, Variable::HasGlasses};
    const std::string place = placeOf(**behind);
    lists.story.Lead(lists.here, throughGlasses, {Need{glasses}, place, Kind::Chosen});
    lists.story.Ask(glasses, place);
}

// ---- Conclusions, finds and posts

void readConclusion(const DocResearchItemMemoFlag& conclusion, const std::string& place, StoryOfLists& lists) {
    // Each way has one need, so several items make a chain of moments. With a fusenID of 5 and
    // invIDs of 7 and 8, it runs from `here` over holding 5, then 7, then 8, and only the last
    // moment begins the list. If nothing is needed, the list begins from `here`.
    std::vector<int> needed = conclusion.invIDs;
    if (conclusion.fusenID > 0) needed.insert(needed.begin(), conclusion.fusenID);
    Moment before = lists.here;
    for (const int id : needed) {
        const Moment held = lists.story.Add();
        lists.story.Lead(before, held, {Need::Held(id), place, Kind::Chosen});
        lists.story.Ask({Thing::Item, id}, place);
        before = held;
    }
    // The items have been asked for by now, even if nothing follows from them.
    if (!conclusion.interaction) return;
    lists.Begin(*conclusion.interaction, before);
    // A second way beside the one above. With a getID of 12 it needs the number of item 12 to be
    // 0, so it is open only until players have that item.
    if (conclusion.getID > 0 && InGameHints::AppearIn(Engine::Scenes::active().name()))  // it disappears then
        lists.Begin(*conclusion.interaction, before,
                    {Need{{Thing::Item, conclusion.getID}, Vek::IntCondition::EqualTo, 0}, place, Kind::Chosen});
}

/// Those that can be current and have an end: any, unless a list here begins one. That others are over at once is told
/// elsewhere.
std::set<int> questsHere(const Components& components) {
    // If quests 3, 4 and 6 exist and a list here sets the state of 4, only 4 is left; if none is
    // set here, all three are. Those for which no item counts are then dropped, as they have
    // nothing to be found.
    std::set<int> quests, begun;
    for (const Vek::Objective& objective : Vek::KickStarter::inventoryManager().objectives)
        if (Vek::QuestSystem::IsQuest(objective)) quests.insert(objective.ID);
    for (const auto* change : ActionsOf<Vek::ActionObjectiveSet>(AllOf<ActionList>(components)))
        if (quests.contains(change->objectiveID)) begun.insert(change->objectiveID);
    if (!begun.empty()) quests = begun;
    std::erase_if(quests, [](int quest) { return CountedFor(quest).empty(); });
    return quests;
}

/// What follows once something, or all of a quest, has been found.
void readFinds(const QuestCutScene& ends, const std::set<int>& quests, StoryOfLists& lists) {
    const std::string place = placeOf(ends.object());
    // This one needs nothing, unlike the finds below, each of which needs its own item.
    if (ends._event) lists.Begin(*ends._event, lists.here);
    for (const QuestCutSceneEvent& event : ends.questCutSceneEvents) {
        if (!event.cutscene) continue;
        lists.Begin(*event.cutscene, lists.here, {Need::Held(event.inventoryID), place});
        lists.story.Ask({Thing::Item, event.inventoryID}, place);
    }
    if (!ends._interaction) return;
    for (const int quest : quests) {
        // The ids come from the same manager's objectives, so FindObjective has something to find.
        // Only a quest whose state is locked once it is complete gives a way of kind Once.
        const bool staysComplete = Vek::InventoryManager::FindObjective(quest)->lockStateWhenComplete;
        lists.Begin(*ends._interaction, lists.here,
                    {Need{{Thing::Quest, quest}}, place, staysComplete ? Kind::Once : Kind::Possible});
        AskForFinds(lists.story, quest, place, quests.size() == 1);  // else whoever begins the quest knows better
    }
}

/// What players get here without a list, and what is asked for.
void readItems(const Components& components, StoryOfLists& lists) {
    const auto give = [&](int item) {
        // MaySet, because players can leave the thing where it is: the story may count on its
        // being available, but not on their having it.
        lists.story.Change(lists.here, Story::Effect::MaySet({Thing::Item, item}, 1));
    };
    for (const auto* container : AllOf<Vek::Container>(components))
        for (const Vek::ContainerItem& one : container->items) give(one.linkedID);
    for (const auto* rules : AllOf<DocResearchItems>(components)) {
        // An id of 0 or less names no item.
        if (rules->memoClearID > 0) give(rules->memoClearID);
        for (const DocResearchItemMemoFlag& conclusion : rules->memoFlags)
            readConclusion(conclusion, placeOf(rules->object()), lists);
    }
    // Worked out once for the scene, since all its QuestCutScenes share the same quests.
    const std::set<int> quests = questsHere(components);
    for (const auto* ends : AllOf<QuestCutScene>(components)) readFinds(*ends, quests, lists);
    for (const auto* page : AllOf<SNSSceneManager>(components))
        for (const SNSSearchData& search : page->searchDatas)
            for (const int word : search.searchTargetWordItemIds)
                lists.story.Ask({Thing::Item, word}, placeOf(page->object()));
}

// ---- What isn't understood

/// What the actions refer to without saying what they do with it.
std::set<const Engine::Object*> mentionedByLists(const Components& components) {
    std::set<const Engine::Object*> mentioned;
    for (const Vek::Action* action : ActionsOf<Vek::Action>(AllOf<ActionList>(components))) {
        // What these refer to is left out altogether, or each list and conversation they start
        // would seem able to begin at any time.
        if (dynamic_cast<const Vek::ActionConversation*>(action) ||
            dynamic_cast<const Vek::ActionDialogOption*>(action) ||
            dynamic_cast<const Vek::ActionRunActionList*>(action))
            continue;
        const bool isCall =
            dynamic_cast<const Vek::ActionSendMessage*>(action) || dynamic_cast<const Vek::ActionEvent*>(action);
        const Runs runs = RunBy(*action);
        eachReference(*action, [&](const Engine::Object* one) {
            const bool follows = std::ranges::any_of(
                runs.lists, [&](const Runs::Run& run) { return run.ending >= 0 && run.list.Own() == one; });
            // A list that the action runs after one of its endings is known to follow, so it isn't
            // mentioned. A whole object counts only if the action calls it; with other actions,
            // just components and files count.
            if (!follows && (isCall || !dynamic_cast<const SceneObject*>(one))) mentioned.insert(one);
        });
    }
    return mentioned;
}

/// Whether the story says what the component does with all that it refers to.
bool isUnderstood(const Engine::Component& component) {
    // readUnknownBegins skips the references of these. A class belongs here only if its references
    // are read elsewhere, or what they begin gets lost.
    return dynamic_cast<const Vek::Hotspot*>(&component) || dynamic_cast<const Vek::Conversation*>(&component) ||
           dynamic_cast<const DocResearchItems*>(&component) || dynamic_cast<const QuestCutScene*>(&component) ||
           dynamic_cast<const ActionList*>(&component);
}

/// What is mentioned can begin at any time, and so can a list that nothing begins.
void readUnknownBegins(const Components& components, StoryOfLists& lists) {
    std::set<const Engine::Object*> mentioned = mentionedByLists(components);
    for (const Engine::Component* component : components) {
        // Comes before the check below, so that variables named by a component that is understood
        // are asked for too.
        for (const Thing& variable : VariablesNamedBy(*component)) lists.story.Ask(variable, "");
        if (isUnderstood(*component)) continue;
        eachReference(*component, [&](const Engine::Object* one) {
            mentioned.insert(one);
            // Files aren't among the components, so the loops below never meet them and they must
            // begin here. Lists and conversations of the scene are only collected.
            if (const auto* file = dynamic_cast<const Vek::ActionListAsset*>(one)) lists.Begin(*file, lists.here);
        });
    }
    // A reference can point to the component itself or to the object that carries it; either will
    // do.
    const auto isMentioned = [&](const Engine::Component& one) {
        return mentioned.contains(&one) || mentioned.contains(&one.object());
    };
    // ReadScene has led to all of these from `any`, but HasBegun doesn't count that, so a list
    // without any other beginning is still found here.
    for (const ActionList* list : AllOf<ActionList>(components))
        if (!lists.HasBegun(*list) || isMentioned(*list)) lists.Begin(*list, lists.here);
    for (const auto* talk : AllOf<Vek::Conversation>(components)) {
        const Moment asked = lists.choices.talks.at(talk);
        // An action that may run any list may just as well start any conversation. On top of that,
        // one that is mentioned can be asked from `here`, and one that something asks needs
        // nothing more.
        lists.story.Lead(lists.any, asked);
        if (isMentioned(*talk))
            lists.story.Lead(lists.here, asked);
        else if (!lists.HasAsked(*talk))  // so that what it gives can't be had; the rest is read as if it could
            lists.story.Lead(lists.here, asked, {Need{lists.story.AddChoice(0)}, placeOf(talk->object())});
    }
}

}

// Expects the scene to be open already, since its name, roots and settings are taken from what is
// active.
void ReadScene(Story& story, StoryOfLists& files, const Components& components) {
    const std::string& name = Engine::Scenes::active().name();
    const Moment here = story.Scene(name);
    // Leaving the game from a title scene is no end of the story, so canEnd is false there.
    StoryOfLists lists(story, !IsTitle(name), here, Choices(components, story), files);
    // From `any`, so that every list is read even if nothing else leads to it.
    for (const ActionList* list : AllOf<ActionList>(components)) lists.Begin(*list, lists.any);
    lists.Read();  // first: what needs something is told at an action, if there is one
    readHotspots(components, lists);
    readItems(components, lists);
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    if (settings && settings->cutsceneOnStart)
        lists.Begin(*settings->cutsceneOnStart, here, {.kind = Kind::Called});
    for (const auto* talk : AllOf<Vek::Conversation>(components)) ReadTalk(*talk, lists);
    // After all else, for a list or conversation counts as unknown only if none of the steps above
    // has begun it.
    readUnknownBegins(components, lists);
    lists.Read();
    // Begin has put lists that are files into a queue of their own. It is read second, because
    // reading the scene's lists can still add to it.
    files.Read();
}
