/*
 * Reads the active scene into the story: what players can touch, answer, hold and conclude there,
 * and which lists and conversations that begins. ReadScene builds a reader whose constructor gives
 * hotspots and answers their choices and conversations their moments, because actions refer to
 * them as soon as lists are read. Its Read then goes through lists, things, conclusions and talks,
 * and comes last to whatever nothing known begins, which depends on what the earlier steps marked
 * in `begun`. Lists that are files go to the shared `files`, read at the very end. WithAdded
 * widens a set of components by what lists can add to the scene.
 */
#include "game/mistakes/StoryOfScene.h"

#include <algorithm>

#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/AuthoredValues.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInQuests.h"
#include "game/mistakes/MistakesInRooms.h"
#include "game/mistakes/StoryOfActions.h"
#include "game/mistakes/StoryOfLists.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::SceneObject;
using Vek::ActionList;
using Moment = Story::Moment;
using Kind = Story::Kind;

namespace {

// Works for one reading of one scene. It keeps a reference to the components and pointers into
// them, so they must stay unchanged, and the same scene must stay active, until Read is done.
class StoryOfScene : public StoryOfLists {
public:
    StoryOfScene(Story& story, StoryOfLists& files, const Components& components);
    void Read();

private:
    void Begin(const List& list, Moment after, const Story::Terms& terms = {}, int first = 0) override;
    void ReadHere(const Vek::Action& action, Moment at) override;
    Moment MomentOf(const Vek::Conversation& talk) override;

    void AddHotspots(const Course& course);
    void AddAnswers(const Course& course);
    void ReadHotspot(const Vek::Hotspot& hotspot);
    void ReadConclusion(const DocResearchItemMemoFlag& conclusion, const std::string& place);
    void ReadFinds(const QuestCutScene& ends);
    std::set<int> QuestsHere() const;
    void ReadTalk(const Vek::Conversation& talk, Moment asked);
    void ReadAnswer(const Vek::ButtonDialog& answer, const Vek::Conversation& talk, Moment asked);
    void ReadOtherSide();
    std::set<const Engine::Object*> MentionedByLists() const;
    void ReadUnknownBegins();

    StoryOfLists& files;
    const Components& components;
    // Must stay declared after `components`, since members are initialised in the order of their
    // declaration.
    const std::vector<ActionList*> lists = AllOf<ActionList>(components);
    const Moment otherSide = story.Add();  // with the glasses on
    std::map<const Vek::Hotspot*, Thing> hotspots;
    // The address of the answer is part of the key, so a lookup needs the element of `options`
    // itself and not a copy.
    std::map<std::pair<const Vek::Conversation*, const Vek::ButtonDialog*>, Thing> answers;
    // The moment at which each is asked.
    std::map<const Vek::Conversation*, Moment> talks;
    std::set<const Engine::Object*> begun;  // lists and conversations, by something that is known
};

StoryOfScene::StoryOfScene(Story& story, StoryOfLists& files, const Components& components)
    : StoryOfLists(story, !MistakesInNames::IsTitle(Engine::Scenes::active().name()),
                   story.Scene(Engine::Scenes::active().name())),
      files(files),
      components(components) {
    // All lists are followed before the first choice is made, since a list may switch on a hotspot
    // or answer anywhere in the scene.
    Course course;
    for (const ActionList* list : lists) course.Follow(*list);
    AddHotspots(course);
    AddAnswers(course);
}

void StoryOfScene::AddHotspots(const Course& course) {
    for (const Vek::Hotspot* hotspot : AllOf<Vek::Hotspot>(components)) {
        const bool isOff = BeginsOff(*hotspot);
        // What belongs to a template or another scene isn't there yet, even if it is switched on.
        const bool isThere = !isOff && &hotspot->object().scene() == &Engine::Scenes::active();
        // A hotspot that is on in this scene starts at 1, one that is off but enabled by a list at
        // 0, and one that is off with no list to enable it has no known value. One that isn't
        // there and belongs to a player is unknown too, as that player may wait here.
        const bool isUnknown =
            (isOff && !course.Enables(*hotspot)) ||  // that nothing switches it on is told elsewhere
            (!isThere && hotspot->object().getAbove<Vek::Player>());
        hotspots.emplace(hotspot, story.AddChoice(isUnknown ? std::nullopt : std::optional(isThere)));
    }
}

void StoryOfScene::AddAnswers(const Course& course) {
    for (const Vek::Conversation* talk : AllOf<Vek::Conversation>(components)) {
        talks.emplace(talk, story.Add());
        for (const Vek::ButtonDialog& answer : talk->options) {
            const auto isChanged = [&](const Vek::Action* action) {
                return Shows(*action, answer, *talk).has_value();
            };
            // An answer that is off starts at 0 if some action of the lists changes it, even one
            // that hides it. If none does, its value is unknown.
            const bool isOn = answer.isOn || IsResult(answer);
            const bool isUnknown =
                !isOn && std::ranges::none_of(course.Actions(), isChanged);  // told elsewhere, too
            answers.emplace(std::pair(talk, &answer),
                            story.AddChoice(isUnknown ? std::nullopt : std::optional(isOn)));
        }
    }
}

// ---- Lists

void StoryOfScene::Begin(const List& list, Moment after, const Story::Terms& terms, int first) {
    // Read begins each list from `any` just to have it read, which doesn't show that something
    // known starts it. If that were marked too, ReadUnknownBegins would no longer let a list begin
    // on its own.
    if (after != any) begun.insert(list.Source());
    // `files` comes from outside and keeps its moments beyond this scene, so a file that is begun
    // again with the same values only gets another lead.
    if (list.File()) return files.Begin(list, after, terms, first);
    StoryOfLists::Begin(list, after, terms, first);
}

Moment StoryOfScene::MomentOf(const Vek::Conversation& talk) {
    // Asking for the moment already counts as a begin, so this should be called only where
    // something leads to the conversation.
    begun.insert(&talk);
    // A conversation that isn't among the components has no moment of its own, so `any` takes its
    // place.
    const auto known = talks.find(&talk);
    return known == talks.end() ? any : known->second;
}

void StoryOfScene::ReadHere(const Vek::Action& action, Moment at) {
    // One action may change several answers or hotspots, so each is tried against it. This relies
    // on the maps that the constructor filled.
    if (const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action))
        for (const auto& [answer, choice] : answers)
            if (const auto isShown = Shows(action, *answer.second, *answer.first))
                story.Change(at, {choice, *isShown, change->linkedConversation != nullptr});
    for (const auto& [hotspot, choice] : hotspots) StoryOfActions::ReadHotspot(story, action, at, *hotspot, choice);
}

// ---- Things to touch

/// What a use of the thing runs. The list may learn with which item.
List listOf(const Vek::Button& use, const Vek::Hotspot& hotspot) {
    const bool isFile = hotspot.interactionSource == Vek::InteractionSource::AssetFile;
    const List list = isFile ? (use.assetFile ? List(*use.assetFile) : List())
                             : (use.interaction ? List(*use.interaction) : List());
    std::vector<Vek::ActionParameter> given = list.Parameters();
    // With invParameterID 2 and invID 7, the parameter with the ID 2 gets the value 7. The list
    // then has values of its own and is read apart from the same list used with another item.
    // Without such a parameter it is passed on as it is.
    const auto item = std::ranges::find(given, use.invParameterID, &Vek::ActionParameter::ID);
    if (use.invParameterID < 0 || item == given.end()) return list;
    item->intValue = use.invID;
    return list.With(given);
}

void StoryOfScene::ReadHotspot(const Vek::Hotspot& hotspot) {
    const std::string place = placeOf(hotspot.object());
    // A limit to a camera, a boundary or a custom script can keep players from the thing in ways
    // the story doesn't follow, so whatever depends on it is then merely possible.
    const bool isSure = hotspot.isActive() && !hotspot._limitToCamera && !hotspot.interactiveBoundary &&
                        hotspot.interactionSource != Vek::InteractionSource::CustomScript;
    const auto kindIf = [&](bool isOffered) { return isSure && isOffered ? Kind::Chosen : Kind::Possible; };
    const Moment touch = story.Add();
    // What lies beyond hangs on `otherSide`, which is reached only through the lead that
    // ReadOtherSide adds. All lists of the thing begin after `touch`, so the need for its choice
    // holds for them as well.
    story.Lead(IsBeyond(hotspot.object()) ? otherSide : here, touch,
               {Need{hotspots.at(&hotspot)}, place, kindIf(true)});
    // Only the first use button is offered to players; the others are read as possible.
    for (const Vek::Button& use : hotspot.useButtons)
        Begin(listOf(use, hotspot), touch,
              {.kind = kindIf(hotspot.provideUseInteraction && hotspot.GetFirstUseButton() == &use)});
    for (const Vek::Button* use : {&hotspot.lookButton, &hotspot.unhandledUseButton, &hotspot.unhandledInvButton})
        Begin(listOf(*use, hotspot), touch);
    for (const Vek::Button& use : hotspot.invButtons) {
        Begin(listOf(use, hotspot), touch,
              {Need::Held(use.invID), place, kindIf(hotspot.provideInvInteraction && !use.isDisabled)});
        // The item is asked for even if its button is disabled, as long as the hotspot takes items
        // at all.
        if (hotspot.provideInvInteraction) story.Ask({Thing::Item, use.invID}, place);
    }
}

/// What only the glasses show.
void StoryOfScene::ReadOtherSide() {
    const auto& roots = Engine::Scenes::active().roots();
    // Only the first root that lies beyond counts. If there is none, or it has no children,
    // nothing leads to `otherSide` and the glasses aren't asked for here.
    const auto behind = std::ranges::find_if(roots, [](SceneObject* root) { return IsBeyond(*root); });
    if (behind == roots.end() || (*behind)->children().empty()) return;
    const Thing glasses{Thing::Variable, Variable::HasGlasses};
    const std::string place = placeOf(**behind);
    story.Lead(here, otherSide, {Need{glasses}, place, Kind::Chosen});
    story.Ask(glasses, place);
}

// ---- Conclusions and quests

void StoryOfScene::ReadConclusion(const DocResearchItemMemoFlag& conclusion, const std::string& place) {
    std::vector<int> needed = conclusion.invIDs;
    if (conclusion.fusenID > 0) needed.insert(needed.begin(), conclusion.fusenID);
    // A lead takes one need, so several are chained. With fusenID 5 and the invIDs 8 and 9, `here`
    // leads to holding 5, that to holding 8, that to holding 9, and the conclusion begins after
    // the last. If nothing is needed, it begins right at `here`.
    Moment before = here;
    for (const int id : needed) {
        const Moment held = story.Add();
        story.Lead(before, held, {Need::Held(id), place, Kind::Chosen});
        story.Ask({Thing::Item, id}, place);
        before = held;
    }
    // The items have been asked for by now, even if the conclusion runs nothing.
    if (!conclusion.interaction) return;
    Begin(*conclusion.interaction, before);
    // This is a second way into the same list, open only while the number of getID is 0. Begin
    // knows the list by its key, so its moments aren't made again.
    if (conclusion.getID > 0 && InGameHints::AppearIn(Engine::Scenes::active().name()))  // it disappears then
        Begin(*conclusion.interaction, before,
              {Need{{Thing::Item, conclusion.getID}, Vek::IntCondition::EqualTo, 0}, place, Kind::Chosen});
}

/// Those that can be current and have an end: any, unless a list here begins one. That others are over at once is told
/// elsewhere.
std::set<int> StoryOfScene::QuestsHere() const {
    // With quests 1, 2 and 3 and a list that sets objective 2, only 2 stays; if no list sets any
    // of them, all three do. Those for which nothing is counted are dropped last. The local
    // `begun` hides the member of the same name.
    std::set<int> quests, begun;
    for (const Vek::Objective& objective : Vek::KickStarter::inventoryManager().objectives)
        if (Vek::QuestSystem::IsQuest(objective)) quests.insert(objective.ID);
    for (const auto* change : ActionsOf<Vek::ActionObjectiveSet>(lists))
        if (quests.contains(change->objectiveID)) begun.insert(change->objectiveID);
    if (!begun.empty()) quests = begun;
    std::erase_if(quests, [](int quest) { return CountedFor(quest).empty(); });
    return quests;
}

/// What follows once something, or all of a quest, has been found.
void StoryOfScene::ReadFinds(const QuestCutScene& ends) {
    const std::string place = placeOf(ends.object());
    if (ends._event) Begin(*ends._event, here);
    for (const QuestCutSceneEvent& event : ends.questCutSceneEvents) {
        if (!event.cutscene) continue;
        Begin(*event.cutscene, here, {Need::Held(event.inventoryID), place});
        story.Ask({Thing::Item, event.inventoryID}, place);
    }
    if (!ends._interaction) return;
    // Each quest gets its own lead into the same list, so one of them is enough, unlike the chain
    // in ReadConclusion, where all needs must be met. Without any quest the list isn't begun here.
    for (const int quest : QuestsHere()) {
        Begin(*ends._interaction, here, {Need{{Thing::Quest, quest}}, place});
        StoryOfActions::AskForFinds(story, quest, place);
    }
}

// ---- Conversations

void StoryOfScene::ReadTalk(const Vek::Conversation& talk, Moment asked) {
    if (!IsAskedWith(Variable::ConversationQuestionFlag, talk) &&
        !IsAskedWith(Variable::ConversationSystemWindowFlag, talk)) {  // these have no way out but their answers
        // Leaving is a way out that needs nothing, so the talk can end even if no answer is shown.
        const Moment left = story.Add();
        story.Lead(asked, left, {.kind = Kind::Chosen});
        story.SetThen(left, Story::Then::EndOfTalk);
    }
    for (const Vek::ButtonDialog& answer : talk.options) ReadAnswer(answer, talk, asked);
}

void StoryOfScene::ReadAnswer(const Vek::ButtonDialog& answer, const Vek::Conversation& talk, Moment asked) {
    const List list = ListOf(answer, talk);
    const Vek::Conversation* next = TalkAfter(answer, talk);
    if (answer.newConversation) story.Lead(asked, MomentOf(*answer.newConversation));
    // With a custom script the list is tied to no choice or need: it may begin as soon as the talk
    // is asked.
    if (talk.interactionSource == Vek::InteractionSource::CustomScript) return Begin(list, asked);
    const std::string place = placeOf(talk.object());
    const Thing choice = answers.at({&talk, &answer});
    // Two moments, because there are two needs in a row: `chosen` needs the answer to be shown,
    // `said` needs the item or the number. An answer with autoTurnOff is therefore gone once
    // chosen, even if the second need isn't met.
    const Moment chosen = story.Add(), said = story.Add();
    story.Lead(asked, chosen, {Need{choice}, place + ": \"" + answer.label + '"', Kind::Chosen});
    if (answer.autoTurnOff) story.Change(chosen, {choice, 0});
    if (!talk.get<Vek::RememberConversation>())
        story.Change(here, {choice, story.FirstValue(choice)});  // she has forgotten when she comes back
    std::optional<Need> need;
    if (answer.linkToInventory) {
        need = Need::Held(answer.linkedInventoryID);
        story.Ask({Thing::Item, answer.linkedInventoryID}, place);
    }
    // In a lock, the number in the first option takes the place of any item needed above. Since
    // front() requires an element, this relies on IsLock holding only if that label contains a
    // number.
    if (&answer == &talk.options.front() && MistakesInLocks::IsLock(talk))
        need = Need{MistakesInLocks::NumbersIn(answer.label).front()};
    story.Lead(chosen, said, {need, place, Kind::Chosen});
    // A talk that goes on with itself neither ends nor is asked anew. If there is no next one, it
    // just ends.
    if (next != &talk) story.SetThen(said, Story::Then::EndOfTalk);
    if (next && next != &talk) story.Lead(said, MomentOf(*next), {.kind = Kind::Asked});
    Begin(list, said, {.kind = Kind::Called});  // what is noted last runs first
}

// ---- What isn't understood

/// What the actions refer to without saying what they do with it.
std::set<const Engine::Object*> StoryOfScene::MentionedByLists() const {
    std::set<const Engine::Object*> mentioned;
    for (const Vek::Action* action : ActionsOf<Vek::Action>(lists)) {
        // What these three name is read exactly by ReadRuns and ReadHere, so it doesn't count as a
        // mere mention.
        if (dynamic_cast<const Vek::ActionConversation*>(action) ||
            dynamic_cast<const Vek::ActionDialogOption*>(action) ||
            dynamic_cast<const Vek::ActionRunActionList*>(action))
            continue;
        // A message or event can reach whatever sits on a scene object, so for these a reference
        // to the object itself counts. For other actions it doesn't, but one to a component does.
        const bool isCall =
            dynamic_cast<const Vek::ActionSendMessage*>(action) || dynamic_cast<const Vek::ActionEvent*>(action);
        const Runs runs = RunBy(*action);
        eachReference(*action, [&](const Engine::Object* one) {
            // A list that goes on from an ending of the action has a known begin, with its needs,
            // and isn't just mentioned.
            const bool follows = std::ranges::any_of(
                runs.lists, [&](const Runs::Run& run) { return run.ending >= 0 && run.list.Own() == one; });
            if (!follows && (isCall || !dynamic_cast<const SceneObject*>(one))) mentioned.insert(one);
        });
    }
    return mentioned;
}

/// What is mentioned can begin at any time, and so can a list that nothing begins.
void StoryOfScene::ReadUnknownBegins() {
    std::set<const Engine::Object*> mentioned = MentionedByLists();
    for (const Engine::Component* component : components) {
        // This comes before the check below, because variables named by known components are asked
        // for as well.
        for (const Thing& variable : StoryOfActions::VariablesNamedBy(*component)) story.Ask(variable, "");
        // What these refer to is read by methods of their own. If it counted as mentioned, it
        // could begin without the needs noted there.
        const bool isKnown =
            dynamic_cast<const Vek::Hotspot*>(component) || dynamic_cast<const Vek::Conversation*>(component) ||
            dynamic_cast<const DocResearchItems*>(component) || dynamic_cast<const QuestCutScene*>(component) ||
            dynamic_cast<const ActionList*>(component);
        if (isKnown) continue;
        eachReference(*component, [&](const Engine::Object* one) {
            mentioned.insert(one);
            if (const auto* file = dynamic_cast<const Vek::ActionListAsset*>(one)) Begin(*file, here);
        });
    }
    // A reference to the scene object counts for the components on it, too.
    const auto isMentioned = [&](const Engine::Component& one) {
        return mentioned.contains(&one) || mentioned.contains(&one.object());
    };
    // `begun` must be filled by now, which is why Read calls this after all other steps: a list
    // missing from it gets a free begin at `here`.
    for (const ActionList* list : lists)
        if (!begun.contains(List(*list).Source()) || isMentioned(*list)) Begin(*list, here);
    for (const auto* talk : AllOf<Vek::Conversation>(components)) {
        const Moment asked = talks.at(talk);
        // Actions that may run anything can always ask it. If it is mentioned, `here` leads to it
        // without a need; if nothing begins it, that lead hangs on a new choice that starts at 0.
        // The Thing of this choice isn't kept, so no change to it is ever noted.
        story.Lead(any, asked);
        if (isMentioned(*talk))
            story.Lead(here, asked);
        else if (!begun.contains(talk))  // so that what it gives can't be had; the rest is read as if it could
            story.Lead(here, asked, {Need{story.AddChoice(0)}, placeOf(talk->object())});
    }
}

void StoryOfScene::Read() {
    // This way even a list that nothing known begins is read, along with all that it runs.
    for (const ActionList* list : lists) Begin(*list, any);
    StoryOfLists::Read();  // first: what needs something is told at an action, if there is one
    for (const auto* hotspot : AllOf<Vek::Hotspot>(components)) ReadHotspot(*hotspot);
    ReadOtherSide();
    // How players open a container isn't followed: its items are noted as changes at `here`, as if
    // they could be had on entering.
    for (const auto* container : AllOf<Vek::Container>(components))
        for (const Vek::ContainerItem& one : container->items)
            story.Change(here, {{Thing::Item, one.linkedID}, 1, false});
    for (const auto* rules : AllOf<DocResearchItems>(components)) {
        if (rules->memoClearID > 0) story.Change(here, {{Thing::Item, rules->memoClearID}, 1, false});
        for (const DocResearchItemMemoFlag& conclusion : rules->memoFlags)
            ReadConclusion(conclusion, placeOf(rules->object()));
    }
    for (const auto* ends : AllOf<QuestCutScene>(components)) ReadFinds(*ends);
    // Searches only ask for their words; they neither give anything nor begin a list here.
    for (const auto* page : AllOf<SNSSceneManager>(components))
        for (const SNSSearchData& search : page->searchDatas)
            for (const int word : search.searchTargetWordItemIds)
                story.Ask({Thing::Item, word}, placeOf(page->object()));
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    if (settings && settings->cutsceneOnStart) Begin(*settings->cutsceneOnStart, here, {.kind = Kind::Called});
    for (const auto* talk : AllOf<Vek::Conversation>(components)) ReadTalk(*talk, talks.at(talk));
    ReadUnknownBegins();
    // Needed a second time for lists that the steps above began with values of their own, such as
    // the item from listOf.
    StoryOfLists::Read();
}

}

namespace {

/// Those who are played in turn and aren't here. Whoever isn't played may wait here, and can be touched then.
std::vector<const SceneObject*> playersElsewhere(const Components& components) {
    std::vector<const SceneObject*> players;
    for (const Vek::PlayerPrefab& player : Vek::KickStarter::settingsManager().players)
        if (player.playerOb && !std::ranges::count(AllOf<Vek::Player>(components), player.ID, &Vek::Player::ID))
            players.push_back(&player.playerOb->object());
    return players;
}

}

// What is added belongs to templates and not to the active scene, so AddHotspots treats its
// hotspots as not there at first.
Components WithAdded(Components components) {
    // Done before the loop, so that lists of these players are searched for additions as well.
    for (const SceneObject* player : playersElsewhere(components))
        std::ranges::copy(player->getAllBelow<Engine::Component>(true), std::back_inserter(components));
    // Each template goes in once, which also lets the loop end if two templates add each other.
    std::set<const SceneObject*> added;
    // An index is needed here, because appending can move the elements of the vector and make
    // iterators invalid. The size is asked anew each round, so appended components get their turn.
    for (size_t i = 0; i < components.size(); ++i) {  // what is added can add more
        const auto* list = dynamic_cast<const ActionList*>(components[i]);
        const Course course(list ? List(*list) : List());
        for (const Vek::Action* action : course.Actions())
            if (const SceneObject* one = StoryOfActions::AddedBy(*action); one && added.insert(one).second)
                std::ranges::copy(one->getAllBelow<Engine::Component>(true), std::back_inserter(components));
    }
    return components;
}

// The scene only queues the files it begins, so they are read after it. Its moments belong to
// `story` and outlast the temporary reader.
void ReadScene(Story& story, StoryOfLists& files, const Components& components) {
    StoryOfScene(story, files, components).Read();
    files.Read();
}
