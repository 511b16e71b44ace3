#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/title/CardSelectInput.h"
#include "game/title/ChapterFinds.h"
#include "game/title/ChapterSelectInput.h"
#include "game/title/ChapterSelectManager.h"
#include "game/title/Logo.h"
#include "game/title/OverMark.h"
#include "game/title/StaffRoll.h"
#include "game/title/TitleInput.h"
#include "game/title/TitleManager.h"

namespace {

/// Registers "func_0_0" and so on, one operation per chapter.
template <int episode, int... chapter>
void addChapters(Engine::Classes::Entry<CatchUp>& entry, std::integer_sequence<int, chapter...>) {
    const std::string name = "func_" + std::to_string(episode) + "_";
    (entry.operation((name + std::to_string(chapter)).c_str(), &CatchUp::func<episode, chapter>), ...);
}

template <int... episode>
void addEpisodes(Engine::Classes::Entry<CatchUp> entry, std::integer_sequence<int, episode...>) {
    (addChapters<episode>(entry, std::make_integer_sequence<int, CatchUp::chapters[episode]>()), ...);
}

}

void registerTitle(Engine::Classes& classes) {
    classes.add<CatchUpData>();
    addEpisodes(classes.add<CatchUp>()
                    .operation("GetITems", &CatchUp::GetITems)
                    .operation("GetItem", &CatchUp::GetItem)
                    .operation<void, CatchUp, int>("GotoScene", &CatchUp::GotoScene),
                std::make_integer_sequence<int, int(std::size(CatchUp::chapters))>());
    classes.add<OverMark>();
    classes.add<ChapterFinds>();
    classes.add<TitleManager>()
        .operation("ClearProc", &TitleManager::ClearProc)
        .operation("FirstClearProc", &TitleManager::FirstClearProc)
        .operation("ResetProc", &TitleManager::ResetProc)
        .operation("StartTimer", &TitleManager::StartTimer)
        .operation("SetWaSyo", &TitleManager::SetWaSyo)
        .operation("DebugClickProc", &TitleManager::DebugClickProc);
    classes.add<LogoInitialize>();
    classes.add<LogoVideoPlayer>().operation("ManualStart", &LogoVideoPlayer::ManualStart);
    classes.add<ChapterSelectManager>()
        .operation("BeginChosen", &ChapterSelectManager::BeginChosen)
        .operation("StayHere", &ChapterSelectManager::StayHere);
    classes.add<CardStrip>();
    classes.add<ChapterPanel>().operation("SelectEnable", &ChapterPanel::SelectEnable);
    classes.add<ChapterElement>().operation("ForceLoadImage", &ChapterElement::ForceLoadImage);
    classes.add<EpisodePanel>();
    classes.add<EpisodeElement>();
    classes.add<CardPage>();
    classes.add<BodyChapter>().operation("StartAt", &BodyChapter::StartAt);
    classes.add<BodyEpisode>();
    classes.add<TitleChapterMode>();

    // Keys and pads
    classes.add<TitleInput>()
        .operation("DisableFocus", &TitleInput::DisableFocus)
        .operation("SelectChapters", &TitleInput::SelectChapters)
        .operation("DisableAllFocus", &TitleInput::DisableAllFocus)
        .operation("EnableAllFocus", &TitleInput::EnableAllFocus);
    classes.add<CardSelectInput>();
    classes.add<ChapterSelectInput>();
    classes.add<PanelScrollTop>()
        .operation("ScrollStart", &PanelScrollTop::ScrollStart)
        .operation("StartAlpha", &PanelScrollTop::StartAlpha)
        .operation("AssistMenu", &PanelScrollTop::AssistMenu);
    classes.add<StaffRollGenerator>();
}
