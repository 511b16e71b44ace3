#pragma once
#include <map>
#include <optional>

#include "game/title/CatchUp.h"
#include "game/title/ChapterPages.h"

namespace Vek {
class ActionList;
class ActionListAsset;
}

/// The page that accepts choices: none while the pages slide, or once a chapter has been chosen.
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

    ::ChapterSelectMode ChapterSelectMode() const;
    bool OnInput() const;             // whether keys and pads are accepted
    bool _chapterSelectProc() const;  // a chapter has been chosen, or the screen is closing

    /// For each objective, the labels of further items that its chapter gives.
    static std::map<int, std::vector<std::string>> ItemsByObjectiveId();

    void BeginChosen();
    void StayHere();     // to choose again
    int SavedChapter();  // the item of the one that the autosave is from; -1 if there is none

    /// Gives only objectives below 90; the others are given by label.
    void GetITems(int questID) override;

    void onStart() override;

protected:
    /// Rumours and database entries belong to the library, which must not change.
    bool IsGrantedByLabel(Vek::InvItem& item) const override;

private:
    enum class State {
        Episode,  // the page of episodes accepts choices
        Chapter,  // that of chapters
        Sliding,  // one page takes the other's place
        Asking,   // whether the chosen chapter may begin
        Leaving   // for that chapter, or for the title
    };

    Engine::Routine TransitionChapter(int episode);
    void ReturnEpisode();
    Engine::Routine SlideTo(State next);
    void ShowCaption(bool isEpisode);
    void PushClose();
    void LoadChapterScene(int itemId);
    bool OpenChapter(int itemId);
    Engine::Routine BeginChapter(const Entity_SceneData::Param& chosen);

    State state = State::Episode;
    int _chapterIndex = 0;  // the item of the last chapter that was chosen
    std::optional<int> savedChapter;
};
