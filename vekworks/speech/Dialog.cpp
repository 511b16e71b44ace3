/*
 * Runs the spoken lines of a scene from start to end. Both StartDialog overloads end the speaker's
 * earlier lines and pass a new one to Begin, which adds it to speechList, the log and the menus.
 * _Update then gives each line its input and _LateUpdate its display, and a line that has died
 * there is removed through EndSpeech, as are those ended by request. EndSpeech moves a line to
 * endedLines, so raw Speech pointers stay valid until the next _Update. The game speed in skip
 * mode and the sound sources of narrator and text scroll are handled here too.
 */
#include "vekworks/speech/Dialog.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

namespace {

void updateVolumes() {
    KickStarter::stateHandler().UpdateAllMaxVolumes();
}

}

void Dialog::onEnabled() {
    hear(EventManager::OnInitialiseScene, &Dialog::OnInitialiseScene);
    hear(EventManager::OnManuallyTurnVekOff, &Dialog::OnInitialiseScene);
    hear(EventManager::OnChangeVolume, &Dialog::OnChangeVolume);
    hear(EventManager::OnEndActionList, &Dialog::OnEndActionList);
    // Skip mode also ends on these two events, not just with a list. EndSkip does nothing when the
    // mode is off, so several of them may follow each other.
    hear(EventManager::OnActionEndSpeech, &Dialog::EndSkip);
    hear(EventManager::OnSkipEnd, &Dialog::EndSkip);
}

void Dialog::onDisabled() {
    EndSkip();  // the next scene has its own Dialog, which doesn't know about it
}

// Handles both the start of a scene and Vek being turned off by hand.
void Dialog::OnInitialiseScene() {
    KillDialog(true, true);
}

// ---- Speaking

Speech* Dialog::StartDialog(Char* speaker, const std::string& text, bool isBackground, int lineID, bool noAnimation,
                            bool preventSkipping, Engine::AudioClip* audioOverride, Engine::Asset* lipsyncOverride,
                            bool isAfterHide) {
    // Comes before anything is ended: if a line that is only spoken once is refused here, what the
    // speaker is saying goes on undisturbed.
    if (!KickStarter::runtimeLanguages().MarkLineAsSpoken(lineID)) return nullptr;
    const ActionListManager* lists = KickStarter::actionListManager();
    // A missing list manager counts as not blocking gameplay, so the line becomes background
    // speech unless cutscene mode is enforced.
    if (!(lists && lists->IsGameplayBlocked()) && !KickStarter::stateHandler().EnforceCutsceneMode())
        isBackground = true;
    EndLinesOf(speaker);
    const Line line = std::make_shared<Speech>(speaker, text, lineID, isBackground, noAnimation, preventSkipping,
                                               audioOverride, lipsyncOverride);
    // Must be set before Begin, which hands the line to the menus.
    line->IsAfterHide = isAfterHide;
    return Begin(line);
}

Speech* Dialog::StartDialog(Char* speaker, int lineID, bool isBackground, bool noAnimation) {
    const SpeechLine* authored = KickStarter::speechManager().GetLine(lineID);
    if (!authored) {
        VekDebug::LogWarning("Cannot start dialog because the line ID " + std::to_string(lineID) +
                             " was not found in the Speech Manager.");
        return nullptr;
    }
    // The wording is that of the current language with its tokens already replaced. The other
    // overload passes its text on as given.
    const std::string text =
        RuntimeLanguages::Told(authored->text, lineID, Options::GetLanguage(), Vek_TextType::Speech);
    if (!KickStarter::runtimeLanguages().MarkLineAsSpoken(lineID)) return nullptr;
    EndLinesOf(speaker);
    return Begin(std::make_shared<Speech>(speaker, text, lineID, isBackground, noAnimation));
}

// The line joins speechList first, so that AudioIsPlaying and the other queries already count it
// when the menus and volumes are updated.
Speech* Dialog::Begin(const Line& line) {
    speechList.push_back(line);
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    variables.AddToSpeechLog(line->log);
    variables.CropSpeechLog();
    KickStarter::playerMenus().AssignSpeechToMenu(line.get());
    if (line->hasAudio) {
        if (KickStarter::speechManager().relegateBackgroundSpeechAudio) EndBackgroundSpeechAudio(line.get());
        updateVolumes();  // lowers other sounds during speech
    }
    return line.get();
}

// ---- Ending

void Dialog::EndLinesOf(const Char* speaker) {
    // Loops over a copy because EndSpeech erases from speechList. A line that a listener has ended
    // in the meantime is still in the copy, but EndSpeech ignores it.
    for (const Line& line : std::vector(speechList)) {
        if (!line->IsSpokenBy(speaker)) continue;
        line->EndSpeechAudio();  // the next line may have no audio to replace it
        EndSpeech(line, false);
    }
}

/// Does nothing if the line has already ended.
void Dialog::EndSpeech(const Line& line, bool stopCharacter) {
    if (std::ranges::find(speechList, line) == speechList.end()) return;
    KickStarter::playerMenus().RemoveSpeechFromMenu(line.get());
    if (stopCharacter) {
        // The narrator has no character to stop, so the line's audio is ended directly.
        if (line->speaker)
            line->speaker->StopSpeaking();
        else
            line->EndSpeechAudio();
    }
    line->isAlive = false;
    // Erasing moves or destroys elements of speechList, so `line` must not be a reference into it.
    // The callers hold copies of their own. The event comes last, so a listener that starts new
    // speech finds the old line already gone.
    std::erase(speechList, line);
    endedLines.push_back(line);
    if (line->hasAudio) updateVolumes();
    EventManager::Call_OnStopSpeech(line.get(), line->speaker);
}

void Dialog::EndSpeechByCharacter(Char* character, bool isWait, Call callback, Call lastcallback) {
    const Line line = FirstLineOf(character);
    if (!line) return;
    if (!isWait) {
        // Without waiting, `callback` isn't called at all, only `lastcallback`, once the line has
        // been removed.
        EndSpeech(line, true);
        if (lastcallback) lastcallback();
        return;
    }
    // The callback may end the line itself. The local `line` keeps it in memory for the call
    // below.
    if (callback) callback();
    FadeOutAndEnd(line.get(), std::move(lastcallback));
}

// The line stays in speechList while it fades, so it still counts as active until the timer ends
// it.
void Dialog::FadeOutAndEnd(Speech* speech, Call lastcallback) {
    constexpr float fadeTime = 0.4f;
    KickStarter::playerMenus().FadeOutSpeechFromMenu(speech);
    // `lastcallback` is called even if the scene, including this Dialog, has been destroyed.
    const auto finish = [self = Engine::Ref<Dialog>(this), speech = Engine::Ref<Speech>(speech), lastcallback] {
        // Something else, such as KillDialog, may have ended the line during the fade. LineOf then
        // returns null and just the callback is left to run.
        if (const Line line = self ? self->LineOf(speech) : nullptr) self->EndSpeech(line, true);
        if (lastcallback) lastcallback();
    };
    // Counted in unscaled time, so that skip mode doesn't shorten the fade: at a speed of 5, the
    // 0.4 seconds would otherwise pass in 0.08.
    Engine::callAfter(fadeTime, nullptr, finish).unscaled();
}

bool Dialog::FadeOutSpeechByCharacter(Char* character) {
    const Line line = FirstLineOf(character);
    if (!line) return false;
    KickStarter::playerMenus().FadeOutSpeechFromMenu(line.get());
    return true;
}

void Dialog::KillDialog(bool stopCharacter, bool forceMenusOff, SpeechMenuLimit speechMenuLimit,
                        SpeechMenuType speechMenuType, const std::string& limitToCharacters) {
    bool isAnyEnded = false;
    for (const Line& line : std::vector(speechList)) {
        // The last two arguments mean that distance plays no part in which lines match.
        if (!line->HasConditions(speechMenuLimit, speechMenuType, limitToCharacters, SpeechProximityLimit::NoLimit,
                                 0))
            continue;
        EndSpeech(line, stopCharacter);
        isAnyEnded = true;
    }
    if (isAnyEnded && forceMenusOff) KickStarter::playerMenus().ForceOffSubtitles(SpeechMenuLimit::All);
}

// Null is ignored silently. A line that isn't in the list is only logged, but its text is read for
// that, so the pointer must still be valid. For a line that has just ended, it is until the next
// _Update.
void Dialog::KillDialog(Speech* speech) {
    if (const Line line = LineOf(speech))
        EndSpeech(line, true);
    else if (speech)
        VekDebug::Log("Cannot kill dialog '" + speech->FullText() + "' because it is not in the speech list.");
}

// `speech` must not be null, because its speaker is passed to the other lines.
void Dialog::EndBackgroundSpeechAudio(const Speech* speech) {
    for (const Line& line : speechList)
        if (line.get() != speech) line->EndBackgroundSpeechAudio(speech->speaker);
}

// ---- Frame updates

void Dialog::_Update() {
    // Releases the lines that ended since the last call. Pointers returned by StartDialog for them
    // must not be used after this.
    endedLines.clear();
    const GameState state = Present::state();
    if (state == GameState::Paused) return EndSkip();  // after the pause, time passes as usual
    // UpdateInput may start or end lines. An index survives the list being reallocated, which an
    // iterator wouldn't, and the temporary copy keeps the line in memory until its function
    // returns.
    for (size_t i = 0; i < speechList.size(); ++i) Line(speechList[i])->UpdateInput();
    PlayerInput* input = KickStarter::playerInput();
    if (state == GameState::DialogOptions && input && input->InputGetButtonDown("EndConversation"))
        input->EndConversation();
}

void Dialog::_LateUpdate() {
    for (size_t i = 0; i < speechList.size(); ++i) {
        const Line line = speechList[i];
        if (line->isAlive) line->UpdateDisplay();
        // The line may have died before this frame's display update or during it, hence the second
        // check. EndSpeech changes the list, so the loop stops there: if two lines are dead, the
        // second is removed in the next frame.
        if (!line->isAlive) return EndSpeech(line, false);
    }
}

// ---- Current speech

Dialog::Line Dialog::LineOf(const Speech* speech) const {
    const auto place = std::ranges::find(speechList, speech, &Line::get);
    return place == speechList.end() ? nullptr : *place;
}

// The list is ordered by age, so this is the character's oldest line. A null character finds the
// narrator's.
Dialog::Line Dialog::FirstLineOf(const Char* character) const {
    for (const Line& line : speechList)
        if (line->IsSpokenBy(character)) return line;
    return nullptr;
}

Speech* Dialog::GetLatestSpeech() const {
    return speechList.empty() ? nullptr : speechList.back().get();
}

Speech* Dialog::GetLiveSpeechWithID(int lineID) const {
    const auto found = std::ranges::find(speechList, lineID, &Speech::LineID);
    return found == speechList.end() ? nullptr : found->get();
}

bool Dialog::CharacterIsSpeaking(const Char* character) const {
    return FirstLineOf(character) != nullptr;
}

// Asks the newest line only, even if others are still being spoken.
Char* Dialog::GetSpeakingCharacter() const {
    const Speech* latest = GetLatestSpeech();
    return latest ? latest->GetSpeakingCharacter() : nullptr;
}

std::string Dialog::GetSpeaker(int languageNumber) const {
    const Speech* latest = GetLatestSpeech();
    return latest ? latest->GetSpeaker(languageNumber) : "";
}

bool Dialog::FoundAudio() const {
    return std::ranges::any_of(speechList, [](const Line& line) { return line->hasAudio; });
}

// Unlike FoundAudio, leaves out lines that have died but haven't been removed yet. Without loaded
// options, speech counts as audible.
bool Dialog::AudioIsPlaying() const {
    if (Options::optionsData && Options::optionsData->speechVolume <= 0) return false;
    return std::ranges::any_of(speechList, [](const Line& line) { return line->hasAudio && line->isAlive; });
}

bool Dialog::IsAnySpeechPlaying(bool ignoreBackgroundSpeech) const {
    if (!ignoreBackgroundSpeech || speechList.empty()) return !speechList.empty();
    // All speech counts as background during gameplay, even a line whose own flag isn't set
    // because it began in a cutscene.
    if (KickStarter::stateHandler().IsInGameplay()) return false;
    return std::ranges::any_of(speechList, [](const Line& line) { return !line->isBackground; });
}

// ---- Skip mode

namespace {

/// A list can have slowed the game down.
float usualSpeed() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->timeScale : 1;
}

/// A paused game stands still. After the pause it goes on as usual.
void setSpeed(float scale) {
    if (Engine::Time::scale() > 0) Engine::Time::setScale(scale);
}

}

// The speed is set to 5 whatever it was before. With a timeScale of 0.5 it goes from 0.5 to 5, and
// switching off restores 0.5.
void Dialog::SwitchSkip() {
    constexpr float skipScale = 5;
    isSkip = !isSkip;
    setSpeed(isSkip ? skipScale : usualSpeed());
}

void Dialog::EndSkip() {
    if (!isSkip) return;
    // Cleared before the event is raised, so that a listener calling back into EndSkip finds
    // nothing to do.
    isSkip = false;
    setSpeed(usualSpeed());
    EventManager::Call_OnSkipSwitch();
}

// The name of the asset takes precedence over that of the scene object. If IsSoundCue isn't set,
// the end of any list ends skip mode.
void Dialog::OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool /*isSkipping*/) {
    std::string name = "Unknown";
    if (actionListAsset)
        name = actionListAsset->name();
    else if (actionList)
        name = actionList->object().name();
    if (!IsSoundCue || !IsSoundCue(name)) EndSkip();
}

// ---- Sound

void Dialog::OnChangeVolume(SoundType soundType, float /*volume*/) {
    if (soundType != SoundType::Speech) return;
    for (const Line& line : speechList) line->UpdateVolume();
}

// The source is made on first use, unless narratorSound has been assigned, and then reused. The
// volume is refreshed on every call, since it may have changed in between.
Engine::AudioSource* Dialog::GetNarratorAudioSource() {
    if (!narratorAudioSource) {
        if (!narratorSound) {
            Engine::SceneObject& narrator = Engine::SceneObject::make("Narrator");
            EngineVersionHandler::PutInFolder(narrator, "_Sounds");
            AdvGame::AssignMixerGroup(&narrator.add<Engine::AudioSource>(), SoundType::Speech);
            narratorSound = &narrator.add<Sound>();
            narratorSound->soundType = SoundType::Speech;
        }
        narratorAudioSource = narratorSound->audioSource();
    }
    if (narratorSound) narratorSound->SetMaxVolume();
    return narratorAudioSource;
}

// A character's own clip replaces the general one for characters; the narrator has a separate
// clip. The character's speech source is used only if the settings ask for it, otherwise the
// scene's default sound plays the clip.
void Dialog::PlayScrollAudio(Char* speaker) {
    const SpeechManager& settings = KickStarter::speechManager();
    Engine::AudioClip* clip = speaker ? settings.textScrollCLip : settings.narrationTextScrollCLip;
    if (speaker && speaker->textScrollClip) clip = speaker->textScrollClip;
    if (!clip) return;
    const bool isSpeakers = speaker && settings.speechScrollAudioSource == SpeechScrollAudioSource::Speech;
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (!defaultAudioSource && scene && scene->defaultSound)
        defaultAudioSource = scene->defaultSound->audioSource();
    Engine::AudioSource* source = isSpeakers ? speaker->speechAudioSource : defaultAudioSource;
    if (!source) {
        VekDebug::LogWarning(isSpeakers
                                 ? "Cannot play text scroll audio clip as the speaking character, " +
                                       speaker->object().name() + " has no Speech AudioSource defined"
                                 : "Cannot play text scroll audio clip as no 'Default sound' has been defined "
                                   "in the Scene Manager");
        return;
    }
    // Without playScrollAudioEveryCharacter, a clip must finish before it is played again: if it
    // lasts 0.1 seconds, letters that appear within that time stay silent.
    if (settings.playScrollAudioEveryCharacter || !source->isPlaying()) source->playOnce(clip);
}

/// This game's mouths are only moved by the talking animation.
std::vector<LipSyncShape> Dialog::GenerateLipSyncShapes(LipSyncMode /*lipSyncMode*/, int /*lineID*/,
                                                        Char* /*speaker*/, const std::string& /*language*/,
                                                        const std::string& /*message*/,
                                                        Engine::Asset* /*lipsyncOverride*/) {
    return {};
}

}
