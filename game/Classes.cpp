#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/boot/Bootup.h"
#include "game/boot/FolderNotice.h"
#include "game/boot/Loaders.h"
#include "game/common/ValueProperties.h"
#include "game/data/Entity_SceneData.h"
#include "game/glasses/IntractIconManager.h"
#include "game/loading/ActionUnloadUnusedAssets.h"
#include "game/loading/ImageAssetManager.h"
#include "game/loading/LoadImageDelay.h"
#include "game/loading/MemoryUtil.h"
#include "game/notices/NoticeInputs.h"
#include "game/online/AchievementsManager.h"
#include "game/online/BackgroundAssets.h"
#include "game/screen/MyGraphicRaycaster.h"
#include "game/screen/SafeAreaAspectRatioFitter.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "game/screen/SafeAreaManager.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/settings/ClearProc.h"
#include "game/settings/LoadedGame.h"
#include "game/settings/SavingSign.h"
#include "game/settings/SceneVariables.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/character/NPC.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Dialog.h"

void registerGame() {
    Engine::Classes& classes = Engine::Classes::all();
    classes.add<ValueIntegerProperty>();
    classes.add<ValueListIntProperty>();
    classes.add<ValueListInvItemProperty>();
    classes.add<ValueRichTextProperty>();
    classes.add<Entity_SceneData>();
    classes.add<Qarn::ScreenSleepTimeoutManager>();
    classes.add<Qarn::SafeAreas::SafeAreaFillerFeature>();
    classes.add<Qarn::SafeAreas::SafeAreaManager>();
    classes.add<Qarn::SafeAreas::CustomFiller>();
    classes.add<Qarn::SafeAreas::SafeAreaAspectRatioFitter>();
    classes.add<Qarn::SafeAreas::MyGraphicRaycaster>();
    classes.add<LoadImageDelay>();
    Vek::ActionsManager::Register<Vek::ActionUnloadUnusedAssets>(classes);
    classes.add<ImageAssetManager>();
    classes.add<MusicAssetData>();
    classes.add<MusicAssetManager>();
    classes.add<VekSoundSupporter>();
    classes.add<ActionAssetInteract>().operation("Interact", &ActionAssetInteract::Interact);
    classes.add<SettingManager>();
    classes.add<LoadedGame>();
    classes.add<SavingSign>();
    classes.add<SceneVariables>();
    classes.add<Qarn::IOSBackgroundAssetsProvider>();
    classes.add<AchievementsManager>();

    // The way into the game
    classes.add<Qarn::Bootup::Bootup>();
    classes.add<Qarn::Bootup::InitializeChecker>();
    classes.add<Qarn::Bootup::VekReferencesLoader>().operation(
        "startVekReferencesLoading", &Qarn::Bootup::VekReferencesLoader::startVekReferencesLoading);
    classes.add<Qarn::Bootup::MobileCloudServiceInitializer>().operation(
        "initializeCloudSystem", &Qarn::Bootup::MobileCloudServiceInitializer::initializeCloudSystem);
    classes.add<Qarn::Bootup::OpeningAttensinSkipEnable>();
    classes.add<Qarn::Bootup::FolderNotice>();
    classes.add<ClearProc>().operation("SetClear", &ClearProc::SetClear);

    classes.add<Qarn::NoticeInput>();
    classes.add<Qarn::ErrorDialogs::ErrorDialogManager>();
    classes.add<Qarn::ErrorDialogs::ErrorDialogInput>();
    classes.add<Qarn::Licenses::LicenseManager>();
    classes.add<Qarn::Licenses::LicenseInput>();

    registerGameActions(classes);
    registerGameSpeech(classes);
    registerTexts(classes);
    registerEffects(classes);
    registerUi(classes);
    registerHud(classes);
    registerGlasses(classes);
    registerFinds(classes);
    registerPlayer(classes);
    registerQuests(classes);
    registerGameInput(classes);
    registerConversation(classes);
    registerSNS(classes);
    registerDocuments(classes);
    registerOptions(classes);
    registerTitle(classes);
    registerDebug(classes);

    Vek::SceneChanger::CleanMemory = Qarn::MemoryUtil::CleanMemoryAsync;
    Vek::Dialog::IsSoundCue = [](const std::string& name) {
        const VekSoundSupporter* sounds = VekSoundSupporter::s_Instance();
        return sounds && sounds->IsActionListExist(name);
    };
    Vek::NPC::keepsHotspotsOff = &IntractIconManager::AreGlassesOn;
}
