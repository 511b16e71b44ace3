#include "game/mistakes/lists/Circles.h"

#include <algorithm>

#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace {

/// Follows what comes next without delay, once from each action.
class Circles {
public:
    void Follow(const List& list, int i);

private:
    enum class Way { Unknown, Taken, Known };  // Taken: it is being followed, so whoever meets it goes in a circle
    std::map<std::pair<List, int>, Way> ways;
};

/// Whether it takes no time and changes nothing.
bool isIdle(const Vek::Action& action) {
    return !action.isEnabled || dynamic_cast<const Vek::ActionRunActionList*>(&action) ||
           dynamic_cast<const Vek::ActionVarCheck*>(&action) ||
           dynamic_cast<const Vek::ActionInventoryCheck*>(&action) ||
           dynamic_cast<const Vek::ActionComment*>(&action);
}

void Circles::Follow(const List& list, int i) {
    if (!list.At(i) || !isIdle(*list.At(i))) return;
    Way& way = ways[{list, i}];
    if (way == Way::Taken && list.Own()) const_cast<Vek::ActionList*>(list.Own())->WarnOfCircle(i);
    if (way != Way::Unknown) return;
    way = Way::Taken;
    for (const auto& [other, ending, first] : RunBy(*list.At(i)).lists)
        if ((!other.Own() || other.Own()->triggerTime <= 0) && (ending >= 0 || !(other == list)))
            Follow(other, first);
    for (const NextAction& next : ActionsAfter(list, i)) Follow(list, next.index);
    way = Way::Known;
}

/// Whether all ways through the list lead back. One that runs something else may end with that.
bool isEndless(const List& list) {
    const std::vector<bool> areReached = AreReached(list);
    for (int i = 0; i < int(areReached.size()); ++i) {
        if (!areReached[size_t(i)]) continue;
        const Vek::Action* action = list.At(i);
        const Runs runs = action ? RunBy(*action) : Runs();
        if (!action || !runs.isKnown || runs.talk || !runs.lists.empty()) return false;
        for (const NextAction& next : ActionsAfter(list, i))
            if (next.index < 0 || next.index >= int(areReached.size())) return false;
    }
    return !areReached.empty();
}

/// Whether the action goes back until a menu is there that only shows while the player can act.
bool waitsForPlayer(const Vek::ActionList& list, int i) {
    const auto* check = dynamic_cast<const Vek::ActionMenuCheck*>(list.GetActions()[size_t(i)].get());
    const Vek::Menu* menu = check ? Vek::PlayerMenus::GetMenuWithName(check->menuToCheck) : nullptr;
    return menu && menu->appearType == Vek::AppearType::DuringGameplay && check->endings.size() == 2 &&
           check->checkType == Vek::ActionMenuCheck::MenuCheckType::MenuIsVisible &&
           check->endings[1].resultAction == Vek::ResultAction::Skip &&
           check->endings[1].Next(list.GetActions(), i) <= i;
}

}

void TellOfCircles(const OpenScene& scene) {
    Circles circles;
    for (const Vek::ActionList* list : scene.lists) {
        if (list->actionListType != Vek::ActionListType::PauseGameplay) continue;  // the player can act
        const auto doesAnything = [](const auto& action) { return action && !isIdle(*action); };
        if (isEndless(*list) && std::ranges::any_of(list->GetActions(), doesAnything))  // else it is told below
            Mistake::Tell(List(*list).Place(), "it never ends, for all of its endings lead back");
        for (int i = 0; i < int(list->GetActions().size()); ++i) {
            circles.Follow(*list, i);
            if (waitsForPlayer(*list, i))
                Mistake::Tell(List(*list).PlaceOf(i),
                              "it waits forever, for players can't act meanwhile; the list lacks "
                              "\"actionListType\": \"RunInBackground\"");
        }
    }
}
