#include "game/mistakes/StoryOfScene.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/finds/FindActions.h"
#include "game/hud/InGameHints.h"
#include "game/hud/InGameInfoCell.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInOrder.h"
#include "game/mistakes/Story.h"
#include "game/mistakes/StoryOfActions.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::Component;
using Engine::SceneObject;
using StoryOfActions::IsOfAuthor;
using StoryOfActions::ItemOf;
using StoryOfActions::NeedOf;
using StoryOfActions::VariableOf;
using Vek::ActionList;
using Moment = Story::Moment;
using Kind = Story::Kind;
using Actions = std::vector<std::shared_ptr<Vek::Action>>;

namespace {

// ---- References

/// Calls `note` with all objects that the fields refer to, but for those of this name.
template <class Note>
void eachReference(const void* owner, const Engine::Fields& fields, std::string_view except, const Note& note) {
    using Kind = Engine::FieldType::Kind;
    for (const Engine::Field& field : fields) {
        const Engine::FieldType& type = *field.type();
        const void* value = field.in(owner);
        if (field.name == except) continue;
        if (type.kind == Kind::Reference) note(type.get(value));
        if (type.kind == Kind::Record) eachReference(value, type.fields(), except, note);
        if (type.kind != Kind::List) continue;
        const Engine::FieldType& one = *type.item();
        if (one.kind != Kind::Reference && one.kind != Kind::Record) continue;
        for (size_t i = 0; i < type.count(value); ++i) {
            const void* part = type.at(const_cast<void*>(value), i);
            if (one.kind == Kind::Reference)
                note(one.get(part));
            else
                eachReference(part, one.fields(), except, note);
        }
    }
}

// ---- The scene

class StoryReader {
public:
    StoryReader(Story& story, const std::vector<Component*>& components);
    void Read();
    void Read(const Vek::ActionListAsset& list);

private:
    struct List {
        Moment begin;
        std::vector<Moment> actions;
    };

    List AddList(const Actions& actions);
    void ReadList(const Actions& actions, const List& list, const std::string& place);
    void ReadAction(const Vek::Action& action, Moment at, const std::string& place);
    void ReadWays(const Vek::Action& action, Moment at, const std::string& place);
    void ReadScene(const Vek::Action& action, Moment at);
    void ReadRun(const Vek::ActionRunActionList& run, Moment at);
    void ReadHotspot(const Vek::Hotspot& hotspot);
    void ReadConclusions(const DocResearchItems& rules);
    void ReadTalk(const Vek::Conversation& talk, Moment asked);
    bool CanBeLeft(const Vek::Conversation& talk) const;
    void ReadReferences();
    void ReadDoors();
    /// Lets the list begin after this moment.
    void Begin(const ActionList* list, Moment after, std::optional<Need> need = {}, const std::string& place = "",
               Kind kind = Kind::Possible);
    Moment SideOf(SceneObject& object);

    Story& story;
    const std::vector<Component*>& components;
    const std::string name = Engine::Scenes::active().name();
    const Moment scene = story.Scene(name);
    const Moment any = story.Add();        // an action that may run any list here
    const Moment otherSide = story.Add();  // with the glasses on
    std::vector<const ActionList*> order;  // that of the file
    std::map<const ActionList*, List> lists;
    std::map<const Vek::Conversation*, Moment> conversations;
    std::set<const void*> begun;                // lists and conversations of which it is known what begins them
    std::set<const Engine::Object*> mentioned;  // what something else refers to
    std::map<const Vek::Hotspot*, Thing> hotspots;
    std::map<const Vek::ButtonDialog*, Thing> options;  // the answers that aren't always there
    std::vector<Moment> doors;                          // the actions that leave the scene
};

/// Whether it shows this answer or hides it.
bool changes(const Vek::Action& action, const Vek::Conversation& talk, const Vek::ButtonDialog& option) {
    const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action);
    return change && change->linkedConversation == &talk && change->optionNumber + 1 == option.ID;
}

StoryReader::StoryReader(Story& story, const std::vector<Component*>& components)
    : story(story), components(components) {
    for (const Component* component : components) {
        if (const auto* list = dynamic_cast<const ActionList*>(component)) {
            order.push_back(list);
            lists.emplace(list, AddList(list->actions));
        }
        if (const auto* talk = dynamic_cast<const Vek::Conversation*>(component))
            conversations.emplace(talk, story.Add());
    }
    Course course;
    for (const ActionList* list : order) course.Follow(*list);
    for (const Component* component : components) {
        const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(component);
        if (!hotspot) continue;
        const auto* memory = hotspot->get<Vek::RememberHotspot>();
        const bool isOff = memory && memory->startState == Vek::Vek_OnOff::Off;
        // What nothing here switches on is told elsewhere.
        const std::optional<int> begins = isOff && !course.Enables(*hotspot) ? std::nullopt : std::optional(!isOff);
        hotspots.emplace(hotspot, story.AddChoice(begins));
    }
    for (const auto& [talk, asked] : conversations)
        for (const Vek::ButtonDialog& option : talk->options)
            if (option.autoTurnOff || std::ranges::any_of(course.Actions(), [&](const Vek::Action* action) {
                    return changes(*action, *talk, option);
                }))
                options.emplace(&option, story.AddChoice(option.isOn));
}

StoryReader::List StoryReader::AddList(const Actions& actions) {
    List list{story.Add(), {}};
    for (size_t i = 0; i < actions.size(); ++i) list.actions.push_back(story.Add());
    return list;
}

void StoryReader::Begin(const ActionList* list, Moment after, std::optional<Need> need, const std::string& place,
                        Kind kind) {
    const auto known = lists.find(list);
    if (known == lists.end()) return;
    begun.insert(list);
    story.Lead(after, known->second.begin, need, place, kind);
}

Moment StoryReader::SideOf(SceneObject& object) {
    return object.root().name() == "_VirtualGeometry" ? otherSide : scene;
}

// ---- Things to touch

void StoryReader::ReadHotspot(const Vek::Hotspot& hotspot) {
    const std::string place = placeOf(hotspot.object());
    const bool isSure = hotspot.isActive() && !hotspot._limitToCamera && !hotspot.interactiveBoundary &&
                        hotspot.interactionSource == Vek::InteractionSource::InScene;
    const auto kindIf = [&](bool isOffered) { return isSure && isOffered ? Kind::Chosen : Kind::Possible; };
    const Moment touch = story.Add();
    story.Lead(SideOf(hotspot.object()), touch, Need{hotspots.at(&hotspot)}, place, kindIf(true));
    for (const Vek::Button& use : hotspot.useButtons)
        Begin(use.interaction, touch, {}, "",
              kindIf(hotspot.provideUseInteraction && hotspot.GetFirstUseButton() == &use));
    for (const Vek::Button* use : {&hotspot.lookButton, &hotspot.unhandledUseButton, &hotspot.unhandledInvButton})
        Begin(use->interaction, touch);
    for (const Vek::Button& use : hotspot.invButtons) {
        Begin(use.interaction, touch, Need{ItemOf(use.invID)}, place,
              kindIf(hotspot.provideInvInteraction && !use.isDisabled));
        if (hotspot.provideInvInteraction) story.Ask(ItemOf(use.invID), place);
    }
}

void StoryReader::ReadConclusions(const DocResearchItems& rules) {
    const std::string place = placeOf(rules.object());
    const bool arePeople = DocResearchItems::Find(DocResearchItems::People) == &rules;
    if (rules.memoClearID > 0) story.Change(scene, ItemOf(rules.memoClearID), 1, false);
    for (const DocResearchItemMemoFlag& conclusion : rules.memoFlags) {
        // If its list is misspelt, that is told already.
        if (conclusion.interaction || !rules.object().scene().missing().empty()) story.Solve(conclusion.fusenID);
        for (const int id : conclusion.invIDs)
            if (arePeople) story.Solve(id);
        std::vector<int> needed = conclusion.invIDs;
        if (conclusion.fusenID > 0) needed.insert(needed.begin(), conclusion.fusenID);
        Moment before = scene;
        for (const int id : needed) {
            const Moment held = story.Add();
            story.Lead(before, held, Need{ItemOf(id)}, place, Kind::Chosen);
            story.Ask(ItemOf(id), place);
            before = held;
        }
        Begin(conclusion.interaction, before);
        if (conclusion.getID > 0 && InGameHints::AppearIn(name))  // then it is solved, and disappears
            Begin(conclusion.interaction, before, Need{ItemOf(conclusion.getID), Vek::IntCondition::EqualTo, 0},
                  place, Kind::Chosen);
    }
}

// ---- Conversations

/// Questions and messages have no way out but their answers.
bool StoryReader::CanBeLeft(const Vek::Conversation& talk) const {
    return std::ranges::none_of(order, [&](const ActionList* list) {
        bool isQuestion = false, asks = false;
        for (const auto& action : list->actions) {
            const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get());
            const auto* ask = dynamic_cast<const Vek::ActionConversation*>(action.get());
            isQuestion |= set && (set->variableID == Variable::ConversationQuestionFlag ||
                                  set->variableID == Variable::ConversationSystemWindowFlag);
            asks |= ask && ask->conversation == &talk;
        }
        return isQuestion && asks;
    });
}

void StoryReader::ReadTalk(const Vek::Conversation& talk, Moment asked) {
    if (CanBeLeft(talk)) {
        const Moment left = story.Add();
        story.Lead(asked, left, {}, "", Kind::Chosen);
        story.Leave(left);
    }
    for (const Vek::ButtonDialog& option : talk.options) {
        const auto next = conversations.find(option.newConversation);
        if (next != conversations.end()) {
            story.Lead(asked, next->second);
            begun.insert(next->first);
        }
        const bool isResult = option.label == "OK" || option.label == "NG";
        const auto choice = options.find(&option);
        if ((!option.isOn && !isResult && choice == options.end()) ||
            talk.interactionSource != Vek::InteractionSource::InScene ||
            option.conversationAction != Vek::ConversationAction::ReturnToConversation) {
            Begin(option.dialogueOption, asked);
            continue;
        }
        std::optional<Need> need;
        if (option.linkToInventory) need = Need{ItemOf(option.linkedInventoryID)};
        if (MistakesInLocks::IsLock(talk) && &option == &talk.options.front())
            need = Need{MistakesInLocks::NumbersIn(option.label).front()};
        if (choice == options.end()) {
            Begin(option.dialogueOption, asked, need, placeOf(talk.object()), Kind::Chosen);
            continue;
        }
        const Moment chosen = story.Add();
        story.Lead(asked, chosen, Need{choice->second}, placeOf(talk.object()) + ": \"" + option.label + '"',
                   Kind::Chosen);
        if (option.autoTurnOff) story.Change(chosen, choice->second, 0);
        if (!talk.object().get<Vek::RememberConversation>())
            for (const Moment door : doors)
                story.Change(door, choice->second, option.isOn);  // she has forgotten when she comes back
        Begin(option.dialogueOption, chosen, need, "", Kind::Chosen);
    }
}

// ---- Lists

void StoryReader::ReadList(const Actions& actions, const List& list, const std::string& place) {
    const int count = int(actions.size());
    std::vector<bool> areReached(actions.size());
    if (count > 0) story.Lead(list.begin, list.actions[0], {}, "", Kind::Next);
    std::vector<int> open{0};
    while (!open.empty()) {
        const int i = open.back();
        open.pop_back();
        if (i < 0 || i >= count || areReached[size_t(i)]) continue;
        areReached[size_t(i)] = true;
        const Vek::Action* action = actions[size_t(i)].get();
        for (const NextAction& next : action ? ActionsAfter(actions, i) : std::vector<NextAction>{{i + 1}}) {
            if (next.index < 0 || next.index >= count) continue;
            story.Lead(list.actions[size_t(i)], list.actions[size_t(next.index)],
                       action ? NeedOf(*action, next.ending) : std::nullopt,
                       place + ", action " + Engine::textOfNumber(i) + ", " + (action ? action->type().name : ""),
                       Kind::Next);
            open.push_back(next.index);
        }
    }
    for (size_t i = 0; i < actions.size(); ++i) {
        if (!areReached[i]) story.Lead(list.begin, list.actions[i]);  // that it never runs is told already
        if (!actions[i] || !actions[i]->isEnabled) continue;
        const std::string itsPlace =
            place + ", action " + Engine::textOfNumber(int(i)) + ", " + actions[i]->type().name;
        story.Name(list.actions[i], itsPlace);
        ReadAction(*actions[i], list.actions[i], itsPlace);
    }
}

void StoryReader::ReadAction(const Vek::Action& action, Moment at, const std::string& place) {
    const bool isNeeded = action.endings.empty() || action.endings.front().resultAction != Vek::ResultAction::Stop;
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action);
        check && check->parameterID < 0 && check->invID > 0)
        story.Ask(ItemOf(check->invID), place, isNeeded);
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action);
        check && check->parameterID < 0 && check->location == Vek::VariableLocation::Global &&
        IsOfAuthor(check->variableID))
        story.Ask(VariableOf(check->variableID), place, isNeeded);
    if (const auto* begun = dynamic_cast<const Vek::ActionObjectiveSet*>(&action); begun && begun->newStateID == 0)
        for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
            if (ItemValues::CountsFor(item, begun->objectiveID)) story.Ask(ItemOf(item.id), place);
    if (const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(&action))
        for (const Thing& number : MistakesInLocks::NumbersIn(speech->messageText)) story.Change(at, number, 1);
    if (const auto* comment = dynamic_cast<const Vek::ActionComment*>(&action))
        for (const Thing& number : MistakesInLocks::NumbersIn(comment->commentText)) story.Change(at, number, 1);
    for (const Engine::Field& field : action.type().fields()) {
        if (field.type()->kind != Engine::FieldType::Kind::Text) continue;
        const void* text = field.in(action.type().cast(const_cast<Vek::Action*>(&action)));
        for (const int id : MistakesInNames::VariablesIn(*static_cast<const std::string*>(text)))
            if (const Vek::GVar* shown = Vek::KickStarter::variablesManager().GetVariable(id);
                shown && IsOfAuthor(id) && shown->textVal.empty())
                story.Ask(VariableOf(id), place);
    }
    StoryOfActions::ReadChanges(story, action, at);
    ReadWays(action, at, place);
    if (const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(&action))
        for (const auto& [talk, asked] : conversations)
            for (const Vek::ButtonDialog& option : talk->options)
                if (changes(action, *talk, option))
                    story.Change(at, options.at(&option),
                                 change->switchType == Vek::SwitchType::On ||
                                     change->switchType == Vek::SwitchType::OnForever);
    for (const auto& [hotspot, choice] : hotspots) StoryOfActions::ReadHotspot(story, action, at, *hotspot, choice);
}

void StoryReader::ReadWays(const Vek::Action& action, Moment at, const std::string& place) {
    for (int i = 0; const Vek::ActionEnd& ending : action.endings) {
        if (ending.resultAction == Vek::ResultAction::RunCutscene)
            Begin(ending.linkedCutscene, at, NeedOf(action, i), place, Kind::Next);
        ++i;
    }
    ReadScene(action, at);
    if (dynamic_cast<const Vek::ActionDialogueEndConversation*>(&action)) story.Leave(at);
    if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action)) ReadRun(*run, at);
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (talk && talk->conversation && conversations.contains(talk->conversation)) {
        story.Lead(at, conversations.at(talk->conversation), {}, "",
                   talk->overrideOptions ? Kind::Possible : Kind::Asked);
        begun.insert(talk->conversation);
    } else if (talk) {
        story.Lead(at, any);
    }
}

void StoryReader::ReadScene(const Vek::Action& action, Moment at) {
    if (const auto* door = dynamic_cast<const Vek::ActionScene*>(&action)) {
        doors.push_back(at);
        const bool isNamed = door->chooseSceneBy == Vek::ChooseSceneBy::Name;
        const std::string to = isNamed ? door->sceneName : Engine::Scenes::nameOf(door->sceneNumber);
        const bool isKnown =
            isNamed ? door->sceneNameParameterID < 0 && to.find('[') == to.npos : door->sceneNumberParameterID < 0;
        if (!isKnown)
            story.Lead(at, Story::anywhere);
        else if (!to.empty())
            story.Lead(at, story.Scene(to), {}, "", Kind::Next);
    }
    if (dynamic_cast<const Vek::ActionSceneAdd*>(&action) || dynamic_cast<const Vek::ActionSceneObject*>(&action))
        story.Lead(at, Story::anywhere);
}

void StoryReader::ReadRun(const Vek::ActionRunActionList& run, Moment at) {
    if (run.listSource == Vek::ListSource::AssetFile) return;  // those of files may always run
    if (!run.actionList || !lists.contains(run.actionList)) return story.Lead(at, any);
    Begin(run.actionList, at, {}, "", run.runFromStart ? Kind::Called : Kind::Possible);
    if (run.runFromStart && !run.jumpToActionActual) return;
    for (const Moment action : lists.at(run.actionList).actions) story.Lead(at, action);
}

/// Menus and the game's own code can run them, too.
void StoryReader::Read(const Vek::ActionListAsset& asset) {
    const List list = AddList(asset.actions);
    ReadList(asset.actions, list, Vek::VekDebug::PlaceOf(&asset));
    story.Lead(Story::always, list.begin);
}

// ---- The whole scene

/// What begins a list can be anything that refers to it.
void StoryReader::ReadReferences() {
    const auto note = [this](const Engine::Object* object) { mentioned.insert(object); };
    for (Component* component : components) {
        const bool isKnown = dynamic_cast<const Vek::Hotspot*>(component) ||
                             dynamic_cast<const Vek::Conversation*>(component) ||
                             dynamic_cast<const DocResearchItems*>(component);
        if (!isKnown) eachReference(component->type().cast(component), component->type().fields(), "", note);
    }
    for (const ActionList* list : order)
        for (const auto& action : list->actions) {
            if (!action || dynamic_cast<const Vek::ActionConversation*>(action.get()) ||
                dynamic_cast<const Vek::ActionDialogOption*>(action.get()) ||
                dynamic_cast<const Vek::ActionRunActionList*>(action.get()))
                continue;
            const bool isCall = dynamic_cast<const Vek::ActionSendMessage*>(action.get()) ||
                                dynamic_cast<const Vek::ActionEvent*>(action.get());
            eachReference(action->type().cast(action.get()), action->type().fields(), "endings",
                          [&](const Engine::Object* object) {
                              if (isCall || !dynamic_cast<const SceneObject*>(object)) note(object);
                          });
        }
}

/// Where its lists lead, and those that they run.
void StoryReader::ReadDoors() {
    Course course;
    for (const ActionList* list : order) course.Follow(*list);
    for (const Vek::Action* action : course.Actions()) {
        const auto* door = dynamic_cast<const Vek::ActionScene*>(action);
        const bool isWay = door || dynamic_cast<const Vek::ActionSceneObject*>(action) ||
                           dynamic_cast<const Vek::ActionSceneSwitchPrevious*>(action) ||
                           dynamic_cast<const Vek::ActionEndGame*>(action);
        const bool isNamed = door && door->chooseSceneBy == Vek::ChooseSceneBy::Name;
        const bool isEnd = dynamic_cast<const Vek::ActionEndGame*>(action);
        const std::string to = isNamed ? door->sceneName
                               : door  ? Engine::Scenes::nameOf(door->sceneNumber)
                               : isEnd ? Story::over
                                       : "";
        if (isWay && to != name && !(isNamed && to.empty())) story.Join(name, to);
    }
}

void StoryReader::Read() {
    ReadReferences();
    ReadDoors();
    for (const Component* component : components) {
        if (const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(component)) ReadHotspot(*hotspot);
        if (const auto* container = dynamic_cast<const Vek::Container*>(component))
            for (const Vek::ContainerItem& one : container->items)
                story.Change(scene, ItemOf(one.linkedID), 1, false);
        if (const auto* rules = dynamic_cast<const DocResearchItems*>(component)) ReadConclusions(*rules);
        if (const auto* notes = dynamic_cast<const InGameInfoManager*>(component))
            for (const InGameInfoItem& note : notes->inGameInfoItems) story.Solve(note.invID);
        if (const auto* page = dynamic_cast<const SNSSceneManager*>(component))
            for (const SNSSearchData& search : page->searchDatas)
                for (const int word : search.searchTargetWordItemIds)
                    story.Ask(ItemOf(word), placeOf(page->object()));
    }
    const auto& roots = Engine::Scenes::active().roots();
    const auto behind = std::ranges::find(roots, "_VirtualGeometry", &SceneObject::name);
    const std::string place = behind == roots.end() ? "" : placeOf(**behind);
    story.Lead(scene, otherSide, Need{VariableOf(Variable::HasGlasses)}, place, Kind::Chosen);
    if (behind != roots.end() && !(*behind)->children().empty()) story.Ask(VariableOf(Variable::HasGlasses), place);

    const bool isTitle = name == "Bootup" || name.starts_with("0_") || name.ends_with("_ChapterSelect");
    const auto isEnd = [](const Vek::Action* action) {
        const auto* door = dynamic_cast<const Vek::ActionScene*>(action);
        return dynamic_cast<const Vek::ActionEndGame*>(action) || (door && door->sceneName.starts_with("0_"));
    };
    for (const ActionList* list : order) {
        if (list->source != Vek::ActionListSource::InScene) continue;
        const List& moments = lists.at(list);
        ReadList(list->actions, moments, placeOf(list->object()));
        for (size_t i = 0; i < list->actions.size() && !isTitle; ++i)
            if (isEnd(list->actions[i].get()))
                story.End(moments.actions[i], placeOf(list->object()) + ", action " + Engine::textOfNumber(int(i)) +
                                                  ", " + list->actions[i]->type().name);
    }
    for (const auto& [talk, asked] : conversations) ReadTalk(*talk, asked);
    for (const auto& [talk, asked] : conversations) {
        story.Lead(any, asked);
        if (mentioned.contains(talk) || mentioned.contains(&talk->object()))
            story.Lead(scene, asked);
        else if (!begun.contains(talk))  // so that what it gives can't be had; the rest is read as if it could
            story.Lead(scene, asked, Need{story.AddChoice(0)}, placeOf(talk->object()));
    }
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    for (const auto& [list, moments] : lists) {
        story.Lead(any, moments.begin);
        if (settings && settings->cutsceneOnStart == list)
            story.Lead(scene, moments.begin, {}, "", Kind::Called);
        else if (!begun.contains(list) || mentioned.contains(list) || mentioned.contains(&list->object()))
            story.Lead(scene, moments.begin);
    }
}

}

void ReadStory(Story& story, const std::vector<Component*>& components, const ListFiles& lists,
               std::set<std::string>& known) {
    StoryReader reader(story, components);
    reader.Read();
    for (const Vek::ActionListAsset* list : lists)
        if (known.insert(list->address()).second) reader.Read(*list);
}
