#include "game/mistakes/MistakesInLists.h"

#include <algorithm>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInActions.h"
#include "game/mistakes/MistakesInOrder.h"
#include "game/mistakes/OwnTexts.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Vek::ActionList;

namespace {

/// The variables that make the next conversation appear in another form. If several are on, the first one counts.
constexpr int looks[] = {Variable::ConversationQuestionFlag, Variable::ConversationSentenceFlag,
                         Variable::ConversationSystemWindowFlag, Variable::ConversationNumlockFlag};

/// The one that is on after the action; 0 if none is.
int lookAfter(int look, const Vek::ActionVarSet& action) {
    const bool isOn = action.boolValue == Vek::BoolValue::True || action.intValue > 0;
    if (isOn && std::ranges::count(looks, action.variableID)) return action.variableID;
    return action.variableID == look ? 0 : look;
}

/// Whether the scene has a conversation that appears in this form, too, if nothing changes that. The next scene does.
bool isCaughtBy(int look) {
    for (const ActionList* list : Scenes::findAll<ActionList>(true)) {
        int own = 0;
        for (const auto& action : list->GetActions()) {
            if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action.get())) own = lookAfter(own, *set);
            if (!dynamic_cast<const Vek::ActionConversation*>(action.get())) continue;
            if (own == 0 || std::ranges::find(looks, look) < std::ranges::find(looks, own)) return true;
            own = 0;
        }
    }
    return false;
}

constexpr int question = 75, message = 77;

/// The variable with the text above the options; 0 if there is none.
int textOf(int look) {
    if (look == Variable::ConversationSystemWindowFlag) return message;
    return look == Variable::ConversationQuestionFlag || look == Variable::ConversationSentenceFlag ? question : 0;
}

/// Whether the list can be over after the action although it hasn't asked yet.
bool breaksOff(const Vek::Action& action, int look) {
    return std::ranges::any_of(action.endings, [look](const Vek::ActionEnd& ending) {
        if (ending.resultAction != Vek::ResultAction::RunCutscene || !ending.linkedCutscene)
            return ending.resultAction == Vek::ResultAction::Stop;
        const Course course(*ending.linkedCutscene);
        return !course.Resets(look) && !course.Has<Vek::ActionConversation>();
    });
}

/// Whether the action goes back until a menu is there that only shows while the player can act.
bool waitsForPlayer(const ActionList& list, int i) {
    const auto* check = dynamic_cast<const Vek::ActionMenuCheck*>(list.GetActions()[size_t(i)].get());
    const Vek::Menu* menu = check ? Vek::PlayerMenus::GetMenuWithName(check->menuToCheck) : nullptr;
    return menu && menu->appearType == Vek::AppearType::DuringGameplay && check->endings.size() == 2 &&
           check->checkType == Vek::ActionMenuCheck::MenuCheckType::MenuIsVisible &&
           check->endings[1].resultAction == Vek::ResultAction::Skip && list.IndexOfTarget(check->endings[1]) <= i;
}

}

void MistakesInLists::Read(const Actions& actions, const std::string& list) {
    int look = 0;          // of the next conversation
    std::set<int> isSaid;  // the variables that have been set to a text
    int unread = 0;        // the last one of them, until a conversation follows
    for (size_t i = 0; i < actions.size(); ++i) {
        Vek::Action* action = actions[i].get();
        if (!action) continue;
        const std::string place = list + ", action " + textOfNumber(int(i)) + ", " + action->type().name;
        for (const std::string& missing : Vek::ActionInputs::Missing(*action)) Mistake::TellMissing(place, missing);
        TellMistakesOfAction(*action, int(actions.size()), place);

        if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(action)) {
            ReadLines(*speaking, place);
        } else if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action)) {
            if (!set->stringValue.empty()) isSaid.insert(set->variableID);
            if (set->variableID == question || set->variableID == message) {
                texts.Read(set->stringValue, set->lineID, place);
                unread = set->variableID;
            }
            look = lookAfter(look, *set);
        } else if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(action)) {
            if (check->location == Vek::VariableLocation::Global && std::ranges::count(looks, check->variableID))
                Mistake::Tell(place, "each conversation changes variable " + textOfNumber(check->variableID) +
                                         "; what the game has to remember needs one of your own, from 201 on");
        } else if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(action)) {
            if (talk->conversation) ReadTalk(*talk, look, actions, place);
            if (const int text = textOf(look); text && !isSaid.contains(text))
                Mistake::Tell(place, "players read what was asked last, for variable " + textOfNumber(text) +
                                         " isn't set to a text before it");
            if (unread && !look)
                Mistake::Tell(place, "nobody reads the text in variable " + textOfNumber(unread) +
                                         ", for that takes variable " + (unread == question ? "24" : "39"));
            look = unread = 0;
        }
        if (look && breaksOff(*action, look))
            Mistake::Tell(
                place, "if the list is over here, the next conversation looks as this one should, for variable " +
                           textOfNumber(look) + " stays set; set it after this");
    }
    TellOfUnreachedActions(actions, list);
}

void MistakesInLists::ReadTalk(const Vek::ActionConversation& action, int look, const Actions& list,
                               const std::string& place) const {
    const Vek::Conversation& conversation = *action.conversation;
    conversations.Read(conversation, look);
    if (!action.overrideOptions) MistakesInConversations::ReadAnswers(conversation, look, place);
    if (!look || look == Variable::ConversationSystemWindowFlag) return;  // a message resets it
    Course course = MistakesInConversations::CourseOf(conversation);
    course.Follow(list);
    if (!course.Resets(look) && !course.Has<Vek::ActionScene, Vek::ActionEndGame>() && isCaughtBy(look))
        Mistake::Tell(place, "the next conversation will look like this one, for nothing sets variable " +
                                 textOfNumber(look) + " back");
}

// ---- Texts

void MistakesInLists::ReadLines(const Vek::SpeakingAction& action, const std::string& place) const {
    const TextBox& box = dynamic_cast<const Vek::ActionSpeechZEV*>(&action) ? boxes.talk : boxes.line;
    if (action.messageText.empty() && action.messageParameterID < 0)
        Mistake::Tell(place, "nothing is said, for it lacks its \"messageText\"");
    const std::vector<std::string_view> unset = Vek::ActionInputs::Unset(action);
    if (dynamic_cast<const Vek::ActionSpeechZEV*>(&action) && std::ranges::count(unset, "speaker"))
        Mistake::Tell(place, "nobody says this, for it lacks its \"speaker\" or \"isPlayer\": true");
    const std::vector<std::string> lines = action.GetSpeechArray();
    for (size_t i = 0; i < lines.size(); ++i) {
        box.Measure(lines[i], action.GetTranslationID(int(i)), place, "this");
        texts.Read(lines[i], action.GetTranslationID(int(i)), place);
    }
}

// ---- Endless loops

void MistakesInLists::FollowCircles(ActionList& list) {
    if (list.actionListType != Vek::ActionListType::PauseGameplay) return;  // the player can act
    for (int i = 0; i < int(list.GetActions().size()); ++i) {
        Follow({&list, i});
        if (waitsForPlayer(list, i))
            Mistake::Tell(placeOf(list.object()) + ", action " + textOfNumber(i) + ", ActionMenuCheck",
                          "it waits forever, for players can't act meanwhile; the list lacks \"actionListType\": "
                          "\"RunInBackground\"");
    }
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
