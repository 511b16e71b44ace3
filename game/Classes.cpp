#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/boot/Bootup.h"
#include "game/boot/Loaders.h"
#include "game/common/ValueProperties.h"
#include "game/data/Entity_SceneData.h"
#include "game/debug/BuildTimestamp.h"
#include "game/debug/DebugTimeScaler.h"
#include "game/debug/DeveloperPanel.h"
#include "game/debug/DiscordBugReporter.h"
#include "game/effects/CutIns.h"
#include "game/effects/MireloreEffect.h"
#include "game/effects/MireloreTextView.h"
#include "game/effects/SpeechNextIconMotion.h"
#include "game/effects/TextBarabara.h"
#include "game/hud/IntractIconManager.h"
#include "game/memory/MemoryUtil.h"
#include "game/notices/NoticeInputs.h"
#include "game/online/AchievementsManager.h"
#include "game/online/BackgroundAssets.h"
#include "game/picture/ImageAssetManager.h"
#include "game/screen/LoadImageDelay.h"
#include "game/screen/MyGraphicRaycaster.h"
#include "game/screen/SafeAreaAspectRatioFitter.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "game/screen/SafeAreaManager.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/settings/ClearProc.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/FontChangers.h"
#include "game/text/FontSizeScaler.h"
#include "game/text/LanguageChangers.h"
#include "game/text/LocalizeFontSizeChanger.h"
#include "game/text/TextBaseLine.h"
#include "game/text/TranslatableText.h"
#include "game/text/TranslationTextSpacing.h"
#include "game/text/TypewriterSubtitles.h"
#include "game/title/ChapterSelectManager.h"
#include "game/title/Logo.h"
#include "game/title/TimerManager.h"
#include "game/title/TitleManager.h"
#include "game/ui/ButtonAnimations.h"
#include "game/ui/CanvasGroupAlphaTrack.h"
#include "game/ui/CustomVerticalLayoutGroup.h"
#include "game/ui/Indicator.h"
#include "game/ui/PanelMoves.h"
#include "game/ui/Pictures.h"
#include "game/ui/SmallParts.h"
#include "game/ui/TweenExtensions.h"
#include "game/ui/UIArrow.h"
#include "vekworks/character/NPC.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Dialog.h"

namespace {

/// "func_0_0" and so on, one for each chapter.
template <int episode, int... chapter>
void addChapters(Engine::Classes::Entry<CatchUp>& entry, std::integer_sequence<int, chapter...>) {
    const std::string name = "func_" + std::to_string(episode) + "_";
    (entry.operation((name + std::to_string(chapter)).c_str(), &CatchUp::func<episode, chapter>), ...);
}

template <int... episode>
void addEpisodes(Engine::Classes::Entry<CatchUp> entry, std::integer_sequence<int, episode...>) {
    (addChapters<episode>(entry, std::make_integer_sequence<int, CatchUp::chapters[episode]>()), ...);
}

/// The logo, the title and the chapters.
void registerTitle(Engine::Classes& classes) {
    classes.add<CatchUpData>();
    addEpisodes(classes.add<CatchUp>()
                    .operation("GetITems", &CatchUp::GetITems)
                    .operation("GetItem", &CatchUp::GetItem)
                    .operation<void, CatchUp, int>("GotoScene", &CatchUp::GotoScene),
                std::make_integer_sequence<int, int(std::size(CatchUp::chapters))>());
    classes.add<TitleManager>()
        .operation("ClearProc", &TitleManager::ClearProc)
        .operation("FirstClearProc", &TitleManager::FirstClearProc)
        .operation("ResetProc", &TitleManager::ResetProc)
        .operation("StartTimer", &TitleManager::StartTimer)
        .operation("SetWaSyo", &TitleManager::SetWaSyo)
        .operation("DebugClickProc", &TitleManager::DebugClickProc);
    classes.add<TimerManager>()
        .operation("Initialize", &TimerManager::Initialize)
        .operation("StartTimer", &TimerManager::StartTimer)
        .operation("ResetTimer", &TimerManager::ResetTimer);
    classes.add<LogoInitialize>();
    classes.add<LogoVideoPlayer>().operation("ManualStart", &LogoVideoPlayer::ManualStart);
    classes.add<JoSortingChange>()
        .operation("ChangeFront", &JoSortingChange::ChangeFront)
        .operation("ChangeBack", &JoSortingChange::ChangeBack);
    classes.add<JoView>().operation("MoveCenter", &JoView::MoveCenter);
    classes.add<ComponentDebug>();
    classes.add<ChapterSelectManager>();
    classes.add<CardStrip>();
    classes.add<ChapterPanel>().operation("SelectEnable", &ChapterPanel::SelectEnable);
    classes.add<ChapterElement>().operation("ForceLoadImage", &ChapterElement::ForceLoadImage);
    classes.add<EpisodePanel>();
    classes.add<EpisodeElement>();
    classes.add<CardPage>();
    classes.add<BodyChapter>();
    classes.add<BodyEpisode>();
    classes.add<TitleChapterMode>();
}

}

void registerGame() {
    Engine::Classes& classes = Engine::Classes::all();
    classes.add<ValueIntegerProperty>();
    classes.add<ValueListIntProperty>();
    classes.add<ValueListInvItemProperty>();
    classes.add<ValueRichTextProperty>();
    classes.add<Entity_SceneData>();
    classes.add<BuildTimestampDisplay::BuildTimestamp>();
    classes.add<BuildTimestampDisplay::BuildTimestampDisplay>();
    classes.add<MireloreEffect>().operation("ViewName", &MireloreEffect::ViewName);
    classes.add<SpeechNextIconMotion>();
    classes.add<Qarn::ScreenSleepTimeoutManager>();
    classes.add<Qarn::SafeAreas::SafeAreaFillerFeature>();
    classes.add<Qarn::SafeAreas::SafeAreaManager>();
    classes.add<Qarn::SafeAreas::CustomFiller>();
    classes.add<Qarn::SafeAreas::SafeAreaAspectRatioFitter>();
    classes.add<Qarn::SafeAreas::MyGraphicRaycaster>();
    classes.add<LoadImageDelay>();
    classes.add<ImageAssetManager>();
    classes.add<MusicAssetData>();
    classes.add<MusicAssetManager>();
    classes.add<VekSoundSupporter>();
    classes.add<ActionAssetInteract>().operation("Interact", &ActionAssetInteract::Interact);
    classes.add<Translations::TranslatableText>();
    classes.add<SettingManager>();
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
    classes.add<ClearProc>().operation("SetClear", &ClearProc::SetClear);

    // Texts and pictures that follow the language
    classes.add<FontSettings>();
    classes.add<LocalizeFontChanger>();
    classes.add<LocalizeFontSettingChanger>();
    classes.add<FontChanger>();
    classes.add<FontChangerParent>();
    classes.add<LocalizeFontSizeChanger>();
    classes.add<TranslationTextSpacing>();
    classes.add<LocalizeImageChanger>();
    classes.add<LocalizeRectTrChanger>();
    classes.add<LocalizeTimelineChanger>();
    classes.add<LocalizeSceneObjectChanger>();
    classes.add<JapaneseTextOff>();
    classes.add<NotJapaneseString>();
    classes.add<TokuteiVanterTextView>();
    classes.add<Qarn::UI::FontSizeScaler>();
    classes.add<Qarn::UI::TextBaseLine>()
        .operation("AttachChilds", &Qarn::UI::TextBaseLine::AttachChilds)
        .operation<void, Qarn::UI::TextBaseLine, int>("AddLineIfNeeded", &Qarn::UI::TextBaseLine::AddLineIfNeeded);
    classes.add<CustomVerticalLayoutGroup>();
    classes.add<TypewriterSubtitles>().operation("OnTypeWriterStart2", &TypewriterSubtitles::OnTypeWriterStart2);

    // Cut-ins and other effects
    classes.add<CutinManager>();
    classes.add<CutinManagerSNS>().operation("StartView", &CutinManagerSNS::StartView);
    classes.add<CanvasCutin>().operation("StartTransition", &CanvasCutin::StartTransition);
    classes.add<TextBarabara>().operation("Restart", &TextBarabara::RestartFromData);
    classes.add<MireloreTextView>()
        .operation("TextView", &MireloreTextView::TextView)
        .operation("TextViewAll", &MireloreTextView::TextViewAll);
    classes.add<DestroyedFXController>()
        .operation("AnimeStart", &DestroyedFXController::AnimeStart)
        .operation("ColorStart", &DestroyedFXController::ColorStart);
    classes.add<OpeningBlur>()
        .operation("BlurStart", &OpeningBlur::BlurStart)
        .operation("JellyStart", &OpeningBlur::JellyStart);

    // Small parts of screens
    classes.add<ButtonOnClickAnimation>();
    classes.add<BackButtonOnClickAnimation>();
    classes.add<TitleButtonGroupManager>();
    classes.add<TitleButton>();
    classes.add<PanelScrollTop>()
        .operation("ScrollStart", &PanelScrollTop::ScrollStart)
        .operation("StartAlpha", &PanelScrollTop::StartAlpha)
        .operation("AssistMenu", &PanelScrollTop::AssistMenu);
    classes.add<CanvasPanelMove>()
        .operation("MoveX", &CanvasPanelMove::MoveX)
        .operation("SizeXZero", &CanvasPanelMove::SizeXZero);
    classes.add<CanvasPanelMoveY>()
        .operation("MoveX", &CanvasPanelMoveY::MoveX)
        .operation("SizeXZero", &CanvasPanelMoveY::SizeXZero);
    classes.add<FadeUtil>()
        .operation("StartFadeCanvasGroup", &FadeUtil::StartFadeCanvasGroup)
        .operation("StartScale", &FadeUtil::StartScale)
        .operation("StartScaleTitle", &FadeUtil::StartScaleTitle);
    classes.add<CameraFadeSplit>().operation("ShrinkAndDeactivateCamera",
                                             &CameraFadeSplit::ShrinkAndDeactivateCamera);
    classes.add<SavingUIAnimation>().operation("ResetPositionAndRotation",
                                               &SavingUIAnimation::ResetPositionAndRotation);
    classes.add<LocalMoveList>();
    classes.add<CardTurnAnimation>()
        .operation("CardTurn", &CardTurnAnimation::CardTurn)
        .operation("CardTurnCancel", &CardTurnAnimation::CardTurnCancel);
    classes.add<CanvasGroupAlphaTrack>();
    classes.add<CanvasGroupAlphaClip>();
    classes.add<UIArrow>();
    classes.add<UIButtonChoose>();
    classes.add<SpriteRotateHosei>();
    classes.add<Rym_FrameFlip>();
    classes.add<SpriteFadeOuter>()
        .operation("SetAlpha", &SpriteFadeOuter::SetAlpha)
        .operation("SetAlphaLast", &SpriteFadeOuter::SetAlphaLast);
    classes.add<SpriteRendererSortLayerSync>();
    classes.add<ImageFlip>();
    classes.add<Indicator>();
    classes.add<IndicatorDot>().operation("ChangeDotState", &IndicatorDot::ChangeDotState);
    classes.add<FixedAspectRatio>();
    classes.add<RenderUIToTexture>();
    classes.add<BuildVersion>();
    classes.add<DisableDragHandler>();
    classes.add<OnStartInactive>();
    classes.add<WithoutMenu>();
    classes.add<SignalHandler>().operation("OnSignalReceived", &SignalHandler::OnSignalReceived);
    classes.add<NoiseCamera>();
    classes.add<StaffRollGenerator>();
    classes.add<DiscordBugReporter>();
    classes.add<Qarn::UI::DebugTimeScaler>();
    classes.add<DeveloperPanel>();

    classes.add<Qarn::NoticeInput>();
    classes.add<Qarn::ErrorDialogs::ErrorDialogManager>();
    classes.add<Qarn::ErrorDialogs::ErrorDialogInput>();
    classes.add<Qarn::Licenses::LicenseManager>();
    classes.add<Qarn::Licenses::LicenseInput>();

    registerGameActions(classes);
    registerGameSpeech(classes);
    registerHud(classes);
    registerScreenInputs(classes);
    registerConversation(classes);
    registerSNS(classes);
    registerDocuments(classes);
    registerOptions(classes);
    registerTitle(classes);

    Vek::SceneChanger::CleanMemory = Qarn::MemoryUtil::CleanMemoryAsync;
    Vek::Dialog::IsSoundCue = [](const std::string& name) {
        const VekSoundSupporter* sounds = VekSoundSupporter::s_Instance();
        return sounds && sounds->IsActionListExist(name);
    };
    Vek::NPC::keepsHotspotsOff = [] {
        const IntractIconManager* icons = IntractIconManager::s_Instance();
        return icons && icons->IsSenseVirtualOn;
    };
}
