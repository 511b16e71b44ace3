#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/documents/DocList.h"
#include "game/documents/DocMarks.h"
#include "game/documents/DocTab.h"
#include "game/documents/HalvaneAnimation.h"

// The base of the library's two tabs: an index of all entries that the player has ever collected, in this game or
// earlier ones, newest first, and a page that shows the chosen entry.

struct DocZevModel {
    int invId = 0;
    std::string title;  // empty until the entry has been seen
    int pictIndex = 0;  // index into the tab's pictures
    bool isRead = false;
};

/// Surrounds the chosen row.
class DocZevFocus : public PulsingArrows {
public:
    COMPONENT(DocZevFocus)
    void ShowFocus() { Show(true); }
    void HideFocus() { Show(false); }
};

class DocZevIndexCellView : public Engine::ListCell {
public:
    COMPONENT(DocZevIndexCellView)
    FIELD(Engine::Ref<Engine::Button>, cellButton);
    FIELD(Engine::Ref<Engine::Label>, buttonLabel);
    FIELD(Engine::Ref<Engine::Label>, buttonLabelAR);
    FIELD(Engine::Ref<DocZevFocus>, focus);
    FIELD(Engine::Ref<Engine::SceneObject>, newIcon);

    Engine::Button* CellButton() const { return cellButton; }
    void SetView(const std::string& title, bool selected);
    void ChangeSelectedState(bool selected);
    void SetNewIconVisible(bool visible);
};

class DocLibraryIndex : public DocIndex<DocZevModel, DocZevIndexCellView> {
public:
    FIELD(Engine::Ref<HalvaneAnimation>, halvane);

    Engine::Event<int> onChosen;  // raised with the row

    void SetContent();

protected:
    virtual const std::vector<int>& Ids() const = 0;  // of the entries' items
    void Fill(DocZevIndexCellView& cell, int row) override;
    void Open(int row) override;
    void Leave(DocZevIndexCellView& cell) override { cell.SetNewIconVisible(false); }
};

/// A title and a text, which may be longer than the page.
class DocLibraryDetail : public Engine::Component {
public:
    FIELD(float, paddingBottom, 100);
    FIELD(Engine::Ref<Engine::Label>, titleText);
    FIELD(Engine::Ref<Engine::Label>, titleTextAR);
    FIELD(Engine::Ref<Engine::Label>, bodyText);
    FIELD(Engine::Ref<Engine::Label>, bodyTextAR);
    FIELD(Engine::Ref<Engine::ScrollBar>, bodyScroller);
    FIELD(Engine::Ref<Engine::RectTransform>, bodyContentRectTr);  // the part that scrolls

    void onAfterFrame() override;

protected:
    /// `above` is the height of everything above the text.
    void Show(const std::string& title, const std::string& body, float above);
};

class DocLibraryTab : public DocMenuTab {
public:
    FIELD(Engine::Ref<Engine::CanvasGroup>, detailGroup);

    void Init() override;
    void ShowTab(bool playAnim) override;

protected:
    virtual DocLibraryIndex* Index() const = 0;
    virtual void Open(const DocZevModel& entry) = 0;
    virtual void OnShow() {}
};
