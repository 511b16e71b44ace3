#pragma once
#include "game/documents/DocPhoto.h"
#include "game/documents/DocTab.h"
#include "game/documents/research/DocResearchDetail.h"
#include "game/documents/research/DocResearchScroller.h"

class DocResearch;

/// A photo on the research board, visible once Mara has a note that belongs to it.
class DocResearchPhoto : public DocPhoto {
public:
    COMPONENT(DocResearchPhoto)
    FIELD(int, no);                   // the number by which notes refer to it; 8 is visible even without notes
    FIELD(bool, imageChanged, true);  // shows the first picture from its notes, or its heading's
    FIELD(bool, textNoChange);        // keeps its label
    FIELD(bool, textFromList);        // or takes the label from an item
    /// One item per episode. With either setting, the picture too stays until the board is opened again.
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
    FIELD(Engine::Ref<Engine::SceneObject>, photos);  // their direct parent
    FIELD(Engine::Ref<Engine::Sprite>, _DefaultImage);

    Engine::Ref<::DocResearch> DocResearch;

    void Init();  // call it once
    void SetPhoto(bool isOpenedAgain = false);

private:
    void ListenTo(DocResearchPhoto& photo, Engine::Button& button);
    Engine::Routine Open(Engine::Ref<DocResearchPhoto> photo);
    void ShowNotes(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const;
    bool ShowLabel(DocResearchPhoto& photo) const;  // returns whether its notes have a label for it
    void ShowPicture(DocResearchPhoto& photo, const std::vector<Vek::InvItem*>& notes) const;
};

/// The tab "research": a board of photos, and a sheet with the notes of the chosen photo.
class DocResearch : public DocMenuTab {
public:
    COMPONENT(DocResearch)
    enum class DocResearchState { Index, Memo };  // whether keys and pads control the board or the sheet
    FIELD(Engine::Ref<DocResearchScroller>, scroller);
    FIELD(Engine::Ref<DocResearchView>, episodeResearchNormal);
    FIELD(Engine::Ref<DocResearchView>, episodeResearchFinal);
    FIELD(Engine::Ref<DocResearchDetail>, detail);
    FIELD(Engine::Ref<Engine::Button>, closeButton);  // of the sheet

    static constexpr int lastEpisode = 6;  // it can have a board of its own
    bool IsOnFinalBoard() const;

    DocResearchState docResearchState() const { return _docResearchState(); }
    bool DetailOpenCloseSequencePlaying() const { return detail && detail->OpenCloseSequencePlaying(); }
    Engine::Event<> OnShowTabAnime;  // raised after ShowTab(true, …)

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
    DocResearchState _docResearchState() const;  // follows from the sheet
};
