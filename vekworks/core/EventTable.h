// The framework's events: one entry each, with the type of its listeners. What they get stands with the first event of
// that type. EventManager includes this file twice.
//
// EVENT         also declares a function Call_<name> that raises it
// EVENT_ABOUT   the same, but does nothing if the first argument is null or destroyed
// EVENT_ONLY    is raised by a function written out in EventManager

// For the game itself
EVENT_ONLY(OnCheckItemGet, Delegate_InventoryCheckAdd, void())
EVENT(OnActionStartSpeech, Delegate_Generic, void())
EVENT(OnActionEndSpeech, Delegate_Generic)
EVENT(OnSkipEnd, Delegate_Generic)
EVENT(OnSkipSwitch, Delegate_Generic)
EVENT(OnSenseHakken, Delegate_Generic)

// Speech
// An _Alt event passes the speech itself. If a line pauses, its scrolling starts and ends several times, but completes
// only once.
EVENT_ONLY(OnStartSpeech, Delegate_StartSpeech,
           void(Char* speakingCharacter, const std::string& speechText, int lineID))
EVENT_ONLY(OnStartSpeech_Alt, Delegate_Speech, void(Speech* speech))
EVENT_ONLY(OnStopSpeech, Delegate_StopSpeech, void(Char* speakingCharacter))
EVENT_ONLY(OnStopSpeech_Alt, Delegate_Speech)
EVENT_ONLY(OnStartSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnStartSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnEndSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnEndSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnCompleteSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnCompleteSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnSpeechToken, Delegate_SpeechToken,
           void(Char* speakingCharacter, int lineID, const std::string& tokenKey, const std::string& tokenValue))
EVENT_ONLY(OnSpeechToken_Alt, Delegate_SpeechTokenAlt,
           void(Speech* speech, const std::string& tokenKey, const std::string& tokenValue))
EVENT_ONLY(OnRequestSpeechTokenReplacement, Delegate_OnRequestSpeechTokenReplacement,
           std::string(Speech* speech, const std::string& tokenKey, const std::string& tokenValue))
EVENT_ONLY(OnRequestTextTokenReplacement, Delegate_OnRequestTextTokenReplacement,
           std::string(const std::string& tokenKey, const std::string& tokenValue))
EVENT(OnLoadSpeechAssetArchive, Delegate_OnLoadSpeechAssetArchive, void(int language))
EVENT(OnSkipSpeech, Delegate_OnSkipSpeech, void(Speech* speech, bool justCompletingScroll))

// Game state
EVENT_ONLY(OnEnterGameState, Delegate_ChangeGameState, void(GameState gameState))
EVENT_ONLY(OnExitGameState, Delegate_ChangeGameState)

// Conversations
EVENT_ABOUT(OnStartConversation, Delegate_Conversation, void(Conversation* conversation))
EVENT(OnClickConversation, Delegate_ConversationChoice, void(Conversation* conversation, int optionID))
EVENT_ABOUT(OnEndConversation, Delegate_Conversation)

// Hotspots
EVENT_ONLY(OnHotspotSelect, Delegate_ChangeHotspot, void(Hotspot* hotspot))
EVENT_ONLY(OnHotspotDeselect, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotInteract, Delegate_InteractHotspot, void(Hotspot* hotspot, Button* button))
EVENT_ABOUT(OnDoubleClickHotspot, Delegate_InteractHotspot)
EVENT_ONLY(OnHotspotTurnOn, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotTurnOff, Delegate_ChangeHotspot)
EVENT_ABOUT(OnHotspotStopMovingTo, Delegate_ChangeHotspot)
EVENT_ABOUT(OnHotspotReach, Delegate_InteractHotspot)
EVENT_ONLY(OnModifyHotspotDetectorCollection, Delegate_HotspotCollection,
           std::vector<Hotspot*>(DetectHotspots* hotspotDetector, const std::vector<Hotspot*>& hotspots))
EVENT_ONLY(OnRegisterHotspot, Delegate_ChangeHotspot)
EVENT_ONLY(OnUnregisterHotspot, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotSetInteractionState, Delegate_OnHotspotSetInteractionState,
           void(Hotspot* hotspot, Button* button, bool newState))

// Triggers and teleports
EVENT_ABOUT(OnRunTrigger, Delegate_OnRunTrigger, void(Vek_Trigger* trigger, Engine::SceneObject* collidingObject))
EVENT_ABOUT(OnTeleport, Delegate_OnTeleport, void(Engine::SceneObject* object))

// Variables
EVENT(OnVariableChange, Delegate_OnVariableChange, void(GVar* variable))
// For linked variables: pass the new value on, or set the variable to the current value.
EVENT(OnUploadVariable, Delegate_OnVariableUpload, void(GVar* variable, Variables* variables))
EVENT(OnDownloadVariable, Delegate_OnVariableUpload)

// Menus and cursor
EVENT(OnMenuElementClick, Delegate_OnMenuElementClick,
      void(Menu* menu, MenuElement* element, int slot, int buttonPressed))
EVENT_ONLY(OnMouseOverMenu, Delegate_OnMouseOverMenu, void(Menu* menu, MenuElement* element, int slot))
EVENT_ONLY(OnMenuElementShow, Delegate_OnMenuElementVisiblity, void(MenuElement* element))
EVENT_ONLY(OnMenuElementHide, Delegate_OnMenuElementVisiblity)
EVENT(OnMenuElementShift, Delegate_OnMenuElementShift, void(MenuElement* element, Vek_ShiftInventory shiftType))
EVENT(OnGenerateMenus, Delegate_Generic)
EVENT(OnMenuTurnOn, Delegate_OnMenuTurnOn, void(Menu* menu, bool isInstant))
EVENT(OnMenuTurnOff, Delegate_OnMenuTurnOn)
EVENT(OnUpdateDragLine, Delegate_OnUpdateDragLine,
      void(Engine::Vector2 startScreenPosition, Engine::Vector2 endScreenPosition))
EVENT_ONLY(OnEnableInteractionMenus, Delegate_OnEnableInteractionMenus, void(Hotspot* hotspot, InvItem* invItem))
EVENT_ONLY(OnJournalPageAdd, Delegate_OnModifyJournalPage, void(MenuJournal* journal, JournalPage* page, int index))
EVENT_ONLY(OnJournalPageRemove, Delegate_OnModifyJournalPage)
EVENT_ONLY(OnRequestMenuElementHotspotLabel, Delegate_OnRequestMenuElementHotspotLabel,
           std::string(Menu* menu, MenuElement* element, int slot, int language))
EVENT_ONLY(OnRequestInventoryCountText, Delegate_OnRequestInventoryCountText,
           std::string(InvInstance* invInstance, bool isSelectedCursor))
EVENT(OnChangeCursorMode, Delegate_OnChangeCursorMode, void(int cursorID))
EVENT(OnSetHardwareCursor, Delegate_OnSetHardwareCursor,
      void(Engine::Texture* cursorTexture, Engine::Vector2 clickOffset))

// Saving, loading, profiles and restart
EVENT_ONLY(OnBeforeSaving, Delegate_SaveID, void(int saveID))
EVENT_ONLY(OnFinishSaving, Delegate_SaveFile, void(SaveFile* saveFile))
EVENT_ONLY(OnFailSaving, Delegate_SaveID)
EVENT_ONLY(OnBeforeLoading, Delegate_SaveFile)
EVENT_ONLY(OnFinishLoading, Delegate_Generic)
EVENT_ONLY(OnFailLoading, Delegate_SaveID)
EVENT_ONLY(OnBeforeImporting, Delegate_Generic)
EVENT_ONLY(OnFinishImporting, Delegate_Generic)
EVENT_ONLY(OnFailImporting, Delegate_Generic)
EVENT(OnSwitchProfile, Delegate_OnSwitchProfile, void(int profileID))
EVENT(OnRestartGame, Delegate_Generic)

// Players and characters
EVENT_ABOUT(OnSetPlayer, Delegate_Player, void(Player* player))
EVENT_ABOUT(OnPlayerSpawn, Delegate_Player)
EVENT_ABOUT(OnPlayerRemove, Delegate_Player)
EVENT(OnPlayerJump, Delegate_Player)
EVENT_ONLY(OnCharacterEnterTimeline, Delegate_OnCharacterTimeline,
           void(Char* character, Engine::TimelinePlayer* director, int trackIndex))
EVENT_ONLY(OnCharacterExitTimeline, Delegate_OnCharacterTimeline)
EVENT(OnCharacterEndPath, Delegate_OnCharacterEndPath, void(Char* character, Paths* path))
EVENT(OnCharacterSetPath, Delegate_OnCharacterSetPath, void(Char* character, Paths* path))
EVENT(OnCharacterReachNode, Delegate_OnCharacterReachNode, void(Char* character, Paths* path, int node))
EVENT(OnSetHeadTurnTarget, Delegate_SetHeadTurnTarget,
      void(Char* character, Engine::Transform* headTurnTarget, Engine::Vector3 targetOffset, bool isInstant))
EVENT(OnClearHeadTurnTarget, Delegate_ClearHeadTurnTarget, void(Char* character, bool isInstant))
EVENT_ABOUT(OnOccupyPlayerStart, Delegate_OnOccupyPlayerStart, void(Player* player, PlayerStart* playerStart))
EVENT(OnPointAndClick, Delegate_OnPointAndClick, void(const std::vector<Engine::Vector3>& pointArray, bool run))
EVENT(OnSetLookDirection, Delegate_OnSetLookDirection,
      void(Char* character, Engine::Vector3 direction, bool isInstant))
EVENT(OnCharacterSetExpression, Delegate_OnCharacterSetExpression, void(Char* character, Expression* expression))
EVENT(OnCharacterTeleport, Delegate_OnCharacterTeleport,
      void(Char* character, Engine::Vector3 position, Engine::Quaternion rotation))

// Inventory
// An _Alt event passes the stack, the plain one its item.
EVENT_ONLY(OnInventoryAdd, Delegate_ChangeInventory, void(InvItem* invItem, int amount))
EVENT_ONLY(OnInventoryAdd_Alt, Delegate_ChangeInventory_Alt,
           void(InvCollection* invCollection, InvInstance* invInstance, int amount))
EVENT_ONLY(OnInventoryRemove, Delegate_ChangeInventory)
EVENT_ONLY(OnInventoryRemove_Alt, Delegate_ChangeInventory_Alt)
EVENT_ONLY(OnInventorySelect, Delegate_Inventory, void(InvItem* invItem))
EVENT_ONLY(OnInventorySelect_Alt, Delegate_Inventory_Alt,
           void(InvCollection* invCollection, InvInstance* invInstance))
EVENT_ONLY(OnInventoryDeselect, Delegate_Inventory)
EVENT_ONLY(OnInventoryDeselect_Alt, Delegate_Inventory_Alt)
EVENT_ONLY(OnInventoryInteract, Delegate_ChangeInventory)  // with the icon's id in place of an amount
EVENT_ONLY(OnInventoryInteract_Alt, Delegate_InteractInventory_Alt, void(InvInstance* invInstance, int iconID))
EVENT_ONLY(OnInventoryCombine, Delegate_CombineInventory, void(InvItem* invItem, InvItem* invItem2))
EVENT_ONLY(OnInventoryCombine_Alt, Delegate_CombineInventory_Alt,
           void(InvInstance* invInstanceA, InvInstance* invInstanceB))
EVENT_ONLY(OnContainerAdd, Delegate_Container, void(Container* container, InvInstance* containerItem))
EVENT_ONLY(OnContainerRemove, Delegate_Container)
EVENT_ONLY(OnContainerRemoveFail, Delegate_Container)
// A stack can't be put where the player wants it: the collection doesn't take it.
EVENT(OnInventoryRefuse, Delegate_Inventory_Alt)
EVENT(OnCraftingSucceed, Delegate_Crafting, void(Recipe* recipe))
EVENT_ONLY(OnInventoryHighlight, Delegate_InventoryHighlight, void(InvItem* invItem, HighlightType highlightType))
EVENT_ONLY(OnInventoryHighlight_Alt, Delegate_InventoryHighlight_Alt,
           void(InvInstance* invInstance, HighlightType highlightType))

// Draggable objects
EVENT(OnGrabMoveable, Delegate_OnMoveable, void(DragBase* dragBase))
EVENT(OnDropMoveable, Delegate_OnMoveable)
EVENT(OnDraggableSnap, Delegate_OnDraggableSnap,
      void(DragBase* dragBase, DragTrack* track, TrackSnapData* trackSnapData))
EVENT(OnPickUpThrow, Delegate_OnPickUpThrow, void(Moveable_PickUp* pickUp))

// Camera
EVENT_ONLY(OnSwitchCamera, Delegate_OnSwitchCamera,
           void(_Camera* fromCamera, _Camera* toCamera, float transitionTime))
EVENT(OnShakeCamera, Delegate_OnShakeCamera, void(float intensity, float duration))
EVENT(OnUpdatePlayableScreenArea, Delegate_Generic)

// Options
EVENT(OnChangeLanguage, Delegate_OnChangeLanguage, void(int language))
EVENT(OnChangeVoiceLanguage, Delegate_OnChangeLanguage)
EVENT(OnChangeVolume, Delegate_OnChangeVolume, void(SoundType soundType, float volume))
EVENT(OnChangeSubtitles, Delegate_OnChangeSubtitles, void(bool showSubtitles))

// Scenes
EVENT(OnBeforeChangeScene, Delegate_OnCompleteScenePreload, void(const std::string& nextSceneName))
EVENT(OnAfterChangeScene, Delegate_AfterSceneChange, void(LoadingGame loadingGame))
EVENT(OnStartScene, Delegate_NoParameters, void())
EVENT(OnCompleteScenePreload, Delegate_OnCompleteScenePreload)
EVENT(OnAwaitSceneActivation, Delegate_OnCompleteScenePreload)
EVENT(OnAddSubScene, Delegate_Scene, void(SubScene* subScene))

// Framework switch, scene initialisation and log
EVENT_ONLY(OnManuallyTurnVekOn, Delegate_NoParameters)
EVENT_ONLY(OnManuallyTurnVekOff, Delegate_NoParameters)
EVENT(OnInitialiseScene, Delegate_NoParameters)
EVENT_ONLY(OnDebugLog, Delegate_OnDebugLog,
           std::string(const std::string& message, DebugLogType debugLogType, Engine::Object* context,
                       bool isDisplayed))

// Documents
EVENT_ONLY(OnOpenDocument, Delegate_HandleDocument, void(Document* document))
EVENT_ONLY(OnCloseDocument, Delegate_HandleDocument)

// Objectives
EVENT_ONLY(OnObjectiveUpdate, Delegate_HandleObjective, void(Objective* objective, ObjectiveState* state))
EVENT_ONLY(OnObjectiveSelect, Delegate_HandleObjective)

// Audio
EVENT_ONLY(OnPlayMusic, Delegate_OnPlaySoundtrack, void(int trackID, bool loop, float fadeTime, int startingSample))
EVENT_ONLY(OnPlayAmbience, Delegate_OnPlaySoundtrack)
EVENT_ONLY(OnStopMusic, Delegate_OnStopSoundtrack, void(float fadeTime))
EVENT_ONLY(OnStopAmbience, Delegate_OnStopSoundtrack)
EVENT(OnPlayFootstepSound, Delegate_PlayFootstepSound,
      void(Char* character, FootstepSounds* footstepSounds, bool isWalkingSound, Engine::AudioSource* audioSource,
           Engine::AudioClip* audioClip))
EVENT(OnPlaySound, Delegate_OnHandleSound,
      void(Sound* sound, Engine::AudioSource* audioSource, Engine::AudioClip* audioClip, float fadeTime))
EVENT(OnStopSound, Delegate_OnHandleSound)

// Action lists
EVENT(OnBeginActionList, Delegate_OnBeginActionList,
      void(ActionList* actionList, ActionListAsset* actionListAsset, int startingIndex, bool isSkipping))
EVENT(OnEndActionList, Delegate_OnEndActionList,
      void(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping))
EVENT(OnPauseActionList, Delegate_OnPauseActionList, void(ActionList* actionList))
EVENT(OnResumeActionList, Delegate_OnPauseActionList)
EVENT(OnSkipCutscene, Delegate_Generic)

// Quick-time events
EVENT(OnQTEBegin, Delegate_OnQTEBegin, void(QTEType qteType, const std::string& inputName, float duration))
EVENT_ONLY(OnQTEWin, Delegate_OnQTEWinLose, void(QTEType qteType))
EVENT_ONLY(OnQTELose, Delegate_OnQTEWinLose)
