#include "game/documents/DocDiagram.h"

#include "game/documents/DocDiagramInput.h"
#include "game/documents/HeldDocuments.h"

using namespace Engine;

void DocDiagram::Init() {
    if (indexScroller) {
        indexScroller->Init();
        indexScroller->onChosen.add(this, [this](const DocDiagramModel& person) { ShowDetail(person); });
    }
    if (detail) {
        detail->object().setActive(true);
        detail->Init();
    }
    for (DocDiagramView* view : EpisodeDiagramList) {
        if (!view) continue;
        view->DocDiagram = this;
        view->Init();
    }
}

DocDiagramView* DocDiagram::present() const {
    for (DocDiagramView* view : EpisodeDiagramList)
        if (view && view->episode == HeldDocuments::Episode()) return view;
    return nullptr;
}

void DocDiagram::ReinitEpisode() {
    for (DocDiagramView* view : EpisodeDiagramList)
        if (view) view->object().setActive(view == present());
    CloseDetail();
    ReinitScene();
}

void DocDiagram::ReinitScene() {
    if (DocDiagramView* view = present()) view->SetPhoto();
}

/// The player may have met new people while another tab was open.
void DocDiagram::ShowTab(bool playAnim) {
    ReinitEpisode();
    object().setActive(true);
    if (indexScroller) {
        indexScroller->SetContent();
        const auto& people = indexScroller->Models();
        if (!people.empty()) ShowDetail(people.front());
        if (detailGroup) detailGroup->alpha = people.empty() ? 0 : 1;
    }
    Show(playAnim);
    if (_docDiagramInput) _docDiagramInput->InitializeInput();
}

void DocDiagram::ShowDetail(const DocDiagramModel& person) {
    if (detail) detail->ShowDetail(person);
}

void DocDiagram::CloseDetail() {
    if (detail) detail->CloseDetail();
}
