/*
 * Lets characters speak the lines of a text one by one, and waits for or ends speech. Each line
 * passes through phases: its voice is loaded, it is spoken, translated again if the language
 * changes meanwhile, and followed by a pause in which the next voice loads. Run only dispatches on
 * the phase; Speak, Listen, Rest and GoOn pass control along until End. splitIndex, speech and the
 * two asset loads always belong to the current line, except in the pause, when the loads are
 * already the next line's. ActionSpeech adds the character's animation to this.
 */
#include "vekworks/actions/SpeechActions.h"

#include "engine/core/Split.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

namespace {

/// The text is just a variable token. In this case the variable's own value is translated.
bool isVariableAlone(std::string_view text) {
    text = Engine::trimmed(text);
    // The shortest token, with a single digit, has 7 characters.
    if (!text.starts_with("[var:") || !text.ends_with("]") || text.size() < 7) return false;
    // The first character after the digits must be the closing bracket at the very end. In
    // "[var:12]" that is index 7 of 8 characters, so it matches; in "[var:1] [var:2]" it is index
    // 6 of 15, so it doesn't.
    return text.find_first_not_of("0123456789", 5) == text.size() - 1;
}

}

void SpeakingAction::Write(Char* character, const std::string& text, const std::vector<int>& translationIDs,
                           bool waits) {
    speaker = character;
    messageText = text;
    isBackground = !waits;
    // Without IDs the present ones are kept. Otherwise the first is for the first line and the
    // rest for those after it: 10, 11, 12 gives lineID 10 and multiLineIDs 11, 12.
    if (translationIDs.empty()) return;
    lineID = translationIDs[0];
    multiLineIDs.assign(translationIDs.begin() + 1, translationIDs.end());
}

// ---- Texts

std::vector<std::string> SpeakingAction::GetSpeechArray() const {
    std::vector<std::string> parts;
    const std::string text = RuntimeLanguages::WithNewLines(messageText);
    // Ends after the part that has no line break behind it, so there is always at least one part.
    // An empty text gives one empty part, and two breaks in a row give an empty part between them,
    // which keeps the indices in step with the translation IDs.
    for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
        end = text.find('\n', start);
        parts.push_back(text.substr(start, end - start));
    }
    return parts;
}

std::string SpeakingAction::GetTranslatableString(int index) const {
    // Without separate lines the text is a single line, whatever the index.
    if (!KickStarter::speechManager().separateLines) return messageText;
    const std::vector<std::string> parts = GetSpeechArray();
    return index >= 0 && size_t(index) < parts.size() ? parts[size_t(index)] : "";
}

int SpeakingAction::GetTranslationID(int index) const {
    if (index == 0) return lineID;
    // multiLineIDs starts with the second line, so index 1 is its element 0. A line without an ID
    // gets -1.
    return index > 0 && size_t(index) <= multiLineIDs.size() ? multiLineIDs[size_t(index) - 1] : -1;
}

int SpeakingAction::LineCount() const {
    // In the background only the first line is spoken, so the others don't count either.
    return KickStarter::speechManager().separateLines && !isBackground ? int(GetSpeechArray().size()) : 1;
}

// ---- Speaking

void SpeakingAction::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Copied because the tokens are converted in later runs and in Skip, when the caller's
    // parameters are no longer at hand.
    if (parameters) ownParameters = *parameters;
    // Only fills in a displayLineID that is still unset, so a name given to the character later on
    // is not overwritten.
    if (runtimeSpeaker && !runtimeSpeaker->object().isActive() && runtimeSpeaker->displayLineID == -1 &&
        runtimeSpeaker->lineID >= 0)
        runtimeSpeaker->displayLineID = runtimeSpeaker->lineID;
}

float SpeakingAction::Run() {
    if (!KickStarter::dialog()) return Done();
    if (!isRunning) return Begin();
    switch (phase) {
        case Phase::Loading:
            return Speak();
        case Phase::Speaking:
        case Phase::Translating:
            return Listen();
        case Phase::Resting:
            break;
    }
    return GoOn();
}

float SpeakingAction::Begin() {
    if (isBackground && KickStarter::speechManager().separateLines && GetSpeechArray().size() > 1)
        LogWarning(
            "Cannot separate multiple speech lines when 'Play in background?' is checked - will only play '" +
            GetTranslatableString(0) + "'");
    splitIndex = 0;
    LoadVoice(0);
    return Speak();
}

/// Loads the line's audio and lip sync files by its address. They are released after this run.
void SpeakingAction::LoadVoice(int index) {
    // Remembered so that Speak and Listen notice when the player changes the language after this.
    language_ = Options::GetLanguage();
    // Released before any of the returns below; otherwise a line without a voice file would be
    // spoken with the voice of the line before it.
    audioLoad.release();
    lipSyncLoad.release();
    SpeechManager& settings = KickStarter::speechManager();
    if (settings.referenceSpeechFiles != ReferenceSpeechFiles::ByAddress) return;
    const int line = GetTranslationID(index);
    const SpeechLine* authored = line >= 0 ? settings.GetLine(line) : nullptr;
    if (!authored) return;
    const std::string address =
        settings.GetAutoAssetPathAndName(*authored, runtimeSpeaker, Options::GetVoiceLanguageName());
    if (!Engine::Assets::contains(address)) return;
    audioLoad = Engine::Assets::loadAsync(address);
    if (settings.UseFileBasedLipSyncing()) lipSyncLoad = Engine::Assets::loadAsync(address);
}

/// Begins the line as soon as its voice is there.
float SpeakingAction::Speak() {
    // This is called again on each run while the voice loads, and a change of language in that
    // time makes the files being loaded the wrong ones.
    if (Options::GetLanguage() != language_) LoadVoice(splitIndex);
    speech = nullptr;
    phase = IsVoiceLoaded() ? Phase::Speaking : Phase::Loading;
    // Even a background line keeps the action running until its voice is loaded; only then does
    // the list go on.
    if (phase == Phase::Loading) return Again();
    // An empty line is not said. speech stays null, which Listen takes for a line that is over.
    if (!GetTranslatableString(splitIndex).empty()) {
        // In a background list the dialog treats the line as background speech, but the action
        // still waits for it, since the return below only looks at isBackground.
        const bool isListInBackground = parentList && parentList->RunsInBackground();
        if (!isListInBackground) Autosave::OnChange();
        speech = Say(PresentText(), GetTranslationID(splitIndex), isBackground || isListInBackground,
                     audioLoad.result<Engine::AudioClip>(), lipSyncLoad.result());
    }
    return isBackground ? Done() : Again();
}

std::string SpeakingAction::Translated(const std::string& text, int line) {
    // Left as it is for ConvertTokens, which puts in the variable's value.
    if (isVariableAlone(text)) return text;
    return RuntimeLanguages::Translated(text, AssignLine(&ownParameters, messageParameterID, line, text),
                                        Options::GetLanguage(), Vek_TextType::Speech);
}

std::string SpeakingAction::PresentText() {
    // Translated before the tokens are replaced, because the translations belong to the text with
    // its tokens, and a translation may contain tokens itself.
    const std::string text = Translated(GetTranslatableString(splitIndex), GetTranslationID(splitIndex));
    return ConvertTokens(RuntimeLanguages::WithNewLines(text), &ownParameters);
}

Speech* SpeakingAction::Say(const std::string& text, int line, bool inBackground, Engine::AudioClip* audio,
                            Engine::Asset* lipSync) {
    return KickStarter::dialog()->StartDialog(runtimeSpeaker, text, inBackground, line, false, false, audio,
                                              lipSync);
}

/// What follows needn't wait for the end of a line that says so.
float SpeakingAction::Listen() {
    if (speech && speech->continueState == Speech::ContinueState::Pending) {
        // Set so that the same request isn't acted on a second time. After the last line the
        // action ends at once, without the closing pause, while the line may still be showing.
        speech->continueState = Speech::ContinueState::Continued;
        return IsLastLine() ? End() : Rest();
    }
    if (!speech || !speech->isAlive) return Rest();
    // The old text stays until the new voice is loaded, so that text and voice change together. If
    // there is nothing left to load, the block below does it in this same run.
    if (Options::GetLanguage() != language_) {
        LoadVoice(splitIndex);
        phase = Phase::Translating;
    }
    if (phase == Phase::Translating && IsVoiceLoaded()) {
        phase = Phase::Speaking;
        speech->Translate(PresentText(), audioLoad.result<Engine::AudioClip>(), lipSyncLoad.result());
    }
    return Again();
}

/// The pause after a line. The next one's voice is loaded meanwhile.
float SpeakingAction::Rest() {
    const SpeechManager& settings = KickStarter::speechManager();
    phase = Phase::Resting;
    speech = nullptr;
    if (!IsLastLine()) LoadVoice(splitIndex + 1);
    // After the last line the action's own offset and the general one add up: 0.5 and 0.25 give
    // 0.75 seconds, while 0.2 and -0.5 give less than zero and so no pause at all. Between lines
    // only separateLinePause counts.
    const float seconds = IsLastLine() ? waitTimeOffset + settings.waitTimeOffset : settings.separateLinePause;
    return seconds > 0 ? Again(seconds) : GoOn();
}

/// With the next line, or with the list.
float SpeakingAction::GoOn() {
    // splitIndex only moves on here, after the pause, so Rest has to ask for the next voice with
    // splitIndex + 1.
    if (IsLastLine()) return End();
    ++splitIndex;
    return Speak();
}

namespace {

/// The keys and values of tokens such as "[face:warm]", each as often as it is there.
std::vector<std::pair<std::string, std::string>> expressionsIn(const std::string& text) {
    std::vector<std::pair<std::string, std::string>> found;
    const Dialog* dialog = KickStarter::dialog();
    for (const std::string& key : dialog ? dialog->SpeechEventTokenKeys() : std::vector<std::string>())
        for (size_t at = 0; (at = text.find("[" + key + ":", at)) != text.npos;) {
            // Skips the bracket, the key and the colon. For "[face:warm]" at 0 that is 4 + 2 = 6,
            // where the value begins; the closing bracket at 10 makes it 4 characters long. The
            // results are grouped by key, not in the order of the text.
            at += key.size() + 2;
            found.emplace_back(key, text.substr(at, text.find(']', at) - at));
        }
    return found;
}

}

/// Only the expressions, which stay when the line is over.
void SpeakingAction::BringBack() {
    for (const auto& [key, value] : expressionsIn(messageText))
        EventManager::OnSpeechToken.raise(runtimeSpeaker, lineID, key, value);
    NoteExpressions();
}

void SpeakingAction::NoteExpressions() {
    ActionListManager* lists = KickStarter::actionListManager();
    // Noted only if the list's resumption already has something shown and the text has
    // expressions, so plain lines leave no entry.
    if (lists && parentList && lists->resumption.IsAnythingShown() && !expressionsIn(messageText).empty())
        lists->resumption.NoteShown(*parentList, *this);
}

float SpeakingAction::End() {
    isRunning = false;
    NoteExpressions();
    // With the debug loop the wait of the new run is returned in place of this one's. Within that
    // run a further End finds reRunDepth_ above 0 and returns 0.
    if (float wait = 0; useDebugLoop_ && ReRunIfNeeded(wait)) return wait;
    return 0;
}

/// Starts the action again, but never recursively.
bool SpeakingAction::ReRunIfNeeded(float& wait) {
    // Without this, a text that ends in the same run, such as an empty one in the background,
    // would call Run and End in turn without limit.
    if (reRunDepth_ > 0) return false;
    // Makes Run start over with Begin instead of going on in the old phase.
    isRunning = false;
    ++reRunDepth_;
    wait = Run();
    --reRunDepth_;
    return true;
}

namespace {

void endSpeech() {
    if (Dialog* dialog = KickStarter::dialog()) dialog->KillDialog(true, true);
}

}

/// Otherwise a line that waits for the player would stay forever.
void SpeakingAction::CutOff() {
    Dialog* dialog = KickStarter::dialog();
    // Ends this action's own line only, unlike endSpeech, which ends all of them.
    if (isRunning && speech && speech->isAlive && dialog) dialog->KillDialog(speech);
}

/// What is said over a menu, such as the bag, would have nothing behind it.
bool SpeakingAction::IsOnlyWaiting() const {
    return isRunning && !KickStarter::playerMenus().ArePauseMenusOn();
}

Ongoing SpeakingAction::GoesOn() const {
    // endSpeech takes no account of the speech it is given for, so ending this one ends any other
    // speech too.
    return {speech.get(), &Speech::isAlive, [](Speech&) { endSpeech(); }};
}

/// Ends all speech. Lines that would still have been said are added to the speech log.
void SpeakingAction::Skip() {
    endSpeech();
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    // The number of lines already begun, which need no entry here. Of three lines, with splitIndex
    // 1, it is 2 while speaking or resting, so only the last is added; while still loading it is
    // 1, as that line was never said. If the action wasn't running, all lines are added.
    const int said = !std::exchange(isRunning, false) ? 0 : splitIndex + (phase != Phase::Loading);
    for (int line = said; line < LineCount(); ++line) {
        SpeechLog log{.fullText = GetTranslatableString(line), .lineID = GetTranslationID(line)};
        if (log.fullText.empty()) continue;
        // fullText keeps the original wording, while `told` is what the player would have read,
        // translated and with its tokens replaced.
        log.told = ConvertTokens(Translated(log.fullText, log.lineID), &ownParameters);
        if (runtimeSpeaker) {
            log.speakerName = runtimeSpeaker->object().name();
            log.shownName = runtimeSpeaker->GetName(Options::GetLanguage());
        }
        variables.AddToSpeechLog(log);
        // Cropped after every entry, so the log doesn't grow with a long text.
        variables.CropSpeechLog();
    }
}

// ---- The character's animation

/// Null if the character should speak without moving.
AnimEngine* ActionSpeech::SpeakersAnimation() const {
    return runtimeSpeaker && !noAnimation ? runtimeSpeaker->GetAnimEngine() : nullptr;
}

Speech* ActionSpeech::Say(const std::string& text, int line, bool inBackground, Engine::AudioClip* audio,
                          Engine::Asset* lipSync) {
    Speech* said = KickStarter::dialog()->StartDialog(runtimeSpeaker, text, inBackground, line, noAnimation, false,
                                                      audio, lipSync, isHideFukidashi);
    // The animation only runs if the dialog really returned a speech, and after it has started.
    if (AnimEngine* engine = said ? SpeakersAnimation() : nullptr) engine->ActionSpeechRun(*this);
    return said;
}

void ActionSpeech::Skip() {
    SpeakingAction::Skip();
    // Comes after the speech was ended, so that the animation engine has the last word on the
    // character's pose.
    if (AnimEngine* engine = SpeakersAnimation()) engine->ActionSpeechSkip(*this);
}

// ---- Waiting and ending

bool ActionSpeechWait::LineIsPlaying() const {
    const Dialog* dialog = KickStarter::dialog();
    // Without a dialog nothing can be playing, so the wait ends instead of going on forever.
    if (!dialog) return false;
    if (speechWaitMethod == SpeechWaitMethod::LineID) return dialog->LineIsPlaying(lineID);
    if (speechWaitMethod == SpeechWaitMethod::AnySpeech) return dialog->IsAnySpeechPlaying();
    return dialog->CharacterIsSpeaking(runtimeSpeaker);
}

float ActionSpeechWait::Run() {
    // Logged on the first run only, as Run is repeated until the speech is over.
    if (!isRunning && speechWaitMethod == SpeechWaitMethod::Speaker && !runtimeSpeaker)
        Log("No speaker set - checking for narration");
    return LineIsPlaying() ? Again() : Done();
}

float ActionSpeechStop::Run() {
    // The action doesn't wait; a missing dialog means that there is nothing to end.
    if (Dialog* dialog = KickStarter::dialog())
        dialog->KillDialog(true, forceMenus, speechMenuLimit, speechMenuType, limitToCharacters);
    return 0;
}

}
