/*
 * Hands the speech and conversation action types to ActionsManager together with the given class
 * registry; a new type of either kind joins these lists.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerSpeechActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionSpeech, ActionSpeechWait, ActionSpeechStop>(classes);
    ActionsManager::Register<ActionConversation, ActionDialogueEndConversation, ActionDialogOption,
                             ActionDialogOptionRename>(classes);
}

}
