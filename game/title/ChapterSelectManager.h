#pragma once
#include <map>
#include <optional>

#include "game/title/CatchUp.h"
#include "game/title/ChapterPages.h"

namespace Vek {
class ActionList;
class ActionListAsset;
}

/// The page that accepts input: none while the pages slide, or once a chapter has been chosen.
ENUMERATION(ChapterSelectMode, Episode, Chapter, None)

/// Lets the player start anywhere: first an episode is chosen, then one of its chapters. The player gets everything
/// that the earlier chapters would have given.
class ChapterSelectManager : public CatchUp {
public:
    COMPONENT(ChapterSelectManager)
    FIELD(Engine::Ref<BodyEpisode>, _bodyEpisode);
    FIELD(Engine::Ref<BodyChapter>, _bodyChapter);
    FIELD(Engine::Ref<Engine::Image>, _episodeTitle);
    FIELD(Engine::Ref<TitleChapterMode>, _chapterTitle);
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _backTitleAsset);  // returns to the title
    /// Runs first when a chapter is chosen, to ask whether it may begin. It must lead to BeginChosen or StayHere.
    FIELD(Engine::Ref<Vek::ActionList>, questionProc);
    FIELD(Engine::Ref<Vek::ActionList>, questionOfSaved);  // the same for the chapter that the autosave is from
    /// Runs before the items for the chosen chapter are given. The chapter begins when it has ended.
    FIELD(Engine::Ref<Vek::ActionListAsset>, _chapterSelectAsset);

    ::ChapterSelectMode ChapterSelectMode() const { return _chapterSelectMode; }
    bool OnInput() const { return _onInput; }  // whether keys and pads are accepted

    /// For each objective, the labels of further items that its chapter gives.
    static std::map<int, std::vector<std::string>> ItemsByObjectiveId();

    void BeginChosen();
    void StayHere();     // to choose again
    int SavedChapter();  // the item of the one that the autosave is from; -1 if there is none

    /// Gives only objectives below 90; the others are given by label.
    void GetITems(int questID) override;

    void onStart() override;
    void onFrame() override;

protected:
    /// Rumours and database entries belong to the library, which must not change.
    bool IsGrantedByLabel(Vek::InvItem& item) const override;

private:
    Engine::Routine TransitionChapter(int index);
    void LoadChapterScene(int itemId);
    bool OpenChapter(int itemId);
    Engine::Routine BeginChapter(const Entity_SceneData::Param& chosen);
    void ReturnEpisode();
    void ChangeEpisode();
    void ChangeChapter();
    void PushClose();
    void ShowPages(bool isEpisode, bool isChapter);
    void ShowCaption(bool isEpisode);

    ::ChapterSelectMode _chapterSelectMode = ::ChapterSelectMode::Episode;
    int _episodeIndex = 0;  // the last episode that was chosen, counted from 1,
    int _chapterIndex = 0;  // and the item of the last chapter
    bool _onInput = false;
    bool _chapterSelectProc = false;  // the screen is closing
    bool hasBegun = false;            // there has been a frame without a cutscene
    std::optional<int> savedChapter;
};
