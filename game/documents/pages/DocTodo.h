/*
 * Holds the parts of a task list with check marks: the page passes each opening on to its
 * scroller, which keeps one model per row and copies it into a cell when the row is filled.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/documents/DocList.h"
#include "game/documents/DocTab.h"

struct DocTodoModel {
    bool isChecked = false;
    std::string label;
    // Rows are sorted by this, lowest first. It also tells tasks with the same text apart.
    int order = 0;
};

class DocTodoCellView : public Engine::ListCell {
public:
    COMPONENT(DocTodoCellView)
    FIELD(Engine::Ref<Engine::Toggle>, checkBox);
    FIELD(Engine::Ref<Engine::Label>, labelText);
    FIELD(Engine::Ref<Engine::Label>, labelTextAR);
    FIELD(Engine::Colour, openColor);
    FIELD(Engine::Colour, doneColor);

    Engine::RectTransform& BodyRectTr() const { return rectTransform(); }
    void SetView(bool isChecked, const std::string& label);
};

class DocTodoScroller : public DocList<DocTodoModel, DocTodoCellView> {
public:
    COMPONENT(DocTodoScroller)
    void SetView();

protected:
    void Fill(DocTodoCellView& cell, int row) override;
    // The models hold finished texts, so they are built again from the items; redrawing the cells
    // alone would repeat the old texts.
    void Translate() override { SetView(); }
};

/// A page with tasks. A finished task is a separate item with the same text as the open one.
class DocTodo : public DocTab {
public:
    COMPONENT(DocTodo)
    FIELD(Engine::Ref<DocTodoScroller>, scroller);

    Engine::Event<> OnShowTabAnime;  // raised after ShowTab(true)

    void Init();
    void ShowTab(bool first);
};
