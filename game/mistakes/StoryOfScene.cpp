#include "game/mistakes/StoryOfScene.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/hud/InGameHints.h"
#include "game/hud/InGameInfoCell.h"
#include "game/mistakes/AuthoredValues.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/MistakesInConversations.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInRooms.h"
#include "game/mistakes/Story.h"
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
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::Component;
using Engine::SceneObject;
using StoryOfActions::ItemOf;
using StoryOfActions::VariableOf;
using Vek::ActionList;
using Moment = Story::Moment;
using Kind = Story::Kind;

namespace {

class StoryOfScene : public StoryOfLists {
public:
    StoryOfScene(Story& story, StoryOfLists& files, const std::vector<Component*>& components);
    void Read();

private:
    void Begin(const List& list, Moment after, std::optional<Need> need = {}, const std::string& place = "",
               Kind kind = Kind::Possible, int first = 0) override;
    void ReadHere(const Vek::Action& action, Moment at) override;
    Moment MomentOf(const Vek::Conversation& talk) override;
    void ReadHotspot(const Vek::Hotspot& hotspot);
    void ReadConclusions(const DocResearchItems& rules);
    void ReadQuests(const QuestCutScene& ends);
    void ReadComponent(const Component& component);
    void ReadTalk(const Vek::Conversation& talk, Moment asked);
    void ReadReferences();
    void ReadOtherSide();
    Moment SideOf(SceneObject& object);

    StoryOfLists& files;
    const std::vector<Component*>& components;
    const Moment otherSide = story.Add();  // with the glasses on
    std::vector<Vek::ActionList*> lists;
    std::map<const Vek::Conversation*, Moment> conversations;
    std::set<const Vek::Conversation*> opened;  // by a list or another one
    std::set<const ActionList*> begun;          // by something that is known
    std::set<const Engine::Object*> mentioned;  // what something else refers to
    std::map<const Vek::Hotspot*, Thing> hotspots;
    /// The answers that aren't always there.
    std::map<std::pair<const Vek::ButtonDialog*, const Vek::Conversation*>, Thing> options;
};

StoryOfScene::StoryOfScene(Story& story, StoryOfLists& files, const std::vector<Component*>& components)
    : StoryOfLists(story, !MistakesInNames::IsTitle(Engine::Scenes::active().name()),
                   story.Scene(Engine::Scenes::active().name())),
      files(files),
      components(components) {
    Course course;
    for (Component* component : components) {
        if (auto* list = dynamic_cast<ActionList*>(component)) lists.push_back(list);
        if (const auto* talk = dynamic_cast<const Vek::Conversation*>(component))
            conversations.emplace(talk, story.Add());
    }
    for (const ActionList* list : lists) course.Follow(*list);
    for (const Component* component : components) {
        const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(component);
        if (!hotspot) continue;
        const bool isOff = BeginsOff(*hotspot);
        // What nothing here switches on is told elsewhere.
        const bool isUnknown = isOff && !course.Enables(*hotspot);
        const bool isThere = !isOff && &hotspot->object().scene() == &Engine::Scenes::active();
        hotspots.emplace(hotspot, story.AddChoice(isUnknown ? std::nullopt : std::optional(isThere)));
    }
    for (const auto& [talk, asked] : conversations)
        for (const Vek::ButtonDialog& option : talk->options)
            if (option.autoTurnOff || std::ranges::any_of(course.Actions(), [&](const Vek::Action* action) {
                    return Shows(*action, option, *talk).has_value();
                }))
                options.emplace(std::pair(&option, talk), story.AddChoice(option.isOn));
}

void StoryOfScene::Begin(const List& list, Moment after, std::optional<Need> need, const std::string& place,
                         Kind kind, int first) {
    if (list.File()) return files.Begin(list, after, need, place, kind, first);
    if (after != any) begun.insert(list.Own());
    StoryOfLists::Begin(list, after, need, place, kind, first);
}

Moment StoryOfScene::MomentOf(const Vek::Conversation& talk) {
    opened.insert(&talk);
    const auto known = conversations.find(&talk);
    return known == conversations.end() ? any : known->second;
}

void StoryOfScene::ReadHere(const Vek::Action& action, Moment at) {
    const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action);
    for (const auto& [answer, choice] : options)
        if (const auto shown = Shows(action, *answer.first, *answer.second))
            story.Change(at, {choice, *shown, change->linkedConversation != nullptr});
    for (const auto& [hotspot, choice] : hotspots) StoryOfActions::ReadHotspot(story, action, at, *hotspot, choice);
}

Moment StoryOfScene::SideOf(SceneObject& object) {
    return IsBeyond(object) ? otherSide : here;
}

// ---- Things to touch

/// What a use of the thing runs. The list may learn with which item.
List listOf(const Vek::Button& use, const Vek::Hotspot& hotspot) {
    const bool isFile = hotspot.interactionSource == Vek::InteractionSource::AssetFile;
    const List list = isFile ? (use.assetFile ? List(*use.assetFile) : List())
                             : (use.interaction ? List(*use.interaction) : List());
    std::vector<Vek::ActionParameter> given = list.Parameters();
    const auto item = std::ranges::find(given, use.invParameterID, &Vek::ActionParameter::ID);
    if (use.invParameterID < 0 || item == given.end()) return list;
    item->intValue = use.invID;
    return list.With(given);
}

void StoryOfScene::ReadHotspot(const Vek::Hotspot& hotspot) {
    const std::string place = placeOf(hotspot.object());
    const bool isSure = hotspot.isActive() && !hotspot._limitToCamera && !hotspot.interactiveBoundary &&
                        hotspot.interactionSource != Vek::InteractionSource::CustomScript;
    const auto kindIf = [&](bool isOffered) { return isSure && isOffered ? Kind::Chosen : Kind::Possible; };
    const Moment touch = story.Add();
    story.Lead(SideOf(hotspot.object()), touch, Need{hotspots.at(&hotspot)}, place, kindIf(true));
    for (const Vek::Button& use : hotspot.useButtons)
        Begin(listOf(use, hotspot), touch, {}, "",
              kindIf(hotspot.provideUseInteraction && hotspot.GetFirstUseButton() == &use));
    for (const Vek::Button* use : {&hotspot.lookButton, &hotspot.unhandledUseButton, &hotspot.unhandledInvButton})
        Begin(listOf(*use, hotspot), touch);
    for (const Vek::Button& use : hotspot.invButtons) {
        Begin(listOf(use, hotspot), touch, Need::Held(use.invID), place,
              kindIf(hotspot.provideInvInteraction && !use.isDisabled));
        if (hotspot.provideInvInteraction) story.Ask(ItemOf(use.invID), place);
    }
}

void StoryOfScene::ReadConclusions(const DocResearchItems& rules) {
    const std::string place = placeOf(rules.object());
    const bool arePeople = DocResearchItems::Find(DocResearchItems::People) == &rules;
    if (rules.memoClearID > 0) story.Change(here, {ItemOf(rules.memoClearID), 1, false});
    for (const DocResearchItemMemoFlag& conclusion : rules.memoFlags) {
        // If its list is misspelt, that is told already.
        if (conclusion.interaction || !rules.object().scene().missing().empty()) story.Solve(conclusion.fusenID);
        for (const int id : conclusion.invIDs)
            if (arePeople) story.Solve(id);
        std::vector<int> needed = conclusion.invIDs;
        if (conclusion.fusenID > 0) needed.insert(needed.begin(), conclusion.fusenID);
        Moment before = here;
        for (const int id : needed) {
            const Moment held = story.Add();
            story.Lead(before, held, Need::Held(id), place, Kind::Chosen);
            story.Ask(ItemOf(id), place);
            before = held;
        }
        if (!conclusion.interaction) continue;
        const Need isOpen{ItemOf(conclusion.getID), Vek::IntCondition::EqualTo, 0};
        Begin(*conclusion.interaction, before);
        if (conclusion.getID > 0 && InGameHints::AppearIn(Engine::Scenes::active().name()))  // it disappears then
            Begin(*conclusion.interaction, before, isOpen, place, Kind::Chosen);
    }
}

/// What follows once something, or all of a quest, has been found.
void StoryOfScene::ReadQuests(const QuestCutScene& ends) {
    const std::string place = placeOf(ends.object());
    if (ends._event) Begin(*ends._event, here);
    for (const QuestCutSceneEvent& event : ends.questCutSceneEvents) {
        if (!event.cutscene) continue;
        Begin(*event.cutscene, here, Need::Held(event.inventoryID), place);
        story.Ask(ItemOf(event.inventoryID), place);
    }
    if (!ends._interaction) return;
    std::set<int> quests, current;  // any may be current, unless a list here begins one
    for (const Vek::Objective& objective : Vek::KickStarter::inventoryManager().objectives)
        if (Vek::QuestSystem::IsQuest(objective)) quests.insert(objective.ID);
    for (const ActionList* list : lists)
        for (const auto& action : list->actions)
            if (const auto* begun = dynamic_cast<const Vek::ActionObjectiveSet*>(action.get());
                begun && quests.contains(begun->objectiveID))
                current.insert(begun->objectiveID);
    for (const int quest : current.empty() ? quests : current) {
        Begin(*ends._interaction, here, Need{{Thing::Quest, quest}}, place);
        AskForFinds(quest, place);
    }
}

// ---- Conversations

void StoryOfScene::ReadTalk(const Vek::Conversation& talk, Moment asked) {
    if (!IsAskedWith(Variable::ConversationQuestionFlag, talk) &&
        !IsAskedWith(Variable::ConversationSystemWindowFlag, talk)) {  // these have no way out but their answers
        const Moment left = story.Add();
        story.Lead(asked, left, {}, "", Kind::Chosen);
        story.Leave(left);
    }
    for (const Vek::ButtonDialog& option : talk.options) {
        const List list = ListOf(option, talk);
        if (option.newConversation) story.Lead(asked, MomentOf(*option.newConversation));
        const bool isResult = option.label == "OK" || option.label == "NG";
        const auto choice = options.find({&option, &talk});
        if ((!option.isOn && !isResult && choice == options.end()) ||
            talk.interactionSource == Vek::InteractionSource::CustomScript ||
            option.conversationAction != Vek::ConversationAction::ReturnToConversation) {
            Begin(list, asked);
            continue;
        }
        std::optional<Need> need;
        if (option.linkToInventory) {
            need = Need::Held(option.linkedInventoryID);
            story.Ask(ItemOf(option.linkedInventoryID), placeOf(talk.object()));
        }
        if (&option == &talk.options.front() && MistakesInLocks::IsLock(talk))
            need = Need{MistakesInLocks::NumbersIn(option.label).front()};
        if (choice == options.end()) {
            Begin(list, asked, need, placeOf(talk.object()), Kind::Chosen);
            continue;
        }
        const Moment chosen = story.Add();
        story.Lead(asked, chosen, Need{choice->second}, placeOf(talk.object()) + ": \"" + option.label + '"',
                   Kind::Chosen);
        if (option.autoTurnOff) story.Change(chosen, {choice->second, 0});
        if (!talk.object().get<Vek::RememberConversation>())
            story.Change(here, {choice->second, option.isOn});  // she has forgotten when she comes back
        Begin(list, chosen, need, "", Kind::Chosen);
    }
}

// ---- The whole scene

/// What begins a list can be anything that refers to it.
void StoryOfScene::ReadReferences() {
    for (Component* component : components) {
        const bool isKnown =
            dynamic_cast<const Vek::Hotspot*>(component) || dynamic_cast<const Vek::Conversation*>(component) ||
            dynamic_cast<const DocResearchItems*>(component) || dynamic_cast<const QuestCutScene*>(component);
        if (isKnown) continue;
        eachReference(component->type().cast(component), component->type().fields(), "",
                      [&](Engine::Object* object) {
                          mentioned.insert(object);
                          if (const auto* file = dynamic_cast<const Vek::ActionListAsset*>(object))
                              Begin(*file, here);
                      });
    }
    for (const ActionList* list : lists)
        for (const auto& action : list->actions) {
            if (!action || dynamic_cast<const Vek::ActionConversation*>(action.get()) ||
                dynamic_cast<const Vek::ActionDialogOption*>(action.get()) ||
                dynamic_cast<const Vek::ActionRunActionList*>(action.get()))
                continue;
            const bool isCall = dynamic_cast<const Vek::ActionSendMessage*>(action.get()) ||
                                dynamic_cast<const Vek::ActionEvent*>(action.get());
            eachReference(action->type().cast(action.get()), action->type().fields(), "endings",
                          [&](Engine::Object* object) {
                              if (isCall || !dynamic_cast<const SceneObject*>(object)) mentioned.insert(object);
                          });
        }
}

void StoryOfScene::ReadComponent(const Component& component) {
    if (const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(&component)) ReadHotspot(*hotspot);
    if (const auto* container = dynamic_cast<const Vek::Container*>(&component))
        for (const Vek::ContainerItem& one : container->items) story.Change(here, {ItemOf(one.linkedID), 1, false});
    if (const auto* rules = dynamic_cast<const DocResearchItems*>(&component)) ReadConclusions(*rules);
    if (const auto* ends = dynamic_cast<const QuestCutScene*>(&component)) ReadQuests(*ends);
    if (const auto* notes = dynamic_cast<const InGameInfoManager*>(&component))
        for (const InGameInfoItem& note : notes->inGameInfoItems) story.Solve(note.invID);
    if (const auto* page = dynamic_cast<const SNSSceneManager*>(&component))
        for (const SNSSearchData& search : page->searchDatas)
            for (const int word : search.searchTargetWordItemIds) story.Ask(ItemOf(word), placeOf(page->object()));
}

/// What only the glasses show.
void StoryOfScene::ReadOtherSide() {
    const auto& roots = Engine::Scenes::active().roots();
    const auto behind = std::ranges::find_if(roots, [](SceneObject* root) { return IsBeyond(*root); });
    if (behind == roots.end() || (*behind)->children().empty()) return;
    const std::string place = placeOf(**behind);
    story.Lead(here, otherSide, Need{VariableOf(Variable::HasGlasses)}, place, Kind::Chosen);
    story.Ask(VariableOf(Variable::HasGlasses), place);
}

void StoryOfScene::Read() {
    ReadReferences();
    for (const Component* component : components) ReadComponent(*component);
    ReadOtherSide();
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    if (settings && settings->cutsceneOnStart) Begin(*settings->cutsceneOnStart, here, {}, "", Kind::Called);
    const auto begin = [&](Moment after, const auto& isBegun) {
        for (const ActionList* list : lists)
            if (list->source == Vek::ActionListSource::InScene && isBegun(list)) Begin(*list, after);
        StoryOfLists::Read();
    };
    begin(any, [](const ActionList*) { return true; });
    for (const auto& [talk, asked] : conversations) ReadTalk(*talk, asked);
    begin(here, [this](const ActionList* list) {
        return !begun.contains(list) || mentioned.contains(list) || mentioned.contains(&list->object());
    });
    for (const auto& [talk, asked] : conversations) {
        story.Lead(any, asked);
        if (mentioned.contains(talk) || mentioned.contains(&talk->object()))
            story.Lead(here, asked);
        else if (!opened.contains(talk))  // so that what it gives can't be had; the rest is read as if it could
            story.Lead(here, asked, Need{story.AddChoice(0)}, placeOf(talk->object()));
    }
}

}

std::vector<Component*> WithAdded(std::vector<Component*> components) {
    std::set<const SceneObject*> added;
    for (size_t i = 0; i < components.size(); ++i) {  // what is added can add more
        const auto* list = dynamic_cast<const ActionList*>(components[i]);
        const Course course(list ? List(*list) : List());
        for (const Vek::Action* action : course.Actions())
            if (const SceneObject* one = StoryOfActions::AddedBy(*action); one && added.insert(one).second)
                std::ranges::copy(one->getAllBelow<Component>(true), std::back_inserter(components));
    }
    return components;
}

void ReadScene(Story& story, StoryOfLists& files, const std::vector<Component*>& components) {
    StoryOfScene(story, files, components).Read();
    files.Read();
}
