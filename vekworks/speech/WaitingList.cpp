/*
 * Records where an action list goes on after a conversation. If the action overrides the options,
 * the record for the list points at the action itself, and Behind gives the place that belongs to
 * the chosen option. If the action just waits, the record points behind its first ending. Records
 * are put into waiting when they are made, and GoOn releases the main one.
 */
#include "vekworks/speech/WaitingList.h"

#include <utility>

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActiveList.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

namespace {

/// What runs after an action of the list that has this ending; null if nothing does.
std::shared_ptr<ActiveList> listBehind(ActionList& list, int index, const ActionEnd& ending) {
    std::shared_ptr<ActiveList> next;
    const auto goOnAt = [&](int place) {
        // A place outside the list leads nowhere: after the last of three actions, Continue asks
        // for place 3 and gets null.
        if (place >= 0 && place < int(list.actions.size())) next = std::make_shared<ActiveList>(&list, true, place);
    };
    switch (ending.resultAction) {
        case ResultAction::Continue:
            goOnAt(index + 1);
            break;
        case ResultAction::Skip:
            goOnAt(list.IndexOfTarget(ending));
            break;
        case ResultAction::RunCutscene:
            // A list that runs from an asset goes on with another asset, a list in the scene with
            // another cutscene.
            if (!dynamic_cast<RuntimeActionList*>(&list)) {
                if (ending.linkedCutscene) next = std::make_shared<ActiveList>(ending.linkedCutscene, true, 0);
            } else if (ending.linkedAsset) {
                next = std::make_shared<ActiveList>();
                next->actionListAsset = ending.linkedAsset;
            }
            break;
        case ResultAction::Stop:
            break;
    }
    if (next) next->Wait();
    return next;
}

}

WaitingList::WaitingList(ActionList& started, const ActionConversation& action)
    : isForChoice(action.overrideOptions) {
    const int index = started.IndexOf(&action);
    // Nothing waits then. IsForChoice still answers correctly, because it asks for the list, too.
    if (index < 0) return;
    if (isForChoice) {
        // Endings that lead nowhere are kept as null, so that an option's index fits its ending.
        for (const ActionEnd& ending : action.endings) behindOptions.push_back(listBehind(started, index, ending));
        list = std::make_shared<ActiveList>(&started, true, index);
        list->Wait();
    } else if (action.willWait && !action.endings.empty() &&
               !KickStarter::settingsManager().allowGameplayDuringConversations) {
        list = listBehind(started, index, action.endings.front());
    }
}

WaitingList::WaitingList(Conversation& next) : list(std::make_shared<ActiveList>()) {
    list->SetConversationOnEnd(&next);
    list->Wait();
}

std::shared_ptr<ActiveList> WaitingList::Behind(int option) const {
    // A negative option becomes a huge number here and so fails the range check as well.
    const auto next = size_t(option) < behindOptions.size() ? behindOptions[size_t(option)] : nullptr;
    return next ? next : std::make_shared<ActiveList>();
}

void WaitingList::GoOn() {
    // The list is emptied before it goes on, so a call that comes back here meanwhile finds
    // nothing to continue.
    if (const auto next = std::exchange(list, nullptr)) next->GoOn();
}

}
