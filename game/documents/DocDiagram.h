#pragma once
#include "game/documents/DocDiagramDetail.h"
#include "game/documents/DocDiagramView.h"

class DocDiagramInput;

/// The tab "people".
class DocDiagram : public DocMenuTab {
public:
    COMPONENT(DocDiagram)
    FIELD(Engine::Ref<DocDiagramDetail>, detail);
    FIELD(Engine::Ref<DocPeopleIndexScroller>, indexScroller);  // lists all people; optional
    FIELD(Engine::Ref<Engine::CanvasGroup>, detailGroup);
    FIELD(std::vector<Engine::Ref<DocDiagramView>>, EpisodeDiagramList);
    FIELD(Engine::Ref<DocDiagramInput>, _docDiagramInput);
    FIELD(bool, isSwitched);  // another person can be chosen while the sheet of one is open

    void Init() override;
    void ReinitPhoto() override { ReinitScene(); }
    void ReinitEpisode() override;
    void ReinitScene() override;
    void ShowTab(bool playAnim) override;

    void ShowDetail(const DocDiagramModel& person);
    void CloseDetail() override;

private:
    DocDiagramView* present() const;  // the one of the current episode
};
