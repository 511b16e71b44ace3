#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "game/mistakes/reading/Runs.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/speech/Conversation.h"

/// Goes all ways through a list and what it runs. The state is what matters on them, such as whether the screen is dark.
template <class State>
class Walk {
public:
    /// What an action of a list makes of the state; nothing if it isn't known how the game goes on then.
    using Act = std::function<std::optional<State>(const List& list, int i, State state)>;
    /// Where a way is.
    struct Now {
        State state;
        List list;                // the one that is over last, at its end
        bool isTalkOver = false;  // the conversation that asked for the list has ended
        bool operator<(const Now& other) const {
            return std::tie(state, list, isTalkOver) < std::tie(other.state, other.list, other.isTalkOver);
        }
    };

    explicit Walk(Act act) : act(std::move(act)) {}
    /// How it can be when all is over. A way that isn't known, or that never ends, has no end.
    std::set<Now> From(const List& list, State state, int first = 0) {
        return Through({list, -1, first}, {state, list});
    }

private:
    using Ends = std::set<Now>;

    Ends Through(const Runs::Run& run, Now begin) {
        begin.list = run.list;
        if (const auto [known, isNew] = ends.try_emplace({begin, run.first}); !isNew) return known->second;
        std::set<std::pair<int, Now>> open{{run.first, begin}}, seen;
        Ends over;
        while (!open.empty()) {
            const auto step = open.extract(open.begin()).value();
            if (!seen.insert(step).second) continue;
            const auto& [i, now] = step;
            if (!run.list.At(i))
                over.insert(now);
            else if (!run.list.At(i)->isEnabled)
                open.emplace(i + 1, now);
            else
                for (const auto& [next, after] : Follow(run.list, i, now))
                    if (run.list.At(next))
                        open.emplace(next, Now{after.state, run.list, after.isTalkOver});
                    else
                        over.insert(after);
        }
        if (run.list.TalkAfter()) over = Ask(*run.list.TalkAfter(), over);
        return ends[{begin, run.first}] = over;
    }

    std::vector<std::pair<int, Now>> Follow(const List& list, int i, const Now& before) {
        const std::optional<State> state = act(list, i, before.state);
        const Runs runs = RunBy(*list.At(i));
        if (!state || !runs.isKnown) return {};
        const bool endsTalk = dynamic_cast<const Vek::ActionDialogueEndConversation*>(list.At(i));
        const Now now{*state, list, before.isTalkOver || endsTalk};
        std::vector<std::pair<int, Now>> all;
        for (const NextAction& next : ActionsAfter(list, i)) {
            const Runs::Run* other = runs.Behind(next.ending);
            for (const Now& after : other ? Through(*other, now) : Through(runs, now))
                all.emplace_back(next.index, after);
        }
        return all;
    }

    /// Through what the action itself runs.
    Ends Through(const Runs& runs, const Now& begin) {
        Ends all{begin};
        for (const Runs::Run& run : runs.lists) {
            if (run.ending >= 0) continue;
            Ends next;
            for (const Now& now : all) next.merge(Through(run, now));
            all = std::move(next);
        }
        return runs.talk ? Ask(*runs.talk, all) : all;
    }

    /// Through a talk, which goes on after each answer until one ends it.
    Ends Ask(const Vek::Conversation& talk, const Ends& begin) {
        std::set<std::pair<const Vek::Conversation*, Now>> open, seen;
        for (const Now& now : begin) open.emplace(&talk, now);
        Ends left, over;
        while (!open.empty()) {
            const auto step = open.extract(open.begin()).value();
            if (!seen.insert(step).second) continue;
            const auto& [asked, now] = step;
            left.insert(now);
            for (const Vek::ButtonDialog& answer : asked->options) {
                const Vek::Conversation* next = TalkAfter(answer, *asked);
                const List list = ListOf(answer, *asked);
                for (const Now& after : list ? Through({list}, {now.state, list}) : Ends{Now{now.state, now.list}})
                    if (next && !after.isTalkOver)
                        open.emplace(next, Now{after.state, after.list, now.isTalkOver});
                    else
                        over.insert({after.state, after.list, now.isTalkOver});
            }
        }
        return over.empty() ? left : over;
    }

    const Act act;
    std::map<std::pair<Now, int>, Ends> ends;
};
