#include "game/mistakes/MistakesInLists.h"

#include <algorithm>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"
#include "game/hud/ActionSceneTitle.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInActions.h"
#include "game/mistakes/OwnTexts.h"
#include "game/mistakes/Walk.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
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
    const Runs runs = RunBy(action);
    for (int i = 0; const Vek::ActionEnd& ending : action.endings) {
        const Runs::Run* run = runs.Behind(i++);
        if (!run && ending.resultAction != Vek::ResultAction::Stop) continue;
        const Course course(run ? run->list : List());
        if (!course.Resets(look) && !course.Has<Vek::ActionConversation>()) return true;
    }
    return false;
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
    for (size_t i = 0; i < actions.size(); ++i) {
        Vek::Action* action = actions[i].get();
        if (!action) continue;
        const std::string place = list + ", action " + textOfNumber(int(i)) + ", " + action->type().name;
        for (const std::string& missing : Vek::ActionInputs::Missing(*action)) Mistake::TellMissing(place, missing);
        TellMistakesOfAction(*action, int(actions.size()), place);
        if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(action)) ReadLines(*speaking, place);
        if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(action);
            set && (set->variableID == question || set->variableID == message))
            texts.Read(set->stringValue, set->lineID, place);
        if (const auto* title = dynamic_cast<const Vek::ActionSceneTitle*>(action)) {
            texts.Read(title->sceneTitle, title->lineID, place);
            boxes.title.Measure(title->sceneTitle, title->lineID, place, "this");
        }
        if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(action);
            check && check->location == Vek::VariableLocation::Global &&
            std::ranges::count(looks, check->variableID))
            Mistake::Tell(place, "each conversation changes variable " + textOfNumber(check->variableID) +
                                     "; what the game has to remember needs one of your own, from 201 on");
    }
}

// ---- Conversations

/// What the next one will look like.
struct MistakesInLists::Look {
    int variable = 0;    // that says so; 0 for the wheel
    std::string asked;   // the place of one that has appeared in this form, if nothing has set the variable since
    std::set<int> said;  // the variables with a text above the options that have been set
    const Vek::ActionVarSet* unread = nullptr;  // has set the last one, and no conversation has followed
    std::string place;                          // of that
    auto operator<=>(const Look&) const = default;
};

void MistakesInLists::ReadTalks(const List& list) {
    const auto tellOfNext = [](const Look& look) {
        if (!look.asked.empty() && isCaughtBy(look.variable))
            Mistake::Tell(look.asked, "the next conversation will look like this one, for nothing sets variable " +
                                          textOfNumber(look.variable) + " back");
    };
    Walk<Look> walk([&](const List& one, int i, Look look) -> std::optional<Look> {
        const Vek::Action& action = *one.At(i);
        if (LeavesScene(action)) return Look();
        if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
            if (set->variableID == question || set->variableID == message) {
                look.said.insert(set->variableID);
                look.unread = set;
                look.place = one.PlaceOf(i);
            }
            look.variable = lookAfter(look.variable, *set);
            if (std::ranges::count(looks, set->variableID)) look.asked.clear();
        } else if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action)) {
            tellOfNext(look);
            if (!look.asked.empty()) look.variable = 0;
            ReadTalk(*talk, look, one.PlaceOf(i));
            look.unread = nullptr;
            look.place.clear();
            if (look.variable == Variable::ConversationSystemWindowFlag) look.variable = 0;  // a message resets it
            look.asked = look.variable ? one.PlaceOf(i) : "";
        } else if (look.variable && look.asked.empty() && breaksOff(action, look.variable)) {
            Mistake::Tell(
                one.PlaceOf(i),
                "if the list is over here, the next conversation looks as this one should, for variable " +
                    textOfNumber(look.variable) + " stays set; set it after this");
        }
        return look;
    });
    const std::vector<bool> areReached = AreReached(list.All());
    for (size_t i = 0; i < areReached.size(); ++i)  // that it never runs is told already
        if (i == 0 || (!areReached[i] && areReached[i - 1]))
            for (const auto& end : walk.From(list, {}, int(i))) tellOfNext(end.state);
}

void MistakesInLists::ReadTalk(const Vek::ActionConversation& action, const Look& look, const std::string& place) {
    if (const Vek::Conversation* talk = action.conversation; talk && read.emplace(talk, look.variable).second) {
        conversations.Read(*talk, look.variable);
        if (!action.overrideOptions) MistakesInConversations::ReadAnswers(*talk, look.variable, place);
    }
    const int text = textOf(look.variable);
    if (text && !look.said.contains(text))
        Mistake::Tell(place, "players read what was asked last, for variable " + textOfNumber(text) +
                                 " isn't set to a text before it");
    if (!look.unread) return;
    if (!look.variable && !(action.conversation && MistakesInConversations::MeantOtherwise(*action.conversation)))
        Mistake::Tell(place, "nobody reads the text in variable " + textOfNumber(look.unread->variableID) +
                                 ", for that takes variable " +
                                 (look.unread->variableID == question ? "24" : "39"));
    if (text == question)  // the window of a message grows with it
        (look.variable == Variable::ConversationQuestionFlag ? boxes.question : boxes.sentence)
            .Measure(look.unread->stringValue, look.unread->lineID, look.place, "this");
}

// ---- Texts

void MistakesInLists::ReadLines(const Vek::SpeakingAction& action, const std::string& place) const {
    const TextBox& box = dynamic_cast<const Vek::ActionSpeechZEV*>(&action) ? boxes.talk : boxes.line;
    if (action.messageText.empty() && action.messageParameterID < 0)
        Mistake::Tell(place, "nothing is said, for it lacks its \"messageText\"");
    const std::vector<std::string_view> unset = Vek::ActionInputs::Unset(action);
    if (dynamic_cast<const Vek::ActionSpeechZEV*>(&action) && std::ranges::count(unset, "speaker"))
        Mistake::TellOfLack(place, "nobody says this, for it lacks its \"speaker\" or \"isPlayer\": true");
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
        Follow({list, i});
        if (waitsForPlayer(list, i))
            Mistake::Tell(placeOf(list.object()) + ", action " + textOfNumber(i) + ", ActionMenuCheck",
                          "it waits forever, for players can't act meanwhile; the list lacks \"actionListType\": "
                          "\"RunInBackground\"");
    }
}

/// Follows what comes next without delay.
void MistakesInLists::Follow(const Step& step) {
    const auto& [list, i] = step;
    const Vek::Action* action = list.At(i);
    const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action);
    const bool isIdle = run || dynamic_cast<const Vek::ActionVarCheck*>(action) ||
                        dynamic_cast<const Vek::ActionInventoryCheck*>(action) ||
                        dynamic_cast<const Vek::ActionComment*>(action);
    if (!action || (action->isEnabled && !isIdle)) return;
    Way& way = ways[step];
    if (way == Way::Taken && list.Own()) const_cast<ActionList*>(list.Own())->WarnOfCircle(i);
    if (way != Way::Unknown) return;
    way = Way::Taken;
    for (const auto& [other, ending, first] : RunBy(*action).lists)
        if ((!other.Own() || other.Own()->triggerTime <= 0) && (ending >= 0 || !(other == list)))
            Follow({other, first});
    for (const NextAction& next : ActionsAfter(list.All(), i)) Follow({list, next.index});
    way = Way::Known;
}
