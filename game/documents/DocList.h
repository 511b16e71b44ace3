#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"
#include "game/ui/Lists.h"
#include "vekworks/core/EventManager.h"

/// The base of the notebook's lists: one row for each model, all copied from the same template.
template <class Model, class Cell>
class DocList : public Engine::Component, public Engine::ListSource {
public:
    FIELD(Engine::Ref<Engine::ListView>, listView);
    FIELD(Engine::Ref<Cell>, cellTemplate);

    const std::vector<Model>& Models() const { return models; }
    int GetNumberOfResearchItems() const { return int(models.size()); }

    void Init() {
        if (listView && cellTemplate) listView->setSource(this);
    }
    /// Scrolls the row to the middle.
    void JumpToDataIndex(int dataIndex, std::function<void()> jumpComplete) {
        Lists::JumpToMiddle(listView, dataIndex, 0.1f, std::move(jumpComplete));
    }

    void onEnabled() override { hear(Vek::EventManager::OnChangeLanguage, &DocList::OnChangeLanguage); }

protected:
    virtual void Fill(Cell& cell, int row) = 0;
    virtual void Translate() {}  // for pages that can stay open; the tabs are filled when the notebook opens
    void Reload() {
        if (listView) listView->reload();
    }

    int rowCount(Engine::ListView& /*list*/) override { return int(models.size()); }
    float rowSize(Engine::ListView& /*list*/, int /*row*/) override {
        return cellTemplate->rectTransform().size().y;
    }
    Engine::ListCell& rowCell(Engine::ListView& list, int row) override {
        Cell& cell = static_cast<Cell&>(list.takeCell(*cellTemplate));
        Fill(cell, row);
        return cell;
    }

    std::vector<Model> models;

private:
    void OnChangeLanguage(int /*language*/) {
        if (!models.empty()) Translate();
    }
};

/// A list with one chosen row, at first the top one. Tapping a row chooses it.
template <class Model, class Cell>
class DocIndex : public DocList<Model, Cell> {
    using List = DocList<Model, Cell>;

public:
    using List::listView;

    int selected() const { return chosen; }  // the row
    /// Moves the mark there, without opening the row.
    void Mark(int row) {
        if (Cell* left = CellOf(chosen)) left->ChangeSelectedState(false);
        chosen = row;
        if (Cell* cell = CellOf(chosen)) cell->ChangeSelectedState(true);
    }

    void Init() {
        if (!listView || std::exchange(isInit, true)) return;
        List::Init();
        listView->onCellCreated.add(this, [this](Engine::ListCell& made) {
            Cell* cell = static_cast<Cell*>(&made);
            if (Engine::Button* button = cell->CellButton())
                button->onClick.add(cell, [this, cell] { Choose(*cell); });
        });
    }
    /// Null if the row isn't visible.
    Engine::Button* GetCellViewButton(int dataIndex) const {
        Cell* cell = CellOf(dataIndex);
        return cell ? cell->CellButton() : nullptr;
    }

protected:
    using List::models;
    virtual void Open(int row) = 0;
    virtual void Leave(Cell& /*cell*/) {}  // called when another row is chosen

    void Show() {
        chosen = 0;
        List::Reload();
    }

private:
    Cell* CellOf(int row) const { return listView ? static_cast<Cell*>(listView->cell(row)) : nullptr; }
    void Choose(Cell& cell) {
        const int row = cell.row();
        if (row < 0 || row >= int(models.size())) return;
        if (Cell* left = CellOf(chosen)) Leave(*left);
        Mark(row);
        Open(row);
    }
    int chosen = 0;
    bool isInit = false;
};
