/*
 * Starts a spoken line, restarts it with other text, and tells menus whether they may show it. A
 * new line and a translation both pass through Begin, which names the speaker, assigns the audio,
 * sets the text and then starts lip sync. A replaced text enters at InitSpeech and leaves name,
 * audio and lips as they are. Both ways reach BeginText, which resets phase and times. These steps
 * share gapIndex, the next gap of the present text, so it has to change with the text.
 */
#include "vekworks/speech/Speech.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Utf.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/sound/AlikeSounds.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/SpeechProgress.h"

namespace Vek {

void SpeechGap::CallEvent(Speech* speech) const {
    if (tokenValue.empty()) return;
    EventManager::Call_OnSpeechToken(speech, tokenKey, tokenValue);
}

const SpeechManager& Speech::Settings() {
    return KickStarter::speechManager();
}

void Speech::Tell(void (*event)(Speech*, Char*, const std::string&, int)) {
    const std::string told = log.fullText;  // a copy, because event listeners may replace the text
    event(this, speaker, told, log.lineID);
}

// ---- Starting

Speech::Speech(Char* speaker, const std::string& message) : speaker(speaker), isNarration(!speaker) {
    NameSpeaker(speaker ? speaker->object().name() : "Narrator");
    text = SpeechText(*this, message, CanScroll());
    log.textWithRichTextTags = text.withTags;
    // Shown whole, without gaps or scrolling. isAlive stays false, so MenuCanShow refuses this
    // line and ReplaceDisplayText ignores it.
    displayText = log.fullText = text.plain;
}

Speech::Speech(Char* speaker, const std::string& message, int lineID, bool isBackground, bool noAnimation,
               bool preventSkipping, Engine::AudioClip* audioOverride, Engine::Asset* lipsyncOverride)
    : speaker(speaker),
      isBackground(isBackground),
      noAnimation(speaker && noAnimation),
      isNarration(!speaker),
      preventSkipping(preventSkipping) {
    log.lineID = lineID;
    const SpeechManager& settings = Settings();
    if (speaker && settings.resetExpressionsEachLine) speaker->ClearExpression();
    if (CanScroll() && settings.textScrollSpeed <= 0)
        VekDebug::LogWarning("Text Scroll Speed must be greater than zero - please amend your Speech Manager");
    Begin(message, audioOverride, lipsyncOverride);
    // Raised after Begin, when the name, plain text and isAlive are set, so a listener can already
    // replace the text.
    Tell(&EventManager::Call_OnStartSpeech);
    if (CanScroll()) Tell(&EventManager::Call_OnStartSpeechScroll);
}

// The order matters: InitSpeech puts realName in place of "[speaker]", so the name comes first,
// and lip sync comes last because it is given the plain log.fullText.
void Speech::Begin(const std::string& message, Engine::AudioClip* audioOverride, Engine::Asset* lipsyncOverride) {
    log.fullText = message;
    if (!speaker)
        NameSpeaker("Narrator");
    else if (speaker->speechLabel.empty())
        NameSpeaker(speaker->object().name());
    else
        NameSpeaker(RuntimeLanguages::Translated(speaker->speechLabel, speaker->displayLineID,
                                                 Options::GetLanguage(), Vek_TextType::Character));
    if (audioOverride)
        AssignAudioClip(audioOverride);
    else if (log.lineID >= 0 && !log.speakerName.empty() && Settings().searchAudioFiles)
        AssignAudioClip(
            AlikeSounds::InPlaceOf(KickStarter::runtimeLanguages().GetSpeechAudioClip(log.lineID, speaker)));
    InitSpeech(message, true);
    StartLipSync(lipsyncOverride);
}

void Speech::InitSpeech(std::string message, bool resetScrollAmount) {
    gapIndex = 0;
    // Kept from the first text that isn't empty, with "[speaker]" still in it; later translations
    // and replacements don't change it.
    if (originalText.empty()) originalText = message;
    // Done before parsing, so that gap positions count the name's letters: with realName "Ana",
    // "[speaker] waits" is parsed as "Ana waits".
    Engine::replaceAll(message, "[speaker]", realName);
    text = SpeechText(*this, message, CanScroll());
    log.textWithRichTextTags = text.withTags;
    log.fullText = text.plain;
    isAlive = true;
    BeginText(resetScrollAmount);
}

void Speech::BeginText(bool resetScrollAmount) {
    Enter(Phase::Typing);
    age = hurryTime = 0;
    if (resetScrollAmount) scrollAmount = 0;
    endTime = IsTimedByVoice() ? 0.1f : DisplayDuration();
    displayText = log.fullText;
    // A scrolling line gets a blank and not an empty string, which IsAnimating would take for a
    // closed mouth during a pause. Other lines stop at the next gap: with one at character 5,
    // "Wait, who?" shows as "Wait,".
    if (CanScroll())
        displayText = " ";
    else if (HasGap())
        displayText = Engine::Utf::part(log.fullText, 0, text.gaps[size_t(gapIndex)].characterIndex);
}

void Speech::ReplaceDisplayText(const std::string& newText, bool resetScrollAmount) {
    if (newText.empty() || !isAlive) return;
    InitSpeech(newText, resetScrollAmount);
    if (speechDialogSupport) setSpeechDialogSupport(speechDialogSupport);
}

void Speech::Translate(const std::string& message, Engine::AudioClip* audioOverride,
                       Engine::Asset* lipsyncOverride) {
    const int passed = gapIndex;
    EndSpeechAudio();
    // AssignAudioClip can only set this to true. Without the reset, a language with no clip would
    // still count as having audio.
    hasAudio = false;
    Begin(message, audioOverride, lipsyncOverride);
    // InitSpeech has set the index to 0, and the translation can have fewer gaps: after 3 passed
    // gaps, a text with 2 gets index 2, and HasGap is false. BeginAgain has to follow, because
    // BeginText cuts the displayed text at this gap.
    gapIndex = std::min(passed, int(text.gaps.size()));
    BeginAgain();
    KickStarter::stateHandler().UpdateAllMaxVolumes();
}

/// In a menu of its own. The gaps that it has passed stay behind it, so nothing is told twice.
void Speech::BeginAgain() {
    BeginText(true);
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.RemoveSpeechFromMenu(this);
    menus.AssignSpeechToMenu(this);
}

// Later steps overrule earlier ones: a hotspot's name replaces even "Player". Narration returns
// early and leaves log.shownName as it was.
void Speech::NameSpeaker(std::string name) {
    realName = log.speakerName = std::move(name);
    if (!speaker) return;
    if (speaker->IsPlayer() && speaker == KickStarter::player() && !Settings().usePlayerRealName)
        log.speakerName = "Player";
    if (const Hotspot* hotspot = speaker->get<Hotspot>(); hotspot && !hotspot->hotspotName.empty()) {
        realName = hotspot->GetName(Options::GetLanguage());
        log.speakerName = hotspot->hotspotName;
    }
    log.shownName = realName;
}

SpeechLine* Speech::SpeechLine() const {
    return KickStarter::speechManager().GetLine(log.lineID);
}

std::string Speech::GetSpeaker(int languageNumber) const {
    return speaker ? speaker->GetName(languageNumber) : "";
}
Engine::Colour Speech::GetColour() const {
    return speaker ? speaker->speechColor : Engine::Colour();
}
const CursorIconBase* Speech::GetPortrait() const {
    return speaker ? speaker->GetPortrait() : nullptr;
}
Engine::Sprite* Speech::GetPortraitSprite() const {
    return speaker ? speaker->GetPortraitSprite() : nullptr;
}

// ---- Audio

void Speech::AssignAudioClip(Engine::AudioClip* clip) {
    if (!clip) return;
    audioSource = nullptr;
    if (speaker) {
        audioSource = speaker->speechAudioSource;
        if (audioSource)
            UpdateVolume();
        else
            VekDebug::LogWarning(speaker->object().name() + " has no audio source component!", speaker);
    } else {
        if (Dialog* dialog = KickStarter::dialog()) audioSource = dialog->GetNarratorAudioSource();
        if (!audioSource)
            VekDebug::LogWarning(
                "Cannot play audio for speech line '" + log.fullText +
                "' as there is no AudioSource - assign a new 'Default Sound' in the Scene Manager.");
    }
    // hasAudio is set further down, so a line whose source is missing counts as silent.
    if (!audioSource) return;
    audioSource->clip = clip;
    audioSource->loops = false;
    audioSource->play();
    hasAudio = true;
}

void Speech::StartLipSync(Engine::Asset* lipsyncOverride) {
    Dialog* dialog = KickStarter::dialog();
    if (!speaker || noAnimation || !dialog) return;
    const LipSyncMode mode = Settings().lipSyncMode;
    if (mode == LipSyncMode::Off || mode == LipSyncMode::FaceFX || mode == LipSyncMode::RogoLipSync)
        return speaker->StartLipSync({});
    speaker->StartLipSync(dialog->GenerateLipSyncShapes(mode, log.lineID, speaker, Options::GetVoiceLanguageName(),
                                                        log.fullText, lipsyncOverride));
}

void Speech::UpdateVolume() {
    if (speaker) speaker->SetSpeechVolume(Options::GetSpeechVolume());
}

bool Speech::IsPlayingAudio() const {
    return hasAudio && audioSource && audioSource->isPlaying();
}

void Speech::EndSpeechAudio() {
    if (audioSource) audioSource->stop();
}

// The audio goes on if the new line has the same speaker, which includes null for two narrations.
void Speech::EndBackgroundSpeechAudio(const Char* newSpeaker) {
    if (isBackground && hasAudio && speaker != newSpeaker) EndSpeechAudio();
}

/// Closes the speaker's mouth while the line stays visible.
void Speech::RestSpeaker() {
    if (!speaker || !speaker->isTalking()) return;
    speaker->StopSpeaking();
    // Set only if the speaker was talking. From then on IsAnimating is false and StartLipSync
    // returns early.
    noAnimation = true;
}

// A scrolling line moves the mouth through a pause only if lip sync is based on audio; one that
// doesn't scroll does so if some text is visible.
bool Speech::IsAnimating() const {
    if (noAnimation || (IsPaused() && displayText.empty())) return false;
    return !CanScroll() || Settings().LipSyncingIsAudioBased() || !IsPaused();
}

bool Speech::IsShown() const {
    return KickStarter::playerMenus().IsSpeechShown(this);
}

// ---- Menus

bool Speech::MenuCanShow(const Menu* menu) const {
    if (!isAlive || log.fullText.empty() || !menu) return false;
    // Once the action list has continued, a line that isn't held remains only in menus that get
    // duplicated.
    if (continueState == ContinueState::Continued && !text.isHeld && !menu->GetsDuplicated()) return false;
    return HasConditions(menu->speechMenuLimit, menu->speechMenuType, menu->limitToCharacters,
                         menu->speechProximityLimit, menu->speechProximityDistance);
}

bool Speech::HasConditions(SpeechMenuLimit speechMenuLimit, SpeechMenuType speechMenuType,
                           const std::string& limitToCharacters, SpeechProximityLimit speechProximityLimit,
                           float speechProximityDistance) const {
    // A missing player or camera counts as near, so the limit doesn't hide the line.
    const auto isFarFrom = [&](const Engine::Component* other) {
        return other && glm::distance(speaker->transform().position(), other->transform().position()) >
                            speechProximityDistance;
    };
    // Narration has no position to measure from, and a distance of 0 or less means no limit.
    if (speaker && speechProximityDistance > 0) {
        if (speechProximityLimit == SpeechProximityLimit::LimitByDistanceToPlayer &&
            isFarFrom(KickStarter::player()))
            return false;
        if (speechProximityLimit == SpeechProximityLimit::LimitByDistanceToCamera &&
            isFarFrom(KickStarter::mainCamera()))
            return false;
    }
    if (isBackground ? speechMenuLimit == SpeechMenuLimit::BlockingOnly
                     : speechMenuLimit == SpeechMenuLimit::BackgroundOnly)
        return false;
    if (speechMenuType == SpeechMenuType::All) return true;
    // Asks isNarration and not the speaker, because a destroyed speaker also reads as null. Such a
    // line goes on to the checks below, where it matches no name.
    if (isNarration) return speechMenuType == SpeechMenuType::NarrationOnly;

    // The semicolons at both ends make whole names match: "Ann" isn't found in ";Anna;Bob;".
    // Spaces count, so "Anna; Bob" doesn't name "Bob".
    const std::string names = ";" + limitToCharacters + ";";
    const auto isNamed = [&](const std::string& name) { return names.find(";" + name + ";") != names.npos; };
    const bool isSpecific = speaker && (isNamed(speaker->GetName(0)) || (speaker->IsPlayer() && isNamed("Player")));
    return speechMenuType == SpeechMenuType::CharactersOnly ||
           (speechMenuType == SpeechMenuType::SpecificCharactersOnly && isSpecific) ||
           (speechMenuType == SpeechMenuType::AllExceptSpecificCharacters && !isSpecific);
}

}
