#include "game/mistakes/MistakesInOrder.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/Mistakes.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/CameraActions.h"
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
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;
using Vek::ResultAction;
using Actions = std::vector<std::shared_ptr<Vek::Action>>;

namespace {

/// The field that would let the list go on after the action; null if it goes on without.
const char* neededToGoOn(const Vek::Action& action) {
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (talk && !talk->willWait && !talk->overrideOptions && talk->endings.empty()) return "willWait";
    const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action);
    return run && !run->runInParallel ? "runInParallel" : nullptr;
}

bool leadsElsewhere(const Vek::Action& action) {
    return dynamic_cast<const Vek::ActionScene*>(&action) || dynamic_cast<const Vek::ActionEndGame*>(&action) ||
           dynamic_cast<const Vek::ActionRunActionList*>(&action) ||
           std::ranges::count(action.endings, ResultAction::RunCutscene, &Vek::ActionEnd::resultAction);
}

void readFaces(const Actions& actions, const std::string& place) {
    constexpr const char* mistake = "its faces stay when it is over, for it lacks an ActionSpeechEnd";
    const auto closes = [](const Course& course) {
        return course.Has<Vek::ActionSpeechEnd, Vek::ActionScene, Vek::ActionEndGame>();
    };
    bool areOpen = false;
    for (const auto& action : actions) {
        if (!action) continue;
        Course course;  // it may run a list that closes them
        course.Follow({action});
        for (const Vek::ActionEnd& ending : action->endings)
            if (areOpen && ending.resultAction == ResultAction::RunCutscene && ending.linkedCutscene &&
                !closes(Course(*ending.linkedCutscene)))
                Mistake::Tell(placeOf(ending.linkedCutscene->object()), mistake);
        if (dynamic_cast<const Vek::ActionSpeechStart*>(action.get()))
            areOpen = true;
        else if (closes(course))
            areOpen = false;
    }
    if (areOpen) Mistake::Tell(place, mistake);
}

bool mayLighten(const Vek::ActionListAsset& list) {
    Course course;
    course.Follow(list);
    return course.Has<Vek::ActionFade, Vek::ActionScene, Vek::ActionEndGame>();
}

void readFades(const Actions& actions, const std::string& place) {
    bool isDark = false;
    for (size_t i = 0; i < actions.size(); ++i) {
        if (!actions[i]) continue;
        const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(actions[i].get());
        if (isDark && speech && !speech->isBackground)
            Mistake::Tell(place + ", action " + textOfNumber(int(i)),
                          "nobody sees this line, for the screen has faded to black before it");
        const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(actions[i].get());
        if (const auto* fade = dynamic_cast<const Vek::ActionFade*>(actions[i].get()))
            isDark = fade->fadeType == Vek::FadeType::fadeOut;
        else if (run && run->invActionList ? mayLighten(*run->invActionList) : leadsElsewhere(*actions[i]))
            isDark = false;
    }
    if (isDark) Mistake::Tell(place, "the screen stays black when it is over");
}

void readView(const Actions& actions, const std::string& place) {
    const Engine::Object* camera = nullptr;  // where the view would stay
    for (const auto& action : actions) {
        if (!action) continue;
        const auto* change = dynamic_cast<const Vek::ActionCamera*>(action.get());
        if (change && !change->returnToLast && change->linkedCamera)
            camera = change->linkedCamera;
        else if (change || dynamic_cast<const Vek::ActionCameraCrossfade*>(action.get()) || leadsElsewhere(*action))
            camera = nullptr;
    }
    if (const auto* closer = dynamic_cast<const Engine::Component*>(camera))
        Mistake::Tell(place, "the view stays at " + closer->object().path() +
                                 " when it is over, for it lacks an ActionCamera with \"returnToLast\": true");
}

void readRemovals(const Vek::ActionList& list, const std::string& place) {
    for (const auto& action : list.GetActions()) {
        const auto* change = dynamic_cast<const Vek::ActionInstantiate*>(action.get());
        if (!change || change->invAction != Vek::ActionInstantiate::InvAction::Remove || !change->sceneObject)
            continue;
        const Engine::SceneObject& removed = *change->sceneObject;
        for (const Engine::SceneObject* own = &list.object(); own; own = own->parent())
            if (own == &removed)
                Mistake::Tell(place, "it removes " + removed.path() + ", and with that itself before it is over");
        const auto* memory = removed.get<Vek::RememberTransform>();
        if (!memory || !memory->saveScenePresence)
            Mistake::Tell(place, "what it removes is there again when the player comes back, for " +
                                     removed.path() +
                                     " lacks a RememberTransform with \"saveScenePresence\": true");
    }
}

/// A check of what the list itself has just set.
void readChecks(const Actions& actions, const std::string& place) {
    using Set = Vek::ActionVarSet;
    std::map<int, size_t> set;  // by variable
    for (size_t i = 0; i < actions.size(); ++i) {
        if (!actions[i]) continue;
        const auto* change = dynamic_cast<const Set*>(actions[i].get());
        const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(actions[i].get());
        if (check && check->location == Vek::VariableLocation::Global && set.contains(check->variableID))
            Mistake::Tell(place + ", action " + textOfNumber(int(i)) + ", ActionVarCheck",
                          "its answer is always the same, for action " + textOfNumber(int(set[check->variableID])) +
                              " has just set variable " + textOfNumber(check->variableID));
        if (change && change->location == Vek::VariableLocation::Global && change->setParameterID < 0 &&
            change->setVarMethod == Set::SetVarMethod::SetValue &&
            change->setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere)
            set[change->variableID] = i;
        else if (!dynamic_cast<const Vek::SpeakingAction*>(actions[i].get()))
            set.clear();  // others may change it, or lead elsewhere
    }
}

void readOptions(const Vek::ActionList& list, const std::string& place) {
    for (const auto& action : list.GetActions()) {
        const auto* change = dynamic_cast<const Vek::ActionDialogOption*>(action.get());
        const Vek::Conversation* talk = change ? change->linkedConversation.get() : nullptr;
        if (!talk || change->switchType == Vek::SwitchType::On || change->switchType == Vek::SwitchType::OnForever)
            continue;
        if (change->switchType == Vek::SwitchType::OffForever && !talk->get<Vek::RememberConversation>())
            Mistake::Tell(place, "the answer that it hides is there again when the player comes back, for " +
                                     talk->object().path() + " lacks a RememberConversation");
        for (const Vek::ButtonDialog& option : talk->options)
            if (option.dialogueOption && option.ID == change->optionNumber &&
                std::ranges::count(Course(*option.dialogueOption).Actions(), action.get()))
                Mistake::Tell(place, "it doesn't hide \"" + option.label +
                                         "\" but the next answer, for an \"optionNumber\" is the answer's ID - 1");
    }
}

/// After the end there should be nothing left to continue.
void readEnd(const Vek::ActionList& list, const std::string& place) {
    const Course course(list);
    const auto isEnd = [](const Vek::Action* action) {
        const auto* end = dynamic_cast<const Vek::ActionEndGame*>(action);
        return end && end->endGameType == Vek::Vek_EndGameType::RestartGame;
    };
    if (std::ranges::any_of(list.GetActions(), [&](const auto& action) { return isEnd(action.get()); }) &&
        !course.Has<Vek::ActionManageSaves>())
        Mistake::Tell(place,
                      "after the end, \"Continue\" on the title leads back to just before it, for no "
                      "ActionManageSaves deletes the autosave");
}

void readLosses(const Vek::ActionList& list, const std::string& place) {
    const Course course(list);
    const bool changes = course.Has<Vek::ActionInventorySet, Vek::ActionInventoryCheckAdd, Vek::ActionInstantiate,
                                    Vek::ActionVisible, Vek::ActionHotspotEnable>();
    if (changes && !course.IsSaved())
        Mistake::Tell(place, "what it changes is lost after \"Continue\", for it lacks \"autosaveAfter\": true");
}

}

std::vector<NextAction> ActionsAfter(const Actions& actions, int i) {
    const Vek::Action& action = *actions[size_t(i)];
    if (!action.isEnabled) return {{i + 1}};
    if (neededToGoOn(action)) return {};
    const bool goesOn = dynamic_cast<const Vek::ActionConversation*>(&action) ||
                        dynamic_cast<const Vek::ActionSaveHandle*>(&action);  // if there is nothing to load
    if (goesOn && action.endings.empty()) return {{i + 1}};
    if (action.NumSockets() == 0) return {};
    const auto* check = dynamic_cast<const Vek::ActionCheck*>(&action);
    if (action.endings.empty())
        return {{i + 1, check && check->resultActionFail == ResultAction::Stop ? 0 : -1}, {action.skipAction}};
    std::vector<NextAction> next;
    for (int number = 0; const Vek::ActionEnd& ending : action.endings) {
        const auto target =
            std::ranges::find(actions, ending.skipActionActual.get(), &std::shared_ptr<Vek::Action>::get);
        const int skipped =
            target == actions.end() ? std::max(ending.skipAction, 0) : int(target - actions.begin());
        if (ending.resultAction == ResultAction::Continue) next.push_back({i + 1, number});
        if (ending.resultAction == ResultAction::Skip) next.push_back({skipped, number});
        ++number;
    }
    return next;
}

bool CanEndUnsaved(const Vek::ActionList& first) {
    std::set<std::pair<const Vek::ActionList*, int>> seen;
    std::vector<std::pair<const Vek::ActionList*, int>> open{{&first, 0}};
    while (!open.empty()) {
        const auto [list, i] = open.back();
        open.pop_back();
        const Actions& actions = list->GetActions();
        if (i >= int(actions.size()) || !actions[size_t(i)]) return true;
        const Vek::Action& action = *actions[size_t(i)];
        Course course;
        course.Follow({actions[size_t(i)]});
        if (!seen.emplace(list, i).second || (action.endings.size() < 2 && course.IsSaved())) continue;
        const std::vector<NextAction> next = ActionsAfter(actions, i);
        if (next.empty() && action.endings.empty()) return true;
        for (const NextAction& one : next)
            if (one.index >= 0) open.emplace_back(list, one.index);
        for (const Vek::ActionEnd& ending : action.endings) {
            if (ending.resultAction == ResultAction::Stop) return true;
            if (ending.resultAction == ResultAction::RunCutscene && ending.linkedCutscene)
                open.emplace_back(ending.linkedCutscene, 0);
        }
    }
    return false;
}

void TellOfUnreachedActions(const Actions& actions, const std::string& place) {
    const int count = int(actions.size());
    std::vector<bool> areReached(actions.size());
    std::vector<int> open{0};
    while (!open.empty()) {
        const int i = open.back();
        open.pop_back();
        if (i < 0 || i >= count || areReached[size_t(i)] || !actions[size_t(i)]) continue;
        areReached[size_t(i)] = true;
        for (const NextAction& next : ActionsAfter(actions, i)) open.push_back(next.index);
    }
    for (int i = 1; i < count; ++i) {
        if (areReached[size_t(i)] || !areReached[size_t(i) - 1] || !actions[size_t(i)]) continue;
        const Vek::Action &one = *actions[size_t(i)], &before = *actions[size_t(i) - 1];
        const auto placeOf = [&](const Vek::Action& action, int number) {
            return place + ", action " + textOfNumber(number) + ", " + action.type().name;
        };
        if (const char* needed = neededToGoOn(before))
            Mistake::Tell(placeOf(before, i - 1), "without \"" + std::string(needed) +
                                                      "\": true the list ends here, and what follows never runs");
        else
            Mistake::Tell(placeOf(one, i), "it never runs, for nothing before it leads there");
    }
}

void TellOfTraces(const Vek::ActionList& list, const std::string& place) {
    readFaces(list.GetActions(), place);
    readFades(list.GetActions(), place);
    readView(list.GetActions(), place);
    readRemovals(list, place);
    readEnd(list, place);
    readOptions(list, place);
    readChecks(list.GetActions(), place);
    if (dynamic_cast<const Vek::Interaction*>(&list)) readLosses(list, place);
}

void TellOfLockedMenus(const std::vector<Vek::ActionList*>& lists) {
    std::map<std::string, const Vek::ActionList*> locked;
    std::set<std::string> unlocked;
    bool isLeft = false;
    for (const Vek::ActionList* list : lists)
        for (const auto& action : list->GetActions()) {
            isLeft |= dynamic_cast<const Vek::ActionScene*>(action.get()) != nullptr;
            const auto* change = dynamic_cast<const Vek::ActionMenuState*>(action.get());
            if (!change) continue;
            if (change->changeType == Vek::ActionMenuState::MenuChangeType::LockMenu)
                locked.emplace(change->menuToChange, list);
            if (change->changeType == Vek::ActionMenuState::MenuChangeType::UnlockMenu)
                unlocked.insert(change->menuToChange);
        }
    for (const auto& [menu, list] : locked)
        if (isLeft && !unlocked.contains(menu))
            Mistake::Tell(placeOf(list->object()),
                          "it locks the menu \"" + menu + "\", and no list of the scene unlocks it again");
}
