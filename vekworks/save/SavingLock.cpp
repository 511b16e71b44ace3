/*
 * Decides whether the game can be saved now, based on the game state, the active conversation, the
 * action lists and a manual lock. IsSavingLocked goes through these in turn and stops at the first
 * obstacle, while CanSaveMidway asks whether a loaded game could pick up what is running. Both
 * respect the manual lock.
 */
#include "vekworks/save/SavingLock.h"

#include <string>

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LoadAhead.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

bool SavingLock::IsSavingLocked(const Action* actionToIgnore, bool showDebug) const {
    // Always returns true, so that a check can log its reason and leave in one statement.
    const auto refuse = [&](const char* reason) {
        if (showDebug) VekDebug::LogWarning(std::string("Cannot save at this time - ") + reason);
        return true;
    };
    const PlayerInput* input = KickStarter::playerInput();
    // Without player input there is no conversation to consider, but the game state still counts.
    const Conversation* conversation = input ? input->activeConversation.get() : nullptr;
    const GameState state = Present::state();
    if (state == GameState::DialogOptions) {
        // The setting alone isn't enough: a conversation with an action list override or a time
        // limit still prevents saving.
        if (!KickStarter::settingsManager().allowGameplayDuringConversations)
            return refuse("a Conversation is active.");
        if (conversation && conversation->HasActionListOverride()) return refuse("a Conversation is active.");
        if (conversation && conversation->isTimed) return refuse("a timed Conversation is active.");
    }
    // Pausing replaces the dialogue state, so the conversation itself has to be checked. Here the
    // setting makes no difference.
    if (state == GameState::Paused && conversation) return refuse("a Conversation is active.");
    const ActionListManager* lists = KickStarter::actionListManager();
    // Only holds if an action asks. The lists are then not checked for blocking at all.
    const bool goesOnLater = actionToIgnore && lists && lists->resumption.CanGoOnLater(actionToIgnore);
    // No reason is given here, because `showDebug` is passed on to the list manager.
    if (lists && !goesOnLater && lists->IsGameplayBlocked(actionToIgnore, showDebug)) return true;
    // The reason is only logged if the lock is set, as && skips refuse otherwise.
    return lockSave && refuse("saving has been manually locked.");
}

bool SavingLock::CanSaveMidway() const {
    const PlayerInput* input = KickStarter::playerInput();
    const Conversation* conversation = input ? input->activeConversation.get() : nullptr;
    // An added scene opens too late to go on with it, as with its lists.
    if (conversation && KickStarter::sceneChanger().GetSubScene(conversation->object().scene())) return false;
    const ActionListManager* lists = KickStarter::actionListManager();
    // Without a list manager there are no lists to resume, so that condition is met.
    return !lockSave && (!lists || lists->resumption.CanGoOnLater()) && !isLoadAhead();
}

}
