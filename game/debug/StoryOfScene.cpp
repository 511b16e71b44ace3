#include "game/debug/StoryOfScene.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Variables.h"
#include "game/debug/Course.h"
#include "game/debug/MistakesInNames.h"
#include "game/debug/MistakesInOrder.h"
#include "game/debug/Story.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/finds/FindActions.h"
#include "game/hud/InGameInfoCell.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using Engine::Component;
using Engine::SceneObject;
using Vek::ActionList;
using Vek::IntCondition;
using Moment = Story::Moment;
using Actions = std::vector<std::shared_ptr<Vek::Action>>;

namespace {

Thing item(int id) {
    return {true, id};
}
Thing variable(int id) {
    return {false, id};
}

// ---- Checks

/// The game's own code sets the others.
bool isOfAuthor(int variableID) {
    constexpr int firstOfAuthors = 201;
    return variableID >= firstOfAuthors || variableID == Variable::HasGlasses;
}

bool hasNumber(const Vek::GVar& variable) {
    using Type = Vek::VariableType;
    return variable.type == Type::Boolean || variable.type == Type::Integer || variable.type == Type::PopUp;
}

std::optional<Need> needOf(const Vek::ActionVarCheck& check) {
    const Vek::GVar* asked = Vek::KickStarter::variablesManager().GetVariable(check.variableID);
    if (check.location != Vek::VariableLocation::Global || check.parameterID >= 0 || check.checkParameterID >= 0 ||
        check.getVarMethod != Vek::ActionVarCheck::GetVarMethod::EnteredValue || !asked || !hasNumber(*asked) ||
        !isOfAuthor(asked->id))
        return {};
    if (asked->type != Vek::VariableType::Boolean)
        return Need{variable(asked->id), check.intCondition, check.intValue, Answer::Yes};
    const bool isEqual = check.boolCondition == Vek::BoolCondition::EqualTo;
    return Need{variable(asked->id), isEqual ? IntCondition::EqualTo : IntCondition::NotEqualTo,
                check.boolValue == Vek::BoolValue::True, Answer::Yes};
}

/// What its first ending needs; nothing if that isn't understood.
std::optional<Need> needOf(const Vek::Action& action) {
    using Check = Vek::ActionInventoryCheck;
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action)) return needOf(*check);
    const auto* check = dynamic_cast<const Check*>(&action);
    const bool isSimple = check && check->parameterID < 0 && check->invID > 0 && !check->doCount &&
                          check->invCheckType == Check::InvCheckType::CarryingSpecificItem &&
                          check->playerToCheck != Check::PlayerToCheck::Specific && !check->setPlayer;
    return isSimple ? std::optional(Need{item(check->invID), IntCondition::EqualTo, 1, Answer::Yes}) : std::nullopt;
}

std::optional<Need> needOf(const Vek::Action& action, int ending) {
    const std::optional<Need> need = needOf(action);
    return !need || ending < 0 ? std::nullopt : std::optional(ending == 0 ? *need : need->Opposite());
}

// ---- Changes

/// Nothing if the action may set it to any value.
std::optional<int> valueSetBy(const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Vek::GVar* set = Vek::KickStarter::variablesManager().GetVariable(action.variableID);
    if (!set || !hasNumber(*set) || action.setParameterID >= 0 ||
        action.setVarMethodIntBool != Set::SetVarMethodIntBool::EnteredHere)
        return {};
    if (set->type == Vek::VariableType::Boolean) return action.boolValue == Vek::BoolValue::True;
    return action.setVarMethod == Set::SetVarMethod::SetValue ? std::optional(action.intValue) : std::nullopt;
}

void readVariables(Story& story, const Vek::Action& action, Moment at) {
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (set->location == Vek::VariableLocation::Global)
            story.Change(at, variable(set->variableID), valueSetBy(*set));
        return;
    }
    if (dynamic_cast<const Vek::ActionVarCheck*>(&action)) return;
    for (const Engine::Field& field : action.type().fields())
        if (std::string_view(field.name).ends_with("ariableID") &&
            field.type()->kind == Engine::FieldType::Kind::Int)
            story.Change(
                at,
                variable(*static_cast<const int*>(field.in(action.type().cast(const_cast<Vek::Action*>(&action))))),
                {});
}

void readItems(Story& story, const Vek::Action& action, Moment at) {
    using Set = Vek::ActionInventorySet;
    if (const auto* set = dynamic_cast<const Set*>(&action)) {
        story.Change(at, item(set->invID), set->invAction != Set::InvAction::Remove);
        if (set->invAction == Set::InvAction::Replace) story.Change(at, item(set->invIDReplace), 0);
    }
    if (const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action))
        story.Change(at, item(add->invID), 1);
    if (const auto* select = dynamic_cast<const Vek::ActionInventorySelect*>(&action))
        story.Change(at, item(select->invID), 1);
}

/// What a list does with a parameter isn't known, so it may give the item or take it away, or set the variable.
void readGiven(Story& story, const Vek::ActionRunActionList& run, Moment at) {
    using RunMode = Vek::ActionRunActionList::RunMode;
    const Vek::ActionListAsset* asset = run.listSource == Vek::ListSource::AssetFile ? run.invActionList : nullptr;
    const ActionList* list = run.listSource == Vek::ListSource::InScene ? run.actionList : nullptr;
    const bool isGiving = (!asset && !list) || run.runMode != RunMode::RunOnly || run.setParameters;
    Course course;
    if (asset) course.Follow(*asset);
    if (list) course.Follow(*list);
    const std::optional<int> held = course.Has<Vek::ActionInventorySet>() ? std::nullopt : std::optional<int>(1);
    for (const Vek::ActionParameter& given : run.localParameters) {
        if (isGiving) story.Change(at, item(given.intValue), held);
        story.Change(at, variable(given.intValue), {});
    }
    if ((asset && asset->useParameters) || (list && list->useParameters))
        for (const Vek::ActionParameter& usual : asset ? asset->parameters : list->parameters)
            if (usual.parameterType == Vek::ParameterType::InventoryItem)
                story.Change(at, item(usual.intValue), held);
}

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
    void ReadReferences();
    void ReadDoors();
    /// Lets the list begin after this moment.
    void Begin(const ActionList* list, Moment after, std::optional<Need> need = {}, const std::string& place = "",
               bool isDirect = false);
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
    std::set<const void*> begun;                    // lists and conversations of which it is known what begins them
    std::set<const Engine::Object*> mentioned;      // what something else refers to
    std::map<const Vek::Hotspot*, Moment> waiting;  // until something switches them on
};

StoryReader::StoryReader(Story& story, const std::vector<Component*>& components)
    : story(story), components(components) {
    for (const Component* component : components) {
        if (const auto* list = dynamic_cast<const ActionList*>(component)) {
            order.push_back(list);
            lists.emplace(list, AddList(list->actions));
        }
        if (const auto* talk = dynamic_cast<const Vek::Conversation*>(component))
            conversations.emplace(talk, story.Add());
        const auto* hotspot = dynamic_cast<const Vek::Hotspot*>(component);
        const auto* memory = hotspot ? hotspot->get<Vek::RememberHotspot>() : nullptr;
        if (memory && memory->startState == Vek::Vek_OnOff::Off) waiting.emplace(hotspot, story.Add());
    }
}

StoryReader::List StoryReader::AddList(const Actions& actions) {
    List list{story.Add(), {}};
    for (size_t i = 0; i < actions.size(); ++i) list.actions.push_back(story.Add());
    return list;
}

void StoryReader::Begin(const ActionList* list, Moment after, std::optional<Need> need, const std::string& place,
                        bool isDirect) {
    const auto known = lists.find(list);
    if (known == lists.end()) return;
    begun.insert(list);
    if (isDirect)
        story.LeadDirectly(after, known->second.begin, need, place);
    else
        story.Lead(after, known->second.begin, need, place);
}

Moment StoryReader::SideOf(SceneObject& object) {
    return object.root().name() == "_VirtualGeometry" ? otherSide : scene;
}

// ---- Things to touch

void StoryReader::ReadHotspot(const Vek::Hotspot& hotspot) {
    const std::string place = placeOf(hotspot.object());
    const auto wait = waiting.find(&hotspot);
    const Moment touch = wait == waiting.end() ? SideOf(hotspot.object()) : wait->second;
    for (const Vek::Button& use : hotspot.useButtons) Begin(use.interaction, touch);
    for (const Vek::Button* use : {&hotspot.lookButton, &hotspot.unhandledUseButton, &hotspot.unhandledInvButton})
        Begin(use->interaction, touch);
    for (const Vek::Button& use : hotspot.invButtons) {
        Begin(use.interaction, touch, Need{item(use.invID)}, place);
        if (hotspot.provideInvInteraction) story.Ask(item(use.invID), place);
    }
}

void StoryReader::ReadConclusions(const DocResearchItems& rules) {
    const std::string place = placeOf(rules.object());
    const bool arePeople = DocResearchItems::Find(DocResearchItems::People) == &rules;
    if (rules.memoClearID > 0) story.Change(scene, item(rules.memoClearID), 1);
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
            story.Lead(before, held, Need{item(id)}, place);
            story.Ask(item(id), place);
            before = held;
        }
        Begin(conclusion.interaction, before);
    }
}

// ---- Lists

void StoryReader::ReadList(const Actions& actions, const List& list, const std::string& place) {
    const int count = int(actions.size());
    std::vector<bool> areReached(actions.size());
    if (count > 0) story.LeadDirectly(list.begin, list.actions[0]);
    std::vector<int> open{0};
    while (!open.empty()) {
        const int i = open.back();
        open.pop_back();
        if (i < 0 || i >= count || areReached[size_t(i)]) continue;
        areReached[size_t(i)] = true;
        const Vek::Action* action = actions[size_t(i)].get();
        for (const NextAction& next : action ? ActionsAfter(actions, i) : std::vector<NextAction>{{i + 1}}) {
            if (next.index < 0 || next.index >= count) continue;
            story.LeadDirectly(
                list.actions[size_t(i)], list.actions[size_t(next.index)],
                action ? needOf(*action, next.ending) : std::nullopt,
                place + ", action " + Engine::textOfNumber(i) + ", " + (action ? action->type().name : ""));
            open.push_back(next.index);
        }
    }
    for (size_t i = 0; i < actions.size(); ++i) {
        if (!areReached[i]) story.Lead(list.begin, list.actions[i]);  // that it never runs is told already
        if (actions[i] && actions[i]->isEnabled)
            ReadAction(*actions[i], list.actions[i],
                       place + ", action " + Engine::textOfNumber(int(i)) + ", " + actions[i]->type().name);
    }
}

void StoryReader::ReadAction(const Vek::Action& action, Moment at, const std::string& place) {
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action);
        check && check->parameterID < 0 && check->invID > 0)
        story.Ask(item(check->invID), place);
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action);
        check && check->parameterID < 0 && check->location == Vek::VariableLocation::Global &&
        isOfAuthor(check->variableID))
        story.Ask(variable(check->variableID), place);
    for (const Engine::Field& field : action.type().fields()) {
        if (field.type()->kind != Engine::FieldType::Kind::Text) continue;
        const void* text = field.in(action.type().cast(const_cast<Vek::Action*>(&action)));
        for (const int id : MistakesInNames::VariablesIn(*static_cast<const std::string*>(text)))
            if (const Vek::GVar* shown = Vek::KickStarter::variablesManager().GetVariable(id);
                shown && isOfAuthor(id) && shown->textVal.empty())
                story.Ask(variable(id), place);
    }
    readVariables(story, action, at);
    readItems(story, action, at);
    ReadWays(action, at, place);
    for (const auto& [hotspot, enabled] : waiting)
        if (Course::Enables(action, *hotspot)) {
            story.Lead(at, enabled);
            begun.insert(hotspot);
        }
}

void StoryReader::ReadWays(const Vek::Action& action, Moment at, const std::string& place) {
    for (int i = 0; const Vek::ActionEnd& ending : action.endings) {
        if (ending.resultAction == Vek::ResultAction::RunCutscene)
            Begin(ending.linkedCutscene, at, needOf(action, i), place, true);
        ++i;
    }
    ReadScene(action, at);
    if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action)) ReadRun(*run, at);
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (talk && talk->conversation && conversations.contains(talk->conversation)) {
        story.Lead(at, conversations.at(talk->conversation));
        begun.insert(talk->conversation);
    } else if (talk) {
        story.Lead(at, any);
    }
}

void StoryReader::ReadScene(const Vek::Action& action, Moment at) {
    if (const auto* door = dynamic_cast<const Vek::ActionScene*>(&action)) {
        const bool isNamed = door->chooseSceneBy == Vek::ChooseSceneBy::Name;
        const std::string to = isNamed ? door->sceneName : Engine::Scenes::nameOf(door->sceneNumber);
        const bool isKnown =
            isNamed ? door->sceneNameParameterID < 0 && to.find('[') == to.npos : door->sceneNumberParameterID < 0;
        if (!isKnown)
            story.Lead(at, Story::anywhere);
        else if (!to.empty())
            story.LeadDirectly(at, story.Scene(to));
    }
    if (dynamic_cast<const Vek::ActionSceneAdd*>(&action) || dynamic_cast<const Vek::ActionSceneObject*>(&action))
        story.Lead(at, Story::anywhere);
}

void StoryReader::ReadRun(const Vek::ActionRunActionList& run, Moment at) {
    readGiven(story, run, at);
    if (run.listSource == Vek::ListSource::AssetFile) return;  // those of files may always run
    if (!run.actionList || !lists.contains(run.actionList)) return story.Lead(at, any);
    Begin(run.actionList, at, {}, "", true);
    if (run.runFromStart && !run.jumpToActionActual) return;
    for (const Moment action : lists.at(run.actionList).actions) story.Lead(at, action);
}

/// Menus and the game's own code can run them, too.
void StoryReader::Read(const Vek::ActionListAsset& asset) {
    const List list = AddList(asset.actions);
    ReadList(asset.actions, list, Vek::VekDebug::PlaceOf(&asset));
    story.Lead(Story::start, list.begin);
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
            for (const Vek::ContainerItem& one : container->items) story.Change(scene, item(one.linkedID), 1);
        if (const auto* rules = dynamic_cast<const DocResearchItems*>(component)) ReadConclusions(*rules);
        if (const auto* notes = dynamic_cast<const InGameInfoManager*>(component))
            for (const InGameInfoItem& note : notes->inGameInfoItems) story.Solve(note.invID);
        if (const auto* page = dynamic_cast<const SNSSceneManager*>(component))
            for (const SNSSearchData& search : page->searchDatas)
                for (const int word : search.searchTargetWordItemIds)
                    story.Ask(item(word), placeOf(page->object()));
    }
    const auto& roots = Engine::Scenes::active().roots();
    const auto behind = std::ranges::find(roots, "_VirtualGeometry", &SceneObject::name);
    const std::string place = behind == roots.end() ? "" : placeOf(**behind);
    story.Lead(scene, otherSide, Need{variable(Variable::HasGlasses)}, place);
    if (behind != roots.end() && !(*behind)->children().empty()) story.Ask(variable(Variable::HasGlasses), place);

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
    for (const auto& [talk, asked] : conversations)
        for (const Vek::ButtonDialog& option : talk->options) {
            Begin(option.dialogueOption, asked);
            const auto next = conversations.find(option.newConversation);
            if (next != conversations.end()) story.Lead(asked, next->second);
        }
    for (const auto& [talk, asked] : conversations) {
        story.Lead(any, asked);
        if (!begun.contains(talk) || mentioned.contains(&talk->object())) story.Lead(scene, asked);
    }
    for (const auto& [hotspot, enabled] : waiting)
        if (!begun.contains(hotspot)) story.Lead(scene, enabled);
    const Vek::SceneSettings* settings = Vek::KickStarter::sceneSettings();
    for (const auto& [list, moments] : lists) {
        story.Lead(any, moments.begin);
        if (settings && settings->cutsceneOnStart == list)
            story.LeadDirectly(scene, moments.begin);
        else if (!begun.contains(list) || mentioned.contains(list) || mentioned.contains(&list->object()))
            story.Lead(scene, moments.begin);
    }
}

}

void ReadStory(Story& story, const std::vector<Component*>& components) {
    StoryReader reader(story, components);
    reader.Read();
    static std::set<std::string> known;  // a file is the same in every scene
    for (const Vek::ActionListAsset* list : Engine::Assets::loaded<Vek::ActionListAsset>())
        if (known.insert(list->address()).second) reader.Read(*list);
}
