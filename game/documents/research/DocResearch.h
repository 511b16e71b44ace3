#pragma once
#include "game/documents/DocTab.h"
#include "game/documents/research/DocResearchDetail.h"
#include "game/documents/research/DocResearchScroller.h"

class DocResearch;

/// A photo on the research board. It is there once Mara has a note that belongs to it.
class DocResearchPhoto : public Engine::Component {
public:
    COMPONENT(DocResearchPhoto)
    FIELD(int, no);                   // its number, by which notes name it
    FIELD(bool, imageChanged, true);  // shows the first picture among its notes
    FIELD(bool, textNoChange);        // keeps its label,
    FIELD(bool, textFromList);        // or has that of an item,
    /// One for each episode. Either keeps the picture too until the next opening.
    FIELD(std::vector<int>, textNoList);
    FIELD(Engine::Ref<Engine::Image>, newIcon);
    FIELD(Engine::Ref<Engine::Label>, labelText);
    FIELD(Engine::Ref<Engine::Label>, labelTextAR);

    bool alreadyRead = false;
    LatePicture picture;

    void SetNewIconVisible(bool visible);
    void SetRead(bool isRead);
    void SetLabel(const std::string& text);
};

/// The board itself.
class DocResearchView : public Engine::Component {
public:
    COMPONENT(DocResearchView)
    FIELD(Engine::Ref<Engine::SceneObject>, photos);  // right above them
    FIELD(Engine::Ref<Engine::Sprite>, _DefaultImage);

    Engine::Ref<::DocResearch> DocResearch;

    void Init();  // once
    void SetPhoto(bool isOpenedAgain = false);

private:
    void ListenTo(DocResearchPhoto& photo, Engine::Button& button);
    Engine::Routine Open(Engine::Ref<DocResearchPhoto> photo);
    void ShowNotes(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const;
    bool ShowLabel(DocResearchPhoto& photo) const;  // whether its notes have one for it
    void ShowPicture(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const;
};

/// The tab "research": a board of photos, and the sheet with the notes of one of them.
class DocResearch : public DocMenuTab {
public:
    COMPONENT(DocResearch)
    enum class DocResearchState { Index, Memo };  // the board, or the sheet, is what keys and pads move on
    FIELD(Engine::Ref<DocResearchScroller>, scroller);
    FIELD(Engine::Ref<DocResearchView>, episodeResearchNormal);
    FIELD(Engine::Ref<DocResearchView>, episodeResearchFinal);
    FIELD(Engine::Ref<DocResearchDetail>, detail);
    FIELD(Engine::Ref<Engine::Button>, closeButton);  // of the sheet

    static constexpr int lastEpisode = 6;  // has a board of its own

    DocResearchState docResearchState() const { return _docResearchState; }
    bool DetailOpenCloseSequencePlaying() const { return detail && detail->OpenCloseSequencePlaying(); }
    Engine::Event<> OnShowTabAnime;  // it has been shown for the first time

    void Init() override;
    void ReinitPhoto() override;
    void ReinitEpisode() override;
    void ReinitScene() override;
    void ShowTab(bool playAnim) override { ShowTab(false, playAnim); }
    void ShowTab(bool first, bool playAnim);

    void ShowDetail();
    void CloseDetail() override;
    void CloseDetailAnimation();

private:
    DocResearchView* Board() const;

    int episodeIndex = 0;
    DocResearchState _docResearchState = DocResearchState::Index;
};
