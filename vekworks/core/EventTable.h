// The framework's events: one line each, with the type of its listeners. EventManager includes this file twice.
//
// EVENT         also declares a function Call_<name> that raises it
// EVENT_ABOUT   the same, but does nothing if the first argument is null or destroyed
// EVENT_ONLY    is raised by a function written out in EventManager

// For the game itself
EVENT_ONLY(OnCheckItemGet, Delegate_InventoryCheckAdd)
EVENT(OnActionStartSpeech, Delegate_Generic)
EVENT(OnActionEndSpeech, Delegate_Generic)
EVENT(OnSkipEnd, Delegate_Generic)
EVENT(OnSkipSwitch, Delegate_Generic)
EVENT(OnSenseHakken, Delegate_Generic)

// Speech
// An _Alt event passes the speech itself. If a line pauses, its scrolling starts and ends several times, but completes
// only once.
EVENT_ONLY(OnStartSpeech, Delegate_StartSpeech)
EVENT_ONLY(OnStartSpeech_Alt, Delegate_Speech)
EVENT_ONLY(OnStopSpeech, Delegate_StopSpeech)
EVENT_ONLY(OnStopSpeech_Alt, Delegate_Speech)
EVENT_ONLY(OnStartSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnStartSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnEndSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnEndSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnCompleteSpeechScroll, Delegate_StartSpeech)
EVENT_ONLY(OnCompleteSpeechScroll_Alt, Delegate_Speech)
EVENT_ONLY(OnSpeechToken, Delegate_SpeechToken)
EVENT_ONLY(OnSpeechToken_Alt, Delegate_SpeechTokenAlt)
EVENT_ONLY(OnRequestSpeechTokenReplacement, Delegate_OnRequestSpeechTokenReplacement)
EVENT_ONLY(OnRequestTextTokenReplacement, Delegate_OnRequestTextTokenReplacement)
EVENT(OnLoadSpeechAssetArchive, Delegate_OnLoadSpeechAssetArchive)
EVENT(OnSkipSpeech, Delegate_OnSkipSpeech)

// Game state
EVENT_ONLY(OnEnterGameState, Delegate_ChangeGameState)
EVENT_ONLY(OnExitGameState, Delegate_ChangeGameState)

// Conversations
EVENT_ABOUT(OnStartConversation, Delegate_Conversation)
EVENT(OnClickConversation, Delegate_ConversationChoice)
EVENT_ABOUT(OnEndConversation, Delegate_Conversation)

// Hotspots
EVENT_ONLY(OnHotspotSelect, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotDeselect, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotInteract, Delegate_InteractHotspot)
EVENT_ABOUT(OnDoubleClickHotspot, Delegate_InteractHotspot)
EVENT_ONLY(OnHotspotTurnOn, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotTurnOff, Delegate_ChangeHotspot)
EVENT_ABOUT(OnHotspotStopMovingTo, Delegate_ChangeHotspot)
EVENT_ABOUT(OnHotspotReach, Delegate_InteractHotspot)
EVENT_ONLY(OnModifyHotspotDetectorCollection, Delegate_HotspotCollection)
EVENT_ONLY(OnRegisterHotspot, Delegate_ChangeHotspot)
EVENT_ONLY(OnUnregisterHotspot, Delegate_ChangeHotspot)
EVENT_ONLY(OnHotspotSetInteractionState, Delegate_OnHotspotSetInteractionState)

// Triggers and teleports
EVENT_ABOUT(OnRunTrigger, Delegate_OnRunTrigger)
EVENT_ABOUT(OnTeleport, Delegate_OnTeleport)

// Variables
EVENT(OnVariableChange, Delegate_OnVariableChange)
// For linked variables: pass the new value on, or set the variable to the current value.
EVENT(OnUploadVariable, Delegate_OnVariableUpload)
EVENT(OnDownloadVariable, Delegate_OnVariableUpload)

// Menus and cursor
EVENT(OnMenuElementClick, Delegate_OnMenuElementClick)
EVENT_ONLY(OnMouseOverMenu, Delegate_OnMouseOverMenu)
EVENT_ONLY(OnMenuElementShow, Delegate_OnMenuElementVisiblity)
EVENT_ONLY(OnMenuElementHide, Delegate_OnMenuElementVisiblity)
EVENT(OnMenuElementShift, Delegate_OnMenuElementShift)
EVENT(OnGenerateMenus, Delegate_Generic)
EVENT(OnMenuTurnOn, Delegate_OnMenuTurnOn)
EVENT(OnMenuTurnOff, Delegate_OnMenuTurnOn)
EVENT(OnUpdateDragLine, Delegate_OnUpdateDragLine)
EVENT_ONLY(OnEnableInteractionMenus, Delegate_OnEnableInteractionMenus)
EVENT_ONLY(OnJournalPageAdd, Delegate_OnModifyJournalPage)
EVENT_ONLY(OnJournalPageRemove, Delegate_OnModifyJournalPage)
EVENT_ONLY(OnRequestMenuElementHotspotLabel, Delegate_OnRequestMenuElementHotspotLabel)
EVENT_ONLY(OnRequestInventoryCountText, Delegate_OnRequestInventoryCountText)
EVENT(OnChangeCursorMode, Delegate_OnChangeCursorMode)
EVENT(OnSetHardwareCursor, Delegate_OnSetHardwareCursor)

// Saving, loading, profiles and restart
EVENT_ONLY(OnBeforeSaving, Delegate_SaveID)
EVENT_ONLY(OnFinishSaving, Delegate_SaveFile)
EVENT_ONLY(OnFailSaving, Delegate_SaveID)
EVENT_ONLY(OnBeforeLoading, Delegate_SaveFile)
EVENT_ONLY(OnFinishLoading, Delegate_Generic)
EVENT_ONLY(OnFailLoading, Delegate_SaveID)
EVENT_ONLY(OnBeforeImporting, Delegate_Generic)
EVENT_ONLY(OnFinishImporting, Delegate_Generic)
EVENT_ONLY(OnFailImporting, Delegate_Generic)
EVENT(OnSwitchProfile, Delegate_OnSwitchProfile)
EVENT(OnRestartGame, Delegate_Generic)

// Players and characters
EVENT_ABOUT(OnSetPlayer, Delegate_Player)
EVENT_ABOUT(OnPlayerSpawn, Delegate_Player)
EVENT_ABOUT(OnPlayerRemove, Delegate_Player)
EVENT(OnPlayerJump, Delegate_Player)
EVENT_ONLY(OnCharacterEnterTimeline, Delegate_OnCharacterTimeline)
EVENT_ONLY(OnCharacterExitTimeline, Delegate_OnCharacterTimeline)
EVENT(OnCharacterEndPath, Delegate_OnCharacterEndPath)
EVENT(OnCharacterSetPath, Delegate_OnCharacterSetPath)
EVENT(OnCharacterReachNode, Delegate_OnCharacterReachNode)
EVENT(OnSetHeadTurnTarget, Delegate_SetHeadTurnTarget)
EVENT(OnClearHeadTurnTarget, Delegate_ClearHeadTurnTarget)
EVENT_ABOUT(OnOccupyPlayerStart, Delegate_OnOccupyPlayerStart)
EVENT(OnPointAndClick, Delegate_OnPointAndClick)
EVENT(OnSetLookDirection, Delegate_OnSetLookDirection)
EVENT(OnCharacterSetExpression, Delegate_OnCharacterSetExpression)
EVENT(OnCharacterTeleport, Delegate_OnCharacterTeleport)

// Inventory
// An _Alt event passes the stack, the plain one its item.
EVENT_ONLY(OnInventoryAdd, Delegate_ChangeInventory)
EVENT_ONLY(OnInventoryAdd_Alt, Delegate_ChangeInventory_Alt)
EVENT_ONLY(OnInventoryRemove, Delegate_ChangeInventory)
EVENT_ONLY(OnInventoryRemove_Alt, Delegate_ChangeInventory_Alt)
EVENT_ONLY(OnInventorySelect, Delegate_Inventory)
EVENT_ONLY(OnInventorySelect_Alt, Delegate_Inventory_Alt)
EVENT_ONLY(OnInventoryDeselect, Delegate_Inventory)
EVENT_ONLY(OnInventoryDeselect_Alt, Delegate_Inventory_Alt)
EVENT_ONLY(OnInventoryInteract, Delegate_ChangeInventory)  // with the icon's id in place of an amount
EVENT_ONLY(OnInventoryInteract_Alt, Delegate_InteractInventory_Alt)
EVENT_ONLY(OnInventoryCombine, Delegate_CombineInventory)
EVENT_ONLY(OnInventoryCombine_Alt, Delegate_CombineInventory_Alt)
EVENT_ONLY(OnContainerAdd, Delegate_Container)
EVENT_ONLY(OnContainerRemove, Delegate_Container)
EVENT_ONLY(OnContainerRemoveFail, Delegate_Container)
// A stack can't be put where the player wants it: the collection doesn't take it.
EVENT(OnInventoryRefuse, Delegate_Inventory_Alt)
EVENT(OnCraftingSucceed, Delegate_Crafting)
EVENT_ONLY(OnInventoryHighlight, Delegate_InventoryHighlight)
EVENT_ONLY(OnInventoryHighlight_Alt, Delegate_InventoryHighlight_Alt)

// Draggable objects
EVENT(OnGrabMoveable, Delegate_OnMoveable)
EVENT(OnDropMoveable, Delegate_OnMoveable)
EVENT(OnDraggableSnap, Delegate_OnDraggableSnap)
EVENT(OnPickUpThrow, Delegate_OnPickUpThrow)

// Camera
EVENT_ONLY(OnSwitchCamera, Delegate_OnSwitchCamera)
EVENT(OnShakeCamera, Delegate_OnShakeCamera)
EVENT(OnUpdatePlayableScreenArea, Delegate_Generic)

// Options
EVENT(OnChangeLanguage, Delegate_OnChangeLanguage)
EVENT(OnChangeVoiceLanguage, Delegate_OnChangeLanguage)
EVENT(OnChangeVolume, Delegate_OnChangeVolume)
EVENT(OnChangeSubtitles, Delegate_OnChangeSubtitles)

// Scenes
EVENT(OnBeforeChangeScene, Delegate_OnCompleteScenePreload)
EVENT(OnAfterChangeScene, Delegate_AfterSceneChange)
EVENT(OnStartScene, Delegate_NoParameters)
EVENT(OnCompleteScenePreload, Delegate_OnCompleteScenePreload)
EVENT(OnAwaitSceneActivation, Delegate_OnCompleteScenePreload)
EVENT(OnAddSubScene, Delegate_Scene)

// Framework switch, scene initialisation and log
EVENT_ONLY(OnManuallyTurnVekOn, Delegate_NoParameters)
EVENT_ONLY(OnManuallyTurnVekOff, Delegate_NoParameters)
EVENT(OnInitialiseScene, Delegate_NoParameters)
EVENT_ONLY(OnDebugLog, Delegate_OnDebugLog)

// Documents
EVENT_ONLY(OnOpenDocument, Delegate_HandleDocument)
EVENT_ONLY(OnCloseDocument, Delegate_HandleDocument)

// Objectives
EVENT_ONLY(OnObjectiveUpdate, Delegate_HandleObjective)
EVENT_ONLY(OnObjectiveSelect, Delegate_HandleObjective)

// Audio
EVENT_ONLY(OnPlayMusic, Delegate_OnPlaySoundtrack)
EVENT_ONLY(OnPlayAmbience, Delegate_OnPlaySoundtrack)
EVENT_ONLY(OnStopMusic, Delegate_OnStopSoundtrack)
EVENT_ONLY(OnStopAmbience, Delegate_OnStopSoundtrack)
EVENT(OnPlayFootstepSound, Delegate_PlayFootstepSound)
EVENT(OnPlaySound, Delegate_OnHandleSound)
EVENT(OnStopSound, Delegate_OnHandleSound)

// Action lists
EVENT(OnBeginActionList, Delegate_OnBeginActionList)
EVENT(OnEndActionList, Delegate_OnEndActionList)
EVENT(OnPauseActionList, Delegate_OnPauseActionList)
EVENT(OnResumeActionList, Delegate_OnPauseActionList)
EVENT(OnSkipCutscene, Delegate_Generic)

// Quick-time events
EVENT(OnQTEBegin, Delegate_OnQTEBegin)
EVENT_ONLY(OnQTEWin, Delegate_OnQTEWinLose)
EVENT_ONLY(OnQTELose, Delegate_OnQTEWinLose)
