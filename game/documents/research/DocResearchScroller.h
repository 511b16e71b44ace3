#pragma once
#include "game/documents/research/DocResearchCells.h"

namespace Vek {
class InvItem;
}

/// The notes of one photo: its heading, then all that Mara knows, in the order of authors. Notes are new in the first
/// list that they are on.
class DocResearchScroller : public Engine::Component, public Engine::ListSource {
public:
    COMPONENT(DocResearchScroller)
    FIELD(Engine::Ref<Engine::ListView>, listView);
    FIELD(Engine::Ref<DocResearchViewLagerPicture>, _docResearchViewLagerPicture);
    FIELD(Engine::Ref<DocResearchCellViewTxt>, researchCellViewTxt);
    FIELD(Engine::Ref<DocResearchCellViewImg>, researchCellViewImg);
    FIELD(Engine::Ref<DocResearchCellViewTitle>, researchCellViewTitle);
    FIELD(Engine::Ref<DocResearchCellViewSp>, researchCellViewSp);
    FIELD(Engine::Ref<Engine::Button>, _writingButton);
    FIELD(Engine::Ref<Engine::RectTransform>, _addpen);
    FIELD(Engine::Ref<Engine::SceneObject>, _logic);  // below which are the interactions that bring notes
    FIELD(Engine::Ref<Engine::SceneObject>, _interaction);

    int episodeIndex = 0;  // the photo whose notes are listed

    void Init();
    void Reload();  // the same notes, from the start
    /// Lists the photo's notes at once, and goes to the newest as soon as they have been drawn.
    Engine::Routine SetView();

    const std::vector<DocResearchModel>& GetModels() const { return models; }
    Engine::ListView* Scroller() const { return listView; }

    // Headings can't be gone to or selected.
    void JumpToDataIndex(int dataIndex, std::function<void()> callback) {
        jump(dataIndex, 0.1f, std::move(callback));
    }
    void JumpToDataIndexImmediate(int dataIndex, std::function<void()> callback) {
        jump(dataIndex, 0, std::move(callback));
    }
    Engine::SceneObject* PostSelecting(int dataIndex);  // the row's, if it is to be seen

    /// For a scene where notes are written by hand.
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    void AddPenAnimation();
    bool SetWritingButton();  // there is something to write
    void CheckInteraction();
    Engine::SceneObject* GetInteraction(Vek::InvItem& item) const;

    void onStart() override { Init(); }

private:
    void LoadModel();
    bool IsHeading(int row) const;
    void jump(int row, float seconds, std::function<void()> callback);
    Engine::Routine ShowAdded(int itemID);
    ResearchCellView* GetCellType(const DocResearchModel& model) const;

    int rowCount(Engine::ListView& /*list*/) override { return int(models.size()); }
    float rowSize(Engine::ListView& /*list*/, int row) override { return models[size_t(row)].cellSize; }
    Engine::ListCell& rowCell(Engine::ListView& list, int row) override;

    std::vector<DocResearchModel> models;
    bool calcurateCellSize = true;
};
