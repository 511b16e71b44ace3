#pragma once
#include "game/documents/research/DocResearchCells.h"

/// Combines all kinds in one cell and shows the part that is needed, for lists with a single template.
class DocResearchCellView : public ResearchCellView {
public:
    COMPONENT(DocResearchCellView)
    FIELD(Engine::Ref<Engine::SceneObject>, titleLine);
    FIELD(Engine::Ref<Engine::SceneObject>, specificLine);
    FIELD(Engine::Ref<Engine::SceneObject>, txtLine);
    FIELD(Engine::Ref<Engine::SceneObject>, imgLine);
    FIELD(std::vector<Engine::Ref<DocResearchSendPictureInfo>>, _Infos);
    FIELD(Engine::Ref<Engine::RectTransform>, bodyRectTr);

    void SetView(DocResearchModel& model, bool calcurateSize) override;
    void ViewSelected() override;

private:
    Engine::SceneObject* LineOf(const std::string& kind) const;
    void ShowPicture(const Engine::SceneObject& line, const std::string& address);
};
