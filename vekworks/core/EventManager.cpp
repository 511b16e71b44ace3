/*
 * Holds the framework's signals and the calls that need more than a plain raise. Such a call drops
 * missing or dead objects, picks one of two opposite signals by a flag, turns a stage or event
 * type into the matching signal, or supplies a default where listeners return a value. Where an
 * event has two forms, both are raised here as a pair from the same arguments. Apart from the
 * static signals, which all callers share, the calls keep nothing from one to the next.
 */
#include "vekworks/core/EventManager.h"

#include <algorithm>

#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Char.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/objectives/ObjectiveInstance.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

// The header has expanded the table once and then undefined its macros, so the same names can get
// a new meaning here: one definition for each signal that the class declares. The signature is
// ignored, since the alias in the class already stands for it. For example, the entry for
// OnSkipEnd defines EventManager::OnSkipEnd with the listener type EventManager::Delegate_Generic.
#define EVENT(name, type, ...) Engine::Signal<EventManager::type> EventManager::name;
// The kinds of entry differ only in the functions that the header makes for them; their signals
// are defined alike. A new kind needs a line here too, or the table no longer compiles.
#define EVENT_ABOUT EVENT
#define EVENT_ONLY EVENT
#include "vekworks/core/EventTable.h"
#undef EVENT
#undef EVENT_ABOUT
#undef EVENT_ONLY

// Written by hand because its name breaks the pattern: EVENT would have made a
// Call_OnCheckItemGet.
void EventManager::Call_InventoryCheckAdd() {
    OnCheckItemGet.raise();
}

// ---- Speech

void EventManager::Call_OnStartSpeech(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                      int lineID) {
    // The character, text and line ID come from the caller and aren't compared with the speech.
    // They must describe that same speech, or the two events contradict each other.
    OnStartSpeech.raise(speakingCharacter, speechText, lineID);
    OnStartSpeech_Alt.raise(speech);
}

void EventManager::Call_OnStopSpeech(Speech* speech, Char* speakingCharacter) {
    OnStopSpeech.raise(speakingCharacter);
    OnStopSpeech_Alt.raise(speech);
}

void EventManager::Call_OnStartSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                            int lineID) {
    OnStartSpeechScroll.raise(speakingCharacter, speechText, lineID);
    OnStartSpeechScroll_Alt.raise(speech);
}

void EventManager::Call_OnEndSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                          int lineID) {
    OnEndSpeechScroll.raise(speakingCharacter, speechText, lineID);
    OnEndSpeechScroll_Alt.raise(speech);
}

void EventManager::Call_OnCompleteSpeechScroll(Speech* speech, Char* speakingCharacter,
                                               const std::string& speechText, int lineID) {
    OnCompleteSpeechScroll.raise(speakingCharacter, speechText, lineID);
    OnCompleteSpeechScroll_Alt.raise(speech);
}

void EventManager::Call_OnSpeechToken(Speech* speech, const std::string& tokenKey, const std::string& tokenValue) {
    // The speaker and line ID are read from the speech, so a null speech skips the plain event.
    // The _Alt event still goes out, and its listeners then get the null.
    if (speech) OnSpeechToken.raise(speech->GetSpeakingCharacter(), speech->LineID(), tokenKey, tokenValue);
    OnSpeechToken_Alt.raise(speech, tokenKey, tokenValue);
}

std::string EventManager::Call_OnRequestSpeechTokenReplacement(Speech* speech, const std::string& tokenKey,
                                                               const std::string& tokenValue) {
    // raise() gives an optional result here, and the empty string stands in when there is none.
    return OnRequestSpeechTokenReplacement.raise(speech, tokenKey, tokenValue).value_or("");
}

std::string EventManager::Call_OnRequestTextTokenReplacement(const std::string& tokenKey,
                                                             const std::string& tokenValue) {
    return OnRequestTextTokenReplacement.raise(tokenKey, tokenValue).value_or("");
}

// ---- Game state and hotspots

void EventManager::Call_OnChangeGameState(GameState oldGameState, GameState newGameState) {
    // The exit comes first, so listeners can undo the old state before others set up the new one.
    // Going from Normal to Paused raises OnExitGameState with Normal, then OnEnterGameState with
    // Paused.
    OnExitGameState.raise(oldGameState);
    OnEnterGameState.raise(newGameState);
}

void EventManager::Call_OnChangeHotspot(Hotspot* hotspot, bool wasSelected) {
    // The condition yields the signal itself, not a copy, which works because both signals have
    // the same listener type. Giving one of such a pair another type in the table breaks this
    // line.
    if (Engine::isAlive(hotspot)) (wasSelected ? OnHotspotSelect : OnHotspotDeselect).raise(hotspot);
}

void EventManager::Call_OnInteractHotspot(Hotspot* hotspot, Button* button) {
    // Only the hotspot is tested; the button goes out as given and can be null.
    if (Engine::isAlive(hotspot)) OnHotspotInteract.raise(hotspot, button);
}

void EventManager::Call_OnTurnHotspot(Hotspot* hotspot, bool isOn) {
    if (Engine::isAlive(hotspot)) (isOn ? OnHotspotTurnOn : OnHotspotTurnOff).raise(hotspot);
}

std::vector<Hotspot*> EventManager::Call_OnModifyHotspotDetectorCollection(DetectHotspots* hotspotDetector,
                                                                           const std::vector<Hotspot*>& hotspots) {
    // Without an answer from a listener the caller gets a copy of its own list, so detection goes
    // on unchanged.
    return OnModifyHotspotDetectorCollection.raise(hotspotDetector, hotspots).value_or(hotspots);
}

// There is no isAlive() test here, unlike in the calls that select or turn a hotspot. The event
// goes out even for a destroyed hotspot, so a listener can't count on a living object.
void EventManager::Call_OnRegisterHotspot(Hotspot* hotspot, bool wasRegistered) {
    (wasRegistered ? OnRegisterHotspot : OnUnregisterHotspot).raise(hotspot);
}

void EventManager::Call_OnHotspotSetInteractionState(Hotspot* hotspot, Button* button, bool isOn) {
    if (Engine::isAlive(hotspot) && button) OnHotspotSetInteractionState.raise(hotspot, button, isOn);
}

// ---- Menus

void EventManager::Call_OnMouseOverMenuElement(Menu* menu, MenuElement* element, int slot) {
    OnMouseOverMenu.raise(menu, element, slot);
}

void EventManager::Call_OnMenuElementChangeVisibility(MenuElement* element) {
    // The element is asked for its present visibility, so the caller must change that first. An
    // element that has just been hidden returns false and raises OnMenuElementHide; called before
    // the change, it would raise OnMenuElementShow.
    if (element) (element->IsVisible() ? OnMenuElementShow : OnMenuElementHide).raise(element);
}

void EventManager::Call_OnEnableInteractionMenus(Hotspot* hotspot, InvInstance* invInstance) {
    // An invalid stack becomes a null item instead of stopping the event, so menus for a hotspot
    // alone are still announced.
    OnEnableInteractionMenus.raise(hotspot, InvInstance::IsValid(invInstance) ? invInstance->InvItem() : nullptr);
}

void EventManager::Call_OnModifyJournalPage(MenuJournal* journal, JournalPage* page, int index, bool wasAdded) {
    (wasAdded ? OnJournalPageAdd : OnJournalPageRemove).raise(journal, page, index);
}

std::string EventManager::Call_OnRequestMenuElementHotspotLabel(Menu* menu, MenuElement* element, int slot,
                                                                int language) {
    return OnRequestMenuElementHotspotLabel.raise(menu, element, slot, language).value_or("");
}

std::string EventManager::Call_OnRequestInventoryCountText(InvInstance* invInstance, bool isSelectedCursor) {
    return OnRequestInventoryCountText.raise(invInstance, isSelectedCursor).value_or("");
}

// ---- Saving and loading

void EventManager::Call_OnSave(FileAccessState stage, int saveID, SaveFile* saveFile) {
    // There is no default case, so compilers can warn when FileAccessState gains a stage that
    // isn't handled here. Without a case of its own, such a stage would raise nothing.
    switch (stage) {
        case FileAccessState::Before:
            return OnBeforeSaving.raise(saveID);
        case FileAccessState::After:
            return OnFinishSaving.raise(saveFile);
        case FileAccessState::Fail:
            return OnFailSaving.raise(saveID);
    }
}

void EventManager::Call_OnLoad(FileAccessState stage, int saveID, SaveFile* saveFile) {
    switch (stage) {
        case FileAccessState::Before:
            return OnBeforeLoading.raise(saveFile);
        case FileAccessState::After:
            return OnFinishLoading.raise();
        case FileAccessState::Fail:
            return OnFailLoading.raise(saveID);
    }
}

void EventManager::Call_OnImport(FileAccessState stage) {
    switch (stage) {
        case FileAccessState::Before:
            return OnBeforeImporting.raise();
        case FileAccessState::After:
            return OnFinishImporting.raise();
        case FileAccessState::Fail:
            return OnFailImporting.raise();
    }
}

// ---- Inventory

void EventManager::Call_OnChangeInventory(InvCollection* collection, InvInstance* invInstance,
                                          InventoryEventType eventType, int amountOverride) {
    // Only null is turned away. The stack isn't tested with IsValid(), as it is in the calls for
    // using and combining.
    if (!invInstance) return;
    // Callers may leave out the collection; the stack's own source then takes its place, and even
    // that can be null.
    if (!collection) collection = invInstance->GetSource();
    const bool isPlayers = collection && collection->IsPlayerInventory();
    // Stays null for the player's inventory and for a stack without a collection, so at most one
    // of the two plain events below is raised.
    Container* container = collection && !isPlayers ? collection->GetSourceContainer() : nullptr;
    InvItem* item = invInstance->InvItem();
    // With a stack of 5, an override of -1 gives 5, 3 gives 3, and 0 stays 0.
    const int amount = amountOverride < 0 ? invInstance->Count() : amountOverride;

    switch (eventType) {
        case InventoryEventType::Add:
            if (isPlayers) {
                // This runs before the raise, so a listener added without an owner is gone before
                // it could hear of this item. The _Alt signal isn't pruned here.
                OnInventoryAdd.removeUnowned();  // those without a living object; on purpose only here
                OnInventoryAdd.raise(item, amount);
            } else if (container) {
                OnContainerAdd.raise(container, invInstance);
            }
            // Raised for the player, for containers and for other collections alike. Without a
            // collection, adding raises nothing at all.
            if (collection) OnInventoryAdd_Alt.raise(collection, invInstance, amount);
            break;
        case InventoryEventType::Remove:
            if (isPlayers) {
                OnInventoryRemove.raise(item, amount);
            } else if (container) {
                OnContainerRemove.raise(container, invInstance);
            }
            if (collection) OnInventoryRemove_Alt.raise(collection, invInstance, amount);
            break;
        case InventoryEventType::Select:
            // Selecting doesn't depend on whose collection it is, so the plain event is raised
            // even without one.
            OnInventorySelect.raise(item);
            if (collection) OnInventorySelect_Alt.raise(collection, invInstance);
            break;
        case InventoryEventType::Deselect:
            OnInventoryDeselect.raise(item);
            // Unlike OnInventorySelect_Alt, this is raised without a collection too, so its
            // listeners must accept a null one.
            OnInventoryDeselect_Alt.raise(collection, invInstance);
            break;
    }
}

void EventManager::Call_OnUseInventory(InvInstance* invInstance, int iconID) {
    if (!InvInstance::IsValid(invInstance)) return;
    OnInventoryInteract.raise(invInstance->InvItem(), iconID);
    OnInventoryInteract_Alt.raise(invInstance, iconID);
}

void EventManager::Call_OnCombineInventory(InvInstance* invInstanceA, InvInstance* invInstanceB) {
    // One invalid stack cancels both events, because each of them reports the two sides together.
    if (!InvInstance::IsValid(invInstanceA) || !InvInstance::IsValid(invInstanceB)) return;
    OnInventoryCombine.raise(invInstanceA->InvItem(), invInstanceB->InvItem());
    OnInventoryCombine_Alt.raise(invInstanceA, invInstanceB);
}

void EventManager::Call_OnUseContainerFail(Container* container, InvInstance* invInstance) {
    if (Engine::isAlive(container) && InvInstance::IsValid(invInstance))
        OnContainerRemoveFail.raise(container, invInstance);
}

void EventManager::Call_OnInventoryHighlight(InvInstance* invInstance, HighlightType highlightType) {
    if (!InvInstance::IsValid(invInstance)) return;
    OnInventoryHighlight.raise(invInstance->InvItem(), highlightType);
    OnInventoryHighlight_Alt.raise(invInstance, highlightType);
}

// ---- Other events

void EventManager::Call_OnCharacterTimeline(Char* character, Engine::TimelinePlayer* director, int trackIndex,
                                            bool isEntering) {
    if (Engine::isAlive(character))
        (isEntering ? OnCharacterEnterTimeline : OnCharacterExitTimeline).raise(character, director, trackIndex);
}

void EventManager::Call_OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime) {
    // Only the camera switched to must be alive. The previous one is passed on untested, so
    // listeners have to check it before use.
    if (Engine::isAlive(toCamera)) OnSwitchCamera.raise(fromCamera, toCamera, transitionTime);
}

void EventManager::Call_OnManuallySwitchVek(bool turnOn) {
    (turnOn ? OnManuallyTurnVekOn : OnManuallyTurnVekOff).raise();
}

std::string EventManager::Call_OnDebugLog(const std::string& message, DebugLogType debugLogType,
                                          Engine::Object* context, bool isDisplayed) {
    // Without an answer the message comes back unchanged. An empty string from a listener does
    // count as an answer and replaces it.
    return OnDebugLog.raise(message, debugLogType, context, isDisplayed).value_or(message);
}

void EventManager::Call_OnHandleDocument(Document* document, bool isOpening) {
    (isOpening ? OnOpenDocument : OnCloseDocument).raise(document);
}

void EventManager::Call_OnObjectiveUpdate(ObjectiveInstance* objectiveInstance) {
    // The state is read at this moment, so the caller has to update the objective before it calls.
    if (objectiveInstance)
        OnObjectiveUpdate.raise(objectiveInstance->Objective(), objectiveInstance->CurrentState());
}

void EventManager::Call_OnObjectiveSelect(ObjectiveInstance* objectiveInstance) {
    if (objectiveInstance)
        OnObjectiveSelect.raise(objectiveInstance->Objective(), objectiveInstance->CurrentState());
}

void EventManager::Call_OnPlaySoundtrack(int trackID, bool isMusic, bool loop, float fadeTime, int startingSample) {
    (isMusic ? OnPlayMusic : OnPlayAmbience).raise(trackID, loop, std::max(fadeTime, 0.0f), startingSample);
}

void EventManager::Call_OnStopSoundtrack(bool isMusic, float fadeTime) {
    (isMusic ? OnStopMusic : OnStopAmbience).raise(std::max(fadeTime, 0.0f));
}

void EventManager::Call_OnQTEEnd(QTEType qteType, bool wasWon) {
    (wasWon ? OnQTEWin : OnQTELose).raise(qteType);
}

}
