#include "game/mistakes/StoryOfLists.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Entity_SceneData.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/StoryOfActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"

using Engine::textOfNumber;
using StoryOfActions::IsOfAuthor;
using StoryOfActions::ItemOf;
using StoryOfActions::NeedOf;
using StoryOfActions::VariableOf;
using Vek::KickStarter;

StoryOfLists::StoryOfLists(Story& story, bool areEnds, Moment here)
    : story(story),
      here(here),
      any(here == Story::anywhere ? story.Spot("any list") : story.Add()),
      areEnds(areEnds) {
    if (here != Story::anywhere) story.Lead(story.Spot("any list"), any);
}

void StoryOfLists::Begin(const List& list, Moment after, std::optional<Need> need, const std::string& place,
                         Kind kind, int first) {
    if (!list) return;
    const auto [known, isNew] = lists.try_emplace(list.Key());
    Moments& one = known->second;
    if (isNew) {
        one.begin = story.Add();
        for (size_t i = 0; i < list.All().size(); ++i) one.actions.push_back(story.Add());
        open.emplace_back(list, &one);
        if (list.File()) files.insert(list.File()->address());
    }
    const bool isJump = first > 0 && first < int(one.actions.size());
    story.Lead(after, isJump ? one.actions[size_t(first)] : one.begin, need, place, kind);
}

void StoryOfLists::Read() {
    for (; !open.empty(); open.pop_front()) Read(open.front().first, *open.front().second);
}

void StoryOfLists::Read(const List& list, const Moments& moments) {
    const Actions& actions = list.All();
    const std::vector<bool> areReached = AreReached(actions);
    const Moment over = story.Add();
    if (list.TalkAfter()) story.Lead(over, MomentOf(*list.TalkAfter()), {}, "", Kind::Asked);
    if (!actions.empty()) story.Lead(moments.begin, moments.actions[0], {}, "", Kind::Next);
    for (int i = 0; i < int(actions.size()); ++i) {
        const Vek::Action* action = list.At(i);
        const Moment at = moments.actions[size_t(i)];
        if (!areReached[size_t(i)]) story.Lead(moments.begin, at);  // that it never runs is told already
        if (!action) continue;
        const std::string place = list.PlaceOf(i);
        for (const NextAction& next : ActionsAfter(actions, i)) {
            const bool isOver = !list.At(next.index);
            if (RunBy(*action).Behind(next.ending) || (isOver && LeavesScene(*action))) continue;
            story.Lead(at, isOver ? over : moments.actions[size_t(next.index)], NeedOf(story, *action, next.ending),
                       place, Kind::Next);
        }
        story.Name(at, place);
        if (action->isEnabled) ReadAction(*action, at, place);
    }
}

void StoryOfLists::ReadAction(const Vek::Action& action, Moment at, const std::string& place) {
    ReadAsked(action, place);
    const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(&action);
    const auto* comment = dynamic_cast<const Vek::ActionComment*>(&action);
    for (const Thing& number : MistakesInLocks::NumbersIn(speech    ? speech->messageText
                                                          : comment ? comment->commentText
                                                                    : ""))
        story.Change(at, {number, 1});
    StoryOfActions::ReadChanges(story, action, at);
    ReadRuns(action, at, place);
    ReadDoor(action, at, place);
    ReadPlayer(action, at);
    ReadHere(action, at);
    if (dynamic_cast<const Vek::ActionDialogueEndConversation*>(&action)) story.Leave(at);
    const auto* menu = dynamic_cast<const Vek::ActionMenuState*>(&action);
    if (menu && menu->changeType == Vek::ActionMenuState::MenuChangeType::TurnOnMenu)
        story.Lead(at, story.Spot("menu " + menu->menuToChange));
}

/// What it depends on, or shows.
void StoryOfLists::ReadAsked(const Vek::Action& action, const std::string& place) {
    const bool isNeeded = action.endings.empty() || action.endings.front().resultAction != Vek::ResultAction::Stop;
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action);
        check && check->parameterID < 0 && check->invID > 0)
        story.Ask(ItemOf(check->invID), place, isNeeded);
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action);
        check && check->parameterID < 0 && check->location == Vek::VariableLocation::Global &&
        IsOfAuthor(check->variableID))
        story.Ask(VariableOf(check->variableID), place, isNeeded);
    if (const auto* begun = dynamic_cast<const Vek::ActionObjectiveSet*>(&action); begun && begun->newStateID == 0)
        AskForFinds(begun->objectiveID, place);
    for (const Engine::Field& field : action.type().fields()) {
        if (field.type()->kind != Engine::FieldType::Kind::Text) continue;
        const void* text = field.in(action.type().cast(const_cast<Vek::Action*>(&action)));
        for (const int id : MistakesInNames::VariablesIn(*static_cast<const std::string*>(text)))
            if (const Vek::GVar* shown = KickStarter::variablesManager().GetVariable(id);
                shown && IsOfAuthor(id) && shown->textVal.empty())
                story.Ask(VariableOf(id), MistakesInNames::IsNote(field.name) ? "" : place);
    }
}

void StoryOfLists::AskForFinds(int quest, const std::string& place) {
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (ItemValues::CountsFor(item, quest)) story.Ask(ItemOf(item.id), place);
}

namespace {

/// The other list whose next run gets a value from the action, with that value.
List preparedBy(const Vek::ActionParamSet& set) {
    const bool isInScene = set.actionListSource == Vek::ActionListSource::InScene;
    if (set.changeOwn || (isInScene ? !set.actionList : !set.actionListAsset)) return {};
    const List list = isInScene ? List(*set.actionList) : List(*set.actionListAsset);
    const bool isEntered =
        set.setParamMethod == Vek::ActionParamSet::SetParamMethod::EnteredHere && set.ownParamID < 0;
    std::vector<Vek::ActionParameter> values = list.Parameters();
    std::erase_if(values, [&](const auto& value) { return !isEntered || value.ID != set.parameterID; });
    for (Vek::ActionParameter& value : values) {
        value.intValue = set.intValue;
        value.floatValue = set.floatValue;
        value.stringValue = set.stringValue;
    }
    return list.With(std::move(values));
}

}

void StoryOfLists::ReadRuns(const Vek::Action& action, Moment at, const std::string& place) {
    if (const auto* set = dynamic_cast<const Vek::ActionParamSet*>(&action))
        Begin(preparedBy(*set), at, {}, "", Kind::Called);
    const Runs runs = RunBy(action);
    for (const auto& [list, ending, first] : runs.lists)
        if (ending >= 0)
            Begin(list, at, NeedOf(story, action, ending), place, Kind::Next);
        else
            Begin(list, at, {}, "", Kind::Called, first);
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (runs.talk)
        story.Lead(at, MomentOf(*runs.talk), {}, "", Kind::Asked);
    else if (talk && talk->conversation)
        story.Lead(at, MomentOf(*talk->conversation));
    if (runs.isKnown) return;
    story.Lead(at, any);
    story.Lose(at);
}

// ---- Doors

namespace {

/// Where a text leads that names a scene: there, or wherever the variable says.
Story::Moment momentOf(Story& story, const std::string& scene) {
    const std::vector<int> variables = MistakesInNames::VariablesIn(scene);
    if (scene.find('[') == scene.npos) return story.Scene(scene);
    const bool isVariable = variables.size() == 1 && scene == "[var:" + textOfNumber(variables[0]) + "]";
    return isVariable ? story.Spot("variable " + textOfNumber(variables[0])) : Story::anywhere;
}

/// Where the action says that it leads; nothing if it names no scene.
template <class Door>
std::optional<Story::Moment> momentOf(Story& story, const Door& door) {
    // That the name doesn't count otherwise is told already.
    const bool isNamed = door.chooseSceneBy == Vek::ChooseSceneBy::Name || !door.sceneName.empty();
    if ((isNamed ? door.sceneNameParameterID : door.sceneNumberParameterID) >= 0) return Story::anywhere;
    const std::string name = isNamed ? door.sceneName : Engine::Scenes::nameOf(door.sceneNumber);
    return name.empty() ? std::nullopt : std::optional(momentOf(story, name));
}

}

void StoryOfLists::ReadDoor(const Vek::Action& action, Moment at, const std::string& place) {
    std::optional<Moment> to;
    if (const auto* door = dynamic_cast<const Vek::ActionScene*>(&action); door && !door->onlyPreload)
        to = momentOf(story, *door);
    if (const auto* added = dynamic_cast<const Vek::ActionSceneAdd*>(&action))
        if (const auto scene = momentOf(story, *added)) story.Lead(at, *scene);
    if (const auto* door = dynamic_cast<const Vek::ActionSceneObject*>(&action); door && !door->onlyPreload)
        if (const Entity_SceneData* table = Entity_SceneData::Load())
            if (const auto* row = table->Find(door->sceneID)) to = story.Scene(row->filename);
    if (const auto* back = dynamic_cast<const Vek::ActionSceneSwitchPrevious*>(&action);
        back && !back->onlyPreload) {
        to = here == Story::anywhere ? here : story.Before(here);
        story.Lose(at);
    }
    if (const auto* end = dynamic_cast<const Vek::ActionEndGame*>(&action)) {
        if (end->endGameType == Vek::Vek_EndGameType::ResetScene)
            to = here;
        else if (end->endGameType == Vek::Vek_EndGameType::LoadAutosave)
            story.Lose(at);
        else if (areEnds)
            story.End(at, place);
    }
    const auto* saves = dynamic_cast<const Vek::ActionSaveHandle*>(&action);
    if (saves && (saves->saveHandling == Vek::SaveHandling::LoadGame ||
                  saves->saveHandling == Vek::SaveHandling::ContinueFromLastSave))
        story.Lose(at);
    if (!to) return;
    const auto scene = std::ranges::find(story.Scenes(), *to, [](const auto& one) { return one.second; });
    if (scene != story.Scenes().end() && scene->first.starts_with("0_") && areEnds)
        story.End(at, place);  // that leads to the title
    story.Lead(at, *to, {}, "", Kind::Next);
}

/// Whoever isn't played any more waits here.
void StoryOfLists::ReadPlayer(const Vek::Action& action, Moment at) {
    const auto* change = dynamic_cast<const Vek::ActionPlayerSwitch*>(&action);
    const auto* move = dynamic_cast<const Vek::ActionPlayerTeleportInactive*>(&action);
    const auto spotOf = [this](int player) { return story.Spot("player " + textOfNumber(player)); };
    if (move) {
        const std::string name = move->chooseSceneBy == Vek::ChooseSceneBy::Name
                                     ? move->newSceneName
                                     : Engine::Scenes::nameOf(move->newSceneIndex);
        story.Lead(spotOf(move->playerID), move->moveToCurrentScene || name.empty() ? here : momentOf(story, name));
    }
    if (!change || change->takeOldPlayerPosition) return;
    for (const Vek::PlayerPrefab& player : KickStarter::settingsManager().players)
        if (player.ID == change->playerID || change->playerIDParameterID >= 0)
            story.Lead(at, spotOf(player.ID));
        else
            story.Lead(spotOf(player.ID), here);
    story.Lose(at);
}
