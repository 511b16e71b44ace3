#pragma once
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/frame/Event.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class AudioClip;
class AudioSource;
class Texture;
class TimelinePlayer;
}

namespace Vek {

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

    using Delegate_InventoryCheckAdd = void();
    using Delegate_Generic = void();
    using Delegate_StartSpeech = void(Char* speakingCharacter, const std::string& speechText, int lineID);
    using Delegate_Speech = void(Speech* speech);
    using Delegate_StopSpeech = void(Char* speakingCharacter);
    using Delegate_SpeechToken = void(Char* speakingCharacter, int lineID, const std::string& tokenKey,
                                      const std::string& tokenValue);
    using Delegate_SpeechTokenAlt = void(Speech* speech, const std::string& tokenKey,
                                         const std::string& tokenValue);
    using Delegate_OnRequestSpeechTokenReplacement = std::string(Speech* speech, const std::string& tokenKey,
                                                                 const std::string& tokenValue);
    using Delegate_OnRequestTextTokenReplacement = std::string(const std::string& tokenKey,
                                                               const std::string& tokenValue);
    using Delegate_OnLoadSpeechAssetArchive = void(int language);
    using Delegate_OnSkipSpeech = void(Speech* speech, bool justCompletingScroll);
    using Delegate_ChangeGameState = void(GameState gameState);
    using Delegate_Conversation = void(Conversation* conversation);
    using Delegate_ConversationChoice = void(Conversation* conversation, int optionID);
    using Delegate_ChangeHotspot = void(Hotspot* hotspot);
    using Delegate_InteractHotspot = void(Hotspot* hotspot, Button* button);
    using Delegate_HotspotCollection = std::vector<Hotspot*>(DetectHotspots* hotspotDetector,
                                                             const std::vector<Hotspot*>& hotspots);
    using Delegate_OnHotspotSetInteractionState = void(Hotspot* hotspot, Button* button, bool newState);
    using Delegate_OnRunTrigger = void(Vek_Trigger* trigger, Engine::SceneObject* collidingObject);
    using Delegate_OnTeleport = void(Engine::SceneObject* object);
    using Delegate_OnVariableChange = void(GVar* variable);
    using Delegate_OnVariableUpload = void(GVar* variable, Variables* variables);
    using Delegate_OnMenuElementClick = void(Menu* menu, MenuElement* element, int slot, int buttonPressed);
    using Delegate_OnMouseOverMenu = void(Menu* menu, MenuElement* element, int slot);
    using Delegate_OnMenuElementVisiblity = void(MenuElement* element);
    using Delegate_OnMenuElementShift = void(MenuElement* element, Vek_ShiftInventory shiftType);
    using Delegate_OnMenuTurnOn = void(Menu* menu, bool isInstant);
    using Delegate_OnUpdateDragLine = void(Engine::Vector2 startScreenPosition, Engine::Vector2 endScreenPosition);
    using Delegate_OnEnableInteractionMenus = void(Hotspot* hotspot, InvItem* invItem);
    using Delegate_OnModifyJournalPage = void(MenuJournal* journal, JournalPage* page, int index);
    using Delegate_OnRequestMenuElementHotspotLabel = std::string(Menu* menu, MenuElement* element, int slot,
                                                                  int language);
    using Delegate_OnRequestInventoryCountText = std::string(InvInstance* invInstance, bool isSelectedCursor);
    using Delegate_OnChangeCursorMode = void(int cursorID);
    using Delegate_OnSetHardwareCursor = void(Engine::Texture* cursorTexture, Engine::Vector2 clickOffset);
    using Delegate_SaveID = void(int saveID);
    using Delegate_SaveFile = void(SaveFile* saveFile);
    using Delegate_OnSwitchProfile = void(int profileID);
    using Delegate_Player = void(Player* player);
    using Delegate_OnCharacterTimeline = void(Char* character, Engine::TimelinePlayer* director, int trackIndex);
    using Delegate_OnCharacterEndPath = void(Char* character, Paths* path);
    using Delegate_OnCharacterSetPath = void(Char* character, Paths* path);
    using Delegate_OnCharacterReachNode = void(Char* character, Paths* path, int node);
    using Delegate_SetHeadTurnTarget = void(Char* character, Engine::Transform* headTurnTarget,
                                            Engine::Vector3 targetOffset, bool isInstant);
    using Delegate_ClearHeadTurnTarget = void(Char* character, bool isInstant);
    using Delegate_OnOccupyPlayerStart = void(Player* player, PlayerStart* playerStart);
    using Delegate_OnPointAndClick = void(const std::vector<Engine::Vector3>& pointArray, bool run);
    using Delegate_OnSetLookDirection = void(Char* character, Engine::Vector3 direction, bool isInstant);
    using Delegate_OnCharacterSetExpression = void(Char* character, Expression* expression);
    using Delegate_OnCharacterTeleport = void(Char* character, Engine::Vector3 position,
                                              Engine::Quaternion rotation);
    using Delegate_ChangeInventory = void(InvItem* invItem, int amount);
    using Delegate_ChangeInventory_Alt = void(InvCollection* invCollection, InvInstance* invInstance, int amount);
    using Delegate_Inventory = void(InvItem* invItem);
    using Delegate_Inventory_Alt = void(InvCollection* invCollection, InvInstance* invInstance);
    using Delegate_InteractInventory_Alt = void(InvInstance* invInstance, int iconID);
    using Delegate_CombineInventory = void(InvItem* invItem, InvItem* invItem2);
    using Delegate_CombineInventory_Alt = void(InvInstance* invInstanceA, InvInstance* invInstanceB);
    using Delegate_Container = void(Container* container, InvInstance* containerItem);
    using Delegate_Crafting = void(Recipe* recipe);
    using Delegate_InventoryHighlight = void(InvItem* invItem, HighlightType highlightType);
    using Delegate_InventoryHighlight_Alt = void(InvInstance* invInstance, HighlightType highlightType);
    using Delegate_OnMoveable = void(DragBase* dragBase);
    using Delegate_OnDraggableSnap = void(DragBase* dragBase, DragTrack* track, TrackSnapData* trackSnapData);
    using Delegate_OnPickUpThrow = void(Moveable_PickUp* pickUp);
    using Delegate_OnSwitchCamera = void(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    using Delegate_OnShakeCamera = void(float intensity, float duration);
    using Delegate_OnChangeLanguage = void(int language);
    using Delegate_OnChangeVolume = void(SoundType soundType, float volume);
    using Delegate_OnChangeSubtitles = void(bool showSubtitles);
    using Delegate_OnCompleteScenePreload = void(const std::string& nextSceneName);
    using Delegate_AfterSceneChange = void(LoadingGame loadingGame);
    using Delegate_NoParameters = void();
    using Delegate_Scene = void(SubScene* subScene);
    using Delegate_OnDebugLog = std::string(const std::string& message, DebugLogType debugLogType,
                                            Engine::Object* context, bool isDisplayed);
    using Delegate_HandleDocument = void(Document* document);
    using Delegate_HandleObjective = void(Objective* objective, ObjectiveState* state);
    using Delegate_OnPlaySoundtrack = void(int trackID, bool loop, float fadeTime, int startingSample);
    using Delegate_OnStopSoundtrack = void(float fadeTime);
    using Delegate_PlayFootstepSound = void(Char* character, FootstepSounds* footstepSounds, bool isWalkingSound,
                                            Engine::AudioSource* audioSource, Engine::AudioClip* audioClip);
    using Delegate_OnHandleSound = void(Sound* sound, Engine::AudioSource* audioSource,
                                        Engine::AudioClip* audioClip, float fadeTime);
    using Delegate_OnBeginActionList = void(ActionList* actionList, ActionListAsset* actionListAsset,
                                            int startingIndex, bool isSkipping);
    using Delegate_OnEndActionList = void(ActionList* actionList, ActionListAsset* actionListAsset,
                                          bool isSkipping);
    using Delegate_OnPauseActionList = void(ActionList* actionList);
    using Delegate_OnQTEBegin = void(QTEType qteType, const std::string& inputName, float duration);
    using Delegate_OnQTEWinLose = void(QTEType qteType);

#define EVENT_ONLY(name, type) static Engine::Signal<type> name;
#define EVENT(name, type)                       \
    static Engine::Signal<type> name;           \
    template <class... A>                       \
    static void Call_##name(A&&... arguments) { \
        name.raise(arguments...);               \
    }
#define EVENT_ABOUT(name, type)                                          \
    static Engine::Signal<type> name;                                    \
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
    static void Call_OnStopSpeech(Speech* speech, Char* speakingCharacter);
    static void Call_OnStartSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                         int lineID);
    static void Call_OnEndSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                       int lineID);
    static void Call_OnCompleteSpeechScroll(Speech* speech, Char* speakingCharacter, const std::string& speechText,
                                            int lineID);
    static void Call_OnSpeechToken(Speech* speech, const std::string& tokenKey, const std::string& tokenValue);
    static std::string Call_OnRequestSpeechTokenReplacement(Speech* speech, const std::string& tokenKey,
                                                            const std::string& tokenValue);
    static std::string Call_OnRequestTextTokenReplacement(const std::string& tokenKey,
                                                          const std::string& tokenValue);

    static void Call_OnChangeGameState(GameState oldGameState, GameState newGameState);

    static void Call_OnChangeHotspot(Hotspot* hotspot, bool wasSelected);
    static void Call_OnInteractHotspot(Hotspot* hotspot, Button* button);
    static void Call_OnTurnHotspot(Hotspot* hotspot, bool isOn);
    static std::vector<Hotspot*> Call_OnModifyHotspotDetectorCollection(DetectHotspots* hotspotDetector,
                                                                        const std::vector<Hotspot*>& hotspots);
    static void Call_OnRegisterHotspot(Hotspot* hotspot, bool wasRegistered);
    static void Call_OnHotspotSetInteractionState(Hotspot* hotspot, Button* button, bool isOn);

    static void Call_OnMouseOverMenuElement(Menu* menu, MenuElement* element, int slot);
    static void Call_OnMenuElementChangeVisibility(MenuElement* element);
    static void Call_OnEnableInteractionMenus(Hotspot* hotspot, InvInstance* invInstance);
    static void Call_OnModifyJournalPage(MenuJournal* journal, JournalPage* page, int index, bool wasAdded);
    static std::string Call_OnRequestMenuElementHotspotLabel(Menu* menu, MenuElement* element, int slot,
                                                             int language);
    static std::string Call_OnRequestInventoryCountText(InvInstance* invInstance, bool isSelectedCursor);

    static void Call_OnSave(FileAccessState stage, int saveID, SaveFile* saveFile = nullptr);
    static void Call_OnLoad(FileAccessState stage, int saveID, SaveFile* saveFile = nullptr);
    static void Call_OnImport(FileAccessState stage);

    static void Call_OnCharacterTimeline(Char* character, Engine::TimelinePlayer* director, int trackIndex,
                                         bool isEntering);

    /// A negative amount means the stack's own count.
    static void Call_OnChangeInventory(InvCollection* collection, InvInstance* invInstance,
                                       InventoryEventType eventType, int amountOverride = -1);
    static void Call_OnUseInventory(InvInstance* invInstance, int iconID);
    static void Call_OnCombineInventory(InvInstance* invInstanceA, InvInstance* invInstanceB);
    static void Call_OnUseContainerFail(Container* container, InvInstance* invInstance);
    static void Call_OnInventoryHighlight(InvInstance* invInstance, HighlightType highlightType);

    static void Call_OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);

    static void Call_OnManuallySwitchVek(bool turnOn);
    /// Returns the message as the last listener changed it.
    static std::string Call_OnDebugLog(const std::string& message, DebugLogType debugLogType,
                                       Engine::Object* context, bool isDisplayed);

    static void Call_OnHandleDocument(Document* document, bool isOpening);
    static void Call_OnObjectiveUpdate(ObjectiveInstance* objectiveInstance);
    static void Call_OnObjectiveSelect(ObjectiveInstance* objectiveInstance);

    static void Call_OnPlaySoundtrack(int trackID, bool isMusic, bool loop, float fadeTime, int startingSample);
    static void Call_OnStopSoundtrack(bool isMusic, float fadeTime);

    static void Call_OnQTEEnd(QTEType qteType, bool wasWon);
};

}
