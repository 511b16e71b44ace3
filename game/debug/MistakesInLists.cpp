#include "game/debug/MistakesInLists.h"

#include <algorithm>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"
#include "game/debug/Mistakes.h"
#include "game/finds/FindActions.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Vek::ActionList;

namespace {

/// All actions that a list can lead to: its own and those of the lists it runs.
class Course {
public:
    explicit Course(const Vek::ActionList& list) { follow(list); }

    template <class... Kinds>
    bool has() const {
        return std::ranges::any_of(
            actions, [](const Vek::Action* action) { return (dynamic_cast<const Kinds*>(action) || ...); });
    }
    bool isSaved() const { return isSaving || has<Vek::ActionScene, Vek::ActionSaveHandle, Vek::ActionEndGame>(); }

private:
    template <class List>
    void follow(const List* list) {
        if (list) follow(*list);
    }
    void follow(const Vek::ActionList& list) {
        if (list.source == Vek::ActionListSource::AssetFile) return follow(list.assetFile.get());
        follow(&list, list.GetActions(), list.autosaveAfter);
    }
    void follow(const Vek::ActionListAsset& list) { follow(&list, list.actions, list.autosaveAfter); }
    void follow(const void* list, const MistakesInLists::Actions& own, bool isSavedAfter) {
        if (!followed.insert(list).second) return;
        isSaving |= isSavedAfter;
        for (const auto& action : own) {
            actions.push_back(action.get());
            if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action.get())) {
                if (run->listSource == Vek::ListSource::AssetFile)
                    follow(run->invActionList.get());
                else
                    follow(run->actionList.get());
            }
            if (!action) continue;
            for (const Vek::ActionEnd& ending : action->endings) {
                if (ending.resultAction != Vek::ResultAction::RunCutscene) continue;
                follow(ending.linkedCutscene.get());
                follow(ending.linkedAsset.get());
            }
        }
    }

    std::set<const void*> followed;
    std::vector<const Vek::Action*> actions;
    bool isSaving = false;
};

}

void MistakesInLists::TellOfLosses(const Vek::Interaction& list, const std::string& place) {
    const Course course(list);
    const bool changes = course.has<Vek::ActionInventorySet, Vek::ActionInventoryCheckAdd, Vek::ActionInstantiate,
                                    Vek::ActionVisible, Vek::ActionHotspotEnable>();
    if (changes && !course.isSaved())
        Mistake::Tell(place, "what it changes is lost after \"Continue\", for it lacks \"autosaveAfter\": true");
}

void MistakesInLists::TellOfDeadEnd(const Vek::SceneSettings& scene, const std::string& place) {
    if (!scene.cutsceneOnStart || scene.cutsceneOnLoad) return;
    if (Course(*scene.cutsceneOnStart).has<Vek::ActionScene, Vek::ActionEndGame, Vek::ActionEvent>())
        Mistake::Tell(place, "after \"Continue\" nothing goes on here, for it lacks a cutsceneOnLoad");
}

void MistakesInLists::TellOfFaces(const ActionList& list, const std::string& place) {
    bool isOpen = false;
    for (const auto& action : list.GetActions()) {
        if (!action) continue;
        if (dynamic_cast<const Vek::ActionSpeechStart*>(action.get()))
            isOpen = true;
        else if (dynamic_cast<const Vek::ActionSpeechEnd*>(action.get()) ||
                 dynamic_cast<const Vek::ActionScene*>(action.get()) ||
                 dynamic_cast<const Vek::ActionEndGame*>(action.get()) ||
                 dynamic_cast<const Vek::ActionRunActionList*>(action.get()) ||
                 std::ranges::count(action->endings, Vek::ResultAction::RunCutscene, &Vek::ActionEnd::resultAction))
            isOpen = false;  // another list may close it
    }
    if (isOpen) Mistake::Tell(place, "its faces stay when it is over, for it lacks an ActionSpeechEnd");
}

void MistakesInLists::Read(const Actions& actions, const std::string& list) {
    constexpr int looks[] = {Variable::ConversationQuestionFlag, Variable::ConversationSentenceFlag,
                             Variable::ConversationNumlockFlag, Variable::ConversationSystemWindowFlag};
    int asked = 0;  // the variable that sets the mode of the next conversation
    for (size_t i = 0; i < actions.size(); ++i) {
        Vek::Action* action = actions[i].get();
        if (!action) continue;
        const std::string place = list + ", action " + textOfNumber(int(i)) + ", " + action->type().name;
        for (const std::string& missing : Vek::ActionInputs::Missing(*action)) Mistake::TellMissing(missing, place);
        for (const Vek::ActionEnd& ending : action->endings)
            if (ending.resultAction == Vek::ResultAction::Skip && !ending.skipActionActual &&
                (ending.skipAction < 0 || ending.skipAction >= int(actions.size())))
                Mistake::TellMissing("There is no action " + textOfNumber(ending.skipAction) + " to go on with",
                                     place);

        if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(action)) {
            ReadLines(*speaking, place);
        } else if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action)) {
            if (std::ranges::count(looks, set->variableID)) asked = set->variableID;
        } else if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action)) {
            ReadGiven(*run, place);
        } else if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(action)) {
            if (talk->conversation) ReadOptions(*talk->conversation, asked);
            if (talk->conversation && asked == Variable::ConversationNumlockFlag)
                ReadWayOut(*talk->conversation, place);
            if (!talk->willWait && !talk->overrideOptions && talk->endings.empty() && i + 1 < actions.size())
                Mistake::Tell(place, "without \"willWait\": true the list ends here, and what follows never runs");
            asked = 0;
        }
    }
}

/// Checks parameters passed to another list against those it declares.
void MistakesInLists::ReadGiven(const Vek::ActionRunActionList& action, const std::string& place) {
    using Source = Vek::ListSource;
    const std::vector<Vek::ActionParameter>* expected = nullptr;
    if (action.listSource == Source::AssetFile && action.invActionList)
        expected = &action.invActionList->DefaultParameters();
    if (action.listSource == Source::InScene && action.actionList) expected = &action.actionList->parameters;
    if (!expected) return;
    for (size_t i = 0; i < std::min(expected->size(), action.localParameters.size()); ++i) {
        const int id = action.localParameters[i].intValue;
        const bool isGivenOn = i < action.parameterIDs.size() && action.parameterIDs[i] >= 0;
        if ((*expected)[i].parameterType == Vek::ParameterType::InventoryItem && !isGivenOn && id > 0 &&
            !Vek::InventoryManager::FindItem(id))
            Mistake::TellMissing("There is no item " + textOfNumber(id), place);
    }
}

// ---- Texts

void MistakesInLists::ReadLines(const Vek::SpeakingAction& action, const std::string& place) const {
    const TextBox& box = dynamic_cast<const Vek::ActionSpeechZEV*>(&action) ? boxes.talk : boxes.line;
    const std::vector<std::string> lines = action.GetSpeechArray();
    for (size_t i = 0; i < lines.size(); ++i) box.Measure(lines[i], action.GetTranslationID(int(i)), place, "this");
}

void MistakesInLists::ReadOptions(const Vek::Conversation& conversation, int asked) const {
    const std::string place = placeOf(conversation.object());
    if (asked == Variable::ConversationNumlockFlag) {
        const std::string number = conversation.options.empty() ? "" : conversation.options.front().label;
        if (number.size() != 4 || number.find_first_not_of("0123456789") != number.npos)
            Mistake::Tell(place, "a lock opens by four digits, not by \"" + number + "\"");
    }
    if (asked && asked != Variable::ConversationQuestionFlag) return;
    const TextBox& box = asked ? boxes.answer : boxes.choice;
    for (const Vek::ButtonDialog& option : conversation.options)
        box.Measure(option.label, option.lineID, place, "this answer");
}

/// The wheel can always be left, but an opened lock has no other way out.
void MistakesInLists::ReadWayOut(const Vek::Conversation& lock, const std::string& place) {
    const Vek::DialogueOption* opened = lock.options.empty() ? nullptr : lock.options.front().dialogueOption.get();
    if (opened && !Course(*opened).has<Vek::ActionDialogueEndConversation, Vek::ActionScene, Vek::ActionEndGame>())
        Mistake::Tell(place, "the lock stays there when it opens, for " + opened->object().path() +
                                 " lacks an ActionDialogueEndConversation");
}

// ---- Endless loops

void MistakesInLists::FollowCircles(ActionList& list) {
    if (list.actionListType == Vek::ActionListType::PauseGameplay)  // otherwise the player can act
        for (int i = 0; i < int(list.GetActions().size()); ++i) Follow({&list, i});
}

/// The steps that follow without delay.
std::vector<MistakesInLists::Step> MistakesInLists::After(const Step& step) {
    auto [list, i] = step;
    const Actions& actions = list->GetActions();
    i = list->FirstEnabled(i);
    const Vek::Action* action = i >= 0 && i < int(actions.size()) ? actions[size_t(i)].get() : nullptr;
    const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action);
    const bool isIdle = run || dynamic_cast<const Vek::ActionVarCheck*>(action) ||
                        dynamic_cast<const Vek::ActionInventoryCheck*>(action) ||
                        dynamic_cast<const Vek::ActionComment*>(action);
    std::vector<Step> next;
    if (!isIdle) return next;
    const auto begin = [&](ActionList* other) {
        if (other && other->triggerTime <= 0) next.emplace_back(other, 0);
    };
    if (run && run->listSource == Vek::ListSource::InScene && run->actionList != list) begin(run->actionList);
    if (run && !run->runInParallel) return next;
    if (action->endings.empty()) next.emplace_back(list, i + 1);
    for (const Vek::ActionEnd& ending : action->endings) {
        if (ending.resultAction == Vek::ResultAction::Continue) next.emplace_back(list, i + 1);
        if (ending.resultAction == Vek::ResultAction::Skip) next.emplace_back(list, list->IndexOfTarget(ending));
        if (ending.resultAction == Vek::ResultAction::RunCutscene) begin(ending.linkedCutscene);
    }
    return next;
}

void MistakesInLists::Follow(const Step& step) {
    Way& way = ways[step];
    if (way == Way::Taken) step.first->WarnOfCircle(step.second);
    if (way != Way::Unknown) return;
    way = Way::Taken;
    for (const Step& next : After(step)) Follow(next);
    way = Way::Known;
}
