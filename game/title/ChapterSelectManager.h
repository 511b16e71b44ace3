#pragma once
#include <map>

#include "game/title/CatchUp.h"
#include "game/title/ChapterPages.h"

namespace Vek {
class ActionListAsset;
}

/// Which page takes choices. None does while they slide, or once a chapter was chosen.
ENUMERATION(ChapterSelectMode, Episode, Chapter, None)

/// Lets the player begin anywhere: first an episode is chosen, then one of its chapters, which opens with all that
/// the chapters before it leave in the player's hands.
class ChapterSelectManager : public CatchUp {
public:
    COMPONENT(ChapterSelectManager)
    FIELD(Engine::Ref<BodyEpisode>, _bodyEpisode);
    FIELD(Engine::Ref<BodyChapter>, _bodyChapter);
    FIELD(Engine::Ref<Engine::Image>, _episodeTitle);
    FIELD(Engine::Ref<TitleChapterMode>, _chapterTitle);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _backTitleAsset);  // leads back to the title
    /// Runs before a chosen chapter's finds are given.
    FIELD(Engine::Ref<Vek::ActionListAsset>, _chapterSelectAsset);

    ::ChapterSelectMode ChapterSelectMode() const { return _chapterSelectMode; }
    bool OnInput() const { return _onInput; }  // whether keys and pads count

    /// The labels of what an objective's chapter leaves beside its finds.
    static std::map<int, std::vector<std::string>> ItemsByObjectiveId();

    /// Those below 90 alone: what is told apart is granted by label.
    void GetITems(int questID) override;

    void onStart() override;
    void onFrame() override;

protected:
    /// Rumours and entries of the database belong to the library, which stays as it is.
    bool IsGrantedByLabel(Vek::InvItem& item) const override;

private:
    Engine::Routine TransitionChapter(int index);
    void LoadChapterScene(int index);
    bool OpenChapter(int itemId);
    void ReturnEpisode();
    void ChangeEpisode();
    void ChangeChapter();
    void PushClose();
    void ShowPages(bool isEpisode, bool isChapter);
    void ShowCaption(bool isEpisode);

    ::ChapterSelectMode _chapterSelectMode = ::ChapterSelectMode::Episode;
    int _episodeIndex = 0, _chapterIndex = 0;
    bool _onInput = false;
    bool _chapterSelectProc = false;  // it is being left
    bool hasBegun = false;            // there was a frame without a cutscene
};
