#pragma once
#include "game/documents/research/DocResearchCells.h"

namespace Vek {
class InvItem;
}

/// The notes of one photo: its heading, then everything Mara knows, in the authored order. A note counts as new
/// only in the first list that shows it.
class DocResearchScroller : public Engine::Component, public Engine::ListSource {
public:
    COMPONENT(DocResearchScroller)
    FIELD(Engine::Ref<Engine::ListView>, listView);
    FIELD(Engine::Ref<DocResearchViewLagerPicture>, _docResearchViewLagerPicture);
    NEEDED_FIELD(Engine::Ref<DocResearchCellViewTxt>, researchCellViewTxt);
    NEEDED_FIELD(Engine::Ref<DocResearchCellViewImg>, researchCellViewImg);
    NEEDED_FIELD(Engine::Ref<DocResearchCellViewTitle>, researchCellViewTitle);
    NEEDED_FIELD(Engine::Ref<DocResearchCellViewSp>, researchCellViewSp);
    FIELD(Engine::Ref<Engine::Button>, _writingButton);
    FIELD(Engine::Ref<Engine::RectTransform>, _addpen);
    FIELD(Engine::Ref<Engine::SceneObject>, _logic);  // contains the interactions that give notes
    FIELD(Engine::Ref<Engine::SceneObject>, _interaction);

    int episodeIndex = 0;  // the photo whose notes are listed

    void Init();
    void Reload();  // shows the same notes from the start
    /// Lists the photo's notes at once. When they have been drawn, scrolls to the last.
    Engine::Routine SetView();

    const std::vector<DocResearchModel>& GetModels() const { return models; }
    Engine::ListView* Scroller() const { return listView; }

    // It is impossible to jump to headings or select them.
    bool IsHeading(int row) const;  // true for a missing row, too
    void JumpToDataIndex(int dataIndex, std::function<void()> callback) {
        Jump(dataIndex, 0.1f, std::move(callback));
    }
    void JumpToDataIndexImmediate(int dataIndex, std::function<void()> callback) {
        Jump(dataIndex, 0, std::move(callback));
    }
    Engine::SceneObject* PostSelecting(int dataIndex);  // the object of a row, if visible

    // ---- For scenes where the player writes the notes
    /// Shows the pen at a note that is already listed. Other notes appear only after SetView().
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    void AddPenAnimation();
    bool SetWritingButton();                                        // returns whether there is something to write
    void CheckInteraction();                                        // finds the next interaction to run
    Engine::SceneObject* GetInteraction(Vek::InvItem& item) const;  // gives it; null if the player has it

    void onStart() override { Init(); }

private:
    void LoadModel();
    void Jump(int row, float seconds, std::function<void()> callback);
    Engine::Routine ShowAdded(int itemID);
    ResearchCellView* GetCellType(const DocResearchModel& model) const;

    int rowCount(Engine::ListView& /*list*/) override { return int(models.size()); }
    float rowSize(Engine::ListView& /*list*/, int row) override { return models[size_t(row)].cellSize; }
    Engine::ListCell& rowCell(Engine::ListView& list, int row) override;

    std::vector<DocResearchModel> models;
    bool calcurateCellSize = true;  // see Lists::ReloadMeasured
};
