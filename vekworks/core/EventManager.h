/*
 * Turns the table of events into static signals, so that one part of the framework can announce
 * something without knowing who listens. The table is expanded inside the class, where an entry
 * with a signature also declares the alias for its listener type. The first entry of a type must
 * therefore carry the signature, and later ones must leave it out. EVENT and EVENT_ABOUT also
 * generate the function that raises the signal; for EVENT_ONLY, the functions declared by hand
 * choose the signal, test the arguments or supply a fallback. No instance of the component is
 * needed to raise an event.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/frame/Event.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
// The events pass these classes by pointer, so a declaration is enough, and a listener includes
// the full header only for those it looks into.
class AudioClip;
class AudioSource;
class Texture;
class TimelinePlayer;
}

namespace Vek {

// When a table entry names a new framework class, that class has to be declared here first.
class _Camera;
class ActionList;
class ActionListAsset;
class Button;
class Char;
class Container;
class Conversation;
class DetectHotspots;
class Document;
class DragBase;
class DragTrack;
class Expression;
class FootstepSounds;
class GVar;
class Hotspot;
class InvCollection;
class InvInstance;
class InvItem;
class JournalPage;
class Menu;
class MenuElement;
class MenuJournal;
class Moveable_PickUp;
class Objective;
class ObjectiveInstance;
class ObjectiveState;
class Paths;
class Player;
class PlayerStart;
class Recipe;
class SaveFile;
class Sound;
class Speech;
class SubScene;
class TrackSnapData;
class Variables;
class Vek_Trigger;

/// The central event hub. To listen for as long as a component is enabled, call in its onEnabled():
///
///     hear(EventManager::OnMenuTurnOn, &DocumentMenu::OnMenuTurnOn);
///
/// To raise an event, call: EventManager::Call_OnMenuTurnOn(menu, true).
class EventManager : public Engine::Component {
public:
    COMPONENT(EventManager)

#define EVENT_ONLY(name, type, ...)       \
    __VA_OPT__(using type = __VA_ARGS__;) \
    static Engine::Signal<type> name;
#define EVENT(name, type, ...)                  \
    EVENT_ONLY(name, type, __VA_ARGS__)         \
    template <class... A>                       \
    static void Call_##name(A&&... arguments) { \
        name.raise(arguments...);               \
    }
#define EVENT_ABOUT(name, type, ...)                                     \
    EVENT_ONLY(name, type, __VA_ARGS__)                                  \
    template <class Subject, class... A>                                 \
    static void Call_##name(Subject&& subject, A&&... arguments) {       \
        if (Engine::isAlive(subject)) name.raise(subject, arguments...); \
    }
#include "vekworks/core/EventTable.h"
#undef EVENT
#undef EVENT_ABOUT
#undef EVENT_ONLY

    static void Call_InventoryCheckAdd();

    // For events with an _Alt form, the plain one is raised first.
    static void Call_OnStartSpeech(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                   int lineID);
    // The text and line ID aren't repeated at the end. A listener that needs them must keep them
    // from the start or use the _Alt event.
    static void Call_OnStopSpeech(Speech* speech, Char* speakingCharacter);
    static void Call_OnStartSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                         int lineID);
    static void Call_OnEndSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                       int lineID);
    static void Call_OnCompleteSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                            int lineID);
    static void Call_OnSpeechToken(Speech* speech, const std::string& tokenKey, const std::string& tokenValue);
    // An empty result can mean that no listener answered or that one answered with an empty text;
    // the caller can't tell which.
    static std::string Call_OnRequestSpeechTokenReplacement(Speech* speech, const std::string& tokenKey,
                                                            const std::string& tokenValue);
    static std::string Call_OnRequestTextTokenReplacement(const std::string& tokenKey,
                                                          const std::string& tokenValue);

    // Equal states aren't filtered out: passing Normal twice reports leaving and entering Normal.
    static void Call_OnChangeGameState(GameState oldGameState, GameState newGameState);

    // The flag only chooses between OnHotspotSelect and OnHotspotDeselect; listeners don't receive
    // it.
    static void Call_OnChangeHotspot(Hotspot* hotspot, bool wasSelected);
    static void Call_OnInteractHotspot(Hotspot* hotspot, Button* button);
    static void Call_OnTurnHotspot(Hotspot* hotspot, bool isOn);
    // The given list isn't changed, so the caller must go on with the returned one.
    static std::vector<Hotspot*> Call_OnModifyHotspotDetectorCollection(DetectHotspots* hotspotDetector,
                                                                        const std::vector<Hotspot*>& hotspots);
    static void Call_OnRegisterHotspot(Hotspot* hotspot, bool wasRegistered);
    // Needs a button as well as a living hotspot. Here the flag is passed to the listeners, as
    // there is a single event for both states.
    static void Call_OnHotspotSetInteractionState(Hotspot* hotspot, Button* button, bool isOn);

    // Raises OnMouseOverMenu, whose name lacks the last word of this one.
    static void Call_OnMouseOverMenuElement(Menu* menu, MenuElement* element, int slot);
    static void Call_OnMenuElementChangeVisibility(MenuElement* element);
    static void Call_OnEnableInteractionMenus(Hotspot* hotspot, InvInstance* invInstance);
    static void Call_OnModifyJournalPage(MenuJournal* journal, JournalPage* page, int index, bool wasAdded);
    static std::string Call_OnRequestMenuElementHotspotLabel(Menu* menu, MenuElement* element, int slot,
                                                             int language);
    static std::string Call_OnRequestInventoryCountText(InvInstance* invInstance, bool isSelectedCursor);

    // The stage decides which argument counts: After passes on the file, Before and Fail the ID. A
    // file left out at After reaches the listeners as null.
    static void Call_OnSave(FileAccessState stage, int saveID, SaveFile* saveFile = nullptr);
    // Differs from saving: Before passes on the file, Fail the ID, and After nothing.
    static void Call_OnLoad(FileAccessState stage, int saveID, SaveFile* saveFile = nullptr);
    static void Call_OnImport(FileAccessState stage);

    static void Call_OnCharacterTimeline(Char* character, Engine::TimelinePlayer* director, int trackIndex,
                                         bool isEntering);

    /// A negative amount means the stack's own count.
    static void Call_OnChangeInventory(InvCollection* collection, InvInstance* invInstance,
                                       InventoryEventType eventType, int amountOverride = -1);
    static void Call_OnUseInventory(InvInstance* invInstance, int iconID);
    // The stacks are reported in the order given, so a listener that waits for a certain pair has
    // to test it both ways round.
    static void Call_OnCombineInventory(InvInstance* invInstanceA, InvInstance* invInstanceB);
    // Raises OnContainerRemoveFail, and only for a living container and a valid stack.
    static void Call_OnUseContainerFail(Container* container, InvInstance* invInstance);
    static void Call_OnInventoryHighlight(InvInstance* invInstance, HighlightType highlightType);

    static void Call_OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);

    static void Call_OnManuallySwitchVek(bool turnOn);
    /// Returns the message as the last listener changed it.
    static std::string Call_OnDebugLog(const std::string& message, DebugLogType debugLogType,
                                       Engine::Object* context, bool isDisplayed);

    static void Call_OnHandleDocument(Document* document, bool isOpening);
    // Listeners get the objective and its state, not the instance. A null instance raises nothing.
    static void Call_OnObjectiveUpdate(ObjectiveInstance* objectiveInstance);
    static void Call_OnObjectiveSelect(ObjectiveInstance* objectiveInstance);

    // A negative fade time is raised to zero: -1 becomes 0, while 0.5 stays. The music flag picks
    // the event and isn't passed on.
    static void Call_OnPlaySoundtrack(int trackID, bool isMusic, bool loop, float fadeTime, int startingSample);
    static void Call_OnStopSoundtrack(bool isMusic, float fadeTime);

    static void Call_OnQTEEnd(QTEType qteType, bool wasWon);
};

}
