/*
 * Walks through a list as it would run now and shows each enabled action to a callback. Follow
 * goes from action to action by their endings and calls itself for lists that are run or continued
 * with. One step counter is shared by all these calls, so lists that run each other in a circle
 * come to an end, too.
 */
#include "vekworks/actionlist/WayAhead.h"

#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/actions/ListActions.h"

namespace Vek {

namespace {

using Actions = std::vector<std::shared_ptr<Action>>;

class WayAhead {
public:
    explicit WayAhead(const std::function<bool(const Action&)>& goesOn) : goesOn(goesOn) {}

    bool Follow(const Actions& actions, ActionParameters* parameters, int first) {
        for (int i = first; i >= 0 && i < int(actions.size());) {
            Action* action = actions[size_t(i)].get();
            // Disabled and missing actions count as well. The 501st step ends the walk with true,
            // as if nothing had been objected to.
            if (++steps > most) return true;
            if (!action || !action->isEnabled) {
                ++i;
                continue;
            }
            action->Upgrade();
            if (!goesOn(*action)) return false;
            auto* run = dynamic_cast<ActionRunActionList*>(action);
            const bool chooses = action->NumSockets() > 1;
            // The way on can't be foretold if the choice is under way or if making it would do
            // more than read. The walk of this list ends here without an objection.
            if (chooses && (action->isRunning || !action->OnlyReads())) return true;
            // Targets and checks depend on parameter values, so these are assigned first. A
            // running action is left alone, as its values are in use.
            if ((run || chooses) && !action->isRunning) {
                action->AssignParentList(nullptr);
                action->AssignValues(parameters);
            }
            if (run && !FollowTarget(*run)) return false;
            // An action with a single socket takes its first ending.
            const int output = chooses ? action->GetNextOutputIndex() : 0;
            const bool exists = output >= 0 && output < int(action->endings.size());
            const ActionEnd ending = exists ? action->endings[size_t(output)] : ActionEnd(true);
            if (ending.resultAction == ResultAction::RunCutscene) {
                const ListTarget next(ending.linkedAsset ? ListSource::AssetFile : ListSource::InScene,
                                      ending.linkedCutscene, ending.linkedAsset);
                // The other list replaces this one, so its result is the result here, too.
                return Follow(next.Actions(), next.Parameters(), 0);
            }
            i = ending.Next(actions, i);
        }
        return true;
    }

private:
    static constexpr int most = 500;  // actions; more than this means an endless loop

    /// With a copy of the values that the other list would get.
    bool FollowTarget(ActionRunActionList& run) {
        const ListTarget target = run.Target();
        ActionParameters* present = target.Parameters();
        if (!present) return Follow(target.Actions(), nullptr, run.StartIndex());
        ActionParameters given = *present;
        // If SendParameters returns false, the target isn't followed, and the calling list goes
        // on.
        return !run.SendParameters(given, true) || Follow(target.Actions(), &given, run.StartIndex());
    }

    const std::function<bool(const Action&)>& goesOn;
    int steps = 0;
};

}

bool lookAhead(const Actions& actions, const std::function<bool(const Action&)>& goesOn, size_t first,
               ActionParameters* parameters) {
    return WayAhead(goesOn).Follow(actions, parameters, int(first));
}

}
