#include "engine/core/ClassOf.h"
#include "game/Classes.h"
#include "game/hud/IntractIconManager.h"
#include "game/hud/PlayerSense.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/SpeechDialogSupport.h"
#include "game/speech/SpeechWindowActions.h"
#include "game/speech/Subtitles.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/actionlist/ActionListAsset.h"

void registerGameSpeech(Engine::Classes& classes) {
    classes.add<SpeechDialogSupport>();
    classes.add<IntractIconManager>();
    classes.add<PlayerSense>();
    classes.add<CharSense>();
    classes.add<CharDialogAnimationItem>();
    classes.add<Fukidashi>();
    classes.add<SubtitlesBG>();
    classes.add<Subtitles>();

    classes.add<Vek::ActionSpeechStart>();
    classes.add<Vek::ActionSpeechEnd>();
    classes.add<Vek::ActionSpeechSwap>();
    classes.add<Vek::ActionSpeechAdd>();
    classes.add<Vek::ActionSpeechCenterImage>();
    classes.add<Vek::ActionSpeechLoadImage>();
    classes.add<Vek::ActionSpeechLoadImageVertical>();
    classes.add<Vek::ActionSpeechCloseImage>();
}
