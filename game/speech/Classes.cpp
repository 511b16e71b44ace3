/*
 * Registers the components and actions of speech with the engine's class list. Components are
 * added one by one, while the actions go through the ActionsManager, which receives the same list.
 * Helpers such as AutoButton, BesideOptions and NamePlates are missing on purpose: they are plain
 * classes, not components.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/speech/ActionHintRandomSpeech.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/Fukidashi.h"
#include "game/speech/NextSign.h"
#include "game/speech/PortraitMouth.h"
#include "game/speech/SpeechDialogSupport.h"
#include "game/speech/SpeechInputs.h"
#include "game/speech/SpeechLogScroller.h"
#include "game/speech/SpeechPlace.h"
#include "game/speech/SpeechWindowActions.h"
#include "game/speech/Subtitles.h"
#include "game/speech/SubtitlesBG.h"
#include "game/speech/TalkShade.h"
#include "game/speech/TextRelays.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

// A new speech component needs a line here, and its header above, since the template needs the
// complete type.
void registerGameSpeech(Engine::Classes& classes) {
    classes.add<SpeechDialogSupport>();
    classes.add<CharSense>();
    classes.add<CharDialogAnimationItem>();
    classes.add<PortraitMouth>();
    classes.add<Fukidashi>();
    classes.add<SubtitlesBG>();
    classes.add<Subtitles>();
    classes.add<NextSign>();
    classes.add<SpeechPlace>();
    classes.add<TalkShade>();
    classes.add<SpeechTextRelay>();
    classes.add<TypewriterTextRelay>();
    classes.add<UIController_Overlay>();

    // Actions are type arguments of a single call, so a new one is added to this list instead of
    // getting its own add().
    Vek::ActionsManager::Register<Vek::ActionSpeechStart, Vek::ActionSpeechZEV, Vek::ActionSpeechEnd,
                                  Vek::ActionSpeechSwap, Vek::ActionSpeechAdd, Vek::ActionSpeechAnimation,
                                  Vek::ActionSpeechCenterImage, Vek::ActionSpeechImage, Vek::ActionSpeechLoadImage,
                                  Vek::ActionSpeechLoadImageVertical, Vek::ActionSpeechCloseImage,
                                  Vek::ActionSpeechMove, Vek::ActionSpeechFade, Vek::ActionSpeechGood,
                                  Vek::ActionSpeechSetting, Vek::ActionHintRandomSpeech>(classes);

    classes.add<SubtitlesBGInput>();
    classes.add<SubtitleInput>();
    classes.add<SpeechLogInput>();
    classes.add<SpeechLogScroller>();
    classes.add<SpeechLogCellView>();
}
