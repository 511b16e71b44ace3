/*
 * Ties an animation engine to its character with default traits, and reports lip-syncing on the
 * character itself only if the speech settings ask for it.
 */
#include "vekworks/character/AnimEngine.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"

namespace Vek {

void AnimEngine::Declare(Char* newCharacter) {
    character = newCharacter;
    turningStyle = TurningStyle::Script;
    isSpriteBased = false;
}

bool AnimEngine::LipSyncsCharacter() const {
    const SpeechManager* settings = KickStarter::speechManager();
    return character->isLipSyncing && settings && settings->lipSyncOutput == LipSyncOutput::PortraitAndCharacter;
}

}
