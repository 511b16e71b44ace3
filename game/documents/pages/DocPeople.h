#pragma once
#include "engine/ui/Label.h"
#include "game/documents/DocList.h"
#include "game/documents/DocMarks.h"
#include "game/documents/DocTab.h"

namespace Vek {
class InvItem;
}

struct DocPeopleModel {
    int invId = 0;
    std::string name, age, job, memo;
    Engine::Ref<Engine::Texture> picture;
    int order = 0;

    static DocPeopleModel Of(Vek::InvItem& person);
};

class DocPeopleIndexCellView : public Engine::ListCell {
public:
    COMPONENT(DocPeopleIndexCellView)
    FIELD(Engine::Ref<Engine::Button>, cellButton);
    FIELD(Engine::Ref<Engine::Label>, buttonLabel);
    FIELD(Engine::Ref<Engine::Image>, line_upper);  // separates it from the row above
    FIELD(Engine::Ref<DocCursor>, selectedCursor);

    Engine::Button* CellButton() const { return cellButton; }
    void SetView(const std::string& title, bool selected, bool showUpperLine);
    void ChangeSelectedState(bool selected);
};

/// Everybody the player knows, by name.
class DocPeopleIndexScroller : public DocIndex<DocPeopleModel, DocPeopleIndexCellView> {
public:
    COMPONENT(DocPeopleIndexScroller)
    Engine::Event<const DocPeopleModel&> onChosen;
    void SetContent();

protected:
    void Fill(DocPeopleIndexCellView& cell, int row) override;
    void Translate() override;
    void Open(int row) override;
};

class DocPeopleDetail : public Engine::Component {
public:
    COMPONENT(DocPeopleDetail)
    FIELD(Engine::Ref<Engine::Label>, nameText);
    FIELD(Engine::Ref<Engine::Label>, jobText);
    FIELD(Engine::Ref<Engine::Label>, ageText);
    FIELD(Engine::Ref<Engine::Label>, memoText);
    FIELD(Engine::Ref<Engine::RawImage>, pictureImage);
    void ShowDetail(const DocPeopleModel& person);
};

/// A page with people, for scenes that include it.
class DocPeople : public DocTab {
public:
    COMPONENT(DocPeople)
    FIELD(Engine::Ref<DocPeopleDetail>, detail);
    FIELD(Engine::Ref<DocPeopleIndexScroller>, indexScroller);
    FIELD(Engine::Ref<Engine::CanvasGroup>, detailGroup);

    void Init();
    void ShowTab();
    void ShowDetail(const DocPeopleModel& person);
};
