#include "game/documents/research/DocResearchScroller.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/ZevCommonFunc.h"
#include "game/ui/Lists.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"

using namespace Engine;

namespace {

constexpr float headingHeight = 124;

/// The height of a note until it has been measured.
float usualHeight(std::string_view kind) {
    if (kind == "txt") return 210;
    if (kind == "sp") return 124;
    if (kind == "img") return 236;
    return 0;
}

}

void DocResearchScroller::Init() {
    if (listView) listView->setSource(this);
}

void DocResearchScroller::Reload() {
    if (listView) listView->reload();
}

// ---- Rows

Routine DocResearchScroller::SetView() {
    LoadModel();
    co_await nextFrame();
    Canvas::updateAll();
    co_await nextFrame();
    JumpToDataIndexImmediate(int(models.size()) - 1, {});
}

void DocResearchScroller::LoadModel() {
    models.clear();
    const auto add = [this](Vek::InvItem& item, int order, float height) -> DocResearchModel& {
        return models.emplace_back(DocResearchModel{.title = ItemValues::Name(item),
                                                    .body = ResearchNotes::Shown(item),
                                                    .order = order,
                                                    .cellSize = height,
                                                    .isView = true,
                                                    .invID = item.id});
    };
    if (Vek::InvItem* heading = ResearchNotes::HeadingOf(episodeIndex))
        add(*heading, 0, headingHeight).tag =
            ResearchNotes::KindOf(ItemValues::Stored(*heading, ItemProperty::Body));
    for (Vek::InvItem* item : ResearchNotes::Held(episodeIndex)) {
        DocResearchModel& note = add(*item, ItemValues::Number(*item, ItemProperty::Order), 0);
        note.tag = ResearchNotes::KindOf(note.body);
        note.cellSize = usualHeight(note.tag);
        note.alreadyRead = !ResearchNotes::IsUnread(*item);
        HeldDocuments::MarkAsRead(item->id);
    }
    if (listView) Lists::ReloadMeasured(*listView, calcurateCellSize);
    for (DocResearchModel& model : models) model.cellSizeCalcurated = true;
}

ResearchCellView* DocResearchScroller::GetCellType(const DocResearchModel& model) const {
    if (model.tag == "ti") return researchCellViewTitle;
    if (model.tag == "sp") return researchCellViewSp;
    if (model.tag == "img" || model.tag == "mg") return researchCellViewImg;
    return researchCellViewTxt;
}

ListCell& DocResearchScroller::rowCell(ListView& list, int row) {
    DocResearchModel& model = models[size_t(row)];
    auto& cell = static_cast<ResearchCellView&>(list.takeCell(*GetCellType(model)));
    cell.SetView(model, calcurateCellSize);
    cell.SetNewIconVisible(!model.alreadyRead);
    if (model.tag == "img" && _docResearchViewLagerPicture)
        if (DocResearchSendPictureInfo* info = static_cast<DocResearchCellViewImg&>(cell)._Info())
            _docResearchViewLagerPicture->Init(*info);
    return cell;
}

// ---- Scrolling and selecting

bool DocResearchScroller::IsHeading(int row) const {
    return row < 0 || row >= int(models.size()) || models[size_t(row)].tag == "ti";
}

void DocResearchScroller::Jump(int row, float seconds, std::function<void()> callback) {
    if (!IsHeading(row)) Lists::JumpToMiddle(listView, row, seconds, std::move(callback));
}

SceneObject* DocResearchScroller::PostSelecting(int dataIndex) {
    auto* cell =
        IsHeading(dataIndex) || !listView ? nullptr : static_cast<ResearchCellView*>(listView->cell(dataIndex));
    if (!cell) return nullptr;
    cell->ViewSelected();
    return &cell->object();
}

// ---- Writing notes

void DocResearchScroller::OnInventoryAdd(Vek::InvItem* item, int /*amount*/) {
    if (!item || std::ranges::count(models, item->id, &DocResearchModel::invID) == 0) return;
    if (listView) listView->reload();
    Tasks::start(ShowAdded(item->id), this);
    _interaction = nullptr;
}

Routine DocResearchScroller::ShowAdded(int itemID) {
    co_await nextFrame();
    const auto row = std::ranges::find(models, itemID, &DocResearchModel::invID);
    if (row != models.end()) JumpToDataIndex(int(row - models.begin()), [this] { AddPenAnimation(); });
}

void DocResearchScroller::AddPenAnimation() {
    if (!_addpen) return;
    _addpen->object().setActive(true);
    anchorTo(*_addpen, {890, 270}, 0.6f).ease(Ease::OutSine).onEnd([pen = _addpen] {
        VekSoundSupporter::PlayCue("DocResearchWrite");
        if (!pen) return;
        pen->object().setActive(false);
        pen->setAnchoredPosition({60, 270});
    });
}

bool DocResearchScroller::SetWritingButton() {
    const bool canWrite = ZevCommonFunc::GetResearchBadgeCount() > 0;
    Show(_writingButton, canWrite);
    return canWrite;
}

void DocResearchScroller::CheckInteraction() {
    if (!_logic) return;
    for (Vek::InvItem* item : ResearchNotes::Held())
        if (!_interaction) _interaction = GetInteraction(*item);
}

SceneObject* DocResearchScroller::GetInteraction(Vek::InvItem& item) const {
    if (!_logic || Vek::KickStarter::runtimeInventory().GetInstance(item.label)) return nullptr;
    return SceneObjectUtil::FindChildRe("Interaction: " + item.GetLabel(0), _logic->transform(), false);
}
