#include "vekworks/actionlist/WayAhead.h"

#include <algorithm>

#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ListActions.h"

namespace Vek {

namespace {

using Actions = std::vector<std::shared_ptr<Action>>;

class WayAhead {
public:
    explicit WayAhead(const std::function<bool(const Action&)>& goesOn) : goesOn(goesOn) {}

    bool Follow(const Actions& actions, size_t first = 0) {
        for (size_t i = first; i < actions.size();) {
            Action* action = actions[i].get();
            if (++steps > most) return true;
            if (!action || !action->isEnabled) {
                ++i;
                continue;
            }
            action->Upgrade();
            if (!goesOn(*action)) return false;
            auto* run = dynamic_cast<ActionRunActionList*>(action);
            if (run && !FollowLists(run->listSource == ListSource::InScene ? run->actionList.get() : nullptr,
                                    run->listSource == ListSource::AssetFile ? run->invActionList.get() : nullptr))
                return false;
            auto* check = dynamic_cast<ActionCheck*>(action);
            const bool isUnknown = check ? check->isRunning || !check->OnlyReads() : action->NumSockets() > 1;
            if (isUnknown || (run && !run->runInParallel)) return true;
            if (check) {
                check->AssignParentList(nullptr);
                check->AssignValues(nullptr);
            }
            const int output = check ? check->GetNextOutputIndex() : 0;
            const bool exists = output >= 0 && output < int(action->endings.size());
            const ActionEnd ending = exists ? action->endings[size_t(output)] : ActionEnd(true);
            switch (ending.resultAction) {
                case ResultAction::Stop:
                    return true;
                case ResultAction::RunCutscene:
                    return FollowLists(ending.linkedCutscene.get(), ending.linkedAsset.get());
                case ResultAction::Continue:
                    ++i;
                    break;
                case ResultAction::Skip:
                    i = Target(actions, ending);
                    break;
            }
        }
        return true;
    }

private:
    static constexpr int most = 500;  // actions; more than this means an endless loop

    bool FollowLists(const ActionList* list, const ActionListAsset* asset) {
        return (!list || Follow(list->GetActions())) && (!asset || Follow(asset->actions));
    }
    static size_t Target(const Actions& actions, const ActionEnd& ending) {
        const auto target =
            std::ranges::find(actions, ending.skipActionActual.get(), &std::shared_ptr<Action>::get);
        return ending.skipActionActual && target != actions.end() ? size_t(target - actions.begin())
                                                                  : size_t(std::max(ending.skipAction, 0));
    }

    const std::function<bool(const Action&)>& goesOn;
    int steps = 0;
};

}

bool lookAhead(const Actions& actions, const std::function<bool(const Action&)>& goesOn, size_t first) {
    return WayAhead(goesOn).Follow(actions, first);
}

}
